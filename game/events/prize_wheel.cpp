/*
 * Lays prizes on equal sectors and runs a needle to a slot that the caller has already chosen.
 * `lay` comes before `turn` or a `rest` on a real slot, since each angle is divided by the number
 * of prizes. `turn` puts a cover over the screen, and that cover's existence is the state
 * "turning". The needle's tween leads to `celebrate`, and its pause to `Finish`, which calls the
 * caller's action. A press on the cover jumps to `Finish` from either stage, while disabling the
 * wheel settles it and drops the action.
 */
#include "game/events/prize_wheel.h"

#include "engine/core/clock.h"
#include "engine/core/template.h"
#include "game/flow/screen_parts.h"
#include "game/items/lookups.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tile.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(PrizeWheel, fields(Sectors, Prizes, Lamps, Needle, Light, Won))

namespace {
constexpr int kRounds = 10, kLamps = 24;
constexpr float kPrizeWay = .338f, kLampWay = .468f;  // from the middle, as parts of the wheel's size
constexpr float kLeastTick = .045f, kPrizeFlight = .4f, kPrizeStay = .55f;
constexpr std::array kSectorColours{Colour{1, .49f, .42f, 1}, Colour{1, .80f, .36f, 1}, Colour{.30f, .80f, .72f, 1},
                                    Colour{.40f, .66f, 1, 1}};
}

// The middle of the slot's sector: of 8 prizes, slot 1 lies at 1.5 * 45 = 67.5 degrees.
float PrizeWheel::placeOf(int slot) const { return (float(slot) + .5f) * 360 / float(prizes.size()); }
Vec3 PrizeWheel::way(float degrees, float length) const {
    return Quat::euler({0, 0, degrees}) * Vec3{0, length * object()->size().x, 0};
}

// ---- What lies on it ----------------------------------------------------------------------------------------------

void PrizeWheel::lay(const std::vector<Prize>& all) {
    // The objects are rebuilt just when the number changes; otherwise the same ones get new
    // contents.
    if (all.size() != prizes.size()) build(all.size());
    prizes = all;
    for (size_t i = 0; i < prizes.size(); i++) {
        const Prize& prize = prizes[i];
        // Child 0 is the pattern that `build` copies, so prize i is child i + 1.
        ObjectRef shown = Prizes->child(int(i) + 1);
        shown->child("Picture")->get<Image>()->sprite = Lookups::GetSprite(prize.goods);
        auto label = shown->child("Count")->get<Label>();
        label->text = prize.text.empty() ? "×" + std::to_string(prize.count) : prize.text;
        label->letters = prize.text.empty() ? 19 : 29;
        shown->child("Taken")->setActive(prize.isTaken);
        shown->get<Group>()->grey = prize.isTaken ? .6f : 0;
    }
}

void PrizeWheel::build(size_t count) {
    for (ObjectRef holder : {Sectors, Prizes}) {
        auto old = holder->children();
        // The pattern at 0 stays. The copies must be gone at once, because `lay` finds the new
        // ones by their index right afterwards.
        for (size_t i = 1; i < old.size(); i++) old[i]->destroyNow();
    }
    const float share = 1 / float(count);
    for (size_t i = 0; i < count; i++) {
        const float from = 360 * share * float(i);
        ObjectRef sector = copyOf(Sectors->child(0), {.parent = Sectors});
        sector->setAngles({0, 0, from});
        sector->get<Box>()->amount = share;
        sector->get<Box>()->fill = {kSectorColours[i % kSectorColours.size()]};
        sector->show();
        ObjectRef prize = copyOf(Prizes->child(0), {.parent = Prizes, .name = "Prize" + std::to_string(i)});
        // Half a sector past its start, which is the angle `placeOf` gives the needle for the same
        // slot.
        prize->setPosition(way(from + 180 * share, kPrizeWay));
        prize->show();
    }
    Light->get<Box>()->amount = share;
    while (Lamps->childCount() < kLamps) copyOf(Lamps->child(0), {.parent = Lamps});
    for (int i = 0; i < kLamps; i++) Lamps->child(i)->setPosition(way(360.f / kLamps * float(i), kLampWay));
}

// ---- How it turns -------------------------------------------------------------------------------------------------

void PrizeWheel::point(float degrees) {
    angle = degrees;
    Needle->setAngles({0, 0, degrees});
}
void PrizeWheel::rest(int slot) {
    point(slot < 0 ? 0 : placeOf(slot));
    light(-1);
}

// Called for each step of the needle, but acts just when the slot changes. The lit sector is
// turned to its start, not its middle, as `build` does with the coloured ones. Ticks closer
// together than `kLeastTick` are left out, so a fast needle doesn't pile up sounds.
void PrizeWheel::light(int slot) {
    if (std::exchange(lit, slot) == slot) return;
    Light->setActive(slot >= 0);
    Light->setAngles({0, 0, 360.f / float(prizes.size()) * float(std::max(0, slot))});
    if (slot < 0 || tickTime < kLeastTick) return;
    tickTime = 0;
    AudioManager::Instance()->PlayButton("tick");
}

// Not to be called while a turn is on: `cover` and `couldReturn` hold the state of a single turn.
void PrizeWheel::turn(int slot, float seconds, Action<> then) {
    goal = slot;
    afterwards = then;
    cover = makeFrom("WheelCover", {.parent = UIManagerBase::Instances()->object()});
    cover->below<Touch>()->click.add(this, &PrizeWheel::Finish);
    couldReturn = std::exchange(ScreenParts::Instance()->isCanReturn, false);
    // Whole rounds plus the difference between the places. With 8 prizes, from slot 1 (67.5) to
    // slot 3 (157.5) it is 3600 + 90 = 3690 degrees; the needle ends at 3757.5, which is 157.5
    // again without the rounds.
    const float from = std::fmod(angle, 360.f), way = 360 * kRounds + placeOf(slot) - from;
    running = tweenNumber(this, 0, 1, seconds, [this, from, way](float t) {
        const float left = 1 - t;
        // At half the time 1 - .125 = .875 of the way is done. The tween itself is linear so that
        // this curve isn't bent a second time.
        point(from + way * (1 - left * left * left));  // the last steps take their time
        light(int(std::fmod(angle, 360.f) * float(prizes.size()) / 360));
    });
    running.ease(Ease::Linear).unscaled().onDone(this, &PrizeWheel::celebrate);
}

// The prize leaves its place and comes to the front.
void PrizeWheel::celebrate() {
    AudioManager::Instance()->PlayButton("星星跳出");
    light(goal);
    ObjectRef won = Won->object();
    Won->showGoods(prizes.at(goal).goods, prizes.at(goal).count);
    won->setPosition(way(placeOf(goal), kPrizeWay));
    won->setScale(.7f);
    won->show();
    moveTo(won, {}, kPrizeFlight).unscaled();
    scaleTo(won, {1.7f, 1.7f, 1}, kPrizeFlight).ease(Ease::OutBack).unscaled();
    // Moves nothing; it holds the prize in view for .95 seconds. Being in `running`, it is stopped
    // by an early `Finish` like the turn before it.
    running = tweenNumber(this, 0, 1, kPrizeFlight + kPrizeStay, [](float) {});
    running.unscaled().onDone(this, &PrizeWheel::Finish);
}

// Sets the needle and light to the goal, as a press may come in the middle of the way. The cover
// goes and `afterwards` is emptied before the action runs, so the action may start another turn.
void PrizeWheel::Finish() {
    if (!isTurning()) return;
    running.stop();
    point(placeOf(goal));
    light(goal);
    uncover();
    std::exchange(afterwards, {})();
}
void PrizeWheel::uncover() {
    if (!isTurning()) return;
    std::exchange(cover, {})->destroy();
    // Back to what it was before the turn, which needn't be true.
    ScreenParts::Instance()->isCanReturn = couldReturn;
    Won->object()->hide();
}
void PrizeWheel::onDisabled() {
    running.stop();
    // Before `uncover`, which ends `isTurning`.
    if (isTurning()) point(placeOf(goal));
    afterwards = {};
    uncover();
}

// Every other lamp is on, and they change places; quickly while the needle runs.
void PrizeWheel::onFrame() {
    tickTime += Clock::unscaledDelta();
    lampTime += Clock::unscaledDelta() * (isTurning() ? 8.f : 1.6f);
    for (int i = 0; i < Lamps->childCount(); i++) {
        const bool isOn = (i + int(lampTime)) % 2;
        Lamps->child(i)->get<Box>()->fill = {isOn ? Colour{1, .98f, .80f, 1} : Colour{1, .70f, .35f, 1}};
    }
}
