/*
 * Fills both sides of the meeting from Play::now each time the component is enabled, so the play
 * must be set up before. The player's heroes show the life that MultiPVPManager still holds for
 * them, the opponent's a full one.
 */
#include "game/pvp/honour_opening.h"

#include "engine/screen/widget.h"
#include "game/core/player_data_manager.h"
#include "game/flow/play.h"
#include "game/heroes/role_data_manager.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/rival_faces.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/player_face.h"

DESCRIBE_TYPE(MultiPvpShowInfo, fields(myRankRoles, EnemyRoles, myname, enemyname, myhead, enemyhead))

static void showSide(const std::vector<Ref<MultiPvpHero>>& cells, const Rows<HeroData>& team,
                     float (*life)(const HeroData&)) {
    // Goes by the cells, not the team: a cell without a hero, whether the team is too short or the
    // place is empty, is hidden, and heroes beyond the last cell aren't shown.
    for (size_t i = 0; i < cells.size(); i++) {
        const bool isThere = i < team.size() && team[i];
        cells[i]->object()->setActive(isThere);
        if (isThere) cells[i]->show(*team[i], life(*team[i]));
    }
}

void MultiPvpShowInfo::onEnabled() {
    auto& player = PlayerDataManager::Instance()->Player;
    myname->text = player.PlayerName;
    myhead->show(player.icon, VipTowerSys::VipLevel());
    showSide(myRankRoles, Play::now->team, &MultiPVPManager::lifeLeft);
    if (!Play::now->opponent) return;  // it is only looked at
    const Opponent& rival = *Play::now->opponent;
    enemyname->text = rival.name;
    enemyhead->show(rival.face, rival.vip);
    Rows<HeroData> team;
    for (auto& one : rival.team) team.push_back(one.roleData);
    // Opponents' lives aren't carried over between battles here, so each hero starts at 1, which
    // is full.
    showSide(EnemyRoles, team, [](const HeroData&) { return 1.f; });
}
