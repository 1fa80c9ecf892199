/*
 * Fills the panel in one pass when it is shown; a later change of gamedata reaches the screen with
 * the next showing.
 */
#include "game/pvp/multi_pvp_player_info.h"

#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/items/lookups.h"
#include "game/pvp/multi_pvp_panel.h"
#include "game/pvp/rival_faces.h"
#include "game/ui/player_face.h"

Global<UserData> MultiPVPPlayerInfoManager::gamedata;
DESCRIBE_TYPE(MultiPVPPlayerInfoManager, fields(HeadImage, PlayerName, Rank, Score, RankSign, Team))

void MultiPVPPlayerInfoManager::_OnPanelShown() {
    const UserData& user = *gamedata;
    HeadImage->show(user.baseData);
    PlayerName->text = user.name();
    Team->show(user.pvpData);
    // The sign follows the number of victories, not the rank.
    RankSign->sprite = MultiPvpPanel::signOf(user.wins);
    Rank->text = textOf(user.rank) + "名";
    Score->text = textOf(user.wins) + "场";
}
