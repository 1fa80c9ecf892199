/*
 * Keeps the tree of objects with their components and drives the frame. stepFrame moves the
 * clocks, runs phases and hooks in a fixed order and destroys what was asked for near the end.
 * Changes to the tree pass through updateActive and settle, which set the flags before the hooks
 * run. As a hook may change or destroy anything, components waiting for their hooks are held as
 * Refs and looked at again before each call. Destroyed things lose their slot at once, while their
 * memory waits in the graveyard.
 */
#include "engine/core/world.h"

#include <cxxabi.h>
#include <algorithm>
#include <array>
#include <cstdio>

#include "engine/base/bridge.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/main_queue.h"

World& World::get() {
    static World world;
    return world;
}

// ---- Handles ------------------------------------------------------------------------------------------------------

static std::vector<uint32_t> freeSlots;

// Takes a freed slot if there is one. Its generation was raised when it was freed: slot 3 used at
// generation 0 comes back with 1, which tells the new thing from the old one.
Thing::Thing() {
    if (freeSlots.empty()) {
        slot = uint32_t(slots.size());
        slots.push_back({this, 0});
    } else {
        slot = freeSlots.back();
        freeSlots.pop_back();
        slots[slot].thing = this;
    }
}

// Runs twice for things that were destroyed in the ordinary way: once at their burial and again
// from the destructor. By then the slot may belong to another thing, so the first check leaves it
// alone.
void Thing::forget() {
    if (slots[slot].thing != this) return;
    slots[slot].thing = nullptr;
    slots[slot].generation++;
    freeSlots.push_back(slot);
}

Thing::~Thing() { forget(); }

// Only to be called while an exception is being handled: the bare throw below raises it again to
// learn its type, and without one the program would end. A null thing is reported as the game
// itself.
void reportFailure(const Thing* thing, std::string_view doing) {
    std::string who = "the game";
    if (auto* c = dynamic_cast<const Component*>(thing)) {
        who = c->type().name;
        if (c->object()) who += " on \"" + c->object()->name() + "\"";
    }
    std::string what = "an unknown exception";
    try {
        throw;
    } catch (const std::exception& e) {
        int status = 0;
        // The demangled name is allocated with malloc, hence the free below. It is null on
        // failure, which free accepts.
        char* type = abi::__cxa_demangle(typeid(e).name(), nullptr, nullptr, &status);
        what = std::string(type ? type : "exception") + ": " + e.what();
        std::free(type);
    } catch (...) {}
    logError(who + ", " + std::string(doing) + ": " + what);
}

// ---- Lists of hooks -----------------------------------------------------------------------------------------------

void HookList::add(Component* c) {
    // Adding twice does nothing. A place counts through `entries` and then `added`: with 5 entries
    // and 2 added, the next one gets 7, and remove finds it at added[2].
    if (c->*place >= 0) return;
    c->*place = int(entries.size() + added.size());
    added.push_back({c, c->info->order, c->serial});
}

// Leaves a hole instead of closing the gap, so the places of the others stay right and a list that
// is running isn't shifted under its loop.
void HookList::remove(Component* c) {
    int at = c->*place;
    if (at < 0) return;
    (size_t(at) < entries.size() ? entries[at] : added[at - entries.size()]).component = nullptr;
    c->*place = -1;
    holes = true;
}

// Closes the holes and sorts the newcomers in. While the list runs this waits, as run goes by
// index.
void HookList::tidy() {
    if (busy || (!holes && added.empty())) return;
    auto gone = [](const Entry& e) { return !e.component; };
    size_t first = entries.size();  // the first entry whose place changes
    if (holes) {
        first = std::find_if(entries.begin(), entries.end(), gone) - entries.begin();
        std::erase_if(entries, gone);
        std::erase_if(added, gone);
    }
    if (!added.empty()) {
        std::sort(added.begin(), added.end());
        // Entries before the smallest newcomer stay where they are. With orders 1, 3, 5 and a new
        // 2, `first` is 1: only the part from there is merged and gets new places. An earlier hole
        // moves `first` further down.
        first = std::min<size_t>(first, std::lower_bound(entries.begin(), entries.end(), added[0]) - entries.begin());
        size_t middle = entries.size();
        entries.insert(entries.end(), added.begin(), added.end());
        std::inplace_merge(entries.begin() + first, entries.begin() + middle, entries.end());
        added.clear();
    }
    for (size_t i = first; i < entries.size(); i++) entries[i].component->*place = int(i);
    holes = false;
}

// Components that join while the list runs have their turn in the next frame.
template <class Hook>
void HookList::run(Hook&& hook) {
    // Tidying comes before `busy` is set, since it does nothing afterwards. From then on add only
    // touches `added`, and `entries` neither grows nor moves.
    tidy();
    busy = true;
    // Two loops over one index, so that the try block is entered once and not for each component.
    // If entry 4 throws, i is still 4 when it is reported, and the outer loop goes on with 5.
    for (size_t i = 0; i < entries.size(); i++) {
        const Thing* current = nullptr;
        try {
            for (; i < entries.size(); i++)
                if (Component* c = entries[i].component) {
                    current = c;
                    hook(*c);
                }
        } catch (...) { reportFailure(current, "frame hook"); }
    }
    busy = false;
}

// ---- Objects ------------------------------------------------------------------------------------------------------

Object* World::make(std::string name) { return quitting ? nullptr : new Object(std::move(name)); }

// Only unhooks the object. Its active state is left as it was; attach and destroyTrees see to that
// themselves.
void World::detach(Object* object) {
    auto& siblings = object->up ? object->up->down : roots;
    if (object->up || object->isRoot) std::erase(siblings, object);
    object->up = nullptr;
    object->isRoot = false;
}

void World::attach(Object* object, Object* parent) {
    detach(object);
    object->up = parent;
    if (parent) parent->down.push_back(object);
    else {
        object->isRoot = true;
        roots.push_back(object);
    }
    // Dying is inherited, so a move can also end it: an object taken out of a dying parent lives
    // on, unless its own destruction was asked for.
    bool dies = object->destroyAsked || (parent && parent->isDying);
    if (dies != object->isDying) setDying(object);
    updateActive(object);
}

void World::hang(Object* loose, Object* parent) {
    loose->up = parent;
    parent->down.push_back(loose);
}

// Each object looks at its parent's flag, so the parent has to be set before its children.
void World::setDying(Object* object) {
    object->isDying = object->destroyAsked || (object->up && object->up->isDying);
    for (Object* child : object->down) setDying(child);
}

void World::collect(Object* object, std::vector<Ref<Component>>& into) {
    for (Component* c : object->parts) into.push_back(c);
    for (Object* child : object->down) collect(child, into);
}

// `depth` keeps stepFrame from emptying the graveyard while a hook is on the stack. It is lowered
// only if guarded returns, so exceptions must not leave guarded.
template <class F>
void World::hook(Component* c, const char* doing, F&& call) {
    depth++;
    guarded(c, doing, call);
    depth--;
}

// First the whole tree's state changes, then the hooks run: each looks at the state as it is by then, since hooks
// before it may have changed it again.
void World::updateActive(Object* object) {
    // A root needs no active parent. A loose object has neither a parent nor isRoot and so is
    // inactive, however it is shown.
    bool on = object->isShown && !object->isDoomed && (object->up ? object->up->isActive : object->isRoot);
    if (on == object->isActive) return;
    std::vector<Ref<Component>> changed;
    auto change = [&](auto& self, Object* o) -> void {
        o->isActive = on;
        for (Component* c : o->parts) {
            changed.push_back(c);
            setLive(c, on);
            if (!on && c->hasRoutines) Routines::stopOf(c);
        }
        // Hiding reaches all children that are still active. Showing stops at a child that is
        // hidden itself or doomed, and all below it stays off.
        for (Object* child : o->down)
            if (child->isActive != on && (!on || (child->isShown && !child->isDoomed))) self(self, child);
    };
    change(change, object);
    if (on)
        for (auto& c : changed)  // hidden and shown again by the hook of another: it hears of both
            if (c && c->running) run(c.get(), false);
    // Showing hooks of the whole tree come before the first created or enabled hook, which settle
    // runs below. A component whose object was hidden again by an earlier hook is left out.
    if (on)
        for (auto& c : changed)
            if (c && c->info->onShowing && c->owner->isActive) hook(c.get(), "showing hook", [&] { c->onShowing(); });
    for (auto& c : changed)
        if (Component* component = c.get()) settle(component);
}

// The flag is set before the hook, so a hook that leads back here doesn't run it a second time.
void World::wake(Component* c) {
    if (c->created || !c->owner || !c->owner->isActive) return;
    c->created = true;
    hook(c, "created hook", [&] { c->onCreated(); });
}

void World::settle(Component* c) {
    wake(c);
    // Worked out only after wake, because the created hook may have hidden, disabled or destroyed
    // the component.
    bool on = c->isEnabled && !c->isDead && c->owner && c->owner->isActive && c->created;
    if (on != c->running) run(c, on);
}

void World::run(Component* c, bool on) {
    c->running = on;
    if (on) {
        // A component that hasn't started waits for runStarted, which adds it to the frame lists
        // after its started hook. That way onFrame can't come before onStarted.
        if (!c->started) toStart.push_back(c);
        else {
            if (c->info->onFrame) frames.add(c);
            if (c->info->onLateFrame) lateFrames.add(c);
        }
        hook(c, "enabled hook", [&] { c->onEnabled(); });
    } else {
        frames.remove(c);
        lateFrames.remove(c);
        // The list is taken out first, so whatever these calls do to `heard` doesn't disturb the
        // loop.
        for (auto& leave : std::exchange(c->heard, {})) leave();
        hook(c, "disabled hook", [&] { c->onDisabled(); });
    }
}

// On an inactive object no hook runs yet; updateActive makes up for it when the object is shown.
// The result can already be destroyed by its own hooks, though its memory remains for now.
Component* World::addComponent(Object* object, const TypeInfo& type) {
    if (!type.make) throw std::logic_error(std::string(type.name) + " can't be added to an object");
    if (quitting) return nullptr;
    Component* c = type.make();
    c->info = &type;
    c->owner = object;
    c->serial = ++serial;
    object->parts.push_back(c);
    if (object->isActive) {
        setLive(c, true);
        Ref<Component> made = c;
        if (type.onShowing) hook(c, "showing hook", [&] { c->onShowing(); });
        if (made) settle(c);
    }
    return c;
}

// `kinds` keeps pointers to the lists inside the map. An unordered_map leaves its elements in
// place when it grows, so they hold as long as no entry is erased.
std::vector<Component*>& World::live(const TypeInfo& type) {
    auto [at, isNew] = lives.try_emplace(&type);
    if (isNew) kinds.push_back({&type, &at->second});
    return at->second;
}

void World::setLive(Component* c, bool on) {
    auto& list = live(*c->info);
    if (on == (c->liveAt >= 0)) return;
    if (on) {
        c->liveAt = int(list.size());
        list.push_back(c);
    } else {
        // The last one fills the gap: A, B, C without A becomes C, B, so these lists are in no
        // fixed order. liveAt is set to -1 at the end because c may itself be the last.
        list[c->liveAt] = list.back();
        list[c->liveAt]->liveAt = c->liveAt;
        list.pop_back();
        c->liveAt = -1;
    }
}

// ---- Destruction --------------------------------------------------------------------------------------------------

void World::destroyLater(Object* object) {
    // Only marks the tree as dying and notes the object; runDestruction does the work later in the
    // frame. Asking twice has no effect.
    if (object->destroyAsked || object->isDoomed) return;
    object->destroyAsked = true;
    setDying(object);
    dyingObjects.push_back(object);
}

// All disabled hooks run before anything is destroyed, and nothing can be shown again meanwhile.
void World::destroyTrees(std::vector<Object*> trees) {
    std::vector<Ref<Object>> left;
    for (Object* tree : trees)
        if (!tree->isDoomed) left.push_back(tree);
    auto doom = [](auto& self, Object* o) -> void {
        o->isDoomed = o->isDying = true;
        for (Object* child : o->down) self(self, child);
    };
    // Every tree is doomed before the first hook runs, so updateActive can only switch them off.
    for (auto& tree : left) doom(doom, tree.get());
    for (auto& tree : left)
        if (tree) updateActive(tree.get());
    // Collected after the disabled hooks, which may have added or removed components. Those that
    // had no created hook get no destroyed hook either.
    std::vector<Ref<Component>> all;
    for (auto& tree : left)
        if (tree) collect(tree.get(), all);
    for (auto& c : all)
        if (c && c->created && !c->isDead) {
            c->isDead = true;
            hook(c.get(), "destroyed hook", [&] { c->onDestroyed(); });
        }
    auto bury = [this](auto& self, Object* o) -> void {
        for (Object* child : o->down) self(self, child);
        for (Component* c : o->parts) {
            c->isDead = true;
            c->forget();
            graveyard.push_back(c);
        }
        o->forget();
        graveyard.push_back(o);
    };
    // A tree that lay inside another one is already buried by now; its Ref is empty and it is
    // skipped.
    for (auto& tree : left)
        if (Object* o = tree.get()) {
            detach(o);
            bury(bury, o);
        }
}

void World::leaveScene() {
    // A copy, since destroying a root takes it out of `roots`.
    std::vector<Object*> leaving;
    for (Object* root : roots)
        if (!root->survives) leaving.push_back(root);
    destroyTrees(leaving);
}

// Disabled and destroyed hooks run as for a destroyed object. Either may remove the component
// again or destroy its object, so `still` is checked after each; what remains to be done would
// otherwise be done twice.
void World::removeComponent(Component* c) {
    if (c->isDead || !c->owner) return;
    c->isEnabled = false;
    Ref<Component> still = c;
    Routines::stopOf(c);
    settle(c);
    if (!still || c->isDead) return;
    c->isDead = true;
    if (c->created) hook(c, "destroyed hook", [&] { c->onDestroyed(); });
    if (!still) return;
    setLive(c, false);
    std::erase(c->owner->parts, c);
    c->forget();
    graveyard.push_back(c);
}

// Code of a destroyed thing may still be running, so its memory goes only when the frame is over. That of all screens
// takes longer than a frame may: what is left goes in the next ones.
void World::emptyGraveyard(size_t most) {
    for (; most && !graveyard.empty(); most--) {
        Thing* dead = graveyard.back();
        graveyard.pop_back();
        if (auto* o = dynamic_cast<Object*>(dead)) delete o;
        else delete static_cast<Component*>(dead);
    }
}

void World::runDestruction() {
    // The last entry fills the gap and i steps back so that it is looked at as well. At 0 the
    // index wraps around, and i++ brings it back to 0.
    for (size_t i = 0; i < timedDeaths.size(); i++)
        if (timedDeaths[i].at <= now) {
            if (Object* o = timedDeaths[i].object.get()) destroyLater(o);
            timedDeaths[i--] = timedDeaths.back();
            timedDeaths.pop_back();
        }
    while (!dyingObjects.empty() || !dyingComponents.empty()) {  // hooks may ask for more
        // Moved out first, because hooks add to these lists while they are walked. The outer loop
        // picks up what they added.
        auto components = std::move(dyingComponents);
        dyingComponents.clear();
        for (auto& c : components)
            if (c) removeComponent(c.get());
        auto objects = std::move(dyingObjects);
        dyingObjects.clear();
        for (auto& o : objects)
            if (o && o->destroyAsked) destroyTrees({o.get()});
    }
}

void World::takeDown() {
    // From here on make and addComponent return null. The queues are cleared after the trees are
    // gone, since hooks may still fill them until then.
    quitting = true;
    destroyTrees(roots);
    Routines::clear();
    dyingObjects.clear();
    dyingComponents.clear();
    timedDeaths.clear();
    toStart.clear();
    calls.clear();
    emptyGraveyard(SIZE_MAX);
    finishFiles();
    quitting = false;
}

// ---- The frame ----------------------------------------------------------------------------------------------------

static auto& phases() {
    // Built on first use, so AtPhase objects that are globals of other files can register in
    // whatever order they are initialised. The size relies on Draw being the last phase.
    static std::array<std::vector<std::function<void()>>, size_t(Phase::Draw) + 1> all;
    return all;
}
AtPhase::AtPhase(Phase phase, std::function<void()> run) { phases()[size_t(phase)].push_back(std::move(run)); }
static void runPhase(Phase phase) {
    for (auto& run : phases()[size_t(phase)]) guarded(nullptr, "a system of the frame", run);
}

void World::runStarted() {
    for (int round = 0; !toStart.empty(); round++) {
        // Started hooks may enable further components. These form the next batch and still start
        // in this frame.
        auto batch = std::move(toStart);
        toStart.clear();
        std::stable_sort(batch.begin(), batch.end(), [](auto& a, auto& b) {
            int x = a ? a->info->order : 0, y = b ? b->info->order : 0;
            return x != y ? x < y : (a && b && a->serial < b->serial);
        });
        for (auto& c : batch) {
            // A component that was disabled and enabled again before its start is listed twice;
            // `started` catches the second.
            if (!c || !c->running || c->started) continue;
            c->started = true;
            hook(c.get(), "started hook", [&] { c->onStarted(); });
            // If its own hook disabled it, it joins no list now. run adds it when it is enabled
            // again, as it has started by then.
            if (!c || !c->running) continue;
            if (c->info->onFrame) frames.add(c.get());
            if (c->info->onLateFrame) lateFrames.add(c.get());
        }
    }
}

void runStartedHooks() { World::get().runStarted(); }

void World::runCalls() {
    for (auto it = calls.begin(); it != calls.end();) {
        if (!it->owner || !it->action) {
            it = calls.erase(it);
            continue;
        }
        if (it->at > now) {
            ++it;
            continue;
        }
        // Action and owner are copied and the iterator moved on before the call, since erasing
        // destroys the entry. Calls added meanwhile go into a list, which leaves the iterator
        // valid.
        auto action = it->action;
        Ref<Component> owner = it->owner;
        if (it->period >= 0) {
            // Counted from the time it was due, not from now, so delays don't add up: due at 2
            // with a period of .5, the next is at 2.5 even if this one ran at 2.1. A late call
            // catches up by one period a frame.
            it->at += std::max(it->period, 1e-4f);
            ++it;
        } else it = calls.erase(it);
        hook(owner.get(), "delayed call", [&] { action(); });
    }
}

void stepFrame(float realSeconds) {
    World& w = World::get();
    w.depth++;
    w.frame++;
    w.unscaledDelta = realSeconds;
    // After a stall of 2 seconds the game moves on by .1 at a scale of 1, while real time takes
    // the full 2.
    w.delta = std::min(realSeconds, .1f) * Clock::scale();
    w.real += realSeconds;
    w.now += w.delta;
    runPhase(Phase::Input);
    runPhase(Phase::Contacts);
    // Before the frame hooks, so a component that starts here has its first onFrame in the same
    // frame.
    w.runStarted();
    runPhase(Phase::Started);
    w.frames.run([](Component& c) { c.onFrame(); });
    runPhase(Phase::Frame);
    Routines::run();
    w.runCalls();
    runPhase(Phase::Routines);
    runPhase(Phase::Animation);
    w.lateFrames.run([](Component& c) { c.onLateFrame(); });
    runPhase(Phase::LateFrame);
    w.runDestruction();
    runPhase(Phase::Destruction);
    runPhase(Phase::Layout);
    runPhase(Phase::Draw);
    constexpr size_t kAFrame = 4000;  // takes a millisecond
    // Up to 64000 dead the limit is 4000; with 160000 it is 10000, so a large pile shrinks faster.
    // A frame inside another frame or hook frees nothing.
    if (--w.depth == 0) w.emptyGraveyard(std::max(kAFrame, w.graveyard.size() / 16));
}

template <class F>
static void tellAll(const char* doing, F&& tell) {
    // Copied before the first call, since hooks may change the live lists. These hold components
    // on active objects only, so hidden ones hear nothing.
    std::vector<Ref<Component>> all;
    for (auto& [type, list] : World::get().lives)
        for (Component* c : list) all.push_back(c);
    for (auto& c : all)
        if (c && c->enabled()) guarded(c.get(), doing, [&] { tell(*c); });
}
void appPaused(bool paused) {
    tellAll("pause hook", [&](Component& c) { c.onPause(paused); });
}
void appFocused(bool focused) {
    tellAll("focus hook", [&](Component& c) { c.onFocus(focused); });
}
// takeDown frees the whole graveyard at once, including things whose code would still be on the
// stack.
static void notInFrame() {
    if (World::get().depth) throw std::logic_error("the world can't be taken down from inside a frame");
}
void appQuits() {
    notInFrame();
    tellAll("quit hook", [](Component& c) { c.onQuit(); });
    World::get().takeDown();
    mainQueue().clear();
}

bool isEnding() { return World::get().quitting; }

void restartWorld() {
    notInFrame();
    World& w = World::get();
    w.takeDown();
    dropReplies();
    mainQueue().clear();
    w.delta = w.unscaledDelta = 0;
    w.scale = 1;
    w.isHalted = false;
    w.now = w.real = 0;
    w.frame = 0;
    // Last, so that hooks run by takeDown still find the globals as they were.
    GlobalBase::resetAll();
}

float Clock::delta() { return World::get().delta; }
float Clock::unscaledDelta() { return World::get().unscaledDelta; }
double Clock::now() { return World::get().now; }
double Clock::real() { return World::get().real; }
long Clock::frame() { return World::get().frame; }
// Halting leaves the set scale untouched, and it is back when the halt ends.
float Clock::scale() { return World::get().isHalted ? 0 : World::get().scale; }
void Clock::setScale(float scale) { World::get().scale = std::max(scale, 0.f); }
void Clock::halt(bool on) { World::get().isHalted = on; }
