// Goals and daily gifts, over days and restarts.
#include "engine/base/device.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/scroll.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/gear/equipment_data_manager.h"
#include "game/items/energy.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/server_save_manager.h"
#include "game/shop_events/top_ups.h"
#include "game/stages/won_stages.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/achievement_manager.h"
#include "game/tasks/channel_windows.h"
#include "game/tasks/daily_gifts.h"
#include "game/tasks/game_evaluate.h"
#include "game/tasks/goal_ways.h"
#include "game/tasks/medal_data_manager.h"
#include "game/tasks/season_packs.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/tasks/seven_day_panels.h"
#include "game/tasks/sign_in.h"
#include "game/tasks/welfare_center.h"
#include "game/tasks/welfare_record.h"
#include "game/ui/event_center.h"
#include "tests/game/page_fixture.h"

namespace {

// What the tests need to act as a player who collects rewards, and to compare his progress before
// and after a restart. Tests of single rules mostly call the managers directly and use the pages
// only where the page itself matters.
struct Goals : PageTest {
    The<MedalDataManager> medals;
    The<SevenDayDataManager> week;

    // Presses a button and then gets past the windows that may follow, each of which may also stay
    // away, so that the next step finds the page free again.
    void take(const std::string& path) {
        press(path);
        game.wait(.3f);
        if (tap("VIP2Tip_Window/Sure")) game.frames(2);  // he could have twice as much
        tap("AchievementPanel/PopLayer/Sure");
        closeRewards();
    }
    // All buttons of that name that can be pressed, also those that only then come into view
    int takeAll(const std::string& path) {
        int taken = 0;
        // The button is looked up anew each time, because taking a reward changes what is shown.
        // The limit of 99 ends the loop if a button stays on although it was pressed.
        while (findShown(path) && findShown(path)->get<Button>()->on && taken < 99) {
            take(path);
            taken++;
        }
        return taken;
    }
    // One text of the saved slots, the week's save and the amounts of some goods. Two such texts
    // are equal only if a restart has neither lost progress nor paid anything again; what isn't
    // gathered here isn't compared.
    std::string state() {
        std::string all;
        for (const char* slot : {"6", "16", "28", "42"}) all += settings().text(slot) + "\n";
        all += MPlayerPrefs::GetString(SevenDayDataManager::saveKey);
        for (int goods : {1, 2, 5, 18, 22, 111}) all += " " + textOf(held(goods));
        return all;
    }
};
}

// Goes through the tables themselves, so a new row without a way to its mode fails here.
// Achievements are checked only if they are of the level type and season tasks only if they have
// an event key, but the tasks of the week must all lead somewhere.
TEST_F(Goals, EachThatNamesAModeLeadsThere) {
    for (auto& goal : AchievementDataManager::getAchievementList())
        if (AchievementType(goal->MissionType) == AchievementType::level)
            EXPECT_NE(GoalWays::of(*goal), Null) << goal->Describe;
    for (auto& task : medals->medalTaskList)
        if (!MedalDataManager::GetEventKey(*task).empty())
            EXPECT_NE(MedalDataManager::screenOf(*task), Null) << task->describe;
    for (int day = 1; day <= 7; day++)
        for (auto& task : SevenDayDataManager::GetTasks(day))
            EXPECT_NE(SevenDayPanel::wayOf(*task), Null) << task->Describe;
}

TEST_F(Goals, AFirstWeekIsTheSameAfterEachRestart) {
    heroes->RoleActivation(5001, 10, 1);
    int taken = 0;
    for (int day = 0; day < 7; day++) {
        // Noon of each day from 7 to 13 March, so every round is a new date for the gifts.
        goTo(DateTime(2024, 3, 7 + day, 12));
        open(WelfareCenter_Window);
        EXPECT_TRUE(WelfareCenterWindow::CanShowRedDot());
        press("WelfareCenter_Window/Tab0");
        take("Page0/Get");
        open(WelfareCenter_Window);  // the second day's hero leads to his celebration
        press("WelfareCenter_Window/Tab1");
        take("Page1/Get");
        press("WelfareCenter_Window/Tab3");
        take("Noon/Get");
        // The dot was on before the three gifts of this round were taken, so it must depend on
        // them and nothing else may keep it lit.
        EXPECT_FALSE(WelfareCenterWindow::CanShowRedDot()) << "day " << day;

        // Day 0 wins stages 1 to 3 and day 6 wins 1 to 21, so earlier stages are reported again on
        // later days, as when a player repeats them.
        for (int stage = 1; stage <= 3 * (day + 1); stage++) {
            tellStageWon(FROMTYPE::普通副本, stage);
            AchievementDataManager::Instance()->CountStoryMode();
        }
        for (int i = 0; i < 10; i++) {
            EventCenter::Broadcast("Equipment");
            SevenDayDataManager::CompleteEquipTask(EquipTaskType::装备升级, 0, 1);
        }
        AchievementDataManager::Instance()->CountEquipmentLevelUpTimes(10);
        open(SevenDayPanel);
        EXPECT_EQ(week->CurDay(), day + 1);
        // The buttons count from 0 but CurDay() from 1: on the first day this presses Day0 while
        // CurDay() is 1.
        press("SevenDayPanel/Day" + std::to_string(day));
        taken += takeAll("SevenDayPanel/TasksScroll/Take");
        open(AchievementPanel);
        taken += takeAll("AchievementPanel/List/Take");
        open(WelfareCenter_Window);
        press("WelfareCenter_Window/Tab6");
        if (medals->hasBonusNotReceive()) take("Page6/receiveAllBtn"), taken++;

        // Taken after the last reward and right before the restart, so any difference comes from
        // saving and loading.
        const std::string before = state();
        restart();
        EXPECT_EQ(state(), before) << "day " << day;
    }
    // A lower bound, so the tables may change a little. Without it the comparisons could pass
    // although no reward had ever been taken.
    EXPECT_GE(taken, 30);
    EXPECT_FALSE(SignInSevenDay::HaveRemainSignInAward());
    EXPECT_EQ(WelfareRecord::GetMonthGetNum(), 7);
    // The eighth day, counted from 7 March. The restart below makes sure that the ended week isn't
    // mistaken for one that has yet to start.
    goTo(DateTime(2024, 3, 14, 12));
    EXPECT_FALSE(week->ActivityInTime());
    restart();
    EXPECT_FALSE(week->ActivityInTime()) << "and it doesn't begin again";
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Goals, TheTasksOfADayKeepTheirOrderWhateverIsTaken) {
    game.wait(6);  // the first day has begun
    auto tasks = week->GetTasks(1);
    // Both ends of the list are complete, and the first is also received. Sorting by what can be
    // taken, or by what has been, would move one of them and fail the checks on the first and last
    // row.
    for (auto& task : {tasks.front(), tasks.back()}) task->CompleteTimes = task->Target;
    tasks.front()->IsReceived = true;
    open(SevenDayPanel);
    auto list = findShown("SevenDayPanel/TasksScroll")->get<RecyclingList>();
    EXPECT_EQ(list->row(0)->below("Text")->get<Label>()->text, tasks.front()->Describe);
    // The last row is asked for only after the list has moved there and had some frames to fill
    // it.
    list->jumpTo(int(tasks.size()) - 1);
    game.frames(3);
    EXPECT_EQ(list->row(int(tasks.size()) - 1)->below("Text")->get<Label>()->text, tasks.back()->Describe);
}

TEST_F(Goals, TheWayBackToAnEventThatIsOverLeadsToTheHub) {
    open(SevenDayPanel);
    // Opened over the week's page, so that escape would lead back to it. By then the date is 20
    // March and the week has ended.
    ui()->OpenPanel(AchievementPanel);
    goTo(DateTime(2024, 3, 20, 12));
    pressKey("escape");
    game.wait(.5f);
    EXPECT_TRUE(opened(MainPanel));
    EXPECT_TRUE(findShown("MainPanel"));
}

TEST_F(Goals, TargetsAndPrizesDoWhatTheySay) {
    // Returns the row in the loaded table, not a copy, so the changes made further down reach the
    // task that the game counts.
    auto target = [](int id) { return rowOf<SevenDayTask>(DataManager::Instance()->SevenDayTasks, id); };
    week->Init();
    constexpr int kEnergy = 105, kTwoHeroes = 304;
    EnergysManager::Instance()->UseEnergys(60, {}, {});
    EXPECT_TRUE(target(kEnergy)->CanReceive());
    heroes->RoleActivation(5001, 10, 1);
    // Three rises of one hero must count as one hero. Only the second hero, activated below,
    // brings the count to the two that are needed.
    for (int i = 0; i < 3; i++) heroes->QualityUp(*hero(5001));
    EXPECT_EQ(target(kTwoHeroes)->CompleteTimes, 1) << "the same hero each time";
    heroes->RoleActivation(5002, 10, 3);
    EXPECT_TRUE(target(kTwoHeroes)->CanReceive());
    SevenDayTask& topUps = *target(kEnergy);  // the table has none of these yet
    // The energy task is turned into one for top-ups with a target of 100 and its count set back.
    // A top-up of 60 must then be added as 60, not as one more time.
    topUps.Type = int(SevenDayTaskType::充值);
    topUps.Target = 100;
    topUps.CompleteTimes = 0;
    countTopUp(60);
    EXPECT_EQ(topUps.CompleteTimes, 60);

    auto& player = PlayerDataManager::Instance()->Player;
    Achievement prize;
    // Enough for at least one level. What remains must be less than the next level needs, so the
    // levels have to be raised until the rest fits.
    prize.AwardPlayerExp = 10000;
    AchievementDataManager::AddAchievementAward(prize);
    EXPECT_GT(player.Level, 1);
    EXPECT_LT(player.Exp, PlayerDataManager::Instance()->getLevelUpExp());
}

TEST_F(Goals, OnlineGiftsWaitForTheTimeOfTheirOwnDay) {
    goTo(DateTime(2024, 3, 8, 23, 59, 58));
    TimeDataManager::TodayTotalGameTime = 4 * 3600;
    EXPECT_TRUE(NewOnlineAwardManager::CanShowRedpoint());
    // Eighty frames of a tenth of a second are eight seconds, and midnight comes after about two
    // of them. The dot is checked in every frame, so yesterday's four hours may not count even for
    // one frame of the new day.
    for (int i = 0; i < 80; i++) {
        game.frames(1, .1f);
        EXPECT_EQ(NewOnlineAwardManager::CanShowRedpoint(), TimeDataManager::NowTime().day() == 8);
    }
    WelfareRecord::SetOnlineData(0, 4 * 3600);  // on another device
    // Gift 0 is recorded with four hours of play, but this device has only just passed twenty
    // minutes. The next gift must be offered all the same.
    TimeDataManager::TodayTotalGameTime = 20 * 60 + 1;
    EXPECT_TRUE(NewOnlineAwardManager::CanShowRedpoint());

    TimeDataManager::TodayTotalGameTime = 5 * 3600;
    // Play time is kept here and the gift taken five seconds later, so at the restart the kept
    // time is older than the gift.
    TimeDataManager::keepPlayTime();
    game.wait(5);
    makeFrom("welfare/Online")->get<NewOnlineAwardManager>()->BtnOfGetAward(1);
    restart();
    EXPECT_EQ(WelfareRecord::GetOnlineGotId(), 1);
    EXPECT_FALSE(NewOnlineAwardManager::CanShowRedpoint()) << "who ends the game soon after a gift waits for the next";
    // The date moves without the running game being told, so the new day is first noticed at a
    // restart. The second restart reads what the first one wrote.
    game.date += TimeSpan::ofDays(1);
    for (int i = 0; i < 2; i++) restart();
    EXPECT_FALSE(NewOnlineAwardManager::CanShowRedpoint()) << "nothing of yesterday counts";
}

TEST_F(Goals, NothingIsTakenTwiceWhateverTheClockDoes) {
    struct {
        // The order of the rows matters, because each gift that is taken writes the date against
        // which the next rows are judged. Later on the same day, a day back or a week back gives
        // nothing. After a gift in 2027, though, the return to 2024 must give again, or one wrong
        // clock would lock the gifts for years.
        DateTime date;
        bool sevenDay, month;
    } cases[]{{{2024, 3, 7, 12}, true, true},    {{2024, 3, 7, 23}, false, false}, {{2024, 3, 6, 12}, false, false},
              {{2024, 2, 28, 12}, false, false}, {{2024, 3, 10, 1}, true, true},   {{2024, 4, 1, 0, 0, 1}, true, true},
              {{2027, 4, 5, 12}, true, true},    {{2024, 4, 2, 12}, true, true}};  // wrong by years, and right again
    for (auto& c : cases) {
        goTo(c.date);
        EXPECT_EQ(SignInSevenDay::CheckCanGetAward(), c.sevenDay) << c.date.text();
        EXPECT_EQ(SignInTwentyOneDay::CheakCanGetAward(), c.month) << c.date.text();
        if (c.sevenDay) WelfareRecord::SetSevenDayData(WelfareRecord::GetSevenDayNum() + 1, c.date);
        if (c.month) WelfareRecord::SetMonthSignData(WelfareRecord::GetMonthGetNum() + 1, c.date);
    }
    EXPECT_EQ(WelfareRecord::GetSevenDayNum(), 4);
    EXPECT_EQ(WelfareRecord::GetMonthGetNum(), 1) << "a new month";
}

TEST_F(Goals, TheOlderSignInGivesOnceADayAndCountsForItself) {
    // The newer sign-in already stands at 6 for today. If the older one read or wrote that record,
    // the 6 checked at the end would change.
    WelfareRecord::SetSevenDayData(6, TimeDataManager::NowTime());
    for (int day = 8; day < 11; day++) {
        goTo(DateTime(2024, 3, day, 12));
        open(SignInSevenDay_Window);
        take("SignInSevenDay_Window/Get");
        open(SignInSevenDay_Window);
        EXPECT_FALSE(findShown("SignInSevenDay_Window/Get"));
        restart();
    }
    // Three days of gifts end at 2, as the stored number counts from 0.
    EXPECT_EQ(MPlayerPrefs::GetInt(SignInSevenDayManager::SaveSignInKey), 2);
    EXPECT_EQ(WelfareRecord::GetSevenDayNum(), 6);
}

TEST_F(Goals, AClockThatNobodyConfirmsNeitherGivesNorLocksAnything) {
    TimeDataManager::SetNowTime(DateTime(2030, 1, 1, 12));
    // From here the date of 2030 counts as unconfirmed, so the dots and gifts below must stay off.
    TimeDataManager::isServerTime = false;
    MPlayerPrefs::DeleteKey(SevenDayDataManager::saveKey);
    week->Init();  // the very first start
    week->SetFirstEnter();
    EXPECT_FALSE(SignInSevenDay::CheckCanGetAward());
    EXPECT_FALSE(SignInTwentyOneDay::CheakCanGetAward());
    EXPECT_FALSE(DayWelfareManager::CanShowRedpoint());

    goTo(DateTime(2024, 3, 8, 12));
    EXPECT_TRUE(SignInSevenDay::CheckCanGetAward());
    EXPECT_TRUE(DayWelfareManager::CanShowRedpoint());
    // The call under the unconfirmed clock mustn't have begun the week. It begins now, on 8 March,
    // which makes 9 March the second day.
    week->SetFirstEnter();
    goTo(DateTime(2024, 3, 9, 12));
    EXPECT_EQ(week->CurDay(), 2);
}

TEST_F(Goals, ADayThatBeginsBeforeTheTablesAreThereSurvivesAnEarlyEnd) {
    EventCenter::Broadcast("StoryCopy");
    AchievementDataManager::Instance()->CountStoryMode();
    // There must be something to lose, or the zeros after the restart would prove nothing.
    ASSERT_GT(medals->hadReceivedExp, 0);
    medals->medalTaskList.clear();  // as while the game starts
    // Both resets run while no tables are there. They still have to save their zeros, because the
    // restart reads the saved values and would otherwise bring yesterday's back.
    medals->ResetMedalTask();
    DataManager::LoadOver = false;
    AchievementDataManager::Instance()->ClearData();
    restart();
    EXPECT_EQ(medals->hadReceivedExp, 0);
    EXPECT_EQ(AchievementDataManager::Instance()->FinishStoryModeTimesToday, 0);
}

TEST_F(Goals, MidnightWithTheWelfarePageOpenBringsTheNextDay) {
    open(WelfareCenter_Window);
    press("WelfareCenter_Window/Tab1");
    take("Page1/Get");
    EXPECT_FALSE(findShown("Page1/Get")->get<Button>()->on);
    // Nothing opens the page again after this, so it has to notice the new day by itself and
    // switch its button on.
    goTo(DateTime(2024, 3, 8, 0, 0, 1));
    EXPECT_TRUE(findShown("Page1/Get")->get<Button>()->on);
}

TEST_F(Goals, PagesThatAreOpenAtMidnightShowTheNewDay) {
    game.wait(6);  // the first day has begun
    for (int i = 0; i < 3; i++) AchievementDataManager::Instance()->CountStoryMode();
    open(AchievementPanel);
    EXPECT_TRUE(findShown("AchievementPanel/List/Take"));
    goTo(DateTime(2024, 3, 8, 0, 0, 1));
    game.wait(6);
    EXPECT_FALSE(findShown("AchievementPanel/List/Take")) << "it would do nothing";
    open(SevenDayPanel);
    // The week began on 7 March and is over by now. The open page must give way to the hub without
    // a key being pressed.
    goTo(DateTime(2024, 3, 15, 0, 0, 1));
    EXPECT_TRUE(opened(MainPanel)) << "the week is over";
}

TEST_F(Goals, WhoComesBackToHisTasksSeesFirstWhatHeCanTake) {
    game.wait(6);
    open(AchievementPanel);
    auto tasks = findShown("AchievementPanel/List")->get<RecyclingList>();
    tasks->jumpTo(tasks->rows() - 1);
    game.wait(.3f);
    // Makes sure the list has really moved away from its top, since the 0 expected below would
    // otherwise hold without any scrolling back.
    EXPECT_GT(tasks->firstVisible(), 0);
    for (int i = 0; i < 3; i++) AchievementDataManager::Instance()->CountStoryMode();
    open(AchievementPanel);
    EXPECT_EQ(tasks->firstVisible(), 0);
    EXPECT_TRUE(findShown("AchievementPanel/List/Take"));
}

TEST_F(Goals, HeroesWhoReachALevelCountOnce) {
    // Reads the task again at each call, as the restart may have put other objects in its place.
    auto counted = [&] { return week->GetTasks(5).at(1)->CompleteTimes; };  // three of level 20
    for (int id : {5001, 5002}) heroes->RoleActivation(id, 1, 1);
    // Hero 5001 goes from level 1 to 11, 21 and 31. He passes 20 with the second step, and the
    // third mustn't count him again.
    for (int i = 0; i < 3; i++) heroes->AddLevelUp(*hero(5001), 10);
    EXPECT_EQ(counted(), 1);
    // From level 1 to exactly 20, so reaching the level is enough.
    heroes->AddLevelUp(*hero(5002), 19);
    EXPECT_EQ(counted(), 2);
    restart();
    EXPECT_EQ(counted(), 2);
}

TEST_F(Goals, AVisitToTheHubChangesNothingInTheSaveOfAchievements) {
    game.wait(6);
    open(AchievementPanel);
    // Emptied after the first page has opened, so that only what the second one saves could be
    // found below.
    ServerSaveManager::SendDataCache->clear();
    open(SevenDayPanel);
    for (const char* slot : {"16", "28", "42"}) EXPECT_FALSE(ServerSaveManager::SendDataCache->contains(slot)) << slot;
}

TEST_F(Goals, ASeasonRunsUntilItsLastDayBeginsOrToTheTimeThatTheServerNames) {
    struct {
        // An end without a time means the start of that day: "2024-3-20" still runs at 23:59 on
        // the 19th. An end with a time runs up to it, so the 25th counts nearly to its last
        // second.
        const char* end;
        DateTime last;
    } cases[]{{"2024-3-20", {2024, 3, 19, 23, 59}}, {"2024-3-25 23:59:59", {2024, 3, 25, 23, 59}}};
    for (auto& c : cases) {
        setOption("server-parameters", std::string("MedalActivity=2024-3-1/") + c.end);
        QKalvora::getPackageListData();
        game.wait(1);
        for (bool isOver : {false, true}) {
            // Two minutes past 23:59 is 0:01 of the next day, just beyond either end.
            goTo(c.last + TimeSpan::ofSeconds(isOver ? 120 : 0));
            medals->GetConfigs();
            EXPECT_EQ(medals->MedalActivityInTime, !isOver) << c.end;
        }
    }
    clearOption("server-parameters");
    game.wait(61);
    medals->GetConfigs();  // asks for the next one
    game.wait(1);
    EXPECT_TRUE(medals->MedalActivityInTime);
}

TEST_F(Goals, WhatWasDoneTodaySurvivesAWrongClockOfTheDevice) {
    game.wait(6);
    AchievementDataManager::Instance()->CountStoryMode();
    // Without an answer about the time, the device's date of 2030 is all there is. It mustn't be
    // taken for a new day that clears today's count.
    setOption("server-time", "never");
    game.date = DateTime(2030, 1, 1);
    restart();
    EXPECT_EQ(AchievementDataManager::Instance()->FinishStoryModeTimesToday, 1);
    clearOption("server-time");
}

TEST_F(Goals, TheStoreVisitIsPaidOnceToWhoStaysThere) {
    const auto visit = [&](float seconds) {
        // Forgets the earlier visit, so that the second one starts like the first.
        MPlayerPrefs::DeleteKey("gvgrk");
        open(GameEvaluteMain_Window);
        auto window = Object::find("GameEvaluteMain_Window")->get<StoreVisitor>();
        window->BtnOfGoShop();
        // The pause and its end stand for leaving to the store and coming back; the time between
        // them decides about the gift. Three seconds are too few and twelve are enough, but both
        // settle the question for good.
        window->onPause(true);
        game.wait(seconds);
        window->onPause(false);
        ui()->HidePanel(GameEvaluteMain_Window);
    };
    const GoodsInfo gift = GameEvaluteDataManager::RewardItems().back();
    const int before = held(gift.Type);
    visit(3);
    EXPECT_TRUE(GameEvaluteDataManager::IsGetReward()) << "he isn't asked again";
    EXPECT_EQ(held(gift.Type), before);
    visit(12);
    EXPECT_TRUE(GameEvaluteDataManager::IsGetReward());
    EXPECT_EQ(held(gift.Type), before + gift.Num);
}

TEST_F(Goals, TheSeasonPassCountsAndPaysEachLevelOnce) {
    ASSERT_TRUE(medals->MedalActivityInTime);
    const int season = medals->MedalActivityPhaseIndex;
    // Of the forty only thirty count, at 15 each, which makes 450.
    for (int i = 0; i < 40; i++) EventCenter::Broadcast("StoryCopy");  // counts thirty times a week
    EXPECT_EQ(medals->hadReceivedExp, 450);
    // 450 and 1900 would be 2350, but the sum of the week stops at its limit.
    medals->AddMedalExp(1900, true);
    EXPECT_TRUE(medals->ReachLimit());
    EXPECT_EQ(medals->hadReceivedExp, medals->medalInfo->limit);
    const int level = medals->playerMedalLevel, gold = held(2);
    // There must be levels to pay, or the check that gold has grown would mean little.
    ASSERT_GE(level, 3);
    medals->receive(medals->medalRewardList);
    EXPECT_GT(held(2), gold);
    EXPECT_FALSE(medals->hasBonusNotReceive());

    earnHonour();
    open(UpgradeMedal_Window);
    take("UpgradeMedal_Window/superAdvanceMedalBtn");  // the second track of the levels that were paid, and 2500 more
    const int diamonds = held(1);
    ui()->HidePanel(UpgradeMedal_Window);
    open(ReviewBonus_Window);
    press("ReviewBonus_Window/upgradeMedalBtn");
    take("UpgradeMedal_Window/advanceMedalBtn");  // the smaller unlock's goods are there, too
    // The smaller unlock comes after the larger one and still pays its 300. It also raises the
    // level, so new rewards wait although all earlier ones were taken.
    EXPECT_EQ(held(1), diamonds + 300);
    EXPECT_GT(medals->playerMedalLevel, level);
    EXPECT_TRUE(medals->hasBonusNotReceive());
    medals->receive(medals->medalRewardList);
    EXPECT_FALSE(medals->hasBonusNotReceive());
    restart();
    EXPECT_FALSE(medals->hasBonusNotReceive());
    goTo(DateTime(2024, 3, 11, 1));  // Monday
    EXPECT_EQ(medals->hadReceivedExp, 0);

    goTo(DateTime(2024, 4, 1));
    game.wait(7);  // the new day has asked the server for the next season, wherever the player is
    EventCenter::Broadcast("StoryCopy");
    EXPECT_GT(medals->hadReceivedExp, 0);
    EXPECT_EQ(medals->MedalActivityPhaseIndex, season + 1);
    EXPECT_EQ(medals->playerMedalLevel, 0);
    EXPECT_FALSE(medals->medalAdvanced());
    medals->AddMedalExp(100, false);
    EXPECT_EQ(split(settings().text("42"), "|").size(), 2u);
}

TEST_F(Goals, AStoresGiftsWaitForWhoComesFromItsGameCentre) {
    open(TamuActivity_Window);
    const int diamonds = held(1);
    QKalvora::launchPlatformBridge();
    // Two presses on one day pay 50, not 100.
    for (int i = 0; i < 2; i++) TamuActivity_Window::Instance()->BtnOfGetReward(0);
    EXPECT_EQ(held(1), diamonds + 50) << "once a day";
    QKalvora::RestartGame();
    Device::takeWishes();
    EXPECT_FALSE(QKalvora::isFormPlatformBridge()) << "the next player hasn't been there";
}

TEST_F(Goals, PacksAreGivenOnceASeason) {
    open(MedalShop_Window);
    take("MedalShop_Window/Pack2/Take");
    EXPECT_EQ(SeasonPackWindow::taken(textOf(medals->MedalActivityPhaseIndex)), std::vector{7019});
    EXPECT_FALSE(findShown("MedalShop_Window/Pack2/Take"));
    EXPECT_GT(medals->playerMedalLevel, 0);
    // Fills the pass to its top. The pack below is then refused, so it is only pressed and no
    // rewards are expected, and the list of taken packs stays at one.
    medals->AddMedalExp(100000, false);
    press("MedalShop_Window/Pack1/Take");
    EXPECT_EQ(SeasonPackWindow::taken(textOf(medals->MedalActivityPhaseIndex)).size(), 1u)
        << "nothing is wasted at the top";
    open(SevenDayPanel);
    // Opened over the week's page, whose number must follow the purchase without being opened
    // again.
    ui()->OpenPanel(BuySevenDayExp_Window);
    take("BuySevenDayExp_Window/Pack1/Take");
    EXPECT_EQ(text("SevenDayPanel", "ExpNumText"), "30");
}

TEST_F(Goals, ImpossibleNumbersInTheWelfareRecordCountAsNone) {
    settings().set("6", std::string("-5_2024-03-06 10:00:00_-3_2024-03-06 10:00:00_3_2024-03-07 09:00:00_97_nan_"
                                    "2024-03-06 10:00:00_7_0"));
    restart();
    open(WelfareCenter_Window);
    // Every page is shown before anything is taken, so each has to cope with the numbers as they
    // were loaded.
    for (const char* page : {"Tab0", "Tab1", "Tab2", "Tab3"}) press("WelfareCenter_Window/" + std::string(page));
    press("WelfareCenter_Window/Tab1");
    take("Page1/Get");
    // The first gift makes 1, so the negative count in the record was read as 0 and not carried
    // on.
    EXPECT_EQ(WelfareRecord::GetMonthGetNum(), 1);
    EXPECT_EQ(WelfareRecord::GetOnlineGotId(), -1);
}

TEST_F(Goals, DamagedRecordsReadAsTheirRest) {
    settings().set("6", std::string("3_2024-03-06 10:00:00_x"));
    // In each of these records some entries can be read and some can't. Task 101 keeps its mark as
    // received, while the x in 102 is no number; in the same way slot 6 keeps its 3 although the
    // rest is cut short.
    MPlayerPrefs::SetString(SevenDayDataManager::saveKey, "2-1-03/07/2024-101_99_True,102_x_True-1_True");
    settings().set("42", std::string("9,1,True|5,50,False,False,0,1-1,2>3,51"));
    restart();
    EXPECT_EQ(WelfareRecord::GetSevenDayNum(), 3);
    EXPECT_EQ(WelfareRecord::GetMonthGetNum(), 0);
    EXPECT_TRUE(settings().has("damaged/6/1"));
    EXPECT_EQ(medals->playerMedalLevel, 5);
    EXPECT_EQ(medals->medalTaskList[1]->reachedTimes, 3);
    EXPECT_EQ(week->CurDay(), 2);
    EXPECT_TRUE(SevenDayDataManager::GetTasks(1).at(0)->IsReceived);
    EXPECT_TRUE(DataManager::Instance()->SevenDayRewards.at(0)->IsReceived);
    // Progress makes the week be saved again. Only then does the check below show that the
    // unreadable entry is written back and not dropped.
    SevenDayDataManager::CompleteTask(SevenDayTaskType::公会, 1, true);
    SevenDayDataManager::CompleteTask(MapTypeEnum::剧情, 1, 1);
    EXPECT_NE(MPlayerPrefs::GetString(SevenDayDataManager::saveKey).find(",102_x_True"), std::string::npos);
    medals->AddMedalExp(1, false);
    EXPECT_TRUE(settings().text("42").starts_with("9,1,True|")) << "what can't be read is kept";
}
