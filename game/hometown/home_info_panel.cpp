/*
 * Runs the screen of the whole hometown and the signs at its buildings. The first showing copies
 * one pattern sign for each entry of homeModels, and Refresh later pairs sign and model by index,
 * so both lists must keep the same order and length. Each sign reads its state from
 * HometownDataManager when it refreshes. A tap on a sign or on the building itself ends in
 * TapSign, which sends the camera there.
 */
#include "game/hometown/home_info_panel.h"

#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "engine/screen/input.h"
#include "engine/world/camera.h"
#include "game/ads_mail/krnsdk.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/flow/levels.h"
#include "game/flow/main_panel.h"
#include "game/hometown/home_building.h"
#include "game/hometown/home_display_manager.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/lookups.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(HomeUIUnit,
              fields(buildName, buildLv, lockedName, opensAt, slider, waiting, display, process, locked, Bubble))
DESCRIBE_TYPE(HomeInfoPanel, fields(topName, Signs), calls(BtnOfBackToMain, PressTown, TapTown))

// ---- The sign at a building ---------------------------------------------------------------------------------------

void HomeUIUnit::refresh() {
    auto home = hometown();
    const AdvanceTask* task = home->HaveAdvanceTaskWithReturn(homeType);  // first: it may end, and change the rest
    auto& building = home->GetHomeBuildingData(homeType);
    bool isLocked = home->isLocked(homeType);
    display->setActive(!isLocked);
    locked->setActive(isLocked);
    buildName->text = lockedName->text = building.curName;
    opensAt->text = fillIn("{0}{1}级开放", home->GetHomeBuildingData(HomeBuildingType::指挥塔).curName, building.tarLv);
    auto look = HometownDataManager::GetBuildingBreak(homeType, building.changeLv);
    // Without such a row, or with nothing to show in it, the picture stays as it was.
    if (look && !look->ItemShow.empty()) waiting->sprite = Lookups::GetSprite(look->ItemShow.front());
    Bubble->setActive(!isLocked && home->GetIconState(homeType));
    process->setActive(task);
    if (task) slider->amount = HometownDataManager::partDone(*task);
    buildLv->text = task ? fillIn("{0}中...", enumName(task->taskType)) : fillIn("等级 {0}", building.level);
}

// ---- Its life -----------------------------------------------------------------------------------------------------

void HomeInfoPanel::_OnPanelShown() {
    constexpr int kAdvertisement = 15;
    // First of all, because Enter loads the scene if need be, and the signs are made from the
    // models in it.
    HomeDisplayManager::Enter()->lookAtAll();
    constexpr float kCameraArrives = .3f, kSignsAppear = .25f;
    Signs->get<Group>()->alpha = 0;
    // The signs start to fade in after .3 seconds and are full at .55, just after the camera's
    // glide of half a second has ended.
    fadeTo(Signs->get<Group>(), 1, kSignsAppear).delay(kCameraArrives);
    topName->text = "星甲航空港";
    if (uiPool.empty()) InitialWithUI();
    Refresh();
    hometown()->CheckAPTaskGoing();
    listen(HometownDataManager::refreshInterface, &HomeInfoPanel::Refresh);
    KRNSDK::ShowAdAndVideo(kAdvertisement);
}

void HomeInfoPanel::_OnPanelHidden() {
    // Lets the next showing start the tips again, even if the routine stopped before its own last
    // line.
    isTelling = false;
    // The finger may still be down when the screen goes, and the building would stay pressed.
    if (pressed) pressed->press(false);
}

void HomeInfoPanel::InitialWithUI() {
    constexpr Vec3 kBeforeIt{0, .2f, 5.4f};
    ObjectRef pattern = Signs->child("Sign");
    for (auto& building : HomeDisplayManager::Instance()->homeModels) {
        auto type = building->homeType;
        ObjectRef sign = copyOf(pattern, {.parent = Signs, .name = "Sign_" + enumName(type)});
        auto unit = sign->get<HomeUIUnit>();
        unit->homeType = type;
        follow(sign, building->object()->worldPosition() + kBeforeIt);
        sign->get<Button>()->click.add(this, [this, type] { TapSign(type); });
        sign->child("Bubble")->get<Button>()->click.add(  // straight to what waits there
            this, [type] { HomeDisplayManager::Instance()->CameraNear(type, PanelName::HomeBuildingPanel); });
        sign->show();
        uiPool.push_back(unit);
    }
}

void HomeInfoPanel::Refresh() {
    constexpr const char* kGuide = "hometeach";
    constexpr float kUnderItsRoof = .55f;         // above it would lie over the name of who stands behind
    for (size_t i = 0; i < uiPool.size(); i++) {  // a remake changes its height
        auto& building = HomeDisplayManager::Instance()->homeModels[i];
        // A building that stands at height 0 with its top at 10 has its bubble at 5.5.
        follow(uiPool[i]->object()->child("Bubble"),
               mix(building->object()->worldPosition(), building->top(), kUnderItsRoof));
    }
    // Marked as seen as soon as it starts, so that the next Refresh does not start it again. While
    // another tutorial plays it is put off to a later Refresh.
    if (MainPanelManager::GetTutorial(kGuide) < 1 && !TutorialStepAnaly::TutorialPlaying) {
        hometown()->StartHomeTeach();
        MainPanelManager::SetTutorial(kGuide, 1);
    }
    OpenUnlockTips();
}

// ---- What has opened ----------------------------------------------------------------------------------------------

void HomeInfoPanel::OpenUnlockTips() {
    // Refresh calls this often; the flag lets one routine run at a time, so tips don't overlap.
    if (!std::exchange(isTelling, true)) start(tellUnlocked());
}
Routine HomeInfoPanel::tellUnlocked() {
    constexpr float kBetween = 2;
    for (int id = 1; id <= kHomeBuildings; id++) {
        auto type = HomeBuildingType(id);
        // Asked for anew in each round, since buildings can open during the wait. One whose number
        // has already been passed is told by the next run.
        auto& opened = hometown()->GetBuildUnlockTips();
        // The test for the key comes first, as opened[type] would add a missing one. Clearing the
        // flag while reading it makes each opening be told once.
        if (!opened.contains(type) || !std::exchange(opened[type], false)) continue;
        sayTip(fillIn("{0}已解锁！", hometown()->GetHomeBuildingData(type).curName));
        co_await seconds(kBetween);
    }
    isTelling = false;
}

// ---- Ways ---------------------------------------------------------------------------------------------------------

void HomeInfoPanel::PressTown(bool down) {
    // A press beside all buildings empties pressed. On release it is kept, so that the building
    // first touched is let go even if the finger has moved off it, and TapTown can still compare.
    if (down) pressed = HomeDisplayManager::Instance()->buildingAt(Pointer::place());
    if (pressed) pressed->press(down);
}
void HomeInfoPanel::TapTown() {
    // Counts only if the finger is still over the building where it went down.
    if (pressed && HomeDisplayManager::Instance()->buildingAt(Pointer::place()) == pressed) TapSign(pressed->homeType);
}
void HomeInfoPanel::TapSign(HomeBuildingType type) { HomeDisplayManager::Instance()->CameraNear(type); }

void HomeInfoPanel::BtnOfBackToMain() { Levels::Instance()->EnterPlace("0-0", PanelName::MainPanel); }
