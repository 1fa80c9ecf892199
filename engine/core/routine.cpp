/*
 * Keeps started routines in one list and carries them on from wait to wait. start() runs a routine
 * at once up to its first wait; run() then walks the list and resumes those whose time has passed
 * and whose condition holds. Stopping only sets a flag in the shared Run, and run() later erases
 * the entry, which destroys the frame.
 */
#include "engine/core/routine.h"

#include <algorithm>

#include "engine/core/world.h"

namespace {
struct Started {
    Ref<Component> owner;
    // Only compared, never followed: while the component is being destroyed its handle already
    // reads as none, but the address still matches.
    Component* ownerKey;
    Routine routine;
    std::shared_ptr<Routine::Run> run;
};
std::list<Started>& started() {
    static std::list<Started> list;
    return list;
}
}

// Runs it on to its next wait. A frame that has been stopped meanwhile is dropped by whoever walks the list.
static void resume(Started& s) {
    auto run = s.run;
    World& w = World::get();
    run->running = true;
    run->wait = {};
    w.depth++;
    run->inner.resume();
    w.depth--;
    run->running = false;
    run->since = w.now;
    run->sinceReal = w.real;
    run->frame = w.frame;
}

RoutineRef Routines::start(Component* owner, Routine routine) {
    auto& s = started().emplace_back(Started{owner, owner, std::move(routine), std::make_shared<Routine::Run>()});
    auto handle = s.routine.handle;
    handle.promise().run = s.run.get();
    s.run->inner = handle;
    RoutineRef ref;
    ref.run = s.run;
    resume(s);
    // run() drops a routine it finds finished without asking for its failure, so one thrown before
    // the first wait is reported here.
    if (handle.done() && handle.promise().failure)
        guarded(owner, "a routine", [&] { std::rethrow_exception(std::exchange(handle.promise().failure, nullptr)); });
    return ref;
}

void Routines::stopOf(Component* owner) {
    for (auto& s : started())
        if (s.ownerKey == owner) s.run->stopped = true;
}

void Routines::run() {
    World& w = World::get();
    for (auto it = started().begin(); it != started().end();) {
        Started& s = *it;
        auto& run = *s.run;
        auto handle = s.routine.handle;
        bool over = run.stopped || handle.done() || !s.owner;
        double waited = run.wait.real ? w.real - run.sinceReal : w.now - run.since;
        // One that has run in this frame waits for the next, even if it was started during this
        // walk. A time of -1 always passes.
        if (!over && run.frame < w.frame && waited >= run.wait.time - 1e-6) {
            bool ready = !run.wait.ready;
            if (!ready) over = !guarded(s.owner.get(), "a routine's condition", [&] { ready = run.wait.ready(); });
            if (!over && ready) {
                resume(s);
                over = run.stopped || handle.done();
                if (handle.done() && handle.promise().failure)
                    guarded(s.owner.get(), "a routine", [&] { std::rethrow_exception(handle.promise().failure); });
            }
        }
        if (over) {
            Started dropped = std::move(s);  // its locals' destructors may start or stop other routines
            it = started().erase(it);
        } else ++it;
    }
}

void Routines::clear() { started().clear(); }

void RoutineRef::stop() const {
    if (auto r = run.lock()) r->stopped = true;
}
