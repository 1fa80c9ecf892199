// The legends' chains of missions: what counts, and what is kept.
#include "game/core/player_prefs.h"
#include "game/legends/epic_mission_manager.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/legend_data.h"
#include "game/pvp/server_save_manager.h"
#include "tests/game/page_fixture.h"

namespace {
struct Missions : PageTest {
    const MissionChain& falcon = EpicMissionManager::chain;
    const MissionChain& dawn = JihanEpicMissionDataManager::chain;
    static std::string saved(const char* key) { return MPlayerPrefs::GetString(key); }
};
}

TEST_F(Missions, AnotherSaveHasItsOwn) {
    JihanLegendDataManager::SetRemainNum(2);
    JihanLegendDataManager::ReduceBossRemainTime();
    EXPECT_EQ(JihanLegendDataManager::GetRemainNum(), 3);
    MPlayerPrefs::SetString("zapz", "1,60,1,3,1,3,2");
    MPlayerPrefs::SetString("fhmymlwh", "12_0_1_6_2");
    ServerSaveManager::ResetData();
    EXPECT_EQ(JihanLegendDataManager::GetRemainNum(), 1);
    EXPECT_EQ(JihanLegendDataManager::GetBossRemianTime(), 2);
    EXPECT_EQ(JihanLegendDataManager::GetCurMissionID(), 60);
    EXPECT_EQ(falcon.progress().ID, 12);
    JihanLegendDataManager::ClearData();
    EXPECT_EQ(saved("zapz").substr(0, 7), "5,60,1,");
    EXPECT_EQ(saved("zapz").back(), '5');
}
