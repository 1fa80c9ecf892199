#pragma once
// The game's buttons: they sound, may grow or shrink under the finger, and switch things by themselves. A double tap
// counts once, whichever buttons it hits.
#include "engine/screen/controls.h"
#include "engine/sound/sound.h"
#include "game/ui/audio_manager.h"

class MButton : public Button {
public:
    bool needSound = false;
    AudioName audioName = AudioName::None;  // goes before the clip, and that before its name
    Clip AudioClip;
    std::string AudioClipName;
    bool needChangeScale = false;
    Vec2 StartVec{1, 1}, EndVec{1, 1};  // released and pressed
    bool needOpenObject = false;
    std::vector<ObjectRef> SomeObject;  // switched by a click,
    std::vector<int> OpenOfSomeObject;  // each on (1) or off (0)
    float clickInterval = .2f;          // seconds after a click in which no other one counts

    static constexpr float minClickInterval = .2f;
    static Global<double> lastTime;

    void onPress(Vec2 point) override;
    void onRelease() override;
    void onClick() override;
    void onDisabled() override;
    DESCRIBED

private:
    void scaleSoftly(Vec2 scale);
};

// For buttons that lists fill again and again: there or not, and what a press does now.
void showButton(ObjectRef button, bool isShown, const Action<>& press);

// Hears what the pointer does on an object, whatever else listens there.
class EventTrgListen : public Component {
public:
    using VoidDelegate = Action<ObjectRef>;
    using VectorDelegate = Action<ObjectRef, Vec2>;  // with the way since the last step, in points
    VoidDelegate onClick, onDown, onEnter, onExit, onUp, onSelect, onUpdateSelect, onDragOut;
    VectorDelegate onDrag;

    static Ref<EventTrgListen> Get(ObjectRef object);

    void onCreated() override;
    void onFrame() override;
    DESCRIBED

private:
    void hearPress();
    bool selected = false;  // the last thing pressed
    bool hearsDrags = false;
    long pressedAt = 0;
};

// Gives tabs, switches and other controls a sound when they are pressed.
class PressSound : public Component {
public:
    std::string clip;
    void onCreated() override;
    DESCRIBED
};
