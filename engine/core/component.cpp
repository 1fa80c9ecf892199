/*
 * Passes what a component asks for on to the World, which holds the shared state: dying
 * components, pending calls and live components by type. Destruction and timed calls leave entries
 * in the world's lists, while enabling has the world settle the component within the call. Lookups
 * by type go through family(), which gathers the lists of a type and its descendants.
 */
#include "engine/core/component.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/world.h"

static World& world() { return World::get(); }

const TypeInfo& Component::typeInfo() {
    static const TypeInfo* const info = TypeBuilder<Component>("Component");
    return *info;
}

void Component::enable(bool on) {
    if (isEnabled == on) return;
    isEnabled = on;
    // One that was never created, on an object that isn't active, needs no settling: the flag
    // alone will do.
    if (owner && (created || owner->isActive)) world().settle(this);
}

void Component::destroy() {
    // A second call must not enter it in the list again.
    if (isDying || isDead) return;
    isDying = true;
    world().dyingComponents.push_back(this);
}
void Component::destroyNow() { world().removeComponent(this); }

RoutineRef Component::start(Routine routine) {
    if (!owner || !owner->active()) return {};
    hasRoutines = true;
    return Routines::start(this, std::move(routine));
}
void Component::stopRoutines() { Routines::stopOf(this); }

void Component::schedule(Action<> action, float first, float period) {
    // A negative delay counts as 0. At game time 10 a delay of 2.5 falls due at 12.5; callLater
    // passes a period of -1, callEvery a real one.
    world().calls.push_back({this, std::move(action), world().now + std::max(first, 0.f), period});
}
// Cancelled calls stay in the list until it is next walked: it may be running just now.
void Component::cancel(const Action<>& action) {
    for (auto& call : world().calls)
        if (call.action == action) call.action = nullptr;
}
bool Component::scheduled(const Action<>& action) const {
    return std::any_of(world().calls.begin(), world().calls.end(), [&](auto& call) { return call.action == action; });
}
void Component::cancelCalls() {
    for (auto& call : world().calls)
        if (call.owner == Ref<Component>(this)) call.action = nullptr;
}

// ---- Live components by type --------------------------------------------------------------------------------------

// The lists of a type and of all types derived from it; of those that have joined since, too.
static const std::vector<std::vector<Component*>*>& family(const TypeInfo& type) {
    struct Family {
        size_t known = 0;
        std::vector<std::vector<Component*>*> lists;
    };
    static std::unordered_map<const TypeInfo*, Family> families;
    Family& f = families[&type];
    auto& kinds = world().kinds;
    // Only kinds added since the last request are tested: with 40 known of 42, the last two. This
    // counts on new kinds joining at the end.
    for (; f.known < kinds.size(); f.known++)
        if (kinds[f.known].first->isA(type)) f.lists.push_back(kinds[f.known].second);
    return f.lists;
}

std::vector<Component*> liveComponents(const TypeInfo& type) {
    std::vector<Component*> all;
    for (auto* list : family(type))
        for (Component* c : *list)
            if (!c->object()->dying()) all.push_back(c);
    return all;
}

Component* firstComponent(const TypeInfo& type) {
    Component* first = nullptr;
    // No order of age is assumed in the lists, so each candidate is compared.
    for (Component* c : liveComponents(type))
        if (!first || world().isOlder(c, first)) first = c;
    if (first) world().wake(first);
    return first;
}
