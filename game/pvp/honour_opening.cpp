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
    for (size_t i = 0; i < cells.size(); i++) {
        const bool isThere = i < team.size() && team[i];
        cells[i]->object()->setActive(isThere);
        if (isThere) cells[i]->show(*team[i], life(*team[i]));
    }
}

void MultiPvpShowInfo::onEnabled() {
    auto battle = MultiPVPManager::Instance();
    auto& player = PlayerDataManager::Instance()->Player;
    myname->text = player.PlayerName;
    myhead->show(player.icon, VipTowerSys::VipLevel());
    enemyname->text = battle->EnemyName;
    enemyhead->show(battle->EnemyHead, battle->EnemyVip);
    showSide(myRankRoles, Play::now->team, &MultiPVPManager::lifeLeft);
    Rows<HeroData> rivals;
    for (auto& rival : *PVPDataManager::EnemyData) rivals.push_back(rival.roleData);
    showSide(EnemyRoles, rivals, [](const HeroData&) { return 1.f; });
}
