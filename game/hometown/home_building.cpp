/*
 * Shows a building in the hometown scene: the look that fits its remakes, scaffolding during a
 * step, a pale and motionless state while locked, and the ship of an airport. Refresh reads all of
 * this from the hometown data. A rise in level is merely noted when its event comes, and the next
 * Refresh celebrates it. The ship is steered frame by frame instead.
 */
#include "game/hometown/home_building.h"

#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/core/tween.h"
#include "engine/world/collider.h"
#include "engine/world/figure.h"
#include "engine/world/particles.h"
#include "game/hometown/hometown_data_manager.h"

DESCRIBE_TYPE(HomeBuilding, fields(homeType, Looks, Site, waits, travels), optional(Harbour))

// All of it can be tapped.
void HomeBuilding::onCreated() {
    // Includes hidden bodies, so that looks which appear only after a remake get their size too.
    for (auto& body : object()->allBelow<Collider>(Hidden::With)) {
        const Span3& around = body->get<Figure>()->model().around();
        body->size = around.size();
        body->centre = around.middle();
    }
}

void HomeBuilding::onEnabled() {
    listen(HometownDataManager::changeBuildingEvent, &HomeBuilding::noteGrowth);
    listen(HometownDataManager::refreshInterface, &HomeBuilding::Refresh);
    Refresh();
    constexpr float kOnItsWayBack = .6f;
    // Entering the scene in the middle of an expedition picks up the journey part of the way
    // through instead of showing a departure.
    if (Harbour && isAway()) Harbour->play(travels, kOnItsWayBack);
}

void HomeBuilding::Refresh() {
    bool isRaised = hometown()->HaveAdvanceTaskWithReturn(homeType);  // first: it may end, and change the rest
    Site->setActive(isRaised);
    // A negative changeLv would turn into a huge index, so it counts as 0.
    size_t look = size_t(std::max(0, hometown()->GetHomeBuildingData(homeType).changeLv));
    // Further remakes keep the last look: changeLv 4 with three looks gives index 2. Looks must
    // not be empty.
    showLook(std::min(look, Looks.size() - 1));
    fallAsleep(hometown()->isLocked(homeType));
    // Stays below showLook, because celebrate scales the look that is shown. The exchange clears
    // the flag, so a rise is celebrated once.
    if (std::exchange(hasGrown, false)) celebrate();  // also what was done while nobody was here
}

void HomeBuilding::noteGrowth(HomeBuildingType raised) { hasGrown |= raised == homeType; }
void HomeBuilding::celebrate() {
    makeFrom("home/NewLook", {.parent = object()})->destroyAfter(3);
    shown->setScale(.6f);
    scaleTo(shown, {1, 1, 1}, .5f).ease(Ease::OutBack);
}

void HomeBuilding::fallAsleep(bool on) {
    constexpr float kPale = .55f;
    // Works on the shown look, so showLook has to run first. Both directions are written, which
    // lets the same call wake the building again.
    for (auto& figure : shown->allBelow<Figure>()) figure->grey = on ? kPale : 0;
    for (auto& animator : shown->allBelow<Animator>()) animator->speed = on ? 0 : 1;
    for (auto& smoke : shown->allBelow<Particles>()) smoke->enable(!on);
    if (Harbour) Harbour->object()->setActive(!on);
}

void HomeBuilding::showLook(size_t look) {
    if (shown == Looks[look]) return;
    // Nothing was shown before the first call, so a building does not celebrate when it merely
    // appears.
    bool isRemade = bool(shown);
    shown = Looks[look];
    for (auto& other : Looks) other->setActive(other == shown);
    if (isRemade) celebrate();
}

void HomeBuilding::press(bool down) {
    if (down) scaleTo(object(), {1.05f, 1.05f, 1.05f}, .1f);
    else scaleTo(object(), {1, 1, 1}, .25f).ease(Ease::OutBack);
}

Vec3 HomeBuilding::top() const {
    // Without a look or a figure the height is 0, and the point is the building's own position.
    auto figure = shown ? shown->below<Figure>() : Ref<Figure>();
    return object()->worldPosition() + Vec3{0, figure ? figure->height() : 0, 0};
}

// ---- Its ship -----------------------------------------------------------------------------------------------------

bool HomeBuilding::isAway() const {
    if (!isAirport(homeType)) return false;
    auto& tasks = hometown()->GetAirPortTasks(homeType);
    return std::any_of(tasks.begin(), tasks.end(), [](auto& task) { return task.isRunning(); });
}

// It goes and comes while heroes are on the way; the last time it lies down at its berth.
void HomeBuilding::onFrame() {
    if (!Harbour) return;
    const std::string& wanted = isAway() ? travels : waits;
    if (Harbour->plays(wanted)) return;
    constexpr float kLanded = .97f;
    float round = Harbour->normalizedTime();
    // A waiting ship sets off at once, but a travelling one finishes its round: at 3.50 it goes
    // on, at 3.98 the fraction .98 is past .97 and it may lie down.
    if (Harbour->plays(waits) || round - std::floor(round) > kLanded) Harbour->play(wanted);
}
