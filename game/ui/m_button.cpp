#include "game/ui/m_button.h"

#include "engine/core/tween.h"
#include "engine/screen/input.h"
#include "game/core/mdebug.h"

Global<double> MButton::lastTime = -1.;
DESCRIBE_TYPE(EventTrgListen)
DESCRIBE_TYPE(PressSound, fields(clip))

DESCRIBE_TYPE(MButton,
              fields(needSound, audioName, AudioClip, AudioClipName, needChangeScale, StartVec, EndVec, needOpenObject,
                     OpenOfSomeObject, clickInterval),
              optional(SomeObject))

void MButton::onPress(Vec2 point) {
    if (on && needChangeScale) scaleSoftly(EndVec);
    if (on && needSound) {
        auto audio = AudioManager::Instance();
        if (audioName != AudioName::None) audio->PlayButton(audioName);
        else audio->PlayButton(AudioClip ? AudioClip.name() : AudioClipName);
    }
    Button::onPress(point);
}

void MButton::onRelease() {
    if (needChangeScale) scaleSoftly(StartVec);
    Button::onRelease();
}

void MButton::onClick() {
    if (!on) return;
    double now = Clock::real();
    if (now - lastTime < std::max(clickInterval, minClickInterval)) return;
    lastTime = now;
    for (size_t i = 0; needOpenObject && i < std::min(SomeObject.size(), OpenOfSomeObject.size()); i++)
        if (SomeObject[i]) SomeObject[i]->setActive(OpenOfSomeObject[i]);
    Button::onClick();
}

void MButton::onDisabled() {  // no release will come
    if (needChangeScale) scaleSoftly(StartVec);
    Button::onDisabled();
}

void MButton::scaleSoftly(Vec2 scale) { scaleTo(object(), {scale.x, scale.y, 0}, .05f).unscaled(); }

void showButton(ObjectRef button, bool isShown, const Action<>& press) {
    button->setActive(isShown);
    button->get<Button>()->click.only(press);
}

// ---- Listening ----------------------------------------------------------------------------------------------------

Ref<EventTrgListen> EventTrgListen::Get(ObjectRef object) {
    if (!object) {
        MDebug::LogError("EventTriggerListener_go_is_NULL");
        return {};
    }
    return object->getOrAdd<EventTrgListen>();
}

void EventTrgListen::onCreated() {
    auto touch = getOrAdd<Touch>();
    auto tell = [this](Event<>& event, VoidDelegate EventTrgListen::*who) {
        event.add(this, [this, who] { (this->*who)(object()); });
    };
    touch->press.add(this, &EventTrgListen::hearPress);
    tell(touch->release, &EventTrgListen::onUp);
    tell(touch->click, &EventTrgListen::onClick);
    tell(touch->enter, &EventTrgListen::onEnter);
    tell(touch->exit, &EventTrgListen::onExit);
}

void EventTrgListen::hearPress() {
    pressedAt = Clock::frame();
    if (!hearsDrags && (onDrag || onDragOut)) {  // else drags go on to the list that it may lie in
        hearsDrags = true;
        get<Touch>()->drag.add(this, [this](Vec2 way) { onDrag(object(), way); });
        get<Touch>()->dragEnd.add(this, [this] { onDragOut(object()); });
    }
    if (!std::exchange(selected, true)) onSelect(object());
    onDown(object());
}

void EventTrgListen::onFrame() {
    if (Pointer::pressed() && pressedAt != Clock::frame()) selected = false;
    if (selected) onUpdateSelect(object());
}

void PressSound::onCreated() {
    if (auto touch = get<Touch>()) touch->press.add(this, [this] { AudioManager::Instance()->PlayButton(clip); });
}
