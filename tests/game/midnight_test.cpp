// Who has a page open at midnight sees there what he would see if he opened it then.
#include "game/core/time_data_manager.h"
#include "game/items/use_energy_power.h"
#include "game/legends/yingche_call_manager.h"
#include "game/modes/infinity_challenge.h"
#include "game/stages/map_data_manager.h"
#include "game/tasks/welfare_center.h"
#include "game/tasks/welfare_record.h"
#include "tests/game/page_fixture.h"

// Compares what an open page shows after midnight with what it shows when opened afresh. seenOn()
// turns a page into one text, so that two looks at it can be compared as strings.
struct OpenAtMidnight : PageTest {
    // Its texts but for the clocks, and its red dots
    static std::string seenOn(PanelName page) {
        std::string seen;
        ObjectRef panel = ui()->Panel[page];
        // Labels with seconds or a colon are left out, because a running countdown would differ
        // between two looks even on a correct page.
        for (auto& label : panel->allBelow<Label>())
            if (label->text.find("秒") == std::string::npos && label->text.find(':') == std::string::npos)
                seen += label->text + "\n";
        for (auto& widget : panel->allBelow<Widget>())
            if (widget->object()->name().ends_with("Dot")) seen += widget->object()->parent()->name() + " calls\n";
        return seen;
    }
    static void useUpTheDay() {
        for (auto& stage : DataManager::Instance()->MapDatas)
            MapDataManager::setDropTimes(*stage, true, TOLLGATE_MODE::普通);
        MPlayerPrefs::SetInt(UseEnergyPowerManager::SAVE_USE_TIMES, 1);
        WelfareRecord::SetMonthSignData(1, TimeDataManager::NowTime());
        YingcheCallManager::draw.CallOne({});
    }
};

TEST_F(OpenAtMidnight, PagesShowTheNewDay) {
    PlayerDataManager::Instance()->setCurrentMaxLevel(30, TOLLGATE_MODE::普通);
    // 23:59:51. After the 6 and 1 second waits it is about 23:59:58 for the first look, and 9
    // seconds later the second look falls just after midnight.
    DateTime evening = game.date.midnight() + TimeSpan::ofSeconds(24 * 3600 - 9);
    for (PanelName page : {TollgatePanel, WSweepPanel, UseEnergyPower_Window, SignInAward_Window, WelfareCenter_Window,
                           YingcheMainPanel, WorldBossChallenge_Window}) {
        goTo(evening);
        game.wait(6);  // the resets of that day
        // This has to follow the resets, or they would wipe out what was just used up.
        useUpTheDay();
        open(page);
        game.wait(1);
        const std::string before = seenOn(page);
        game.wait(9);
        const std::string after = seenOn(page);
        ui()->HidePanel(page);
        open(page);
        game.wait(1);
        EXPECT_EQ(after, seenOn(page)) << enumName(page);
        // Without this a page on which nothing depends on the day would pass the comparison above
        // trivially.
        EXPECT_NE(after, before) << enumName(page);
        // The clock already stands a few seconds into the next day, so adding a day leads to the
        // coming evening and gives the next page a midnight of its own.
        evening += TimeSpan::ofDays(1);
    }
}

TEST_F(OpenAtMidnight, WhoWasChosenStaysChosen) {
    goTo(game.date.midnight() + TimeSpan::ofSeconds(24 * 3600 - 9));
    game.wait(6);
    open(UniverseChaseOrdersHeroPanel);
    UniverseChaseOrdersHeroManager::Instance()->ButtonOfCard(3);
    const std::string chosen = text("UniverseChaseOrdersHeroPanel", "Name");
    game.wait(9);
    EXPECT_EQ(text("UniverseChaseOrdersHeroPanel", "Name"), chosen);
}

TEST_F(OpenAtMidnight, EventsGoWithTheirMonth) {
    goTo(DateTime(2024, 3, 31, 23, 59, 51));
    game.wait(6);
    WelfareCenterWindow::OnShow(WELFARE_ENUM::飒晟麟韬活动);
    open(WelfareCenter_Window);
    // Makes sure that the tab was there in March; otherwise the looks after midnight would prove
    // nothing about its going.
    ASSERT_TRUE(findShown("WelfareCenter_Window/Tab5"));
    game.wait(9);  // the next month's dates have come
    const std::string after = seenOn(WelfareCenter_Window);
    ui()->HidePanel(WelfareCenter_Window);
    open(WelfareCenter_Window);
    EXPECT_EQ(after, seenOn(WelfareCenter_Window)) << "it begins again only in the middle of the month";
}
