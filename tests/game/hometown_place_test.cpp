// The hometown as one walks through it: its buildings, the camera, the ships, and the guide of the first visit.
#include "engine/core/animator.h"
#include "engine/world/camera.h"
#include "game/core/goods_ids.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/hometown/home_building.h"
#include "game/hometown/home_display_manager.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "tests/game/page_fixture.h"

namespace {
using enum PanelName;

// Walks through the hometown's scene and checks which page is open, which building is current and
// whether the scene exists. Tests tap at points that the scene's camera projects to the screen, so
// the scene has to be open before house or onScreen is used. The constructor marks the guide of
// the first visit as finished; the last test sets it back to have the guide play.
struct HomePlace : PageTest {
    The<HometownDataManager> town;

    HomePlace() { MainPanelManager::SetTutorial("hometeach", 1); }
    // Building types count from 1 and the models from 0.
    static HomeBuilding& house(HomeBuildingType type) {
        return *HomeDisplayManager::Instance()->homeModels.at(size_t(type) - 1);
    }
    static Vec2 onScreen(Vec3 place) { return HomeDisplayManager::Instance()->mainCam->toScreen(place).xy(); }
};
}

TEST_F(HomePlace, ATapOnAnyBuildingLeadsToItAndBackInEveryWindow) {
    for (Vec2 window : {Vec2{1280, 720}, {960, 720}, {2400, 1080}}) {
        // Windows of the shapes 16:9, 4:3 and 20:9, as a point's place on the screen depends on
        // the shape.
        Screen::setPixels(window);
        open(HomeDisplayPanel);
        for (auto& building : HomeDisplayManager::Instance()->homeModels) {
            const auto type = building->homeType;
            SCOPED_TRACE(enumName(type) + " at " + textOf(window.x));
            // Ends with look 0, which the tap below then meets. The roof is read anew for each
            // look because the height may differ.
            for (size_t look : {2, 1, 0}) {
                building->showLook(look);
                Vec3 foot = building->object()->worldPosition(), roof = building->top();
                for (float height : {.2f, .5f, .9f})
                    EXPECT_EQ(HomeDisplayManager::Instance()->buildingAt(onScreen(mix(foot, roof, height))), building);
            }
            // Half way up the building, one of the heights that were just checked to hit it.
            tapAt(onScreen(mix(building->object()->worldPosition(), building->top(), .5f)));
            game.wait(1);
            EXPECT_TRUE(opened(HomeCameraNearPanel));
            EXPECT_EQ(town->curHomeBuilding, type);
            HomeDisplayManager::Instance()->CameraFarAway(HomeCameraNearPanel);
            game.wait(1);
            EXPECT_TRUE(opened(HomeDisplayPanel));
        }
    }
}

TEST_F(HomePlace, WhatWaitsIsToldInTownAndOneTapAway) {
    PlayerDataManager::Instance()->setCurrentMaxLevel(25, TOLLGATE_MODE::普通);
    open(MainPanel);
    game.play("tap More; wait .3");
    EXPECT_FALSE(findShown("Home/Dot"));
    // Before this the dot has to be missing, so the tower's hour is what makes it appear.
    town->moveBack(HomeBuildingType::指挥塔, 3600);
    open(HomeDisplayPanel);
    press("Sign_指挥塔/Bubble");
    EXPECT_TRUE(opened(HomeBuildingPanel));
    ui()->OpenPanel(MainPanel);
    game.play("wait 1; tap More; wait .3");
    EXPECT_TRUE(findShown("Home/Dot"));
}

TEST_F(HomePlace, NobodyIsLeftBetweenTwoPlaces) {
    open(HomeDisplayPanel);
    tapAt(middleOf(house(HomeBuildingType::指挥塔).object()));
    // Three frames instead of a whole second, so the next page is opened right behind the tap.
    game.frames(3);
    EXPECT_TRUE(opened(HomeCameraNearPanel));
    ui()->OpenPanel(TeamPanel);  // a screen of the town, which stands before its places
    game.wait(.5f);
    // The scene goes when a page outside the hometown opens, and the page of a building brings it
    // back.
    EXPECT_FALSE(HomeDisplayManager::Instance());
    ui()->OpenPanel(HomeBuildingPanel);
    game.wait(.5f);
    ASSERT_TRUE(HomeDisplayManager::Instance());
    pressKey("escape");
    game.wait(1);
    EXPECT_TRUE(opened(HomeDisplayPanel));
    pressKey("escape");
    game.wait(2);
    EXPECT_TRUE(opened(MainPanel));
    EXPECT_FALSE(HomeDisplayManager::Instance());
}

TEST_F(HomePlace, ARocketThatHasLandedBurnsNoMore) {
    town->GetHomeBuildingData(HomeBuildingType::指挥塔).SetData(1, 20);
    open(HomeDisplayPanel);
    HomeBuilding& port = house(HomeBuildingType::第三空港);
    port.Harbour->play(port.travels, .6f);  // its heroes are back already
    game.wait(5);
    EXPECT_TRUE(findShown("Ship/Flame"));
    game.wait(20);
    EXPECT_TRUE(port.Harbour->plays(port.waits));
    EXPECT_FALSE(findShown("Ship/Flame"));
}

TEST_F(HomePlace, TheDailyHubLeadsThere) {
    PlayerDataManager::Instance()->setCurrentMaxLevel(25, TOLLGATE_MODE::普通);
    open(DailyTask_Window);
    press("DailyTask_Window/Modes/Content/Cell4/Go");
    game.wait(1);
    EXPECT_TRUE(opened(HomeDisplayPanel));
    EXPECT_TRUE(HomeDisplayManager::Instance());
}

TEST_F(HomePlace, TheGuideOfTheFirstVisitLeadsThereAndBack) {
    TutorialStepAnaly::noTutorial = false;
    MainPanelManager::SetTutorial("hometeach", 0);
    open(HomeDisplayPanel);
    ASSERT_TRUE(TutorialStepAnaly::TutorialPlaying);
    std::set<PanelName> seen;
    // The limit of 20 steps ends a guide that hangs, and the last checks then fail.
    for (int step = 0; step < 20 && TutorialStepAnaly::TutorialPlaying; step++) {
        ObjectRef shown = findShown("GreenBox");  // around what is to be pressed
        // Dialogue comes first; only if there is none to tap is the middle of the box pressed. The
        // box is looked up before the tap, which may change the page.
        if (!tap("DialogueBox") && shown) tapAt(middleOf(shown));
        game.wait(1);
        // A set, so it tells which pages the guide visits but not in which order.
        seen.insert(ui()->GetCurrentOpenPanel());
    }
    EXPECT_EQ(seen, (std::set{HomeDisplayPanel, HomeCameraNearPanel, HomeBuildingPanel}));
    EXPECT_TRUE(opened(HomeDisplayPanel));
    EXPECT_FALSE(TutorialStepAnaly::TutorialPlaying);
    ui()->OpenPanel(MainPanel);
    open(HomeDisplayPanel);
    EXPECT_FALSE(TutorialStepAnaly::TutorialPlaying);  // once is enough
}
