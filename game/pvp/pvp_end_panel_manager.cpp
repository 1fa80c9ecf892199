#include "game/pvp/pvp_end_panel_manager.h"

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/krnsdk.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/core/mdebug.h"
#include "game/flow/levels.h"
#include "game/heroes/role_data_manager.h"
#include "game/legends/epic_mission_manager.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/ready_fight.h"
#include "game/pvp/rival_faces.h"
#include "game/sdk/game_logs.h"
#include "game/sdk/send_data.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/tasks/achievement_data_manager.h"

Global<int> PVPEndPanelManager::isWin, PVPEndPanelManager::score, PVPEndPanelManager::winStreakScoreAdd;
DESCRIBE_TYPE(PVPEndPanelManager,
              fields(WinTitle, LoseTitle, TotalScore, GetScore, WinningStreakScore, PVPUI, MultiPVPUI, roles),
              calls(BtnExit))

using Fight = PVPReadyFightManager;

static bool isHonourBattle() { return CurrentPlay::gameType == GameType::MultiPvp; }

static void tellVictory(EPIC_MISSION_CONDITION_TYPE condition, const char* report) {
    tellMissions(EPIC_MISSION_TYPE::通关, int(condition));
    AchievementDataManager::UpLoadGameData(report, textOf(*CurrentPlay::CurrentLevel));
}

void PVPEndPanelManager::_OnPanelShown() {
    logDebug("PVP结束界面调用数据监测");
    const bool isWon = isWin > 0;
    WinTitle->setActive(isWon);
    LoseTitle->setActive(!isWon);
    PVPUI->setActive(!isHonourBattle());
    MultiPVPUI->setActive(isHonourBattle());
    if (!CurrentPlay::isInGame) return tellScore(0, 0);                                     // it is only looked at
    if (auto camera = CameraManager::getInstance(); camera && !isWon) camera->lookBelow();  // at who has fallen
    SendData::SendDatas(20);
    SettingsStore::Group together(settings());
    if (isHonourBattle()) endHonourBattle();
    else endDuel();
}

// ---- One against one ----------------------------------------------------------------------------------------------

void PVPEndPanelManager::endDuel() {
    constexpr int kAdvertisement = 6, kJourney = 4, kLog = 100022, kPage = 998;
    const bool isWon = isWin > 0;
    auto achievements = AchievementDataManager::Instance();
    KRNSDK::ShowAdAndVideo(kAdvertisement);
    if (isWon) {
        tellVictory(EPIC_MISSION_CONDITION_TYPE::竞技场1v1, "PVP1");
        achievements->CountWinPVPTimes();
        tellScore(Fight::WinScoreValue + winStreakScoreAdd, winStreakScoreAdd);
    } else tellScore(Fight::LoseScoreValue, 0);
    achievements->CountEnterPVPTimes();
    achievements->FinishLevel(kJourney, 0);
    LogManager::SendPlayLog(kLog, 1, isWin, kPage);
    const int most = VipTowerSys::GetVipBouns().addPvpTimes * PVPDataManager::kFightsADay + PVPDataManager::kFightsADay;
    logDebug("maxCount " + textOf(most));
    PVPDataManager::AddPvpScore(isWon, Fight::enemyScore, most, Fight::myRankInfo->score,
                                Action<std::string>(&PVPEndPanelManager::AddScoreCallBack));
}

void PVPEndPanelManager::tellScore(int change, int bonus) {
    const bool isWon = isWin > 0;
    const std::string gained = (isWon ? "(+" : "(") + textOf(change) + ")";
    TotalScore->text = textOf(Fight::myRankInfo->score + change + kFirstScore) + gained;
    GetScore->text = gained;
    WinningStreakScore->text = isWon ? "+" + textOf(bonus) : "0";
}

// The player may have left the page by then: his fight counts all the same.
void PVPEndPanelManager::AddScoreCallBack(const std::string& reply) {
    logDebug("胜场发送" + reply);
    const Json answer = Json::parse(reply);
    const Json& data = answer["data"].exists() ? answer["data"] : answer;
    if (!answer["status"].integer() || !readInt(data["add_score"].text())) return;
    score = data["add_score"].integer();
    winStreakScoreAdd = data["still_win_score"].integer();
    if (auto page = Instance(); page && page->active()) page->tellScore(score, winStreakScoreAdd);
}

// ---- Three against three ------------------------------------------------------------------------------------------

void PVPEndPanelManager::endHonourBattle() {
    constexpr int kAdvertisement = 8, kLog = 100027, kPage = 999;
    KRNSDK::ShowAdAndVideo(kAdvertisement);
    auto field = *PlayerManager::Instance;
    auto team = field ? field->roleList : std::vector<Ref<Player>>();
    for (size_t i = 0; i < roles.size(); i++) {
        const bool isThere = i < team.size();
        roles[i]->object()->setActive(isThere);
        if (!isThere) continue;
        const RoleInfo& info = *team[i]->roleInfo;
        const float life = team[i]->isDead ? 0 : std::max(0.f, info.CurHp);
        auto hero = RoleDataManager::Instance()->FindRoleInFightRoleList(info.RoleID);
        if (!hero) continue;
        MultiPVPManager::MutliPvPHp.get()[hero->heroID()] = int(life);
        roles[i]->show(*hero, life / info.HP);
    }
    MultiPVPManager::SaveRoleHP();
    if (isWin > 0) tellVictory(EPIC_MISSION_CONDITION_TYPE::竞技场3v3, "PVP3");
    LogManager::SendPlayLog(kLog, 1, isWin, kPage);
    PVPDataManager::AddMultiPvpScore(isWin > 0, Action<std::string>(&PVPEndPanelManager::AddMultiScoreCallBack));
}

void PVPEndPanelManager::AddMultiScoreCallBack(const std::string& reply) { MDebug::Log("胜场发送" + reply); }

void PVPEndPanelManager::BtnExit() {
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);
    Levels::Instance()->ExitLevel(false, {}, isHonourBattle() ? PanelName::MultiPvp : PanelName::Null);
}
