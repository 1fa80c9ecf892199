#include "game/flow/ui_game_manager.h"

#include "engine/base/device.h"
#include "engine/base/settings_store.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/single_mono_once.h"
#include "game/flow/default_sdk_inf.h"
#include "game/flow/game_manager.h"
#include "game/flow/rename.h"
#include "game/heroes/role_data_manager.h"
#include "game/pvp/heart_beat_manager.h"
#include "game/sdk/qchannel_id.h"
#include "game/sdk/qkalvora.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/tasks/achievement_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<GameType> UIGameManager::gameType = GameType::Normal;
Global<int> UIGameManager::CurrentLevel;
Global<TOLLGATE_MODE> UIGameManager::tollgateMode;
Global<bool> UIGameManager::isInGame;
Global<bool> UIGameManager::isTry;
Global<bool> UIGameManager::showSkinDiscount;
Global<bool> UIGameManager::IsSweep;
Global<bool> UIGameManager::IsSuccessPanel;
Global<bool> UIGameManager::IsFailPanel;
Global<bool> UIGameManager::CanClick = true;
Global<bool> UIGameManager::isCheckHeart;
Global<bool> UIGameManager::openKefuBtn;
Global<std::map<int, int>> UIGameManager::lastPowerDic;
Global<std::map<std::string, Sprite>> UIGameManager::spriteDic;
Global<std::vector<int>> UIGameManager::yetOpenPageId;
Global<std::vector<std::vector<int>>> UIGameManager::openDataList;
Global<std::vector<PanelName>> UIGameManager::prePanel = std::vector{PanelName::HerosPanel};
template class SingleMono<UIGameManager>;

DESCRIBE_TYPE(UIGameManager, fields(LoadingPanel, SceneLoadingPanel),
              optional(AllowLog, AllowLogWarning, AllowLogError, AllowTestButton, SkipTorialStep, OpenBuy, DemoRoleID,
                       SDK, ConsumeAndSetting, ReturnButton, FinalMask, dialogueParent))

static const AtReset oldFlags("UIGameManager::ReadOldData", UIGameManager::ReadOldData);

Ref<UIGameManager> UIGameManager::Instance() {
    UIManagerBase::Instances();
    return SingleMono::Instance();
}

// ---- Its life -----------------------------------------------------------------------------------------------------

void UIGameManager::onCreated() {
    isLowDevice = Device::memory() < 1200;
    readSprites();
    LoadPrePanel();
    QKalvora::OnInit(Action<>([] { QKalvora::RegisterSDKInf(std::make_shared<DefaultSDKInfImpl>()); }));
    QKalvora::OnActivityJumpEvent->add(this, &UIGameManager::OpenActivityPage);
    QKalvora::OnGotPackageListData(Action<>(this, &UIGameManager::ReadServerParameters));
}

void UIGameManager::onStarted() {
    MDebug::AllowLog = AllowLog;
    MDebug::AllowLogWarning = AllowLogWarning;
    MDebug::AllowLogError = AllowLogError;
    AllowTestButton |= QChannelID::IsTest();
    start(readPlayer());
}

Routine UIGameManager::readPlayer() {
    co_await until([] { return *DataManager::LoadOver; });
    RoleDataManager::Instance();  // reads the heroes, then the team
    CurrentLevel = PlayerDataManager::Instance()->Player.Scene;
    ReNamePanelManager::CheckName();
    HeartBeatManager::CheckHeartOnStart();
}

void UIGameManager::LoadPrePanel() {
    if (isLowDevice) return;
    for (PanelName id : *prePanel) templateRoot(enumName(id));
}
void UIGameManager::ClearPrePanel() { releaseTemplates(); }

// ---- The back key -------------------------------------------------------------------------------------------------

void UIGameManager::onFrame() {
    if (escapeTime >= 0) escapeTime -= Clock::unscaledDelta();
    else if (Keys::pressed("escape")) {
        Return();
        escapeTime = .8f;
    }
}

static bool isAgainstPlayers() {
    return UIGameManager::gameType == GameType::PVP || UIGameManager::gameType == GameType::MultiPvp;
}

void UIGameManager::Return() {
    if (!isCanReturn || LoadingPanel->shown()) return;
    if (TutorialStepAnaly::TutorialPlaying) return MDebug::Log("教程中不执行");
    if (gameType == GameType::Tutorial || isAgainstPlayers()) return;
    auto ui = UIManagerBase::Instances();
    if (!isInGame) return ui->MyReturn();
    if (TipsWindow::Instance()->GoBack()) return;
    if (ui->GetCurrentOpenPanel() == PanelName::FightPanel) {
        std::string window = ui->JudgeHavePopUpWindow();
        if (window.empty()) ui->OpenPanel(PanelName::Setting_Window);
        else ui->HidePanel(*enumValue<PanelName>(window));
    } else if (PanelName shown = ui->GetCurrentOpenPanel();
               shown == PanelName::SuccessPanel || shown == PanelName::NormalFailPanel) {
        ui->MyReturn();
    }
}

void UIGameManager::onPause(bool paused) {
    if (!paused || !isCanReturn || GameManager::Instance()->gamestate != GameState::GameRun) return;
    if (gameType == GameType::Tutorial || isAgainstPlayers()) return;
    auto ui = UIManagerBase::Instances();
    if (ui->GetCurrentOpenPanel() == PanelName::FightPanel && !ui->PanelOpen(PanelName::Setting_Window))
        ui->OpenPanel(PanelName::Setting_Window);
}

bool UIGameManager::isSpecialChannel() {
    return QChannelID::IsYLNG() || QChannelID::IsYLNGMM() || QChannelID::IsXYNG() || QChannelID::IsHLNG();
}

// The better the device, the finer the picture, unless the player has chosen.
void UIGameManager::ChangeGameQuality() {
    static const std::string key = "GameQualityInt";
    if (!settings().has(key)) {
        int memory = Device::memory();
        settings().set(key, memory < 1200 ? 0 : memory > 2099 ? 2 : 1);
    }
    GameManager::Instance()->QualitySet(GameQuilty(settings().integer(key)));
}

// ---- Small things -------------------------------------------------------------------------------------------------

void UIGameManager::OpenFinalMask(bool open) { FinalMask->setActive(open); }
void UIGameManager::ToPlayTutorial(int) {}  // there are no tutorials yet
void UIGameManager::SetReturnButton(bool value) {
    if (ReturnButton) ReturnButton->setActive(value);  // pages have back buttons of their own
}
void UIGameManager::CreatTips(const std::string& tips) { TipsWindow::Instance()->CreatTips(tips); }
void UIGameManager::OpenPopWindow(const std::string& content, Action<> sure, Action<> cancel) {
    TipsWindow::Instance()->CreatPopWindow(content, sure, cancel);
}
void UIGameManager::OpenAchievementWindow(const std::string& content, int missionTag) {
    AchievementManager::ButtonID = missionTag - 1;
    TipsWindow::Instance()->CreatAchievementWindow(content);
}
void UIGameManager::ClearRunModeData() { MPlayerPrefs::SetInt("RunMode", 0); }
// Old saves kept these flags among the settings; asking for them brings them over.
void UIGameManager::ReadOldData() { MPlayerPrefs::GetInt("hahi0"), MPlayerPrefs::GetInt("hahi1"); }
