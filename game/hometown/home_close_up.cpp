/*
 * Shows the current building close up: its level, abilities and products, and either the progress
 * of a step or the buttons that begin one. Refresh writes everything from the hometown data, while
 * onFrame moves just the progress and calls Refresh when the step has ended. The buttons lead on
 * to other panels and leave what those need in the hometown data.
 */
#include "game/hometown/home_close_up.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/hometown/building_facts.h"
#include "game/hometown/home_display_manager.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/ui/cells.h"
#include "game/ui/growth.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(HomeCameraNearPanelManager,
              fields(topName, buildGrade, buildDesc, targetBuildingLv, workingTips, LastTime, LevelBar, WorkBar,
                     norParent, unOpened, workProcess, newWorks, levelup, remake, Makes, Facts),
              calls(BtnOfLevelUp, BtnOfRemake, BtnOfSpeedUp, BtnOfAccess, ReturnUpperPanel))

void HomeCameraNearPanelManager::_OnPanelShown() {
    HomeDisplayManager::Enter()->lookAt(hometown()->curHomeBuilding);
    listen(HometownDataManager::refreshInterface, &HomeCameraNearPanelManager::Refresh);
    listen(HometownDataManager::changeBuildingEvent, &HomeCameraNearPanelManager::celebrate);
    Refresh();
}

void HomeCameraNearPanelManager::onFrame() {
    // The visible progress display doubles as the sign that a step is under way.
    if (!workProcess->active()) return;
    // This call also completes a step whose time is up. It then gives null, and Refresh hides the
    // progress display, so the next frame stops at the test above.
    if (auto* task = hometown()->HaveAdvanceTaskWithReturn(hometown()->curHomeBuilding)) showWork(*task);
    else Refresh();
}

void HomeCameraNearPanelManager::Refresh() {
    const auto type = hometown()->curHomeBuilding;
    // Asked before anything is read, because it may finish the step and change level and look.
    const AdvanceTask* task = hometown()->HaveAdvanceTaskWithReturn(type);
    const HomeBuildingData& building = hometown()->GetHomeBuildingData(type);
    const bool isLocked = hometown()->isLocked(type);
    topName->text = isLocked ? "未开放" : building.curName;
    buildDesc->text = building.desc;
    norParent->setActive(!isLocked);
    unOpened->setActive(isLocked);
    targetBuildingLv->text =
        fillIn("需要{0}{1}级", hometown()->GetHomeBuildingData(HomeBuildingType::指挥塔).curName, building.tarLv);
    buildGrade->text = fillIn("{0}/{1}", building.level, building.maxLv);
    // Cast first, as 3 / 10 in whole numbers would leave the bar empty.
    LevelBar->amount = float(building.level) / float(building.maxLv);
    Facts->show(building);

    // The table needs a row for the current changeLv, as look is used below without a test.
    const auto look = HometownDataManager::GetBuildingBreak(type, building.changeLv);
    auto tiles = cellsIn(Makes, int(look->ItemShow.size()));
    for (size_t i = 0; i < tiles.size(); i++) tiles[i]->get<Tile>()->showGoods(look->ItemShow[i]);

    workProcess->setActive(task);
    newWorks->setActive(!task);
    // At level 20 of 20 with changeLv 1 and BreakMax 3, raising is closed and remaking open; at
    // changeLv 3 both are closed.
    const bool isAtTop = building.level >= building.maxLv, isLastLook = building.changeLv >= look->BreakMax;
    levelup->get<Button>()->on = !isAtTop;
    remake->get<Button>()->on = isAtTop && !isLastLook;
    // What is closed says why
    levelup->below<Label>(Hidden::With)->text = isAtTop ? "已满级" : "升级";
    // The final look is tested first, so it is named even when the level is still below the top.
    remake->below<Label>(Hidden::With)->text = isLastLook ? "已是最终形态"
                                               : isAtTop  ? "改造"
                                                          : fillIn("{0}级可改造", building.maxLv);
    // Fills the progress at once, so that it does not appear with old values.
    if (task) showWork(*task);
}

void HomeCameraNearPanelManager::showWork(const AdvanceTask& task) {
    workingTips->text = fillIn("{0}中...", enumName(task.taskType));
    LastTime->text = TextFormatUtil::SetTimeText(HometownDataManager::leftOf(task));
    // A step that has just begun still shows a sliver: 0 is drawn as .04, and .5 stays .5.
    constexpr float kLeast = .04f;
    WorkBar->amount = std::max(kLeast, HometownDataManager::partDone(task));
}

void HomeCameraNearPanelManager::celebrate(HomeBuildingType raised) {
    // The event comes for other buildings too, and their rise does not belong on this panel.
    if (raised != hometown()->curHomeBuilding) return;
    const HomeBuildingData& building = hometown()->GetHomeBuildingData(raised);
    // The level is already the new one, so the count starts one below: reaching 5 of 10 runs from
    // 4 to 5 before "/10".
    celebrateGrowth(buildGrade->object(),
                    {{buildGrade, building.level - 1.0, double(building.level), "/" + textOf(building.maxLv)}});
}

// ---- Ways from here -----------------------------------------------------------------------------------------------

void HomeCameraNearPanelManager::OpenWindowWithType(HomeTaskType taskType) {
    // The same window serves both kinds of step, and the jump carries just its name, so the kind
    // is set beforehand.
    hometown()->isLvlWindow = taskType == HomeTaskType::升级;
    InterfaceJump(PanelName::HomeAdvance_Window);
}
void HomeCameraNearPanelManager::BtnOfSpeedUp() {
    // The 0 is a mere filler: for 建筑加速 the task is found by the building alone.
    hometown()->OpenSpeedUpWindow(hometown()->curHomeBuilding, HomeSpeedType::建筑加速, 0);
}
void HomeCameraNearPanelManager::BtnOfAccess() {
    InterfaceJump(PanelName::HomeBuildingPanel);
    UIManagerBase::Instances()->DeletePanel(CurrentPanelName);
}
void HomeCameraNearPanelManager::ReturnUpperPanel() { HomeDisplayManager::Instance()->CameraFarAway(CurrentPanelName); }
