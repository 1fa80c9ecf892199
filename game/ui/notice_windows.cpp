// The windows of the notice layer besides the question.
#include "game/ads_mail/ads_relive_manager.h"
#include "game/core/mdebug.h"
#include "game/flow/current_play.h"
#include "game/flow/fight_team.h"
#include "game/flow/levels.h"
#include "game/flow/lookups.h"
#include "game/gear/equipment_data.h"
#include "game/gear/equipment_panel_manager.h"
#include "game/stages/sweep_results_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/achievement_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// ---- An achievement is reached ------------------------------------------------------------------------------------

void TipsWindow::CreatAchievementWindow(const std::string& content) {
    Title->text = content;
    open(AchievementWindow);
    isHaveWindow = true;
}

void TipsWindow::BtnASure(bool isOpenAchieve) {
    AchievementWindow->hide();
    isHaveWindow = false;
    AchievementManager::IsFromAchievent = true;
    AchievementDataManager::setShowComplete();
    if (isOpenAchieve) UIManagerBase::Instances()->OpenPanel(PanelName::AchievementPanel);
}

// ---- There is something better to wear ----------------------------------------------------------------------------

void TipsWindow::OpenEquWindow(bool IsOpen, Shared<EquipmentData> NewEqu) {
    EquWindow->setActive(IsOpen);
    if (!IsOpen || !NewEqu) return;
    newEqu = NewEqu;
    EquQualityIcon->sprite = Lookups::Instance()->SpriteOfQuality.at(NewEqu->Quality);
    equipIcon->sprite = Lookups::GetSprite(NewEqu->ID);
}

void TipsWindow::BtnClick(bool IsSure) {
    EquipmentPanelManager::role = FightTeam::Instance()->ToPlayRole[0];
    if (newEqu) EquipmentPanelManager::SelectedInEquipBox = newEqu->Part - 1;
    if (!IsSure) return EquWindow->hide();
    if (!CurrentPlay::IsSweep) {
        MDebug::Log("商城界面跳转");
        EquWindow->hide();
        UIManagerBase::Instances()->HidePanel(PanelName::ReceiveReward_Window);
        return UIManagerBase::Instances()->OpenPanel(PanelName::EquipmentPanel);
    }
    if (CurrentPlay::IsSuccessPanel) {
        MDebug::Log("成功界面跳转");
        EquWindow->hide();
        return Levels::Instance()->ExitLevel(false, Action<>(this, &TipsWindow::goToEquipment));
    }
    MDebug::Log("扫荡界面", *SweepResultsManager::IsSweepIng);
    if (SweepResultsManager::IsSweepIng) return;
    MDebug::Log("扫荡界面跳转");
    EquWindow->hide();
    UIManagerBase::Instances()->HidePanel(PanelName::SweepResults_Window);
    UIManagerBase::Instances()->OpenPanel(PanelName::EquipmentPanel);
}

void TipsWindow::goToEquipment() {
    AdsReliveManager::PlayIfOffered();
    UIManagerBase::Instances()->OpenPanel(PanelName::EquipmentPanel);
}

void TipsWindow::onDisabled() { equipIcon->sprite = {}; }

// ---- A name, and a line of text -----------------------------------------------------------------------------------

void TipsWindow::CreatNameUpdatewindow(const std::string& title, const std::string& content) {
    nameUpdateTitle->text = title;
    nameUpdateContent->text = content;
    isHeldBack = true;
    onFrame();
}
// It would lie over the picture that is shown on the way to another place.
void TipsWindow::onFrame() {
    if (!isHeldBack || UIManagerBase::Instances()->IsChangingScene) return;
    isHeldBack = false;
    open(NameUpdatewindowObj);
}
void TipsWindow::CloseNameUpdatewindow() { NameUpdatewindowObj->hide(); }

void TipsWindow::CreatInputWindow(const std::string& title, Action<std::string> action) {
    InputWindowTitle->text = title;
    open(InputWindowObj);
    inputCallBack = action;
}
void TipsWindow::InputWindowOnSure() {
    CloseInputWindow();  // first: what was typed may lead to the next question
    inputCallBack(InputContent->text);
}
void TipsWindow::CloseInputWindow() { InputWindowObj->hide(); }
