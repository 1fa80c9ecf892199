#include "game/flow/main_panel.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/krnsdk.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/events/new_year_diamond_return_manager.h"
#include "game/events/new_year_lucky_bag.h"
#include "game/flow/scene_3d_manager.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/pvp/arena_week.h"
#include "game/sdk/archive_window.h"
#include "game/sdk/send_data.h"
#include "game/sdk/sensitivity_check_data_manager.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/game_evaluate.h"
#include "game/tasks/medal_data_manager.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/fold.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<bool> MainPanelManager::IsExistence;
Global<bool> MainPanelManager::IsFromGetHeroPanel;
Global<float> MainPanelManager::videoCD1 = -1.f;
Global<float> MainPanelManager::videoCD2 = -1.f;

DESCRIBE_TYPE(MainPanelManager,
              fields(isTest, CallsFirst, HeadBox, HeadImage, headBoxBG, Name, Level, vipLevel, EXP, SensitivityObj,
                     Signs, FreeForSigns, ToLeft, ToRight),
              optional(cdText1, cdText2),
              calls(ClickChioceHeadImg, BtnOfRename, BtnGoHeroMapPanel, BtnGoShopPanel, BtnOfOpenGiftCenter,
                    BtnOfOpenWelfareCenter, BtnOfOpenDailyTask, BtnOfOpenZhengLuMain, BtnOfOpenInfinityChallenge,
                    BtnOfShowRankList, BtnOfToVexa, ShowChatwindow, EnterPVPModle, GotoPVP, GotoPlot,
                    BtnOfOpenUnionScene, BtnOfHomeEnter, BtnOfRunMode, BtnOfFreeGold, BtnOfFreeDiamond, ThisReturn,
                    TouchDown, TouchDrag, LookOn, FoldUp, SetRedPoint, OpneHerosHeroTourism))

// ---- Signs --------------------------------------------------------------------------------------------------------

void MainPanelManager::showSigns() {
    showWays();
    showCalls();
    for (auto& fold : object()->allBelow<Fold>(Hidden::With)) fold->showSign();
}
void MainPanelManager::FoldUp() {
    for (auto& fold : object()->allBelow<Fold>(Hidden::With)) fold->PutAway();
}
void MainPanelManager::SetRedPoint() {
    showSigns();
    SetShowFreeCallHero();
}

// ---- The player ---------------------------------------------------------------------------------------------------

static PlayerData& player() { return PlayerDataManager::Instance()->Player; }

void MainPanelManager::SetHeadImage() { HeadImage->sprite = UIGameManager::GetSprite(player().icon); }
void MainPanelManager::SetPlayerName() {
    Name->text = player().PlayerName;
    SensitivityObj->setActive(isNameReviewed());
}
bool MainPanelManager::isNameReviewed() {
    return SensitivityCheckDataManager::Instance()->CheckIsExamine(SensitivityCheckType::用户昵称) == 2;
}
void MainPanelManager::RefreshVipLevel() {
    vipLevel->text = "至尊 " + std::to_string(VipTowerSys::VipLevel());
    headBoxBG->sprite = UIGameManager::Instance()->headBoxSprite(VipTowerSys::GetCurrentVipInfo().headBox);
}
void MainPanelManager::UpdatePlayerLevel() { Level->text = "Lv." + std::to_string(player().Level); }
void MainPanelManager::UpdatePlayerExp() {
    int needed = PlayerDataManager::Instance()->getLevelUpExp();
    fillTo(EXP, needed > 0 ? clamp01(float(player().Exp) / float(needed)) : 1, .4f);
}

// ---- Showing and hiding -------------------------------------------------------------------------------------------

void MainPanelManager::_OnPanelCreated() {
    bindButtons();
    SetHeadImage();
    SetPlayerName();
}

static Global<bool> wasInTown;

void MainPanelManager::_OnPanelShown() {
    constexpr int kAdvertisement = 1;
    auto game = UIGameManager::Instance();
    KRNSDK::ShowAdAndVideo(kAdvertisement);
    SetCd(1, -1);
    SetCd(2, -1);
    game->SetCover_MainMask(false);
    HeadBox->disable();  // a press meant for the screen before; switched off it would be grey
    DelayAction(1, Action<>(this, [this] { HeadBox->enable(); }));
    const bool isBack = ModelParent || Levels::Instance()->isArriving;  // from a page or his home; else from a fight
    GetScene();
    game->ConsumeAndSetting->show();
    RoleDataManager::Instance()->FightRoleList = game->ToPlayRole;
    UIManagerBase::Instances()->CleanUIPanel();
    game->SetReturnButton(false);
    SetHeadImage();
    SetPlayerName();
    UpdatePlayerExp();
    UpdatePlayerLevel();
    RefreshVipLevel();
    nameBuildings();
    LightVariation();
    callEvery(2, 5, &MainPanelManager::CameraEffect);
    IsFromGetHeroPanel = false;
    IsExistence = true;
    MedalDataManager::Instance()->GetConfigs();
    NewYearDiamondReturnManager::UpdateLoginDayNum();
    NewYearLuckyBagManager::DailyAddBless();
    if (!isBack) {
        hasCome = true;
        hasJustStarted = !std::exchange(wasInTown.get(), true);
        GameEvaluteDataManager::IsFirstEnter = GameEvaluteDataManager::IsFirstEnter + 1;
    }
    SendData::SendDatas(10);
    listen(VipTowerSys::OnTotalTold, &MainPanelManager::RefreshVipLevel);
    listen(VipTowerSys::OnTotalTold, &MainPanelManager::SetRedPoint);
    listen(VipTowerSys::OnVipUpgradeEvent, &MainPanelManager::tellNews);
    callEvery(5, 5, &MainPanelManager::SetRedPoint);  // events begin and end, and days bring something
    SensitivityCheckDataManager::Instance()->DelateSensitivityCheck(SensitivityCheckType::用户昵称);
    TutorialStepAnaly::Instance()->WelcomeToHub();

    // What may open by itself: what he has earned is asked first
    AchievementDataManager::Instance()->CheckMissionAchievement();
    game->JudgeOpenNFuntion();
    tellNews();
    game->IsOpenActivityWindow(1);
}

void MainPanelManager::tellNews() {
    TipsWindow::whenIdle(PanelName::MainPanel, {this, &MainPanelManager::OpenNextActivityWindow});
}

void MainPanelManager::_OnPanelHidden() {
    FoldUp();
    cancelCalls();
    stopRoutines();
    CloseEffect();
    if (auto places = Scene3DManager::Instance()) places->CloseAll();
    UIGameManager::Instance()->SetReturnButton(true);
    IsExistence = false;
}

void MainPanelManager::onFrame() {
    if (GameArchiveManager::returnUpdate) return;
    ClickModel();
    showEdges();
    showVideoTime(videoCD1, cdText1);
    showVideoTime(videoCD2, cdText2);
}

// ---- What is open -------------------------------------------------------------------------------------------------

PanelName MainPanelManager::CheckCondition(PanelName target) {
    if (isTest) return target;
    if (target != PanelName::PVPMainPanel || TutorialStepAnaly::TutorialPlaying)
        return AnyPanel::CheckCondition(target);
    if (!isUnlocked(target)) return CueNotOFuntionManager::NoticeOf(target);
    if (!isArenaOnline()) return PanelName::Null;
    return !ArenaWeek::isSettling() && UIGameManager::Instance()->HasFullTeam() ? target : PanelName::Null;
}
