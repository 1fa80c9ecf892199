#pragma once
// The stick on the screen, and what the buttons of a fight tell the steered hero.
#include "engine/core/shared.h"
#include "engine/screen/controls.h"
#include "game/core/single_mono.h"

struct HeroData;

// Sits on the knob. It follows the finger within its circle, in the left half of the screen.
class JoyStick : public Touch {
public:
    static constexpr float JoyStickRadius = 64, JoyStickStartRadius = 10;
    static Global<Ref<JoyStick>> Instance;
    bool isTouched = false;
    Vec2 originPosition, touchedAxis;
    Vec2 TouchedAxis() const;  // of length 1 outside the middle, of .1 inside
    Event<Vec2> OnJoyStickTouchBegin, OnJoyStickTouchMove;
    Event<> OnJoyStickTouchEnd;
    void letGo();

    void onStarted() override;
    void onFrame() override;
    void onPress(Vec2 point) override;
    void onDrag(Vec2 way) override;
    void onRelease() override { letGo(); }
    void onDragEnd() override { letGo(); }
    void onDisabled() override { letGo(); }
    bool drags() const override { return true; }
    DESCRIBED

private:
    void follow(Vec2 point);
};

class MyJoystickManager : public Component {
public:
    static Global<Ref<MyJoystickManager>> Instance;
    Ref<JoyStick> joystick, joystickTutorial;
    ObjectRef Attack;  // the buttons
    std::vector<ObjectRef> Skills;
    static Global<Shared<HeroData>> role;  // whose skills the buttons show
    static Global<float> donwTime;         // when the attack button was pressed last
    static constexpr double kAgain = .2;   // seconds: so he goes on striking while it or its key is held
    bool isTest = false;

    void OnJoyStickMove(Vec2 direction);
    void OnJoyStickEnd();
    void AttackDown();
    void AttackUp();
    void SetAttack();
    void SetSkill(int skill);
    void pressByKeys();   // the skills: 1 is the first that is shown
    void pressForNext();  // what was pressed while the last hero fell
    enum Keyed { Walks = 1, Strikes = 2, UsesSkill = 4 };
    static int pressedByKeys();  // what is begun by keys in this frame, whether or not he can do it
    void ControEnemyAct();

    void onStarted() override;
    void onDisabled() override;
    DESCRIBED

private:
    int forNext = -1;
};
