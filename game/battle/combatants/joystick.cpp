/*
 * Turns touches and keys into orders for the steered hero. The stick sends its direction as
 * events, which MyJoystickManager passes on as movement; its buttons strike or pick a skill by its
 * place in the list. The hero is looked up anew for each order, so a change of hero needs no new
 * connection, and without one the orders to him do nothing.
 */
#include "game/battle/combatants/joystick.h"

#include <algorithm>

#include "game/battle/fight_display.h"
#include "game/battle/skills/skill_data.h"

#include "engine/screen/input.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/level_manger.h"
#include "game/flow/game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"

DESCRIBE_TYPE(JoyStick)
DESCRIBE_TYPE(MyJoystickManager, fields(isTest), optional(joystick, joystickTutorial, Attack, Skills),
              calls(AttackDown, AttackUp, SetSkill, ControEnemyAct))
Global<Ref<JoyStick>> JoyStick::Instance;
Global<Ref<MyJoystickManager>> MyJoystickManager::Instance;
Global<Shared<HeroData>> MyJoystickManager::role;
Global<float> MyJoystickManager::donwTime;

// ---- The stick ----------------------------------------------------------------------------------------------------

Vec2 JoyStick::TouchedAxis() const {
    float length = touchedAxis.length();
    if (length <= 0) return {};
    Vec2 way = touchedAxis / length;
    // Ten units out or more gives length 1. Nearer than that it gives .1, which OnJoyStickMove
    // ignores because it asks for more than .11: he stands still while the finger rests in the
    // middle.
    return length >= JoyStickStartRadius ? way : way / JoyStickStartRadius;
}

void JoyStick::onStarted() {
    Instance = Ref<JoyStick>(this);
    originPosition = object()->offset();
}

void JoyStick::follow(Vec2 point) {
    Vec2 place = Screen::toWorld(point);
    // A point in the right half leaves the knob and the axis as they were; it doesn't let go of
    // the stick.
    if (place.x >= 0) return;
    // The knob itself has moved with the finger, so its present shift is taken off to find the
    // middle. Measured from the knob, the axis would shrink as soon as it caught up.
    Vec2 home = object()->worldPosition().xy() - (object()->offset() - originPosition);
    touchedAxis = place - home;
    // A finger 128 away is scaled by 64 / 128, so the knob stays on the rim in the same direction.
    if (float far = touchedAxis.length(); far > JoyStickRadius) touchedAxis = touchedAxis * (JoyStickRadius / far);
    object()->setOffset(originPosition + touchedAxis);
}
void JoyStick::onPress(Vec2 point) {
    isTouched = true;
    follow(point);
    OnJoyStickTouchBegin.send(TouchedAxis());
}
void JoyStick::onDrag(Vec2) {
    isTouched = true;  // still, or again after it was hidden in his hand
    follow(Pointer::place());
    OnJoyStickTouchMove.send(TouchedAxis());
}
void JoyStick::letGo() {
    // Release, end of drag and disabling may all come for one touch; only the first of them sends
    // the end.
    if (!std::exchange(isTouched, false)) return;
    object()->setOffset(originPosition);
    touchedAxis = {};
    OnJoyStickTouchEnd.send();
}
void JoyStick::onFrame() {  // a stick that is held still goes on steering
    // Uses the last axis, as no drag event comes while the finger rests.
    if (isTouched && touchedAxis.length() >= JoyStickStartRadius) OnJoyStickTouchMove.send(TouchedAxis());
}

// ---- The buttons --------------------------------------------------------------------------------------------------

static Ref<Player> steered() { return *PlayerManager::curPlayer; }

void MyJoystickManager::onStarted() {
    Instance = Ref<MyJoystickManager>(this);
    // Both sticks feed the same handlers, and either may be absent.
    for (auto& stick : {joystick, joystickTutorial}) {
        if (!stick) continue;
        stick->OnJoyStickTouchMove.add(this, &MyJoystickManager::OnJoyStickMove);
        stick->OnJoyStickTouchEnd.add(this, &MyJoystickManager::OnJoyStickEnd);
    }
}

void MyJoystickManager::OnJoyStickMove(Vec2 direction) {
    if (GameManager::Instance()->gamestate != GameState::GameRun || direction.length() <= .11f || !steered()) return;
    steered()->SetMove(direction);
}
void MyJoystickManager::OnJoyStickEnd() {  // also while the fight waits, or he would run on by himself after it
    if (steered()) steered()->endSteering();
}

void MyJoystickManager::onDisabled() {
    // Stops the repeated blows, which would otherwise wait for a release of the button.
    AttackUp();
    forNext = -1;  // nobody is left, or he stands up again much later
}

void MyJoystickManager::AttackDown() {
    donwTime = float(Clock::now());
    // The first blow comes at once, the next ones every .2 seconds until AttackUp cancels them.
    SetAttack();
    callEvery(float(kAgain), float(kAgain), &MyJoystickManager::SetAttack);
}
void MyJoystickManager::AttackUp() { cancelCall(&MyJoystickManager::SetAttack); }
void MyJoystickManager::SetAttack() {
    if (steered()) steered()->SetAttack();
}

void MyJoystickManager::SetSkill(int skill) {
    auto hero = steered();
    if (!hero) return;
    if (isTest) return hero->SetSkill(skill, true);
    // Remembered only if he is dead at the press; a press for a living hero clears it. So when
    // pressForNext repeats it for a living hero, it is used up.
    forNext = hero->stateType == PlayerStateType::Dead ? skill : -1;
    if (!skill && display()->SkillTipActive()) display()->CloseSKillTip();
    Rows<SkillData> skills;
    // The list must match what the buttons show: a hero with several models takes the skills of
    // his current one, others those of `role`. With neither, the list stays empty and the press
    // does nothing.
    if (hero->roleInfo->haveSerialModel) skills = hero->HeroSkills[hero->roleInfo->curModel];
    else if (*role) skills = RoleDataManager::Instance()->getInitiativeSkill(**role);
    if (skill < int(skills.size())) hero->SetSkill(skills[size_t(skill)]->ID, false);
}

void MyJoystickManager::pressForNext() {
    if (forNext >= 0) SetSkill(forNext);
}

void MyJoystickManager::pressByKeys() {
    // Key 1 belongs to index 0. A button that isn't active doesn't answer to its key.
    for (size_t i = 0; i < Skills.size(); i++)
        if (Skills[i]->active() && Keys::pressed(std::to_string(i + 1))) SetSkill(int(i));
}

int MyJoystickManager::pressedByKeys() {
    auto isAny = [](std::initializer_list<const char*> keys) {
        return std::ranges::any_of(keys, [](const char* key) { return Keys::pressed(key); });
    };
    // Each group gives one bit, however many of its keys are pressed: "w" with "space" makes 1 + 2
    // = 3.
    return Walks * isAny({"w", "a", "s", "d", "up", "down", "left", "right"}) + Strikes * isAny({"space", "j"}) +
           UsesSkill * isAny({"1", "2", "3", "4", "5"});
}

void MyJoystickManager::ControEnemyAct() {
    auto level = LevelManger::Instance();
    level->EnemyAct = !level->EnemyAct;
}
