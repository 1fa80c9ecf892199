/*
 * Sets up the capsule draw and the two buttons that lead on from its panel. The one draw object
 * serves the daily reset, the test for which goods this panel gives, and the draw page.
 */
#include "game/legends/yingche_call_manager.h"

#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/reset_table.h"
#include "game/flow/goods_givers.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/lookups.h"

DESCRIBE_TYPE(YingcheCallManager, fields(), calls(BtnOfMap, BtnOfFuse))
DESCRIBE_TYPE(CapsuleDrawPage)

const StoneDraw YingcheCallManager::draw{4018, 4019, AllItems::寄宿宝石, "jdcf", "jdcn", true};
// The lambda reads the draw when the reset runs, not when it is registered.
static const AtReset dayOfCapsules("YingcheCallManager::ClearData", [] { YingcheCallManager::draw.ClearData(); });
static bool isCapsuleOrStone(GoodsId goods) {
    return goods == int(YingcheCallManager::draw.stone) || YingcheCallManager::draw.gives(goods);
}
static const GoodsGiver capsules(GiverTurn::Draws, {.page = {PanelName::YingcheCallPanel}, .gives = isCapsuleOrStone});

void YingcheCallManager::BtnOfMap() {
    MDebug::Log("图鉴");
    ShowPanel(PanelName::YingcheCapsuleMapPanel);
}
void YingcheCallManager::BtnOfFuse() { ShowPanel(PanelName::YingcheFusePanel); }

std::vector<int> CapsuleDrawPage::showPool() const {
    // Comes from the gift row of the ten-fold draw, so a change to that row changes what is shown
    // here.
    return GiftDataManager::Instance()->getGiftData(draw().tenGift)->GoodID_3;  // the rare ones
}
std::string CapsuleDrawPage::nameOf(int capsule) const { return Lookups::GetItmeName(capsule); }
