// The hometown over weeks, restarts, wrong clocks and damaged saves.
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/save_data_manager.h"
#include "game/core/time_utility.h"
#include "game/hometown/home_mission_manager.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/tasks/seven_day_data.h"
#include "tests/game/page_fixture.h"

namespace {
using Type = HomeBuildingType;

// Runs the hometown for days and weeks of game time and compares its data manager with rules
// worked out apart from it. The shared steps are pass, which moves the clock, raise, which takes a
// building up one level, and leave, which sends an expedition. One test keeps a second town by
// hand, second by second, through visits, restarts and clocks set back; others check tables, day
// changes, speeding up, an unknown time and damaged saves. State is read after the clock has
// moved, since what is over depends on the time.
struct Hometown : PageTest {
    The<HometownDataManager> home;
    static constexpr const char* kSlot = "39";
    const DateTime noon{2024, 3, 7, 12};

    Hometown() {
        // Enough that no price stops a test. The equal amounts also let one count stand for
        // several goods.
        for (int goods : {1, 2, 62, 63, 64, 65, 66, 67, 69, 70, 71, 72, 75, 76, 77, 84, 85, 86})
            items->AddItems(goods, 10'000'000);
    }
    void pass(TimeSpan span) { goTo(game.date + span); }
    // Jumps 30 days at once, longer than a step lasts, so a test that needs a certain date sets it
    // again afterwards.
    void raise(Type type) {
        const int level = home->GetHomeBuildingData(type).level;
        ASSERT_TRUE(home->AddAdvanceTask(type, HomeTaskType::升级));
        pass(TimeSpan::ofDays(30));
        EXPECT_FALSE(home->HaveAdvanceTaskWithReturn(type));
        EXPECT_EQ(home->GetHomeBuildingData(type).level, level + 1);
    }
    // Brings the list up to date, then sends the team on the first expedition that is neither done
    // nor under way; null if there is none. The pointer leads into the airport's list, which later
    // draws replace, so keep the id instead. A chance of 1 succeeds, 0 fails.
    AirPortTask* leave(Type airport, float chance, std::vector<int> team = {5001}) {
        home->LoadExpeditions(airport);
        for (AirPortTask& task : home->GetAirPortTasks(airport)) {
            if (task.done || task.isRunning()) continue;
            home->SetAirPortTaskRole({task.id, chance, task.durationTime, team});
            home->StartAirPortTask(task.id);
            return &task;
        }
        return nullptr;
    }
};

// ---- Three weeks, by hand ------------------------------------------------------------------------------------------

float ability(Type type, int level, int place) {
    // The place in Num depends on the building. Tower: 0 fuel an hour, 1 room for fuel, 2 minutes
    // for a supply. Furnace: 0 minutes, 1 diamonds. Core: 0 open boxes, 1 the share of time saved.
    for (auto& row : DataManager::Instance()->BuildEffectInfo)
        if (row->Id == int(type) && row->Level == level) return row->Num.at(size_t(place));
    throw std::out_of_range("no such level");
}

// What the rules make of the town in each single second. It shares nothing with the game but the tables' numbers.
struct TownByHand {
    // Three states share one number in the furnace and the boxes: above 0 are seconds left, 0 is
    // finished and waiting to be fetched, -1 is empty.
    static constexpr int kNone = -1;
    std::map<Type, int> level, looks, raising;  // seconds left
    int fuelAnHour = 0, fuelRoom = 0, supplyTime = 0;
    // Whole numbers keep the sum exact: at 60 an hour each second adds 60, and after 60 seconds
    // 3600 make one piece.
    int64_t pot = 0;  // 3600 are a piece of fuel
    int supplies = 0, untilSupply = 0;
    int furnace = kNone, diamonds = 0;
    std::array<int, 6> boxes;
    std::map<int, int> away;  // expeditions

    TownByHand() {
        boxes.fill(kNone);
        for (Type type : enumValues<Type>()) level[type] = 1;
        readTower();
        untilSupply = supplyTime;
    }
    // To be called after each change of the tower's level. A countdown to a supply that already
    // runs keeps its old length.
    void readTower() {
        const int now = level[Type::指挥塔];
        fuelAnHour = int(ability(Type::指挥塔, now, 0));
        fuelRoom = int(ability(Type::指挥塔, now, 1));
        supplyTime = int(ability(Type::指挥塔, now, 2)) * 60;
    }
    void second() {
        pot = std::min(pot + fuelAnHour, int64_t(fuelRoom) * 3600);
        // With four supplies in store the countdown stands still, and collect starts it again.
        if (supplies < 4 && --untilSupply == 0) supplies++, untilSupply = supplyTime;
        // The diamonds follow the furnace's level at the moment it finishes, not at the start.
        if (furnace > 0 && --furnace == 0) diamonds = int(ability(Type::火花熔炉, level[Type::火花熔炉], 1));
        // Subtracts 1 from a running box and 0 from one that is finished or empty, so neither 0
        // nor -1 moves.
        for (int& box : boxes) box -= box > 0;
        for (auto& [type, left] : raising) left -= left > 0;
        // Goes on below 0, since an expedition counts as back only one second after its time has
        // run out.
        for (auto& [quest, left] : away) left--;
    }
    void pass(int64_t seconds) {
        while (seconds-- > 0) second();
    }
};

// Does the same things in the game and by hand and checks that both agree at each visit. The
// counters tell at the end that enough has happened for the agreement to mean something.
struct HometownWeeks : Hometown {
    std::unique_ptr<TownByHand> hand;
    int raised = 0, remade = 0, brought = 0, smelted = 0;

    // Has to run before anything is fetched or finished, as those steps clear what is compared.
    void compare() {
        auto& store = home->GetBuildCCReward();
        EXPECT_EQ(int(home->FuelPool().value), hand->pot / 3600);
        EXPECT_EQ(4 - std::ranges::count(store.itemId, 0), hand->supplies);
        EXPECT_EQ(home->GetBuildSFReward().isFull, hand->furnace == 0);
        for (int box = 1; box <= 6; box++)
            EXPECT_EQ(home->GetBuildRCRewardForId(box).hasGoods(), hand->boxes[size_t(box) - 1] == 0) << "box " << box;
        for (auto& [type, left] : hand->raising)
            EXPECT_EQ(home->timeLeft(type, HomeSpeedType::建筑加速, 0), left) << enumName(type);
        EXPECT_EQ(home->GetIconState(Type::指挥塔), hand->supplies > 0);
        EXPECT_EQ(home->GetIconState(Type::火花熔炉), hand->furnace == 0);
        EXPECT_EQ(home->GetIconState(Type::核心舱), contains(hand->boxes, 0));
        EXPECT_EQ(home->GetIconState(Type::第一空港),
                  std::ranges::any_of(hand->away, [](auto& one) { return one.second < 0; }));
    }

    // Settles by hand what is over and removes it from raising, while the game must say the same.
    // Level and looks may not change between begin and finish, because the kind of work is worked
    // out from them again.
    void finishRaising() {
        std::erase_if(hand->raising, [&](auto& one) {
            auto [type, left] = one;
            // At a full ten a remake comes before the next level: level 10 with 0 looks is a
            // remake, level 10 with 1 look goes on to 11.
            const bool isOver = left == 0,
                       isRemake = hand->level[type] % 10 == 0 && hand->looks[type] < hand->level[type] / 10;
            EXPECT_EQ(home->HaveAdvanceTaskWithReturn(type) == nullptr, isOver);
            if (!isOver) return false;
            if (isRemake) hand->looks[type]++, remade++;
            else hand->level[type]++, raised++;
            hand->readTower();
            return true;
        });
        for (auto [type, level] : hand->level)
            EXPECT_EQ(home->GetHomeBuildingData(type).level, level) << enumName(type);
    }

    void beginRaising() {
        for (Type type : enumValues<Type>()) {
            if (home->isLocked(type) || hand->raising.contains(type)) continue;
            const int level = hand->level[type];
            const bool isRemake = level % 10 == 0 && hand->looks[type] < level / 10;
            // Level 30 is the last; the third remake isn't tried either.
            if (level == 30) continue;
            EXPECT_TRUE(home->AddAdvanceTask(type, isRemake ? HomeTaskType::改造 : HomeTaskType::升级));
            for (auto& row : DataManager::Instance()->BuildLevelInfo)
                if (!isRemake && row->Id == int(type) && row->Level == level + 1) hand->raising[type] = row->Time * 60;
            // 6 hours at level 10 and 12 at level 20.
            if (isRemake) hand->raising[type] = 6 * 3600 * (level / 10);
        }
    }

    void collect() {
        // Less than one whole piece isn't collected. Collecting drops the fraction: 9000 give 2
        // pieces, and the remaining 1800 are gone.
        if (hand->pot >= 3600) {
            const int before = home->TotalFuel();
            EXPECT_TRUE(home->CollectFuel());
            EXPECT_EQ(home->TotalFuel(), before + hand->pot / 3600);
            hand->pot = 0;
        }
        if (hand->supplies) {
            home->ClearCCReward();
            // A full store had stopped the countdown, so a whole new interval begins. With fewer
            // supplies it runs on.
            if (hand->supplies == 4) hand->untilSupply = hand->supplyTime;
            hand->supplies = 0;
        }
        if (hand->furnace == 0) {
            const int before = held(AllItems::钻石), each = hand->diamonds;
            // Read before the reward is cleared, because it decides how much is to come: the plain
            // amount, or more than one and a half times as much.
            const bool isMore = home->GetBuildSFReward().extra;
            home->ClearSFReward();
            const int came = held(AllItems::钻石) - before;
            if (isMore) EXPECT_GT(came, each * 3 / 2);
            else EXPECT_EQ(came, each);
            hand->furnace = TownByHand::kNone;
            smelted++;
        }
        for (int box = 1; box <= 6; box++)
            if (hand->boxes[size_t(box) - 1] == 0) {
                home->ClearRCReward(box);
                hand->boxes[size_t(box) - 1] = TownByHand::kNone;
            }
    }

    // Furnace first, then the boxes by number, for all draw on the same fuel. How much is left is
    // asked of the game, as the town by hand keeps no total.
    void produce() {
        if (!home->isLocked(Type::火花熔炉) && hand->furnace == TownByHand::kNone &&
            home->TotalFuel() >= home->GetSFUseFuel(hand->level[Type::火花熔炉])) {
            EXPECT_TRUE(home->UsingFuel(home->GetSFUseFuel(hand->level[Type::火花熔炉])));
            home->StartSFTimer();
            hand->furnace = int(ability(Type::火花熔炉, hand->level[Type::火花熔炉], 0) * 60);
        }
        const float saved = ability(Type::核心舱, hand->level[Type::核心舱], 1);
        for (int box = 1; box <= int(ability(Type::核心舱, hand->level[Type::核心舱], 0)); box++) {
            auto& row = home->GetBuildCores()[size_t(box) - 1];
            if (hand->boxes[size_t(box) - 1] != TownByHand::kNone || home->TotalFuel() < row->Power) continue;
            home->UsingFuel(row->Power);
            home->SetBuildRCReward(box, home->boxTime(box));
            // After the check against the table the game's own figure is taken over, so a rounding
            // of up to a second doesn't become a difference later.
            EXPECT_NEAR(home->boxTime(box), float(row->Time * 60) * (1 - saved), 1);
            hand->boxes[size_t(box) - 1] = home->boxTime(box);
        }
    }

    void travel() {
        constexpr Type kPort = Type::第一空港;
        // Tries to end every expedition, also those still under way, which must stay as they are.
        // With 0 seconds left one isn't back yet.
        std::erase_if(hand->away, [&](auto& one) {
            auto [quest, left] = one;
            home->EndAirPortTask(quest);
            EXPECT_EQ(home->GetAirPortTask(kPort, quest)->done, left < 0) << quest << ", " << left;
            brought += left < 0;
            return left < 0;
        });
        while (home->canStartExpedition(kPort)) {
            // Each ship takes the same hero 5001, so one busy hero is expected below however many
            // are away. A chance of 1 keeps failures out.
            AirPortTask* task = leave(kPort, 1);
            if (!task) break;
            hand->away[task->id] = task->durationTime;
        }
        EXPECT_EQ(home->GetUnselectRoles().size(), hand->away.empty() ? 0u : 1u);
    }
};
}

TEST_F(HometownWeeks, AVisitAtAnOddTimeFindsWhatTheSecondsHaveMade) {
    goTo(noon);
    home->LoadGame();
    hand = std::make_unique<TownByHand>();
    const int minutes[] = {0, 1, 7, 29, 61, 90, 245, 479, 720, 1441, 4000};
    int64_t now = 0;
    for (int visit = 0; now < 21 * 24 * 3600; visit++) {
        // As 7 and 11 have no common factor, all eleven waits come round. Visit 0 waits 0 minutes
        // and 2 seconds, visit 1 waits 479 minutes and 15 seconds.
        const int away = minutes[visit * 7 % 11] * 60 + visit * 13 % 60 + 2;
        const bool isBack = visit % 9 == 4;  // the clock was set back while he played
        const DateTime then = noon + TimeSpan::ofSeconds(double(now));
        game.frames();
        if (visit % 4 == 3) restart();
        // The ten seconds before the clock is set back count, the jump itself doesn't, and the
        // wait then runs from the earlier time. The town by hand therefore gets 10 seconds and the
        // wait.
        if (isBack) {
            home->Refresh();  // he is there
            goTo(then + TimeSpan::ofSeconds(10));
            goTo(then - TimeSpan::ofHours(3));
            hand->pass(10);
            now -= 3 * 3600;
        }
        hand->pass(away);
        now += away;
        goTo(noon + TimeSpan::ofSeconds(double(now)));
        SCOPED_TRACE(fillIn("visit {0}, {1}", visit, game.date));
        compare();
        finishRaising();
        collect();
        if (visit % 3) beginRaising();
        produce();
        travel();
        // Once both towns differ, later visits would only repeat the failure.
        if (HasFailure()) return;
    }
    EXPECT_GT(raised, 60);
    EXPECT_GT(remade, 2);
    EXPECT_GT(smelted, 15);
    EXPECT_GT(brought, 25);
}

// ---- What buildings say of themselves ------------------------------------------------------------------------------

TEST_F(Hometown, EachBuildingMakesWhatItShows) {
    auto data = DataManager::Instance();
    for (auto& look : *data->BuildBreakInfo) {
        // Gathers what the building can make at the highest level of this look. The check goes one
        // way: goods that are made but not shown don't fail it.
        std::vector<int> made;
        auto add = [&](const std::vector<int>& goods) { made.insert(made.end(), goods.begin(), goods.end()); };
        if (Type(look->ID) == Type::火花熔炉) add({1});
        for (auto& row : *data->BuildRewardInfo)
            if (row->Id == look->ID && row->Blevel == look->LvMax) add(row->ItemId);
        for (auto& box : *data->BuildCoreInfo)
            if (Type(look->ID) == Type::核心舱 && box->Lv <= look->LvMax) add(box->ItemId);
        for (auto& quest : *data->BuildQuestInfo)
            if (quest->BuildId == look->ID) add(quest->Constant), add(quest->ItemId), add(quest->RareId);
        for (int goods : look->ItemShow) EXPECT_TRUE(contains(made, goods)) << look->BName << ", " << goods;
    }
}

TEST_F(Hometown, AnAirportSaysHowOftenADayHasARareQuest) {
    HomeBuildingData& port = home->GetHomeBuildingData(Type::第一空港);
    for (int level : {22, 23, 30}) {
        port.SetData(port.id, level);
        constexpr int kLists = 1000;
        int withRare = 0;
        for (int i = 0; i < kLists; i++) {
            ASSERT_TRUE(home->ResetExpeditions(port.type()));
            // Counts lists with at least one rare quest, not the quests. Over 1000 lists such a
            // share has a standard deviation of at most about .016, so .05 is about three of them.
            withRare += std::ranges::count(home->GetAirPortTasks(port.type()), int(HomeTaskQuality::罕见任务),
                                           &AirPortTask::quality) > 0;
        }
        EXPECT_NEAR(double(withRare) / kLists, port.GetPropety(BuildPro::RareChance), .05) << "level " << level;
    }
}

// ---- Days and clocks -----------------------------------------------------------------------------------------------

TEST_F(Hometown, EachDayAndEachLevelOfAnAirportBringOtherExpeditions) {
    goTo(DateTime(2024, 3, 7, 23, 50));
    constexpr Type kPort = Type::第一空港;
    // The airport is locked until the tower rises. As raise also moves the clock by 30 days, the
    // date is then set anew, ten minutes before midnight.
    raise(Type::指挥塔);
    goTo(DateTime(2024, 5, 7, 23, 50));
    const int away = leave(kPort, 1)->id;
    auto offered = [&] {
        home->LoadExpeditions(kPort);
        return mapped(home->GetAirPortTasks(kPort), [](auto& task) { return task.id; });
    };
    // Another list may be the same by chance, so what tells is whether one that is over has left it.
    pass(TimeSpan::ofMinutes(8));
    const auto today = offered();
    *home->GetAirPortTask(kPort, away) = {.id = away, .done = true};
    // Neither a clock set back nor the last second of the same day may draw a new list, so the
    // done mark has to survive both.
    goTo(DateTime(2024, 5, 6, 1));  // the clock was wrong
    EXPECT_EQ(offered(), today);
    goTo(DateTime(2024, 5, 7, 23, 59, 59));
    EXPECT_EQ(offered(), today);
    EXPECT_TRUE(home->GetAirPortTask(kPort, away)->done);
    const int stays = leave(kPort, 1)->id;
    goTo(DateTime(2024, 5, 8));
    offered();
    // Midnight draws a new list but keeps who is on the way. The finished one may come up again by
    // chance, then no longer done.
    EXPECT_TRUE(home->GetAirPortTask(kPort, stays)->isRunning());
    auto* other = home->GetAirPortTask(kPort, away);
    EXPECT_TRUE(!other || !other->done);

    home->GetAirPortTasks(kPort)[0].done = true;
    raise(kPort);
    offered();
    EXPECT_EQ(std::ranges::count(home->GetAirPortTasks(kPort), true, &AirPortTask::done), 0);
}

TEST_F(Hometown, WhoComesHomeIsFreeAgainAndBringsGoodsOrTheNewsThatHeFailed) {
    goTo(noon);
    for (const bool succeeds : {true, false}) {
        const int id = leave(Type::第一空港, float(succeeds), {5001, 5002, 5003})->id;
        EXPECT_FALSE(home->canStartExpedition(Type::第一空港));
        restart();
        EXPECT_EQ(home->GetUnselectRoles(), (std::vector{5001, 5002, 5003}));
        // The copy is taken before the return and already holds the goods, none if they fail: the
        // outcome is settled before they come back.
        const AirPortTask task = *home->GetAirPortTask(Type::第一空港, id);
        home->EndAirPortTask(id);  // too early
        goTo(noon + TimeSpan::ofDays(1 + !succeeds));
        EXPECT_TRUE(home->GetIconState(Type::第一空港));
        std::vector<int> before = mapped(task.norItemIds, [&](int goods) { return held(goods); });
        home->EndAirPortTask(id);
        EXPECT_EQ(task.constantIds.size(), succeeds ? 1 : 0);
        EXPECT_EQ(task.norItemIds.size(), succeeds ? 2 : 0);
        for (size_t i = 0; i < before.size(); i++)
            EXPECT_EQ(held(task.norItemIds[i]), before[i] + task.norItemNums[i]) << task.norItemIds[i];
        game.frames(2);
        EXPECT_TRUE(opened(succeeds ? ReceiveReward_Window : HomeTaskFail_Window));
        EXPECT_TRUE(home->GetUnselectRoles().empty());
        EXPECT_TRUE(home->canStartExpedition(Type::第一空港));
        home->EndAirPortTask(id);  // a second press
        EXPECT_FALSE(home->GetIconState(Type::第一空港));
    }
}

TEST_F(Hometown, OnlyWhatStillRunsIsSpedUp) {
    goTo(noon);
    constexpr HomeSpeedType kBuilding = HomeSpeedType::建筑加速;
    constexpr int kTenMinutes = 62, kAnHour = 63;
    while (home->GetHomeBuildingData(Type::指挥塔).level < 8) raise(Type::指挥塔);
    EXPECT_TRUE(rowOf<SevenDayTask>(DataManager::Instance()->SevenDayTasks, 706)->IsCompleted());
    ASSERT_TRUE(home->AddAdvanceTask(Type::指挥塔, HomeTaskType::升级));
    EXPECT_FALSE(home->AddAdvanceTask(Type::指挥塔, HomeTaskType::升级));
    const int whole = home->timeLeft(Type::指挥塔, kBuilding, 0), before = held(kTenMinutes);
    ASSERT_GT(whole, 40 * 60);
    EXPECT_TRUE(home->UsingSpeedUp(Type::指挥塔, kBuilding, 0, kTenMinutes, 2));
    EXPECT_EQ(home->timeLeft(Type::指挥塔, kBuilding, 0), whole - 20 * 60);
    // 90 hours are offered, but only those needed are taken, rounded up: 4200 seconds left would
    // take (4200 + 3599) / 3600 = 2.
    EXPECT_TRUE(home->UsingSpeedUp(Type::指挥塔, kBuilding, 0, kAnHour, 90));  // nobody pays for hours that are over
    EXPECT_EQ(held(kTenMinutes), before - 2);
    EXPECT_EQ(held(kAnHour), before - (whole - 20 * 60 + 3599) / 3600);
    EXPECT_FALSE(home->UsingSpeedUp(Type::指挥塔, kBuilding, 0, kTenMinutes, 1));
    EXPECT_FALSE(home->UsingSpeedUp(Type::火花熔炉, kBuilding, 0, kTenMinutes, 1));
    EXPECT_EQ(held(kTenMinutes), before - 2);
    EXPECT_FALSE(home->HaveAdvanceTaskWithReturn(Type::指挥塔));
    EXPECT_EQ(home->GetHomeBuildingData(Type::指挥塔).level, 9);
}

TEST_F(Hometown, NothingBeginsOrIsPaidForBeforeTheTimeIsKnown) {
    goTo(noon);
    home->SetTotalFuel(500);
    const int task = leave(Type::第一空港, 1)->id;
    game.frames();
    // Moves the date past the expedition's end without goTo, and the time is then marked as
    // unknown. The calls below must refuse and take nothing until goTo tells the time.
    game.date += TimeSpan::ofDays(2);
    restart();
    TimeDataManager::isServerTime = false;
    home->LoadGame();
    EXPECT_EQ(home->GetAirPortTask(Type::第一空港, task)->isBack(home->GetTimeStamp()), false);
    const int gold = held(2);
    EXPECT_FALSE(home->AddAdvanceTask(Type::指挥塔, HomeTaskType::升级));  // it would be over two days ago
    EXPECT_FALSE(home->UsingFuel(home->GetSFUseFuel(1)));
    EXPECT_FALSE(home->UsingSpeedUp(Type::第一空港, HomeSpeedType::远征加速, task, 84, 1));  // they are back already
    EXPECT_FALSE(home->ResetExpeditions(Type::第一空港));                                    // a new day brings others
    goTo(game.date);
    EXPECT_EQ(held(2), gold);
    EXPECT_EQ(home->TotalFuel(), 500);
    EXPECT_TRUE(home->GetAirPortTask(Type::第一空港, task)->isBack(home->GetTimeStamp()));
    EXPECT_TRUE(home->AddAdvanceTask(Type::指挥塔, HomeTaskType::升级));
}

TEST(HomeMissions, AreKnownByBuildingAndNumber) {
    Game game;
    HomeMissionManager& missions = HomeMissionManager::Instance();
    const int64_t now = TimeUtility::TimeStamp();
    // The start is 60 seconds ago for number 1 and 59 for number 2, so with a length of 60 the
    // first is just finished and the second isn't.
    for (Type type : {Type::指挥塔, Type::核心舱})
        for (int id : {1, 2, 1}) missions.AddMission({type, id, now - 59 - id % 2, 60, HomeTaskType::升级});
    EXPECT_TRUE(missions.Missions()[0].IsFinished());
    EXPECT_FALSE(missions.Missions()[1].IsFinished());
    // Takes both missions with that number, as neither start nor length is given here; the tower's
    // three stay.
    missions.RemoveMission({Type::核心舱, 1});
    EXPECT_EQ(missions.GetMissionsForType(Type::核心舱).size(), 1u);
    EXPECT_EQ(missions.GetMissionsForMissionType(Type::指挥塔, HomeTaskType::升级).size(), 3u);
    EXPECT_TRUE(missions.GetMissionsForMissionType(Type::指挥塔, HomeTaskType::改造).empty());
}

// ---- Damaged saves -------------------------------------------------------------------------------------------------

namespace {
// Loads saves with one damaged place each and describes the town as names and values, so a
// comparison with the whole save names exactly what was lost.
struct DamagedTown : Hometown {
    // As it was written at noon
    const std::string text =
        "True|1_120.5_1709812800|340|5+3+2+4+1+1|0+0+0+0+0+0|2_1_1_1709812800_7200;2_0_0_0_0|"
        "6_0_4_False_1709812800_3600_False_75+65+0+0_4+2+0+0|6_0_4_True_1709800000_3600_True_1+69+70+19_20+2+3+4|"
        "6_1_4_False_1709812800_1800_False_0+0+0+0_0+0+0+0;6_2_4_False_1709800000_60_False_66+71+66_8+5+8|"
        "3_401_False_5_1_1709812800_2400_False_2_1500_65+66_6+4_0_0|0|0|4_4_True_1709812800|0|5_401_0.75_2400_5001+"
        "5002";

    std::map<std::string, std::string> townOf(const std::string& save) {
        SaveDataManager::SaveData(kSlot, save);
        home->LoadGame();
        std::map<std::string, std::string> town{{"pot", textOf(int(home->FuelPool().value))},
                                                {"fuel", textOf(home->TotalFuel())},
                                                {"supplies", join(home->GetBuildCCReward().itemId, " ")},
                                                {"furnace", join(home->GetBuildSFReward().itemNum, " ")},
                                                {"heroes", join(home->GetUnselectRoles(), " ")},
                                                {"expedition", home->GetAirPortTask(Type::第一空港, 401) ? "401" : ""}};
        for (Type type : enumValues<Type>())
            town[enumName(type)] = fillIn("{0}, {1} s", home->GetHomeBuildingData(type).level,
                                          home->timeLeft(type, HomeSpeedType::建筑加速, 0));
        for (int box : {1, 2})
            town["box " + textOf(box)] = fillIn("{0}, {1}", home->GetBuildRCRewardForId(box).isRunning(),
                                                join(home->GetBuildRCRewardForId(box).itemId, " "));
        return town;
    }
};
}

TEST_F(DamagedTown, LosesWhatIsDamagedAndNothingElse) {
    goTo(noon);
    const auto whole = townOf(text);
    EXPECT_EQ(whole.at("pot"), "120");
    EXPECT_EQ(whole.at("heroes"), "5001 5002");
    EXPECT_EQ(whole.at("指挥塔"), "5, 7200 s");
    EXPECT_EQ(whole.at("furnace"), "20 2 3 4");
    EXPECT_FALSE(settings().has("damaged/39/1"));

    const struct {
        std::string from, to;
        std::vector<std::string> lost;
    } cases[]{
        {"|340|", "|34o|", {"fuel"}},
        {"|340|", "|-340|", {"fuel"}},
        {"_7200;", "_2000000000;", {"指挥塔"}},  // it would be raised for 63 years
        {"_120.5_", "_-9e99_", {"pot"}},
        {"|5+3+2", "|5++2", {"火花熔炉"}},
        {"2_1_1_", "9_1_1_", {"指挥塔"}},
        {"6_1_4_", "6_", {"box 1"}},
        {"3_401_", "3_", {"expedition", "heroes"}},
        {"|6_0_4_False_1709812800", "|", {"supplies"}},
        {"_5001+5002", "", {"heroes"}},
        {text.substr(text.find("|3_401")), "", {"expedition", "heroes"}},
    };
    int number = 1;
    for (auto& one : cases) {
        const std::string damaged = replace(text, one.from, one.to);
        // The pattern must have been found, or an undamaged save would be tested.
        ASSERT_NE(damaged, text);
        std::vector<std::string> lost;
        // The map goes by name, so lost comes out sorted, and the lists in cases must be sorted
        // too.
        for (auto& [name, value] : townOf(damaged))
            if (value != whole.at(name)) lost.push_back(name);
        EXPECT_EQ(lost, one.lost) << one.from;
        // Each damaged save is kept word for word under the next number, while the whole one above
        // left nothing there.
        EXPECT_EQ(settings().text("damaged/39/" + textOf(number++)), damaged);
    }
    EXPECT_EQ(townOf("nonsense").at("指挥塔"), "1, 0 s");
}
