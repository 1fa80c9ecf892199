#include "game/ui/effect_lifetime.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/screen.h"
#include "game/flow/game_manager.h"

DESCRIBE_TYPE(autoDestroy, fields(t, unTimescale))
DESCRIBE_TYPE(DestroyEffect)
DESCRIBE_TYPE(BoneAnimationControll, fields(isLoop, delayTime, speed), optional(animaion))
DESCRIBE_TYPE(BoneEffectCreat, fields(effects, points))
DESCRIBE_TYPE(ResolutionControl, fields(newPos, newScale, changePos))

void autoDestroy::onEnabled() {
    realBeginTime = Clock::real();
    if (!unTimescale) start(end());
}
Routine autoDestroy::end() {
    co_await seconds(t);
    object()->hide();
}
void autoDestroy::onFrame() {
    if (unTimescale && Clock::real() - realBeginTime > t) object()->hide();
}

void DestroyEffect::onEnabled() {
    if (GameManager::Instance()->Quilty == GameQuilty::Low) object()->destroy();
}

void BoneAnimationControll::onEnabled() {
    if (!animaion) animaion = get<Animator>();
    callLater(delayTime, &BoneAnimationControll::Play);
}
void BoneAnimationControll::Play() {
    animaion->speed = speed;
    animaion->play(animaion->first.empty() ? animaion->state() : animaion->first);
}
void BoneAnimationControll::onFrame() {
    if (isLoop && animaion->normalizedTime() >= 1) animaion->play(animaion->state(), 0);
}

void BoneEffectCreat::onStarted() { start(create()); }
Routine BoneEffectCreat::create() {
    for (size_t i = 0; i < std::min(points.size(), effects.size()); i++) {
        ObjectRef made = copyOf(effects[i], {.hidden = true});
        made->setWorldPosition(points[i]->worldPosition());
        made->setWorldRotation(points[i]->worldRotation());
        made->moveUnder(points[i]);
        made->show();
        co_await nextFrame();
    }
}

void ResolutionControl::onEnabled() {
    const Vec2 screen = Screen::pixels();
    const float shape = screen.x / screen.y;
    logInfo(textOf(shape));
    if (shape < 1.99f) return;
    if (changePos && newPos != defaultPos) object()->setPosition(newPos);
    object()->setScale(newScale);
}
