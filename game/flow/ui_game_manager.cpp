#include "game/flow/ui_game_manager.h"

#include "engine/base/device.h"
#include "engine/base/settings_store.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/single_mono_once.h"
#include "game/flow/default_sdk_inf.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/flow/rename.h"
#include "game/heroes/role_data_manager.h"
#include "game/sdk/heart_beat_manager.h"
#include "game/sdk/qchannel_id.h"
#include "game/sdk/qkalvora.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/tasks/achievement_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<std::vector<PanelName>> UIGameManager::prePanel = std::vector{PanelName::HerosPanel};
template class SingleMono<UIGameManager>;

template <class Self>
Self* Topic<Self>::Instance() {
    return UIGameManager::Instance().get();
}
template class Topic<FightTeam>;
template class Topic<GameOptions>;
template class Topic<Levels>;
template class Topic<Lookups>;
template class Topic<ScreenParts>;
template class Topic<ServerParameters>;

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
    isLowDevice = Device::memory() < kLittleMemory;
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

void UIGameManager::onFrame() {
    if (escapeTime >= 0) escapeTime -= Clock::unscaledDelta();
    else if (Keys::pressed("escape")) {
        Return();
        escapeTime = .8f;
    }
}

void UIGameManager::onPause(bool paused) {
    if (!paused || !isCanReturn || GameManager::Instance()->gamestate != GameState::GameRun) return;
    if (!Play::now->isLeftByBackKey()) return;
    auto ui = UIManagerBase::Instances();
    if (ui->GetCurrentOpenPanel() == PanelName::FightPanel && !ui->PanelOpen(PanelName::Setting_Window))
        ui->OpenPanel(PanelName::Setting_Window);
}

// ---- Small things -------------------------------------------------------------------------------------------------

void UIGameManager::ToPlayTutorial(int id) { TutorialStepAnaly::Instance()->BeginTutorial(textOf(id)); }
void UIGameManager::CheckAchievement() {
    if (!TutorialStepAnaly::TutorialPlaying) AchievementManager::CheckAchievement();
}
void UIGameManager::CreatTips(const std::string& tips) { sayTip(tips); }
void UIGameManager::OpenPopWindow(const std::string& content, Action<> sure, Action<> cancel) {
    TipsWindow::Instance()->CreatPopWindow(content, sure, cancel);
}
// Of several that he reaches before he is in town again the last is told: its window leads to all.
void UIGameManager::OpenAchievementWindow(const std::string& content, int missionTag) {
    static Global<std::pair<std::string, int>> reached;
    static const Action<> tell([] {
        AchievementManager::ButtonID = reached->second - 1;
        TipsWindow::Instance()->CreatAchievementWindow(reached->first);
    });
    reached = std::pair(content, missionTag);
    TipsWindow::whenIdle(PanelName::MainPanel, tell);
}
void UIGameManager::ClearRunModeData() { MPlayerPrefs::SetInt("RunMode", 0); }
// Old saves kept these flags among the settings; asking for them brings them over.
void UIGameManager::ReadOldData() {
    MPlayerPrefs::GetInt("hahi0");
    MPlayerPrefs::GetInt("hahi1");
}
