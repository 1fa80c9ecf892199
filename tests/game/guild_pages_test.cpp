// The guild's main page and the ways into a guild.
#include "game/guild/union_panel.h"
#include "tests/game/page_fixture.h"

namespace {
struct GuildPages : PageTest {
    static std::string ago(int seconds) { return (TimeDataManager::NowTime() - TimeSpan::ofSeconds(seconds)).text(); }
};
}

TEST_F(GuildPages, AMemberWasHereSoLongAgo) {
    goTo(DateTime(2024, 3, 7, 12));
    constexpr int kHour = 3600, kDay = 24 * kHour;
    for (auto [seconds, says] : std::initializer_list<std::pair<int, const char*>>{{59, "一分钟"},
                                                                                   {60, "2分钟前"},
                                                                                   {kHour - 1, "60分钟前"},
                                                                                   {kHour, "2小时前"},
                                                                                   {kDay - 1, "24小时前"},
                                                                                   {kDay, "2天前"},
                                                                                   {30 * kDay - 1, "30天前"},
                                                                                   {30 * kDay, ""}})
        EXPECT_EQ(UnionPanelManager::GetOnLineStatus("0000-00-00 00:00:00", ago(seconds)), says) << seconds;
    EXPECT_EQ(UnionPanelManager::GetOnLineStatus(ago(40 * kDay), ago(50 * kDay)), "在线");

    for (auto [entered, left, isAway] :
         {std::tuple{7 * kDay - 1, 60, false}, {7 * kDay, 60, true}, {30 * kDay, 31 * kDay, false}})
        EXPECT_EQ(UnionPanelManager::isChairmLeftSevenDays({.enter_time = ago(entered), .exit_time = ago(left)}),
                  isAway)
            << entered;
}

TEST_F(GuildPages, ContributionsEarnTitles) {
    for (auto [contribution, level] : {std::pair{0, 1}, {999, 1}, {1000, 2}, {3999, 4}, {4000, 5}, {90000, 5}})
        EXPECT_EQ(UnionPanelManager::GetMyLevelByContribution(contribution), level) << contribution;
    EXPECT_EQ(UnionPanelManager::titleOf(1000), "Lv2");
    EXPECT_EQ(UnionPanelManager::GetPrefixByLevel(6), "");
}
