/*
 * Moves values over time: a started tween sits in one shared list, which is gone through in the
 * animation phase until the tween's rounds are up, it is stopped, or its target is gone. The list
 * owns the states, while a Tween handle refers to its state weakly and can outlive it. A tween
 * begins at its first advance after the delay; there it reads its starting value and takes over
 * from older ones on the same target and property. The functions at the end wrap this for an
 * object's place, scale, rotation and shake, and for plain numbers.
 */
#include "engine/core/tween.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/core/world.h"

struct Tween::State {
    Ref<Thing> target;
    // The pointer is kept, not the text, so pass a literal. Null keeps the tween out of all
    // contests over a value.
    const char* property;
    float duration, delay = 0;
    double start = 0;
    bool realTime = false, begun = false, over = false;
    bool muted = false;  // a newer one has taken its value for good
    int waits = 0;       // an endless one: how many newer ones hold its value
    // Below zero the tween is endless.
    int rounds = 1;
    Loop loop = Loop::Restart;
    Ease ease = Ease::Out;
    Curve curve;
    std::function<void()> begin;
    std::function<void(float)> apply;
    Action<> step, done;
    std::vector<std::weak_ptr<State>> holds;

    float shaped(float t) const { return curve.empty() ? eased(ease, t) : curve.at(t); }
    // Gives the progress to apply, with 0 the start and 1 the goal. With a duration of 2 and 3
    // Incremental rounds, 3 seconds make round 1.5, so the result is 1 + shaped(.5); at the end it
    // is 2 + shaped(1). ThereAndBack with an even number of rounds ends at shaped(0), where it
    // began. A zero duration counts as a huge round, so finite tweens land on their end at once.
    float valueAt(float passed) const {
        float round = duration > 0 ? passed / duration : 1e9f;
        if (rounds >= 0 && round >= rounds) {
            bool back = loop == Loop::ThereAndBack && rounds % 2 == 0;
            return (loop == Loop::Incremental ? rounds - 1 : 0) + shaped(back ? 0 : 1);
        }
        float whole = std::floor(round), part = round - whole;
        if (loop == Loop::ThereAndBack && int(whole) % 2) part = 1 - part;
        return (loop == Loop::Incremental ? whole : 0) + shaped(part);
    }
};

class Tweens {
public:
    static std::vector<std::shared_ptr<Tween::State>>& all() {
        static std::vector<std::shared_ptr<Tween::State>> list;
        return list;
    }
    static Tween add(std::shared_ptr<Tween::State> state) {
        Tween handle;
        handle.state = state;
        all().push_back(std::move(state));
        return handle;
    }
    static void run() {
        // The copy also keeps the states alive while they run. What a callback adds has its first
        // turn in the next run.
        auto list = all();  // callbacks start and stop others
        for (auto& tween : list) {
            if (tween->over) continue;
            // Without its target a tween ends silently, as apply may dereference it; done isn't
            // called.
            if (!tween->target) {
                end(*tween);
                continue;
            }
            double now = tween->realTime ? Clock::real() : Clock::now();
            float passed = float(now - tween->start) - tween->delay;
            if (passed < 0) continue;
            bool last = tween->rounds >= 0 && passed >= tween->duration * tween->rounds - 1e-5f;
            guarded(tween->target.get(), "a tween", [&] { advance(*tween, passed, last); });
        }
        // Cleared from the list itself, not the copy, since callbacks may have added to it
        // meanwhile.
        std::erase_if(all(), [](auto& tween) { return tween->over; });
    }
    static void advance(Tween::State& tween, float passed, bool last) {
        if (!tween.begun) start(tween);
        // A muted or waiting tween still keeps its time and calls step and done; it just doesn't
        // write. The last advance uses the exact full length, so a long frame can't overshoot the
        // goal.
        if (!tween.muted && !tween.waits)
            tween.apply(tween.valueAt(last ? tween.duration * std::max(tween.rounds, 1) : passed));
        // Ended before the callbacks, so that these see it as not running, and stopping it from
        // there does nothing.
        if (last) end(tween);
        tween.step();
        if (last) tween.done();
    }
    static void end(Tween::State& tween) {
        tween.over = true;
        for (auto& held : tween.holds)
            if (auto other = held.lock()) other->waits--;
        tween.holds.clear();
    }

private:
    // The latest to begin wins, not the latest created: a delayed tween disturbs nobody until its
    // delay is over. Finite rivals are muted for good, even if this one is stopped early. Endless
    // ones wait, and write again once all that hold them have ended.
    static void start(Tween::State& tween) {
        tween.begun = true;
        for (auto& other : all()) {
            if (!tween.property || !other->property) continue;
            if (other.get() == &tween || other->over || !other->begun) continue;
            // Compared as text, because equal literals may have different addresses.
            if (!(other->target == tween.target) || std::strcmp(other->property, tween.property)) continue;
            if (other->rounds >= 0) other->muted = true;
            else {
                other->waits++;
                tween.holds.push_back(other);
            }
        }
        // Called after the loop, as begin may start tweens and so change the list being walked.
        tween.begin();
    }
};
static const AtPhase runTweens(Phase::Animation, Tweens::run);

Tween startTween(Ref<Thing> target, const char* property, float seconds, std::function<void()> begin,
                 std::function<void(float)> apply) {
    auto state = std::make_shared<Tween::State>();
    state->target = target;
    state->property = property;
    state->duration = std::max(seconds, 0.f);
    state->start = Clock::now();
    state->begin = std::move(begin);
    state->apply = std::move(apply);
    return Tweens::add(state);
}

template <class F>
static Tween& with(Tween& tween, std::weak_ptr<Tween::State>& state, F&& change) {
    // On a handle whose tween is gone the change is dropped, and the chain goes on.
    if (auto s = state.lock()) change(*s);
    return tween;
}
Tween& Tween::delay(float seconds) {
    return with(*this, state, [&](State& s) { s.delay = seconds; });
}
Tween& Tween::ease(Ease ease) {
    return with(*this, state, [&](State& s) { s.ease = ease; });
}
Tween& Tween::ease(Curve curve) {
    return with(*this, state, [&](State& s) { s.curve = std::move(curve); });
}
Tween& Tween::loops(int count, Loop kind) {
    return with(*this, state, [&](State& s) { s.rounds = count, s.loop = kind; });
}
Tween& Tween::unscaled(bool on) {
    // The start is taken anew because times of the two clocks can't be compared. On a running
    // tween this sets its time back to zero.
    return with(*this, state, [&](State& s) { s.realTime = on, s.start = on ? Clock::real() : Clock::now(); });
}
Tween& Tween::onStep(Action<> action) {
    return with(*this, state, [&](State& s) { s.step = std::move(action); });
}
Tween& Tween::onDone(Action<> action) {
    return with(*this, state, [&](State& s) { s.done = std::move(action); });
}
bool Tween::running() const {
    auto s = state.lock();
    return s && !s->over;
}
// With complete, the tween jumps to its end and calls step and done, beginning first if it hadn't
// yet. Otherwise the value stays where it is and no callback runs.
void Tween::stop(bool complete) {
    auto s = state.lock();
    if (!s || s->over) return;
    if (complete && s->target) Tweens::advance(*s, 0, true);
    else Tweens::end(*s);
}

// A tween on a component also counts as one on its object, but not the other way round.
static bool isOn(const Ref<Thing>& tweened, const Ref<Thing>& target) {
    if (tweened == target) return true;
    auto* component = dynamic_cast<Component*>(tweened.get());
    return component && component->object().get() == target.get();
}

void stopTweens(Ref<Thing> target, bool complete) {
    if (!target) return;
    for (auto& tween : std::vector(Tweens::all()))
        if (!tween->over && isOn(tween->target, target)) {
            if (complete) Tweens::advance(*tween, 0, true);
            else Tweens::end(*tween);
        }
}

// ---- Objects ------------------------------------------------------------------------------------------------------

template <class V, class Get, class Set>
static Tween tweenObject(ObjectRef object, const char* property, Get get, Set set, V goal, float seconds) {
    return tweenValue<V>(
        object, property, [=]() -> V { return get(*object); }, [=](V v) { set(*object, v); }, goal, seconds);
}

Tween moveTo(ObjectRef object, Vec3 position, float seconds) {
    return tweenObject(
        object, "place", [](Object& o) { return o.position(); }, [](Object& o, Vec3 v) { o.setPosition(v); }, position,
        seconds);
}
Tween moveXTo(ObjectRef object, float x, float seconds) {
    return tweenObject(
        object, "x", [](Object& o) { return o.position().x; },
        [](Object& o, float v) {
            // Read afresh at each step, so that moveXTo and moveYTo can run side by side without
            // undoing each other.
            Vec3 p = o.position();
            o.setPosition({v, p.y, p.z});
        },
        x, seconds);
}
Tween moveYTo(ObjectRef object, float y, float seconds) {
    return tweenObject(
        object, "y", [](Object& o) { return o.position().y; },
        [](Object& o, float v) {
            Vec3 p = o.position();
            o.setPosition({p.x, v, p.z});
        },
        y, seconds);
}
Tween moveWorldTo(ObjectRef object, Vec3 position, float seconds) {
    // Shares "place" with moveTo, so the newer of the two takes over though one works in world and
    // the other in local coordinates.
    return tweenObject(
        object, "place", [](Object& o) { return o.worldPosition(); }, [](Object& o, Vec3 v) { o.setWorldPosition(v); },
        position, seconds);
}
Tween scaleTo(ObjectRef object, Vec3 scale, float seconds) {
    return tweenObject(
        object, "scale", [](Object& o) { return o.scale(); }, [](Object& o, Vec3 v) { o.setScale(v); }, scale, seconds);
}
Tween turnTo(ObjectRef object, Vec3 angles, float seconds) {
    // Shared, because begin writes it and apply reads it from separate closures.
    auto from = std::make_shared<Quat>();
    Quat goal = Quat::euler(angles);
    return startTween(
        object, "turn", seconds, [=] { *from = object->rotation(); },
        [=](float t) { object->setRotation(slerp(*from, goal, t)); });
}
Tween turnBy(ObjectRef object, Vec3 degrees, float seconds) {
    auto from = std::make_shared<Quat>();
    // The angles are scaled before they become a rotation, so whole turns survive: 720 degrees are
    // one full turn at t = .5.
    return startTween(
        object, "turn", seconds, [=] { *from = object->rotation(); },
        [=](float t) { object->setRotation(*from * Quat::euler(degrees * t)); });
}
Tween shake(ObjectRef object, float seconds, Vec3 strength, int vibrations) {
    struct Share {  // of what all shakes together make
        ObjectRef object;
        Vec3 now;
        void set(Vec3 shift) {
            // Adds just the difference to its previous share, leaving other shakes' parts alone:
            // going from 1 to 3 adds 2.
            if (object) object->shift += shift - now;
            now = shift;
        }
        // Takes this shake's part back out when the tween's closures are destroyed, also after an
        // early stop.
        ~Share() { set({}); }
    };
    auto share = std::make_shared<Share>(Share{object, {}});
    return startTween(
               object, nullptr, seconds, [] {},
               [=](float t) {
                   // Here t serves as time, hence the linear ease. The axes swing at different
                   // rates so that the path isn't a straight line, and the fading brings the shift
                   // to zero at t = 1.
                   float swing = t * float(vibrations) * kPi * 2, fading = 1 - t;
                   share->set(strength * Vec3{std::sin(swing), std::sin(swing * 1.3f), std::sin(swing * .7f)} * fading);
               })
        .ease(Ease::Linear);
}
Tween tweenNumber(Ref<Thing> owner, float from, float to, float seconds, std::function<void(float)> set) {
    // All numbers of one owner share this property, so a second one mutes a finite first even if
    // they set different things.
    return startTween(
        owner, "number", seconds, [] {}, [=](float t) { set(mix(from, to, t)); });
}
