/*
 * Moves the player between town, fights and other places, and settles how a fight ends. Each way
 * into a fight builds a Play and hands it to `begin`, which makes it Play::now only behind the
 * loading panel. `end` books the outcome and opens the result page once the settings are saved;
 * ExitLevel and tryAgain first settle a defeat that was left open. `isLoading`, `isInGame` and
 * Play::now are shared by all these steps, so their order matters.
 */
#include "game/flow/levels.h"

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "engine/screen/leaving.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/game_manager.h"
#include "game/flow/scene_loaders.h"
#include "game/flow/screen_parts.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/reward_window.h"
#include "game/modes/world_boss_team.h"
#include "game/sdk/qkalvora.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/map_data.h"
#include "game/stages/victories.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

using enum PanelName;
constexpr int kTutorialStage = 300;

// ---- Entering and leaving. Scenes change behind the loading panel, once that covers the screen. --------------------

static UIGameManager* owner() { return UIGameManager::Instance().get(); }  // of what is done later
static ObjectRef loadingPanel() { return ScreenParts::Instance()->LoadingPanel; }

// Only prepares the change: the caller has to show the loading panel afterwards. `isLoading` is
// set at once, because SetCover_MainMask and showResult look at it to keep out of the way of a
// change.
static void coverThen(Action<> action) {
    GameManager::Instance()->isLoading = true;
    if (auto reward = GetGoodsWindowManager::Instance(); reward && reward->active())
        reward->HidePanelSelf();  // it holds the fight
    GameManager::Instance()->gamestate = GameState::Loading;
    loadingPanel()->get<LoadingManager>()->OnShow(action);
}

static FROMTYPE kindOf(GameType type) {
    switch (type) {
        case GameType::UI:
        case GameType::Other: return FROMTYPE::片头;
        case GameType::Tutorial: return FROMTYPE::教学;
        case GameType::SkillShow: return FROMTYPE::试招;
        case GameType::PVP: return FROMTYPE::竞技场1v1;
        case GameType::MultiPvp: return FROMTYPE::竞技场3v3;
        case GameType::Guard: return FROMTYPE::警备队;
        case GameType::XuanchengjingChallenge: return FROMTYPE::暄铖靖挑战;
        case GameType::RunMode: return FROMTYPE::跑酷;
        // Normal, DoubleBoss and Yunqihu end up here.
        default: return FROMTYPE::普通副本;
    }
}
// Only a story fight takes stage and difficulty from CurrentPlay. For other kinds the caller sets
// the stage, as chosenAt does.
static Play chosen(GameType type) {
    Play play{.kind = kindOf(type), .team = RoleDataManager::Instance()->FightRoleList};
    if (play.isStory()) {
        play.stage = CurrentPlay::CurrentLevel;
        play.difficulty = CurrentPlay::tollgateMode;
    }
    if (play.isTutorial()) {
        play.stage = kTutorialStage;
        play.home = SelectDefaultRole;  // the player chooses his first hero then
    }
    return play;
}

// The play is copied into the action, since the caller's may be gone by the time the cover is up.
// Until then Play::now is still the fight before.
void Levels::begin(const std::string& scene, const Play& play, bool recordPanel) {
    coverThen(Action<>(owner(), [scene, play, recordPanel] {
        Play::now = play;
        // An empty name keeps the scene of the last entry, which is how tryAgain gets back into
        // the same one.
        if (!scene.empty()) EnterLoadingManager::SceneName = scene;
        EnterLoadingManager::recordPanel = recordPanel;
        loadingPanel()->get<EnterLoadingManager>()->enable();
        CurrentPlay::isInGame = true;
        PlayerManager::RoleID = 0;
    }));
    UIManagerBase::Instances()->HidePanel(PVPReadyFightPanel);
    loadingPanel()->show();
}

static void tellBroken() {
    TipsWindow::Instance()->CreatPopWindow("这一关有些东西读不出来，现在打不了。什么也没有花掉。", {}, {});
}

// A named scene wins over the one in the stage's row. A missing row, an empty name and "0" all
// count as no scene; then the cost is given back before the player is told that nothing was spent.
void Levels::enter(const Play& play, const std::string& scene) {
    auto map = play.map();
    const std::string where = !scene.empty() ? scene : map ? map->Scene1 : "";
    if (!where.empty() && where != "0") return begin(where, play);
    logError("stage " + std::to_string(play.stage) + " has no scene");
    play.giveBack();
    tellBroken();
}
void Levels::EnterLevel(const std::string& LevelName, GameType type, bool recordPanel) {
    begin(LevelName, chosen(type), recordPanel);
}

// `end` leaves a defeat unbooked while another try is possible. It is booked here, when the player
// tries again or leaves.
static void settleDefeat() {
    if (Play::now->isLost) bookDefeat(Play::now);
}
void Levels::tryAgain() {
    settleDefeat();
    // `again()` is read after the defeat is settled, so the new play starts from the settled one.
    begin("", Play::now->again(), false);
}

static Play chosenAt(int stage, GameType type) {
    Play play = chosen(type);
    play.stage = stage;
    return play;
}
void Levels::EnterSpecialLevel(int Level, const Rows<HeroData>& roleList, GameType type) {
    auto heroes = RoleDataManager::Instance();
    // An empty list keeps the team chosen in town. The team must be in place before chosenAt,
    // which copies it into the play.
    if (!roleList.empty()) {
        heroes->FightRoleList.clear();
        // The heroes are looked up in the player's own list. An empty place stays empty, so {A,
        // none, B} still fills three places and nobody moves up.
        for (auto& hero : roleList)
            heroes->FightRoleList.push_back(hero ? heroes->FindRoleInRolelist(*hero) : Shared<HeroData>());
    }
    enter(chosenAt(Level, type));
}

// Unlike EnterSpecialLevel it takes the list as it is, without looking the heroes up.
void Levels::EnterChallengeTowerLevel(int Level, const Rows<HeroData>& roleList, GameType type) {
    if (!roleList.empty()) RoleDataManager::Instance()->FightRoleList = roleList;
    enter(chosenAt(Level, type));
}

void Levels::EnterSkillShow(const HeroData& role, PanelName) {
    // Only the RoleID of the hero passed in counts: the one shown is made at top quality and
    // level.
    auto hero = RoleDataManager::Instance()->CreateRole(role.RoleID, HeroData::kTopQuality, HeroData::kUsualTopLevel);
    enter({.kind = FROMTYPE::试招, .team = {hero}}, "SkillShow");
}

// Changes the scene within the same fight: Play::now and isInGame stay as they are.
void Levels::EnterSceondScene(const std::string& LevelName) {
    ResourcePool::Instance()->hideAll();
    SceneLoadingManager::SceneName = LevelName;
    ScreenParts::Instance()->SceneLoadingPanel->show();
}

void Levels::ExitLevel(bool ToMianPanel, DoSthExitComplete sth, PanelName JumpToPanel) {
    settleDefeat();
    coverThen(Action<>(owner(), [ToMianPanel, sth, JumpToPanel] {
        // Asked only behind the cover, while Play::now is still the fight being left. A tutorial
        // overrides what the caller wished: it goes to its own `home` screen, not to the main
        // panel, and `sth` is dropped.
        bool wasTutorial = Play::now->isTutorial();
        ExitLoadingManager::ToMainPanel = ToMianPanel && !wasTutorial;
        ExitLoadingManager::JumpPanelName = wasTutorial ? Play::now->home : JumpToPanel;
        ExitLoadingManager::sth = wasTutorial ? DoSthExitComplete() : sth;
        loadingPanel()->get<ExitLoadingManager>()->enable();
        CurrentPlay::isInGame = false;
    }));
    loadingPanel()->show();
}

void Levels::leaveBroken() {
    Play::now->giveBack();
    DialogueSystem::breakOff();
    ExitLevel(true, Action<>(tellBroken));
}

void Levels::SetCover_MainMask(bool active) {
    if (!active && GameManager::Instance()->isLoading) return;  // a level needs the cover, whatever screen shows below
    if (active) loadingPanel()->get<LoadingManager>()->OnShow({});
    else fadeAway(loadingPanel());
    loadingPanel()->setActive(active);
}

void Levels::EnterPlace(const std::string& scene, PanelName opens, Action<> arrived) {
    // While one change is under way a second call does nothing, and its `arrived` is never called.
    if (!std::exchange(UIManagerBase::Instances()->IsChangingScene, true))
        owner()->start(changePlace(scene, opens, arrived));
}
// The parameters are values because the routine goes on after EnterPlace has returned.
// `isArriving` is true only during OpenPanel, so that the opening screen can ask for it. `arrived`
// runs while the cover is still up, and the player doesn't see its work.
Routine Levels::changePlace(std::string scene, PanelName opens, Action<> arrived) {
    constexpr float kLeast = .6f;  // a picture that only flashed up would be a fright
    SetCover_MainMask(true);
    co_await seconds(kLeast);
    co_await loadSceneLater(scene);
    UIManagerBase::Instances()->IsChangingScene = false;
    isArriving = true;
    UIManagerBase::Instances()->OpenPanel(opens);
    isArriving = false;
    arrived();
    SetCover_MainMask(false);
}

Routine Levels::ToCover(Action<> action) {
    auto ui = UIManagerBase::Instances();
    if (ui->GetCurrentOpenPanel() != Cover) SetCover_MainMask(true);
    AudioManager::Instance()->StopBGM();
    // The VIP version loads no scene here and only lets a frame pass.
    if (GameOptions::Instance()->isVIPVersion) co_await nextFrame();
    else co_await (async = loadSceneLater("start"));
    if (action) action();
    else ui->OpenPanel(Cover);
}

// ---- The end of a fight -------------------------------------------------------------------------------------------

// Null: the level has an end of its own.
static PanelName resultOf(const Play& play, bool isWon) {
    if (play.isTutorial() || play.isSkillShow() || play.isFilm()) return Null;
    if (play.isAgainstPlayers()) return PVPEndPanel;
    if (play.isPatrol()) return PoliceSuccessPanel;  // it shows defeats too
    return isWon ? SuccessPanel : NormalFailPanel;
}

// True while a result page waits for the save; further requests are dropped until then.
static Global<bool> isResultComing;

// The page tells only what is safe. Until then the player may have left.
static void showResult(PanelName result) {
    if (!CurrentPlay::isInGame) return UIManagerBase::Instances()->OpenPanel(result);  // it is only looked at
    if (std::exchange(isResultComing.get(), true)) return;
    settings().whenSaved([result, fight = Play::now->began](bool) {
        isResultComing = false;
        // `began` tells one fight from the next: if the player has started another try before the
        // save is done, the page of the old fight must not open over it.
        const bool hasLeft = GameManager::Instance()->isLoading || !CurrentPlay::isInGame || Play::now->began != fight;
        if (!hasLeft) UIManagerBase::Instances()->OpenPanel(result);
    });
}

// Outside a fight it only shows the page and books nothing. Within one, the outcome is booked
// before showResult asks for the save, so that the save can hold it.
void Levels::end(bool isWon) {
    Play& play = Play::now;
    const PanelName result = resultOf(play, isWon);
    if (result == Null) return;
    if (CurrentPlay::isInGame) {
        if (!play.isBooked) PlayerManager::tellEnd(play);
        play.isLost = !isWon;
        // A patrol is booked as a victory even when it is lost. Another defeat is booked at once
        // only if no further try is possible.
        if (isWon || play.isPatrol()) bookVictory(play);
        else if (!canTryAgain(play)) bookDefeat(play);
    }
    if (auto level = LevelManger::Instance()) level->isOpen = isWon;
    showResult(result);
}
void Levels::OpenSuccessPanel(GameType) { end(true); }
void Levels::OpenFailPanel(GameType) { end(false); }

// -1 coins stands for those the play has counted itself; any other number, 0 included, is sent as
// it is.
void Levels::SendDeathLog(bool Pass, int coins) {
    QKalvora::Instance()->logSender.sendPlayLog(Pass, Play::now->revivals,
                                                float(PlayerDataManager::Instance()->Player.Level), 0,
                                                Play::now->seconds(), coins == -1 ? Play::now->coins : coins);
}

// ---- In a fight ---------------------------------------------------------------------------------------------------

Rows<SkillData> Levels::GetWorldBossHelpSkill() { return WorldSelectHeroPanel::GetHelpSkillData(Play::now->helpers); }

void Levels::PlayDialougue(int Before, Action<> DiaOver) {
    ObjectRef dialogue = makeFrom("DialogueSystem", {.parent = ScreenParts::Instance()->dialogueParent});
    // The action holds the dialogue until it is over. DiaOver runs before the object is destroyed.
    dialogue->get<DialogueSystem>()->BeginDialogue(Play::now->stage, Before, Action<>(owner(), [dialogue, DiaOver] {
                                                       DiaOver();
                                                       dialogue->destroy();
                                                   }));
}
