/*
 * Shows the outcome of the fight in Play::now, as a duel's scores or as the remaining lives of an
 * honour battle. The page first displays the change already stored in the Opponent;
 * AddScoreCallBack later overwrites it there and repaints the page if it still shows that duel.
 * Leaving depends on whether a level is running.
 */
#include "game/pvp/pvp_end_panel_manager.h"

#include "engine/base/log.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/krnsdk.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/levels.h"
#include "game/flow/play.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/rival_faces.h"
#include "game/sdk/send_data.h"

Global<int> PVPEndPanelManager::winStreakScoreAdd;
DESCRIBE_TYPE(PVPEndPanelManager,
              fields(WinTitle, LoseTitle, TotalScore, GetScore, WinningStreakScore, PVPUI, MultiPVPUI, roles),
              calls(BtnExit))

void PVPEndPanelManager::_OnPanelShown() {
    constexpr int kAfterDuel = 6, kAfterHonourBattle = 8;  // advertisements
    logDebug("PVP结束界面调用数据监测");
    const bool isWon = !Play::now->isLost;
    WinTitle->setActive(isWon);
    LoseTitle->setActive(!isWon);
    PVPUI->setActive(Play::now->isDuel());
    MultiPVPUI->setActive(Play::now->isHonourBattle());
    // An empty Opponent fills the labels, and the return skips camera, statistics and
    // advertisement, which belong to a real fight.
    if (!CurrentPlay::isInGame) return tellScore({});                                       // it is only looked at
    if (auto camera = CameraManager::getInstance(); camera && !isWon) camera->lookBelow();  // at who has fallen
    SendData::SendDatas(20);
    KRNSDK::ShowAdAndVideo(Play::now->isHonourBattle() ? kAfterHonourBattle : kAfterDuel);
    if (Play::now->isHonourBattle()) showLives();
    else tellScore(*Play::now->opponent);
}

void PVPEndPanelManager::tellScore(const Opponent& duel) {
    const bool isWon = !Play::now->isLost;
    const std::string gained = (isWon ? "(+" : "(") + textOf(duel.change) + ")";
    // The stored score counts from kFirstScore, which is added for display. A change of -12 brings
    // its own minus sign, hence the plus only for a victory.
    TotalScore->text = textOf(duel.ownScore + duel.change + kFirstScore) + gained;
    GetScore->text = gained;
    WinningStreakScore->text = isWon ? "+" + textOf(duel.streakBonus) : "0";
}

// The player may have left the page by then: his fight counts all the same.
void PVPEndPanelManager::AddScoreCallBack(Opponent& duel, const std::string& reply) {
    logDebug("胜场发送" + reply);
    const Json answer = Json::parse(reply);
    const Json& data = answer["data"].exists() ? answer["data"] : answer;
    // Without a status or a readable add_score the first guess stays on the page.
    if (!answer["status"].integer() || !readInt(data["add_score"].text())) return;
    duel.change = data["add_score"].integer();
    duel.streakBonus = winStreakScoreAdd = data["still_win_score"].integer();
    // Comparing addresses keeps a late answer about an earlier duel from repainting the page of
    // the present one. The duel itself is updated regardless, so it must still exist when the
    // answer comes.
    if (auto page = Instance(); page && page->active() && Play::now->opponent.get() == &duel) page->tellScore(duel);
}

void PVPEndPanelManager::showLives() {
    for (size_t i = 0; i < roles.size(); i++) {
        // Lives and team share their index; a slot without a living entry in both is hidden.
        const bool isThere = i < Play::now->lives.size() && Play::now->team.at(i);
        roles[i]->object()->setActive(isThere);
        if (!isThere) continue;
        const auto [left, whole] = Play::now->lives[i];
        roles[i]->show(*Play::now->team[i], left / whole);
    }
}

// No score is shown for an honour battle, so the reply is just logged.
void PVPEndPanelManager::AddMultiScoreCallBack(const std::string& reply) { MDebug::Log("胜场发送" + reply); }

void PVPEndPanelManager::BtnExit() {
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);
    Levels::Instance()->ExitLevel(false, {}, Play::now->home);
}
