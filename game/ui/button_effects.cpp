#include "game/ui/button_effects.h"

#include "engine/screen/input.h"
#include "engine/world/collider.h"

DESCRIBE_TYPE(ButtonLongClikc, fields(DelayTime, LongClickEvent))
DESCRIBE_TYPE(ButtonCandy, fields(disable, abled, normal), optional(target, targetButton))
DESCRIBE_TYPE(RoateSth, fields(speed, Tag), optional(cam))
DESCRIBE_TYPE(ChangeMaterialOffest, fields(x, y))
DESCRIBE_TYPE(SthToTrueOrNot, fields(Sth, isSynchronous))
DESCRIBE_TYPE(SetTrueOrNot, fields(sthToTrueOrNot))

// ---- Held buttons -------------------------------------------------------------------------------------------------

void showReady(ObjectRef button, bool isReady) { button->getOrAdd<Group>()->grey = isReady ? 0 : 1; }

void ButtonLongClikc::onCreated() {
    auto touch = getOrAdd<Touch>();
    touch->press.add(this, [this] {
        IsDown = true;
        LastClickTime = Clock::now();
        LongClickEvent();
    });
    touch->release.add(this, [this] { IsDown = false; });
    touch->exit.add(this, [this] { IsDown = false; });
}
void ButtonLongClikc::onFrame() {
    if (!IsDown || Clock::now() - LastClickTime <= DelayTime) return;
    LastClickTime = Clock::now();
    LongClickEvent();
}

// ---- Buttons with pictures for what they can do -------------------------------------------------------------------

bool ButtonCandy::PreCheck() {
    if (!target) target = get<Image>();
    if (!targetButton) targetButton = get<MButton>();
    if (!target || !targetButton) return false;
    normal = target->sprite;
    return true;
}
void ButtonCandy::onCreated() {
    PreCheck();
    if (!abled) abled = normal;
}
void ButtonCandy::onEnabled() {
    if (!target || !targetButton) return;
    target->overrideSprite = abled;
    targetButton->on = true;
}
void ButtonCandy::SetEnable(bool state) {
    if (!PreCheck()) return;
    enable(state);
    if (state) return;
    if (disable) target->overrideSprite = disable;
    targetButton->on = false;
}

// ---- Models under the finger --------------------------------------------------------------------------------------

void RoateSth::onCreated() {
    auto touch = getOrAdd<Touch>();
    touch->press.add(this, &RoateSth::aim);
    touch->drag.add(this, &RoateSth::turn);
}
void RoateSth::aim() {
    auto camera = cam ? cam : Camera::main();
    ray = camera ? camera->rayThrough(Pointer::place()) : Ray{};
    tags = Tag.empty() ? object()->tag : Tag;
}
void RoateSth::turn(Vec2 way) {
    auto hit = physics().ray(ray.from, ray.way);
    if (!hit || !hit->owner || hit->owner->tag != tags) return;
    hit->owner->setWorldRotation(Quat::euler({0, -(way.x / 20 * speed), 0}) * hit->owner->worldRotation());
}

void ChangeMaterialOffest::onFrame() {
    V2 += Vec2{x, y} * Clock::delta();
    if (thisRenderer) thisRenderer->ownMaterial().surface.offset = V2;
}

// ---- What goes with its object ------------------------------------------------------------------------------------

void SetTrueOrNot::switchAll(bool shown) {
    for (auto& each : sthToTrueOrNot)
        if (each.Sth) each.Sth->setActive(each.isSynchronous == shown);
}
