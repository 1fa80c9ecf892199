#include "game/flow/levels.h"

#include "engine/base/log.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "engine/screen/leaving.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/test_skin_end_manager.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/flow/game_manager.h"
#include "game/flow/scene_loaders.h"
#include "game/flow/screen_parts.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/reward_window.h"
#include "game/modes/world_boss_team.h"
#include "game/pvp/pvp_end_panel_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/shop_events/month_card_gift.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/zheng_lu_gift_manager.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/ui_manager.h"

using enum PanelName;
constexpr int kTutorialStage = 300;

// ---- Entering and leaving. Scenes change behind the loading panel, once that covers the screen. --------------------

static UIGameManager* owner() { return UIGameManager::Instance().get(); }  // of what is done later
static ObjectRef loadingPanel() { return ScreenParts::Instance()->LoadingPanel; }

static void coverThen(Action<> action) {
    GameManager::Instance()->isLoading = true;
    Clock::setScale(1);  // a fight can be left while it stands still
    if (auto reward = GetGoodsWindowManager::Instance(); reward && reward->active())
        reward->HidePanelSelf();  // time stands still under it
    GameManager::Instance()->gamestate = GameState::Loading;
    loadingPanel()->get<LoadingManager>()->OnShow(action);
}

void Levels::EnterLevel(const std::string& LevelName, GameType type, bool recordPanel) {
    coverThen(Action<>(owner(), [this, LevelName, type, recordPanel] {
        CurrentPlay::gameType = type;
        if (!LevelName.empty()) EnterLoadingManager::SceneName = LevelName;
        EnterLoadingManager::recordPanel = recordPanel;
        loadingPanel()->get<EnterLoadingManager>()->enable();
        CurrentPlay::isInGame = true;
        PlayerManager::RoleID = 0;
        if (type == GameType::Tutorial)
            saveCurrentLevel = std::exchange(CurrentPlay::CurrentLevel.get(), kTutorialStage);
    }));
    UIManagerBase::Instances()->HidePanel(PVPReadyFightPanel);
    loadingPanel()->show();
}

static bool hasScene(int stage) {
    auto map = MapDataManager::getMapData(stage);
    bool has = map && !map->Scene1.empty() && map->Scene1 != "0";
    if (!has) logError("stage " + std::to_string(stage) + " has no scene");
    return has;
}

void Levels::enterStage(int Level, GameType type) {
    if (!hasScene(Level)) return;
    std::string scene = MapDataManager::getMapData(Level)->Scene1;
    saveCurrentLevel = std::exchange(CurrentPlay::CurrentLevel.get(), Level);
    EnterLevel(scene, type, true);
}

void Levels::EnterSpecialLevel(int Level, const Rows<HeroData>& roleList, GameType type) {
    auto heroes = RoleDataManager::Instance();
    if (!roleList.empty()) {
        heroes->FightRoleList.clear();
        for (auto& hero : roleList)
            heroes->FightRoleList.push_back(hero ? heroes->FindRoleInRolelist(*hero) : Shared<HeroData>());
    }
    enterStage(Level, type);
}

void Levels::EnterChallengeTowerLevel(int Level, const Rows<HeroData>& roleList, GameType type) {
    if (!roleList.empty()) RoleDataManager::Instance()->FightRoleList = roleList;
    enterStage(Level, type);
}

void Levels::EnterSkillShow(const HeroData& role, PanelName) {
    auto heroes = RoleDataManager::Instance();
    borrowTeam({heroes->CreateRole(role.RoleID, HeroData::kTopQuality, HeroData::kUsualTopLevel)});
    saveCurrentLevel = std::exchange(CurrentPlay::CurrentLevel.get(), 0);
    EnterLevel("SkillShow", GameType::SkillShow, true);
}

void Levels::borrowTeam(const Rows<HeroData>& others) {
    auto& fighting = RoleDataManager::Instance()->FightRoleList;
    if (!teamBefore) teamBefore = fighting;
    fighting = others;
}

void Levels::EnterSceondScene(const std::string& LevelName) {
    ResourcePool::Instance()->hideAll();
    SceneLoadingManager::SceneName = LevelName;
    ScreenParts::Instance()->SceneLoadingPanel->show();
}

void Levels::ExitLevel(bool ToMianPanel, DoSthExitComplete sth, PanelName JumpToPanel) {
    coverThen(Action<>(owner(), [this, ToMianPanel, sth, JumpToPanel] {
        if (saveCurrentLevel != -1) CurrentPlay::CurrentLevel = std::exchange(saveCurrentLevel, -1);
        if (auto team = std::exchange(teamBefore, {})) RoleDataManager::Instance()->FightRoleList = *team;
        bool wasTutorial = CurrentPlay::gameType == GameType::Tutorial;  // the player chooses his first hero then
        ExitLoadingManager::ToMainPanel = ToMianPanel && !wasTutorial;
        ExitLoadingManager::JumpPanelName = wasTutorial ? SelectDefaultRole : JumpToPanel;
        ExitLoadingManager::sth = wasTutorial ? DoSthExitComplete() : sth;
        loadingPanel()->get<ExitLoadingManager>()->enable();
        CurrentPlay::isInGame = false;
    }));
    loadingPanel()->show();
}

void Levels::SetCover_MainMask(bool active) {
    if (!active && GameManager::Instance()->isLoading) return;  // a level needs the cover, whatever screen shows below
    if (active) loadingPanel()->get<LoadingManager>()->OnShow({});
    else fadeAway(loadingPanel());
    loadingPanel()->setActive(active);
}

void Levels::EnterPlace(const std::string& scene, PanelName opens, Action<> arrived) {
    if (!std::exchange(UIManagerBase::Instances()->IsChangingScene, true))
        owner()->start(changePlace(scene, opens, arrived));
}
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
    if (GameOptions::Instance()->isVIPVersion) co_await nextFrame();
    else co_await (async = loadSceneLater("start"));
    if (action) action();
    else ui->OpenPanel(Cover);
}

// ---- The end of a fight -------------------------------------------------------------------------------------------

static void openResult(PanelName id) { UIManagerBase::Instances()->OpenPanel(id); }
static void openArenaResult(bool isWon) {
    PVPEndPanelManager::isWin = isWon;
    openResult(PVPEndPanel);
}

bool Levels::offerAfterWin(int stage, Action<> onwards) {
    if (!CurrentPlay::isInGame || CurrentPlay::gameType != GameType::Normal) return false;
    PanelName offer = Null;
    if (stage == 4 && ZHENGluGiftManager::isWanted()) {
        offer = ZhengluGift_Window;
        ZHENGluGiftManager::OnShow(onwards);
    } else if (stage == 6 && !AllValuePromotionManager::Instance()->isBuyXydGift()) {
        return false;
    } else if ((stage == 3 || stage == 8) && MonthCardGift::CanShowGift()) {
        offer = MonthCardGift_Window;
        MonthCardGift::OnShow(onwards);
    } else if (std::exchange(CurrentPlay::showSkinDiscount.get(), false)) {
        offer = TestSkinEnd_Window;
        TestSkinEndManager::OnShow({}, onwards);
    }
    if (offer == Null || GameOptions::isSpecialChannel()) return false;
    UIManagerBase::Instances()->OpenPanel(offer, true, offer != ZhengluGift_Window);
    return true;
}

void Levels::OpenSuccessPanel(GameType type) {
    CurrentPlay::isTry = false;  // what a victory brings is the player's own
    if (type == GameType::RunMode) return openResult(SuccessPanel);
    if (auto level = LevelManger::Instance()) level->isOpen = true;
    switch (CurrentPlay::gameType) {
        case GameType::PVP:
        case GameType::MultiPvp: return openArenaResult(true);
        case GameType::Guard: return openResult(PoliceSuccessPanel);
        case GameType::Normal:
        case GameType::XuanchengjingChallenge:
        case GameType::RunMode: return openResult(SuccessPanel);
        default: return;  // these levels have an end of their own
    }
}

void Levels::OpenFailPanel(GameType) {
    switch (CurrentPlay::gameType) {
        case GameType::Normal:
        case GameType::XuanchengjingChallenge:
        case GameType::RunMode: return openResult(NormalFailPanel);
        case GameType::PVP:
        case GameType::MultiPvp: return openArenaResult(false);
        case GameType::Guard: return openResult(PoliceSuccessPanel);  // it shows defeats too
        default: return;
    }
}

void Levels::SendDeathLog(bool Pass, int coins) {
    QKalvora::Instance()->logSender.sendPlayLog(
        Pass, FightingPanelManager::ReviveNum, float(PlayerDataManager::Instance()->Player.Level), 0,
        FightingPanelManager::SecondsPlayed(), coins == -1 ? *PlayerManager::coins : coins);
}

// ---- In a fight ---------------------------------------------------------------------------------------------------

Rows<SkillData> Levels::GetWorldBossHelpSkill() {
    if (CurrentPlay::gameType != GameType::XuanchengjingChallenge) return {};
    return WorldSelectHeroPanel::GetHelpSkillData();
}

void Levels::PlayDialougue(int Before, Action<> DiaOver) {
    ObjectRef dialogue = makeFrom("DialogueSystem", {.parent = ScreenParts::Instance()->dialogueParent});
    dialogue->get<DialogueSystem>()->BeginDialogue(CurrentPlay::CurrentLevel, Before,
                                                   Action<>(owner(), [dialogue, DiaOver] {
                                                       DiaOver();
                                                       dialogue->destroy();
                                                   }));
}
