#include "game/stages/guide_manager.h"

#include "engine/core/clock.h"
#include "engine/screen/input.h"
#include "game/battle/combatants/joystick.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/area_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/core/player_prefs.h"
#include "game/flow/game_manager.h"
#include "game/stages/fighting_panel_manager.h"

Global<Ref<GuideManager>> GuideManager::Instance;
DESCRIBE_TYPE(GuideManager, fields(guidePoints), optional(guideType))

using enum GuideType;
enum Pointed { AttackButton = 0, FirstSkill = 1, LastSkill = 5, Stick = 6 };  // what the display can point at

static Ref<Player> pupil() { return *PlayerManager::curPlayer; }
static void setState(GameState state) { GameManager::Instance()->gamestate = state; }

void GuideManager::onStarted() { Instance = Ref<GuideManager>(this); }

void GuideManager::startGuide() {
    setState(GameState::GameRun);
    auto shown = FightingPanelManager::Instance();
    shown->arrive();
    shown->InitTutorial();
    shown->OpenTips(true);
    shown->OpenEffect(true, Stick);
    guidePoints.at(0)->show();
}

void GuideManager::onFrame() {
    if (!pupil() || pupil()->roleInfo->HP <= 0) return;  // he has yet to be made ready
    if (!std::exchange(init, true)) return startGuide();
    auto area = LevelManger::Instance()->curArea;
    switch (guideType) {
        case JoystickMove: walkOn(); break;
        case Attack:
        case Skill0:
            if (!area->isCreat && LevelManger::Instance()->LevelEnemys.empty()) {
                guideType = JoystickMove;
                if (curGuidept < int(guidePoints.size())) guidePoints[size_t(curGuidept)]->show();
                FightingPanelManager::Instance()->OpenTips(true);
            }
            break;
        case Skill4: stepBack(); break;
        case Pause: break;
    }
    turnArrow();
}

// Who has outrun his foes may stand where the boss comes, or beyond him and hidden by him. While the film runs nobody
// sees him go back to the ring.
void GuideManager::stepBack() {
    const Vec3 ring = guidePoints.back()->worldPosition();
    if (!LevelManger::Instance()->curboss || pupil()->place().z <= ring.z) return;
    pupil()->object()->setWorldPosition(ring);
    pupil()->object()->faceTo(LevelManger::Instance()->curboss->place());
}

// Who stands still for a while is told again how to go on. Who has run past the ring has found the way, too.
void GuideManager::walkOn() {
    constexpr float kNear = 4.5f, kPatience = 2.5f;
    if (curGuidept >= int(guidePoints.size())) return;
    const bool isWalking = pupil()->stateType != PlayerStateType::Show && pupil()->stateType != PlayerStateType::Idle;
    const float rested = std::exchange(rests, isWalking ? 0 : rests + Clock::delta());
    if (isWalking || (rested < kPatience && rests >= kPatience)) {
        FightingPanelManager::Instance()->OpenEffect(!isWalking, Stick);
        FightingPanelManager::Instance()->OpenTips(!isWalking);
    }
    const Vec3 way = (guidePoints[size_t(curGuidept)]->worldPosition() - pupil()->place()).flat();
    if ((way.length() < kNear || way.z < 0) && LevelManger::Instance()->LevelEnemys.empty()) arrive();
}

void GuideManager::arrive() {
    guidePoints[size_t(curGuidept)]->hide();
    auto shown = FightingPanelManager::Instance();
    switch (++curGuidept) {
        case 1:
            MPlayerPrefs::SetInt("SelectModel", 1);  // he knows how to walk, and isn't asked
            shown->OpenDialogue(true);
            guidePoints.at(1)->show();
            break;
        case 2:  // he learns to strike
            shown->OpenDialogue(true);
            shown->CtrlSkillUI(-1);
            shown->OpenEffect(true, AttackButton);
            guideType = Attack;
            startArea();
            break;
        case 3:  // and his first skill
            shown->OpenDialogue(true);
            shown->CtrlSkillUI(1);
            shown->OpenEffect(true, FirstSkill);
            guideType = Skill0;
            startArea();
            break;
        default:  // all of them, against somebody large
            if (auto stick = *JoyStick::Instance) stick->letGo();
            Keys::letGo();
            shown->CtrlSkillUI(4);
            guideType = Skill4;
            LevelManger::Instance()->curArea->isCreat = true;
    }
}

// The foes come, and wait until he has done as he was told.
void GuideManager::startArea() {
    LevelManger::Instance()->curArea->isCreat = true;
    setState(GameState::Pause);
}

void GuideManager::heard(int pressed) {
    const bool isAsked = guideType == Attack   ? pressed == AttackButton
                         : guideType == Skill0 ? pressed >= FirstSkill
                                               : guideType == Skill4 && pressed == LastSkill;
    if (!isAsked) return;
    if (GameManager::Instance()->gamestate == GameState::Pause && !LevelManger::Instance()->curboss)
        setState(GameState::GameRun);
    FightingPanelManager::Instance()->OpenDialogue(false);
    for (int what : {AttackButton, FirstSkill, LastSkill}) FightingPanelManager::Instance()->OpenEffect(false, what);
}

void GuideManager::showLastSkill() {
    if (std::exchange(isLastShown, true)) return;
    FightingPanelManager::Instance()->CtrlSkillUI(5);
    FightingPanelManager::Instance()->OpenEffect(true, LastSkill);
    FightingPanelManager::Instance()->OpenDialogue(true);
    setState(GameState::Pause);
}

// Leads to the next foe, or to where he is to go.
void GuideManager::turnArrow() {
    ObjectRef arrow = pupil()->showDir;
    if (!arrow) return;
    auto& foes = LevelManger::Instance()->LevelEnemys;
    if (!foes.empty()) arrow->faceTo(foes[0]->place());
    else if (guideType == JoystickMove && curGuidept < int(guidePoints.size()))
        arrow->faceTo(guidePoints[size_t(curGuidept)]->worldPosition());
}
