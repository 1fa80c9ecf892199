// Errands on which heroes are sent, over hours, midnights and restarts.
#include "engine/base/text.h"
#include "game/core/player_data_manager.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/table_file.h"
#include "game/heroes/improve_power.h"
#include "game/hometown/airport_panel.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/tasks/daily_modes.h"
#include "tests/game/page_fixture.h"

namespace {

using enum MISSION_STATE_ENUM;

struct Errands : PageTest {
    Errands() {
        auto players = PlayerDataManager::Instance();
        players->Player.Level = 15;  // six errands
        players->setCurrentMaxLevel(25, TOLLGATE_MODE::普通);
        int id = 5001;
        for (int level : {25, 17, 10, 9}) heroes->RoleActivation(id++, level, 3);
    }
    // Chooses an errand, heroes by their places in the list, strongest first, and presses the button.
    void play(int errand, std::initializer_list<int> chosen = {}) {
        open(AirportPanel);
        press("AirportPanel/Missions/Content/Cell" + textOf(errand));
        for (int place : chosen) press("AirportPanel/Heroes/Content/Cell" + textOf(place));
        press("AirportPanel/Start");
    }
    // What the daily hub says, which is left again
    std::string entry() {
        open(DailyTask_Window);
        const std::string told = findShown("DailyTask_Window/Modes/Content/Cell3/Text")->get<Label>()->text;
        press("DailyTask_Window/Close");
        return told;
    }
    static void load(const char* text) {
        for (const char* saved : {"", text}) settings().set("43", saved), AirportMissions::ReadMissionStateData();
    }
    static AirportMissionData errand(int place) {
        AirportMissions::GetUnStartNums();
        return AirportMissions::airportMissionDataList->at(size_t(place));
    }
    static std::string saved(int place) { return split(settings().text("43"), ",").at(size_t(place)); }
    static int fragments() {
        int all = 0;
        for (auto& item : ItemDataManager::Instance()->DebrisList) all += item->Amount;
        return all;
    }
    int experience(int id) { return heroes->getNeedExp(*hero(id)); }  // that he still needs
};
}

TEST_F(Errands, ATeamLeavesAndBringsHomeWhatIsSavedOnce) {
    EXPECT_TRUE(AirportMissions::CanShowRedpoint());
    EXPECT_EQ(entry(), "6/6");
    play(5);
    EXPECT_EQ(errand(5).state, 未开始0) << "nobody was chosen";
    play(5, {0, 2, 1, 2, 3, 3});  // one of them stays, another one, too
    EXPECT_EQ(saved(5), "1_58_5001_0_5002_" + errand(5).beginTime.text());
    EXPECT_EQ(text("AirportPanel", "currentStatusTxt"), "进行中");
    play(0, {0});
    EXPECT_EQ(errand(0).heroID[0], 5003) << "the others are away";

    restart();
    game.date += TimeSpan::ofHours(3);
    TimeDataManager::SetNowTime(game.date);
    const int before = fragments(), needed = experience(5001);
    open(AirportPanel);
    press("AirportPanel/Missions/Content/Cell5");
    Random::script({90, 57});  // lucky, and just successful
    press("AirportPanel/Start");
    game.frames();
    EXPECT_TRUE(opened(AirportMissionComplete_Window));
    EXPECT_EQ(experience(5001), needed - 2400);
    EXPECT_EQ(fragments(), before + 3);
    game.wait(1);
    EXPECT_TRUE(findShown("AirportMissionComplete_Window/Debris2"));
    restart();
    EXPECT_EQ(fragments(), before + 3);
    EXPECT_EQ(errand(5).state, 通过3);
    EXPECT_EQ(entry(), "4/6");
    auto pupil = hero(5003);
    pupil->Level = 1;
    heroes->refreshAttributes(*pupil);
    pupil->CurrentPower();
    pupil->SetLastPower();
    ImprovePowerManager::CalculateTotalPower();
    const int whatHeNeeds = experience(5003);
    Random::script({90, errand(0).prob});  // missed by a hair: he has learnt from it, and the window says so
    const AirportResult missed = AirportMissions::claim(0);
    EXPECT_TRUE(missed.debris.empty() && missed.experience > 0);
    EXPECT_NE(experience(5003), whatHeNeeds);
    EXPECT_GT(pupil->Level, 1);
    EXPECT_FALSE(ImprovePowerManager::OnShow(pupil)) << "what is done next didn't make him stronger";
    goTo(DateTime(2024, 3, 8, 0, 0, 1));
    EXPECT_EQ(errand(5).state, 未开始0);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Errands, TimeDoesWhatTheRulesSayWhateverTheClockDid) {
    struct {
        const char* saved;  // the first errand takes half an hour
        DateTime now;
        MISSION_STATE_ENUM state, claimed;
    } cases[]{{"1_0_5001_0_0_2024-03-07 12:00:00", {2024, 3, 7, 12, 29, 58}, 进行中1, 进行中1},
              {"1_0_5001_0_0_2024-03-07 12:00:00", {2024, 3, 7, 12, 30, 1}, 完成2, 通过3},
              {"1_0_5001_0_0_2024-03-07 23:50:00", {2024, 3, 8, 0, 20, 1}, 完成2, 未开始0},
              {"1_0_5001_0_0_2024-03-07 12:00:00", {2024, 4, 9, 3, 0, 0}, 完成2, 未开始0},
              {"3_0_0_0_0_2024-03-07 12:00:00", {2024, 3, 7, 23, 59, 0}, 通过3, 通过3},
              {"3_0_0_0_0_2024-03-07 12:00:00", {2024, 4, 7, 0, 0, 1}, 未开始0, 未开始0},
              {"3_0_0_0_0_2024-03-07 12:00:00", {2024, 3, 6, 12, 0, 0}, 通过3, 通过3},
              {"3_0_0_0_0_2030-03-07 12:00:00", {2024, 3, 7, 12, 0, 0}, 未开始0, 未开始0}};
    for (auto& c : cases) {
        load(c.saved);
        goTo(c.now);
        EXPECT_EQ(errand(0).state, c.state) << c.saved << " at " << c.now.text();
        if (c.state == 完成2) {
            play(0);
            press("AirportMissionComplete_Window/Close");
        }
        EXPECT_EQ(errand(0).state, c.claimed) << c.saved << " claimed at " << c.now.text();
    }
    load("1_0_5001_0_0_2030-01-01 12:00:00");  // begun by a clock that was ahead by years
    EXPECT_EQ(errand(0).state, 进行中1);
    restart();
    goTo(game.date + TimeSpan::ofMinutes(31));
    EXPECT_EQ(errand(0).state, 完成2);
}

TEST_F(Errands, OldAndDamagedListsCostNothingButWhatCannotBeRead) {
    constexpr const char *kGood = "3_0_0_0_0_2024-03-07 10:00:00", *kBad = "1_x_5001";
    settings().set("43", fillIn("{0},{1},{0}", kGood, kBad));
    EXPECT_EQ(AirportMissions::GetUnStartNums(), 4);
    play(3, {0});
    EXPECT_EQ(saved(1), kBad) << "it stays until something else takes its place";
    play(1, {0});
    EXPECT_TRUE(settings().has("damaged/43/1"));

    // The list once shared its slot with the boss of the day
    for (auto& [shared, open] : {std::pair(kGood, 5), std::pair("3;0_0;0_0;2024-03-07 10:00:00;0", 6)}) {
        settings().remove("43");
        settings().set("34", shared);
        runResets(Reset::SaveReplaced);
        EXPECT_EQ(AirportMissions::GetUnStartNums(), open) << shared;
    }
    load("3_46_5001_0_0_2024-03-07 10:00:00");
    EXPECT_EQ(AirportMissions::away(), std::vector<int>()) << "nobody is on an errand that is done";

    // And before that each errand had a key
    const std::string done = encipherText(R"({"state":3,"prob":46,"heroID":[5001],"beginTime":"2024-03-07 10:00:00"})");
    for (const char* slot : {"43", "34"}) settings().remove(slot);
    for (const char* key : {"rdk4qsaf21s20", "rdk4qsaf21s23"}) settings().set(key, done);
    settings().set("rdk4qsaf21s21", "damaged");
    SaveDataManager::canSave = false;
    runResets(Reset::SaveReplaced);
    EXPECT_TRUE(settings().has("rdk4qsaf21s20")) << "it can't be adopted yet";
    SaveDataManager::canSave = true;
    runResets(Reset::SaveReplaced);
    const std::string kept = "3_46_5001_0_0_2024-03-07 10:00:00", none = AirportMissionData().ToString();
    EXPECT_EQ(settings().text("43"), join(std::array{kept, none, none, kept}, ","));
    EXPECT_EQ(settings().text("damaged/43/2"), "damaged");
    for (int i : {0, 1, 3}) EXPECT_FALSE(settings().has("rdk4qsaf21s2" + textOf(i)));
}
