#include "game/pvp/arena_results.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/legends/epic_mission_manager.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/pvp_end_panel_manager.h"
#include "game/pvp/ready_fight.h"
#include "game/sdk/game_logs.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/tasks/achievement_data_manager.h"

using Ready = PVPReadyFightManager;
using End = PVPEndPanelManager;

static void tellVictory(const Play& play, EPIC_MISSION_CONDITION_TYPE condition, const char* report) {
    tellMissions(EPIC_MISSION_TYPE::通关, int(condition));
    AchievementDataManager::UpLoadGameData(report, textOf(play.stage));
}

// Until the service has answered, the page shows what it is likely to say.
static void bookDuel(const Play& play, bool isWon) {
    constexpr int kJourney = 4, kLog = 100022, kPage = 998;
    auto achievements = AchievementDataManager::Instance();
    if (isWon) {
        tellVictory(play, EPIC_MISSION_CONDITION_TYPE::竞技场1v1, "PVP1");
        achievements->CountWinPVPTimes();
    }
    End::score = isWon ? Ready::WinScoreValue + End::winStreakScoreAdd : *Ready::LoseScoreValue;
    achievements->CountEnterPVPTimes();
    achievements->FinishLevel(kJourney, 0);
    LogManager::SendPlayLog(kLog, 1, isWon, kPage);
    const int most = VipTowerSys::GetVipBouns().addPvpTimes * PVPDataManager::kFightsADay + PVPDataManager::kFightsADay;
    logDebug("maxCount " + textOf(most));
    PVPDataManager::AddPvpScore(isWon, Ready::enemyScore, most, Ready::myRankInfo->score,
                                Action<std::string>(&End::AddScoreCallBack));
}

// What is left of the heroes' lives is theirs for the next one.
static void bookHonourBattle(const Play& play, bool isWon) {
    constexpr int kLog = 100027, kPage = 999;
    for (size_t i = 0; i < play.lives.size(); i++)
        if (auto& hero = play.team.at(i)) MultiPVPManager::MutliPvPHp.get()[hero->heroID()] = int(play.lives[i].left);
    MultiPVPManager::SaveRoleHP();
    if (isWon) tellVictory(play, EPIC_MISSION_CONDITION_TYPE::竞技场3v3, "PVP3");
    LogManager::SendPlayLog(kLog, 1, isWon, kPage);
    PVPDataManager::AddMultiPvpScore(isWon, Action<std::string>(&End::AddMultiScoreCallBack));
}

void bookArenaFight(const Play& play, bool isWon) {
    play.isHonourBattle() ? bookHonourBattle(play, isWon) : bookDuel(play, isWon);
}
