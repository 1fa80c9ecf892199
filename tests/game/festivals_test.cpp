// Festivals: which one is on, and what begins anew with the next.
#include "game/core/player_prefs.h"
#include "game/events/festival_center.h"
#include "tests/game/game_fixture.h"

// Each test starts on a fixed day with none of the six festivals on, so that spans can be written
// out and compared as text.
struct Festivals : LoadedGame {
    using Center = FestivalActivity_CenterManager;
    void SetUp() override {
        TimeDataManager::SetNowTime(DateTime(2027, 2, 1));
        for (const char* all : {"FestivalWinter", "FestivalSpring", "FestivalMay", "FestivalDragonBoat",
                                "FestivalSummer", "FestivalHarvest"})
            QBaseData::serverDynamicData->erase(all);
    }
};

TEST_F(Festivals, ANewOneForgetsWhatTheLastHasCounted) {
    EXPECT_FALSE(Center::HaveActivity());
    EventWindow::openNow("FestivalSpring", 14);
    ASSERT_TRUE(Center::HaveActivity());
    EXPECT_EQ(Center::CurActivity(), EnumFestival::春节);
    EXPECT_TRUE(Center::isOn(EnumFestivalActivity::节日红包));
    EXPECT_FALSE(Center::isOn(EnumFestivalActivity::许愿));
    EXPECT_TRUE(Center::CanShowRedDot()) << "something new";
    EXPECT_FALSE(MPlayerPrefs::HasKey("FestivalActivityData")) << "a question changes nothing";
    // From here on there is a record to count in, and it belongs to this festival's span.
    Center::GetActivityTime();
    Center::Record().charge_totalPay = 120;
    Center::Record().charge_isGotAward[1] = 1;
    Center::SaveData();
    restart();
    TimeDataManager::SetNowTime(DateTime(2027, 2, 14));
    // The same span that openNow gave, fourteen days from February 1. The counts are kept because
    // it is the same, though the game was restarted.
    QBaseData::serverDynamicData["FestivalSpring"] = "2027-02-01 00:00:00/2027-02-15 00:00:00";
    ASSERT_TRUE(Center::HaveActivity());
    Center::GetActivityTime();
    EXPECT_EQ(Center::Record().charge_totalPay, 120);

    TimeDataManager::SetNowTime(DateTime(2027, 2, 15));
    EXPECT_FALSE(Center::HaveActivity()) << "the end is excluded";
    // The same festival a year later. Its span differs, and that alone makes the counts begin at
    // zero.
    QBaseData::serverDynamicData["FestivalSpring"] = "2028-01-26 00:00:00/2028-02-09 00:00:00";
    TimeDataManager::SetNowTime(DateTime(2028, 2, 1));
    ASSERT_TRUE(Center::HaveActivity());
    Center::GetActivityTime();
    EXPECT_EQ(Center::Record().charge_totalPay, 0);
    EXPECT_EQ(MPlayerPrefs::GetString("FestivalActivityData"),
              "2028-01-26 00:00:00/2028-02-09 00:00:00,0_0_0_0_0,0,-1,0001-01-01 00:00:00,0_0_0_0_0,0,0");

    // Damaged text under the running festival's span: a letter among the flags, a list that is too
    // short, a negative total and a number too large for an int.
    MPlayerPrefs::SetString("FestivalActivityData", "2028-01-26 00:00:00/2028-02-09 00:00:00,1_x,-5,99999999999");
    Center::ResetData();
    // The readable flag is kept, the rest are filled with 0 up to five, and -5 becomes 0.
    EXPECT_EQ(Center::Record().charge_isGotAward, (std::vector{1, 0, 0, 0, 0}));
    EXPECT_EQ(Center::Record().charge_totalPay, 0);
}
