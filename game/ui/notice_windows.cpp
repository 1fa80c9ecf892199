// The windows of the notice layer besides the question.
#include "game/ads_mail/ads_relive_manager.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/levels.h"
#include "game/gear/equipment_data.h"
#include "game/gear/equipment_panel_manager.h"
#include "game/heroes/fight_team.h"
#include "game/items/lookups.h"
#include "game/stages/sweep_results_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/achievement_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// ---- An achievement is reached ------------------------------------------------------------------------------------

void TipsWindow::CreatAchievementWindow(const std::string& content) {
    auto& all = AchievementDataManager::getAchievementList();
    auto reached = std::ranges::find(all, content, [](auto& one) { return one->Name; });
    Title->text = content;
    AchievementWindow->below("WhatFor")->get<Label>()->text = reached == all.end() ? "" : (*reached)->Describe;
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

// Out of a level, from its result, as by any other way: the gear page is a page of the town.
void TipsWindow::BtnClick(bool IsSure) {
    if (IsSure && SweepResultsManager::IsSweepIng) return MDebug::Log("扫荡界面");
    EquWindow->hide();
    if (!IsSure) return;
    EquipmentPanelManager::role = FightTeam::Instance()->ToPlayRole[0];
    if (newEqu) EquipmentPanelManager::SelectedInEquipBox = newEqu->Part - 1;
    if (CurrentPlay::isInGame)
        return Levels::Instance()->ExitLevel(false, Action<>([] { AdsReliveManager::PlayIfOffered(); }),
                                             PanelName::EquipmentPanel);
    auto ui = UIManagerBase::Instances();
    using enum PanelName;
    // The gear page, too: it may be open already, at another piece.
    for (PanelName before : {ReceiveReward_Window, SweepResults_Window, EquipmentPanel}) ui->HidePanel(before);
    ui->OpenPanel(PanelName::EquipmentPanel);
}

void TipsWindow::onDisabled() { equipIcon->sprite = {}; }

// ---- A name, and a line of text -----------------------------------------------------------------------------------

void TipsWindow::CreatNameUpdatewindow(const std::string& title, const std::string& content) {
    nameUpdateTitle->text = title;
    nameUpdateContent->text = content;
    isHeldBack = true;
    showHeldBack();
}

// It would lie over the picture that is shown on the way to another place.
void TipsWindow::showHeldBack() {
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
