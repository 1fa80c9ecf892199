/*
 * Turns objects in two ways: MyRotate and ToolRotate start a tween when enabled, while the others
 * change the rotation in onFrame. The tweened ones return to InitV3, which onCreated has to store
 * before the first turn starts.
 */
#include "game/battle/effects/movers.h"

#include "engine/core/clock.h"

DESCRIBE_TYPE(MyRotate, fields(RotateV3, Time, IsLoop, yoyoLoop))
DESCRIBE_TYPE(ToolRotate, fields(RotateV3, time, IsLoop, isUnscaled, _looptype))
DESCRIBE_TYPE(Rotate)
DESCRIBE_TYPE(Rotation)
DESCRIBE_TYPE(DoRotate, fields(speed))
DESCRIBE_TYPE(SpinnerRotate, fields(Segments))

static Tween turnOn(ObjectRef object, Vec3 angles, float seconds, bool loops, Loop kind) {
    Tween turn = turnBy(object, angles, seconds);
    turn.ease(Ease::Linear);
    // -1 repeats without end; otherwise the turn runs once and kind has no effect.
    if (loops) turn.loops(-1, kind);
    return turn;
}

void MyRotate::onEnabled() {
    bool swings = yoyoLoop;
    // yoyoLoop alone is enough to loop, even with IsLoop off.
    Tween turn = turnOn(object(), RotateV3, Time, IsLoop || swings, swings ? Loop::ThereAndBack : Loop::Restart);
    if (swings) turn.ease(Ease::Out);
}
void MyRotate::onDisabled() {
    // The tweens stop first, or one still running could turn the object away again.
    stopTweens(object());
    object()->setRotation(InitV3);
}

void ToolRotate::onEnabled() {
    // Resetting here keeps a turn that was cut short from adding to the next.
    object()->setRotation(InitV3);
    tweener = turnOn(object(), RotateV3, time, IsLoop, _looptype);
    if (isUnscaled) tweener.unscaled();
}

static void turnAbout(ObjectRef object, float degrees) {
    // The new turn stands on the right, so it is about the object's own axis; Rotate puts it on
    // the left for the world's.
    object->setRotation(object->rotation() * Quat::about(Vec3::up(), degrees));
}
void Rotate::onFrame() {
    constexpr float kPace = 100;
    object()->setWorldRotation(Quat::about(Vec3::up(), kPace * Clock::delta()) * object()->worldRotation());
}
void Rotation::onFrame() { turnAbout(object(), 1); }
void DoRotate::onFrame() { turnAbout(object(), speed * Clock::delta()); }

void SpinnerRotate::onFrame() {
    constexpr double kStep = .1;
    // Real time is compared, and Segments below 1 would break the divisions below.
    if (Segments < 1 || Clock::real() < nextFrame) return;
    nextFrame = Clock::real() + kStep;
    rotation = (rotation + 1) % Segments;
    // Twelve segments make steps of 30 degrees, so a rotation of 3 stands at 90.
    object()->setRotation(Quat::about(-Vec3::forward(), float(360 / Segments * rotation)));
}
