// The end of a fight against another player's team: counts it, and tells the service, whose answer brings the score.
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/heroes/hero_data.h"
#include "game/legends/epic_mission_manager.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/pvp_end_panel_manager.h"
#include "game/sdk/game_logs.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/victories.h"
#include "game/tasks/achievement_data_manager.h"

using End = PVPEndPanelManager;

// Runs before the caller sends the score, so the win is already saved under its own key, and
// missions and achievements have heard of it, whatever the service answers later.
static void countVictory(const Play& play, SAVE_KEY_ENUM fight, EPIC_MISSION_CONDITION_TYPE condition,
                         const char* report) {
    PVPDataManager::SaveWon(fight);  // in case that the service can't be told now
    tellMissions(EPIC_MISSION_TYPE::通关, int(condition));
    AchievementDataManager::UpLoadGameData(report, textOf(play.stage));
}

// The order matters at the end: change is worked out here from both scores before the request goes
// out, and AddScoreCallBack then gets the same opponent together with the reply.
static void bookDuel(const Play& play, bool isWon) {
    constexpr int kJourney = 4, kLog = 100022, kPage = 998;
    auto achievements = AchievementDataManager::Instance();
    if (isWon) {
        countVictory(play, SAVE_KEY_ENUM::pvp1, EPIC_MISSION_CONDITION_TYPE::竞技场1v1, "PVP1");
        achievements->CountWinPVPTimes();
    }
    Opponent& rival = *play.opponent;
    // A defeat sets the bonus to 0, so a value from an earlier booking can't slip into change on
    // the next line.
    rival.streakBonus = isWon ? *End::winStreakScoreAdd : 0;
    rival.change = PVPDataManager::CalculatePVPScore(isWon, rival.ownScore, rival.score) + rival.streakBonus;
    achievements->CountEnterPVPTimes();
    achievements->FinishLevel(kJourney, 0);
    LogManager::SendPlayLog(kLog, 1, isWon, kPage);
    // Each extra purchase that the VIP level grants is worth another full day's fights: with
    // addPvpTimes at 2, the limit sent is three times kFightsADay.
    const int most = VipTowerSys::GetVipBouns().addPvpTimes * PVPDataManager::kFightsADay + PVPDataManager::kFightsADay;
    logDebug("maxCount " + textOf(most));
    // The lambda keeps its own copy of play.opponent instead of a reference to play, which belongs
    // to the caller, because the reply comes later.
    PVPDataManager::AddPvpScore(
        isWon, rival.score, most, rival.ownScore,
        Action<std::string>([duel = play.opponent](const std::string& reply) { End::AddScoreCallBack(*duel, reply); }));
}

// What is left of the heroes' lives is theirs for the next one.
static void bookHonourBattle(const Play& play, bool isWon) {
    constexpr int kLog = 100027, kPage = 999;
    // Lives and team are matched by place, and an empty place is skipped. The result is kept by
    // hero ID, so it still fits when the line-up changes.
    for (size_t i = 0; i < play.lives.size(); i++)
        if (auto& hero = play.team.at(i)) MultiPVPManager::MutliPvPHp.get()[hero->heroID()] = int(play.lives[i].left);
    MultiPVPManager::SaveRoleHP();
    if (isWon) countVictory(play, SAVE_KEY_ENUM::pvp3, EPIC_MISSION_CONDITION_TYPE::竞技场3v3, "PVP3");
    LogManager::SendPlayLog(kLog, 1, isWon, kPage);
    PVPDataManager::AddMultiPvpScore(isWon, Action<std::string>(&End::AddMultiScoreCallBack));
}

// Both outcomes go through the same function, with true or false for the result, so a kind of
// fight needs just one book function.
static VictoryRules arenaRules(void (*book)(const Play&, bool isWon)) {
    return {.canTryAgain = false,
            .bookWon = [book](const Play& play, Victory&) { book(play, true); },
            .bookLost = [book](const Play& play) { book(play, false); }};
}
static const VictoryOf duels(FROMTYPE::竞技场1v1, arenaRules(bookDuel));
static const VictoryOf honourBattles(FROMTYPE::竞技场3v3, arenaRules(bookHonourBattle));
