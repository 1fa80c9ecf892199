#include "game/cards_skins/skin_draw.h"

#include "game/core/reset_table.h"
#include "game/items/item_data_manager.h"

const StoneDraw SkinDraw::draw{4016, 4017, AllItems::光影源石, "scf", "scn"};
static const AtReset dayOfSkinDraw("SkinShopCall::ClearData", [] { SkinDraw::draw.ClearData(); });

std::vector<int> SkinDraw::showPool() {
    constexpr int kLegend = 4;
    return filtered(draw.tenPool(),
                    [](int id) { return ItemDataManager::Instance()->GetSkinDebrisQuality(id) == kLegend; });
}
