#include "game/ui/ui_tweens.h"

DESCRIBE_TYPE(BreathButton, fields(breathSize, breathRate))
DESCRIBE_TYPE(ButtonEffect, fields(DoScale, StartScale, EndScale))

DESCRIBE_TYPE(DoSth, fields(IgnoreTime, doScale, startScale, endScale, Slife, ScaleDelay, ScaleLoop, ScaleLoopTimes,
                            ScaleType, ScaleEaseType, ScaleCompleteFuntion, doMove, startPos, endPos, Mlife, MoveDelay,
                            MoveLoop, MoveLoopTimes, MoveLoopType, MoveEaseType, MoveCompleteFuntion, doFade, startFade,
                            endFade, Flife, FadeDelay, FadeLoop, FadeLoopTimes, FadeLoopType, FadeCompleteFuntion,
                            doAlpha, startAlpha, endAlpha, ALife, AlphaDelay, AlphaLoop, AlphaLoopTimes, AlphaLoopType,
                            AlphaCompleteFuntion, doRotate, StartRotate, EndRotate, Rlife, RotateDelay, RotateLoop,
                            RotateLoopTimes, RotateLoopType, RotateMode, RotateCompleteFuntion))
DESCRIBE_TYPE(DOAlpha, fields(IgnoreTime, startAlpha, endAlpha, ALife, AlphaDelay, AlphaLoop, AlphaLoopTimes,
                              AlphaLoopType, curve))

static void stopAll(Component& c) {
    stopTweens(c.object());
    for (auto& other : c.object()->components())
        if (other.as<Image>() || other.as<Box>() || other.as<Group>()) stopTweens(other);
}

// ---- DoSth --------------------------------------------------------------------------------------------------------

void DoSth::onEnabled() {
    if (doScale) Scale();
    if (doMove) Move();
    if (doFade) Fade();
    if (doAlpha) Alpha();
    if (doRotate) Roate();
}
void DoSth::onDisabled() { stopAll(*this); }

// Listeners that code has added hear it once.
void DoSth::play(Tween tween, float delay, bool loops, int times, Loop kind, Event<>& complete) {
    tween.delay(delay).unscaled(IgnoreTime);
    if (loops) tween.loops(times, kind);
    tween.onDone(Action<>(this, [&complete] {
        complete();
        complete.removeAll();
    }));
}

void DoSth::Scale() {
    object()->setScale(startScale);
    play(scaleTo(object(), endScale, Slife).ease(ScaleLoop ? Ease::Out : ScaleEaseType), ScaleDelay, ScaleLoop,
         ScaleLoopTimes, ScaleType, ScaleCompleteFuntion);
}

void DoSth::Move() {
    object()->setPosition(startPos);
    play(moveTo(object(), endPos, Mlife).ease(MoveLoop ? Ease::Out : MoveEaseType), MoveDelay, MoveLoop, MoveLoopTimes,
         MoveLoopType, MoveCompleteFuntion);
}

void DoSth::Fade() {
    if (auto image = get<Image>()) {
        image->tint = Colour{1, 1, 1, startFade};
        play(fadeTo(image, endFade, Flife), FadeDelay, FadeLoop, FadeLoopTimes, FadeLoopType, FadeCompleteFuntion);
    } else if (auto box = get<Box>()) {
        box->alpha = startFade;
        play(fadeTo(box, endFade, Flife), FadeDelay, FadeLoop, FadeLoopTimes, FadeLoopType, FadeCompleteFuntion);
    }
}

void DoSth::Alpha() {
    auto group = getOrAdd<Group>();
    group->alpha = startAlpha;
    play(fadeTo(group, endAlpha, ALife), AlphaDelay, AlphaLoop, AlphaLoopTimes, AlphaLoopType, AlphaCompleteFuntion);
}

void DoSth::Roate() {
    object()->setAngles(StartRotate);
    ObjectRef turned = object();
    Quat start = turned->rotation();
    Vec3 from = StartRotate, to = EndRotate;
    Tween tween =
        RotateMode == RotateKind::Fast
            ? turnTo(turned, to, Rlife)
            : startTween(
                  turned, "turn", Rlife, [] {},
                  [=, mode = RotateMode](float t) {
                      turned->setRotation(mode == RotateKind::FastBeyond360  ? Quat::euler(from + (to - from) * t)
                                          : mode == RotateKind::WorldAxisAdd ? Quat::euler(to * t) * start
                                                                             : start * Quat::euler(to * t));
                  });
    play(tween.ease(Ease::Linear), RotateDelay, RotateLoop, RotateLoopTimes, RotateLoopType, RotateCompleteFuntion);
}

// ---- The others ---------------------------------------------------------------------------------------------------

void DOAlpha::onEnabled() {
    auto group = getOrAdd<Group>();
    group->alpha = startAlpha;
    Tween tween = fadeTo(group, endAlpha, ALife).delay(AlphaDelay).ease(curve).unscaled(IgnoreTime);
    if (AlphaLoop) tween.loops(AlphaLoopTimes, AlphaLoopType);
}
void DOAlpha::onDisabled() { stopAll(*this); }

void BreathButton::onStarted() {
    Vec3 larger = object()->scale() + Vec3{breathSize, breathSize, breathSize};
    scaleTo(object(), larger, breathRate).loops(-1, Loop::ThereAndBack);
}

void ButtonEffect::onCreated() {
    auto touch = getOrAdd<Touch>();
    touch->press.add(this, [this] {
        if (DoScale) scaleTo(object(), EndScale, .2f);
    });
    touch->release.add(this, &ButtonEffect::goBack);
    touch->exit.add(this, &ButtonEffect::goBack);
}
void ButtonEffect::goBack() {
    if (DoScale) scaleTo(object(), StartScale, .2f);
}
