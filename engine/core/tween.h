#pragma once
// Tweens move a value to its goal over some time:
//
//     moveTo(card, {0, 100, 0}, .3f).delay(.1f).ease(Ease::OutBack).onDone(this, &Panel::Ready);
//
// They go on while their target is hidden and die silently with it. Once a newer one on the same value has begun, the
// older ones no longer touch it (an endless one until the newer has ended); their completion still comes on time.
#include <functional>

#include "engine/core/action.h"
#include "engine/core/curve.h"
#include "engine/core/object.h"

ENUM(Loop, Restart, ThereAndBack, Incremental)

class Tween {
public:
    Tween& delay(float seconds);
    Tween& ease(Ease ease);
    Tween& ease(Curve curve);
    Tween& loops(int count, Loop kind = Loop::Restart);  // -1: endless
    Tween& unscaled(bool on = true);                     // runs on real time, also while the game stands still
    Tween& onStep(Action<> action);
    Tween& onDone(Action<> action);
    template <class T, class F>
    Tween& onDone(T* owner, F operation) {
        return onDone(Action<>(owner, operation));
    }
    void stop(bool complete = false);  // complete: jumps to the end and runs onDone
    bool running() const;

    struct State;

private:
    friend class Tweens;
    std::weak_ptr<State> state;
};

// Relative to the parent
Tween moveTo(ObjectRef object, Vec3 position, float seconds);
Tween moveXTo(ObjectRef object, float x, float seconds);
Tween moveYTo(ObjectRef object, float y, float seconds);
Tween scaleTo(ObjectRef object, Vec3 scale, float seconds);
Tween turnTo(ObjectRef object, Vec3 angles, float seconds);   // the short way
Tween turnBy(ObjectRef object, Vec3 degrees, float seconds);  // by full turns, if it is that much
Tween moveWorldTo(ObjectRef object, Vec3 position, float seconds);
Tween shake(ObjectRef object, float seconds, Vec3 strength, int vibrations = 10);  // about its place, dying down;
// several at once add up, and none leaves a trace

// Any other value. `property` names what is changed: tweens of one name on one target compete. The value is read when
// the tween begins. Use it for the fields of components too: fadeTo and the like stand beside their widgets.
template <class V>
Tween tweenValue(Ref<Thing> target, const char* property, std::function<V()> get, std::function<void(V)> set, V goal,
                 float seconds);
Tween tweenNumber(Ref<Thing> owner, float from, float to, float seconds, std::function<void(float)> set);

void stopTweens(Ref<Thing> target, bool complete = false);  // of an object: those on its components, too

// ---- Details
// A property of nullptr competes with nothing.
// `begin` runs when the delay is over; `apply` gets 0 to 1, and beyond for incremental loops.
Tween startTween(Ref<Thing> target, const char* property, float seconds, std::function<void()> begin,
                 std::function<void(float)> apply);

template <class V>
Tween tweenValue(Ref<Thing> target, const char* property, std::function<V()> get, std::function<void(V)> set, V goal,
                 float seconds) {
    auto from = std::make_shared<V>();
    return startTween(
        target, property, seconds, [=] { *from = get(); }, [=](float t) { set(mix(*from, goal, t)); });
}
