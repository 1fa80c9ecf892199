#include "game/ui/player_face.h"

#include "engine/screen/widget.h"
#include "game/core/player_data.h"
#include "game/items/lookups.h"
#include "game/shop_events/vip_tower_sys.h"

DESCRIBE_TYPE(PlayerFace, fields(HeadImage, headBox, vipLevel))

void PlayerFace::show(const PlayerData& player) { show(player.icon, player.vipLevel); }
void PlayerFace::show(const std::string& icon, int vip, int frame) {
    HeadImage->sprite = Lookups::GetSprite(icon);
    headBox->sprite = Lookups::headBoxSprite(VipTowerSys::GetVipInfo(frame).headBox);
    vipLevel->text = "V" + textOf(vip);
    vipLevel->object()->parent()->setActive(vip > 0);
}
