/*
 * Plays a summon as an animation on top of the UI. Play builds the object and chooses its gate,
 * begin stores the prizes, lays the cards and starts run, which goes through wake and deal to end.
 * Skip stops that routine and reaches the same final state by a short way. Close then destroys the
 * object and calls what was to follow. The cards in prizes are shared by both ways, and their
 * isOpen flags keep any card from turning twice.
 */
#include "game/shop_events/summon_show.h"

#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/core/tween.h"
#include "engine/screen/input.h"
#include "engine/world/particles.h"
#include "game/flow/screen_parts.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tile.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(SummonShow, fields(Gate, Machine, Rays, Halo, Behind, Flash, Cards, Row0, Row1, Exit, Hint, Burst),
              calls(Skip, Close))

namespace {
constexpr size_t kInRow = 5;
constexpr int kWorthAPause = 5;  // golden and red ones
Colour lightOf(int quality) {
    static constexpr Colour kLights[]{{.80f, .85f, .95f, 1}, {.45f, .92f, .48f, 1}, {.35f, .68f, 1, 1},
                                      {.72f, .45f, 1, 1},    {1, .80f, .25f, 1},    {1, .36f, .30f, 1}};
    // Qualities outside 1 to 6 take the nearest end of the table: 0 gets the first colour, 9 the
    // last.
    return kLights[std::clamp(quality, 1, 6) - 1];
}
}

// What the fragments lead to: "24/60", or that it is reached. Nothing for other goods.
static std::string progressOf(int goods) {
    auto heroes = RoleDataManager::Instance();
    auto found = std::ranges::find_if(heroes->RoleList, [goods](auto& hero) { return hero->DebrisID == goods; });
    // Goods that are no hero's fragments end here, and so do heroes of top quality. This also
    // keeps Quality + 1 below from going past the top.
    if (found == heroes->RoleList.end() || (*found)->Quality >= HeroData::kTopQuality) return "";
    const HeroData& hero = **found;
    const int held = heroes->getNumofDebris(hero);
    // A hero not yet owned is measured by what his own quality needs, an owned one by the next: at
    // Quality 3 he needs the fragments for 4.
    const int need = heroes->getRoleQualityData(hero.isOwn ? hero.Quality + 1 : hero.Quality)->Need;
    if (held < need) return fillIn("{0}/{1}", held, need);
    return hero.isOwn ? "<color=#E2751E>可以进阶！</color>" : "<color=#E2751E>可以召唤！</color>";
}

void SummonShow::Play(const std::vector<GoodsInfo>& prizes, Action<> afterwards, Source from) {
    if (prizes.empty()) return afterwards();
    auto show = makeFrom("SummonShow", {.parent = UIManagerBase::Instances()->object()})->get<SummonShow>();
    // The rest of the class works on Gate alone, so replacing the reference is enough to make the
    // machine shake, grow and vanish in its place.
    if (from == Source::CapsuleMachine) show->Gate = show->Machine;
    show->Gate->show();
    show->begin(prizes, afterwards);
}

void SummonShow::begin(const std::vector<GoodsInfo>& given, Action<> then) {
    afterwards = then;
    // The quality is raised to at least 1, where the climb in wake starts; with less, no light
    // would come on at all.
    for (auto& goods : given) prizes.push_back({goods, std::max(1, Tile::qualityOf(Lookups::GetTile(goods.Type)))});
    // Switched off for the length of the show. The old value is kept and goes back in onDestroyed,
    // so it is restored even if the object ends without Close.
    couldReturn = std::exchange(ScreenParts::Instance()->isCanReturn, false);
    lay();
    playing = start(run());
}

static std::string nameOf(int goods) {
    // Turns "英雄碎片：X" into "X碎片". A name without that prefix comes back unchanged, which is how the
    // two cases are told apart.
    const std::string name = Lookups::GetItmeName(goods), whose = replace(name, "英雄碎片：", "");
    return whose == name ? name : whose + "碎片";
}

void SummonShow::lay() {
    ObjectRef pattern = Row0->child(0);
    for (size_t i = 0; i < prizes.size(); i++) {
        auto& [goods, quality, card, isOpen] = prizes[i];
        // The first five cards go into Row0 and the rest into Row1, so ten prizes make two rows of
        // five.
        card = copyOf(pattern, {.parent = i < kInRow ? Row0 : Row1, .name = "Prize" + std::to_string(i)});
        card->below<Tile>(Hidden::With)->showGoods(goods.Type, goods.Num);
        card->below("PrizeName")->get<Label>()->text = nameOf(goods.Type);
        card->below("Progress")->get<Label>()->text = progressOf(goods.Type);
        card->show();
        Ref<Box> back = card->child("Turned")->child("Back")->get<Box>();
        // The back already wears the colour of the quality, so a good prize can be guessed before
        // its card turns.
        back->borderColour = lightOf(quality);
        back->shadowColour = lightOf(quality);
    }
    if (prizes.size() == 1) Cards->setScale(1.7f);
}

Routine SummonShow::run() {
    co_await wake();
    co_await deal();
    end();
}

// The maximum of an empty range is undefined; Play returns early without prizes, so there is at
// least one here.
int SummonShow::bestQuality() const { return std::ranges::max(prizes, {}, &Prize::quality).quality; }

// The light begins pale and climbs, one colour after the other, until it is that of the best.
Routine SummonShow::wake() {
    const int best = bestQuality();
    AudioManager::Instance()->PlayButton("summon");
    co_await realSeconds(.35f);
    // With a best quality of 4 the lights 1, 2 and 3 last .16 s each and the fourth .45 s, while
    // the shake grows from 4.5 to 9.
    for (int quality = 1; quality <= best; quality++) {
        light(quality);
        shake(Gate, .22f, {3 + 1.5f * float(quality), 3 + 1.5f * float(quality), 0}).unscaled();
        co_await realSeconds(quality < best ? .16f : .45f);
    }
    scaleTo(Gate, Gate->scale() * 1.25f, .18f).ease(Ease::In).unscaled();
    // A little shorter than the growth of .18 s, so the gate is still moving when open hides it.
    co_await realSeconds(.16f);
    open();
    co_await realSeconds(.3f);
}

// We go through it: behind lies nothing but its light.
void SummonShow::open() {
    Gate->hide();
    Halo->hide();
    for (auto& circle : Behind->children()) circle->get<Box>()->fill = {lightOf(bestQuality())};
    for (ObjectRef part : {Behind, Rays, Flash, Cards}) part->show();
}

void SummonShow::light(int quality) {
    auto halo = Halo->get<Box>();
    halo->fill = {lightOf(quality)};
    halo->shadowColour = lightOf(quality);
    Halo->show();
    Halo->setScale(.8f);
    scaleTo(Halo, {1, 1, 1}, .2f).ease(Ease::OutBack).unscaled();
    Burst->signTint = lightOf(quality);
    // Still visible from the colour before, the burst would not react to show alone, so it is
    // hidden first.
    Burst->object()->hide();
    Burst->object()->show();
}

// All fly out of the gate, then turn over in a rhythm; the best ones take their time.
Routine SummonShow::deal() {
    for (auto& prize : prizes) {
        prize.card->child("Turned")->show();
        AudioManager::Instance()->PlayButton("card");
        co_await realSeconds(.07f);
    }
    co_await realSeconds(.3f);
    // The loop doesn't wait for turn to finish, only for its own pauses: a card of quality 5 or
    // more takes .32 + .45 s, any other .16 s.
    for (size_t i = 0; i < prizes.size(); i++) {
        const bool isBest = prizes[i].quality >= kWorthAPause;
        if (isBest) {
            shake(prizes[i].card->child("Turned"), .3f, {5, 5, 0}).unscaled();
            co_await realSeconds(.32f);
        }
        turn(i);
        AudioManager::Instance()->PlayButton(isBest ? "星星跳出" : "寻宝物品");
        co_await realSeconds(isBest ? .45f : .16f);
    }
}

void SummonShow::turn(size_t number) {
    // Marks the card and leaves if it was marked before. This lets Skip call turn for all cards,
    // whatever deal has already done.
    if (std::exchange(prizes[number].isOpen, true)) return;
    ObjectRef turned = prizes[number].card->child("Turned");
    constexpr float kHalf = .09f;
    // The sides are exchanged while the width is zero, so the change itself can't be seen.
    scaleTo(turned, {0, 1, 1}, kHalf).unscaled().onDone(Action<>(this, [turned] {
        turned->child("Back")->hide();
        turned->child("Open")->show();
        scaleTo(turned, {1, 1, 1}, kHalf).ease(Ease::OutBack).unscaled();
    }));
}

void SummonShow::Skip() {
    if (isOver) return;
    // The routine has to stop first, or it would go on dealing and reach end a second time.
    playing.stop();
    // Pressed while the light still climbs, the gate has not opened yet. Visible Cards are the
    // sign that open has run.
    if (!Cards->active()) open();
    for (size_t i = 0; i < prizes.size(); i++) {
        prizes[i].card->child("Turned")->show();
        turn(i);
    }
    AudioManager::Instance()->PlayButton("reward");
    end();
}

void SummonShow::end() {
    isOver = true;
    Hint->hide();
    Exit->show();
}

void SummonShow::onFrame() {
    if (isOver && Keys::pressed("escape")) Close();
}
void SummonShow::Close() {
    // Taken out before the object is destroyed, because the member goes with it.
    Action<> next = std::exchange(afterwards, {});
    object()->destroy();
    next();
}
void SummonShow::onDestroyed() { ScreenParts::Instance()->isCanReturn = couldReturn; }
