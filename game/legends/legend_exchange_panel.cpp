/*
 * Trades goods for fragments of a skin, with one offer of the table on show at a time. CurSelectID
 * is the state that all steps share: RefreshUI draws the offer it points to, the arrows move it,
 * and the exchange pays for it. Payment goes through ItemsManager, which gets give as its
 * callback; give hands out the reward and draws the page again.
 */
#include "game/legends/legend_exchange_panel.h"

#include "engine/base/text.h"
#include "game/cards_skins/skin_offers.h"
#include "game/core/data_manager.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/legends/legend_data.h"
#include "game/ui/goods_cost.h"
#include "game/ui/next_step.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(LegendExchangePanel, fields(Stage, RoleName, skinName, skinNum, Turn, skinIcon, materialImg),
              calls(BtnOfChangeRole, BtnOfExchange))

void LegendExchangePanel::_OnPanelCreated() { LegendExchangeList = *DataManager::LegendExchangeDatas; }

void LegendExchangePanel::RefreshUI() {
    const LegendExchange& offer = *LegendExchangeList.at(size_t(CurSelectID));
    auto skin = RoleDataManager::FindRole(SkinOffers::getSkinID(offer.RewardItem));
    Stage->present(*skin);
    RoleName->text = skin->RoleName;
    skinName->text = skin->BackIcon;
    skinIcon->showGoods(offer.RewardItem);
    skinNum->text = "×" + textOf(offer.RewardItemCount);
    Turn->text = fillIn("{0} / {1}", CurSelectID + 1, LegendExchangeList.size());
    bool isEnough = true;
    for (size_t i = 0; i < materialImg.size(); i++) {
        // Tiles beyond the offer's materials are hidden: an offer with two materials leaves a
        // third tile off.
        materialImg[i]->object()->setActive(i < offer.ItemId.size());
        // The &= has no short circuit, so ask runs for each material even after one has fallen
        // short, and its tile gets filled.
        if (i < offer.ItemId.size()) isEnough &= materialImg[i]->ask(offer.ItemId[i], offer.ItemCount.at(i));
    }
    markNext(object()->below("Exchange"), isEnough);
}

void LegendExchangePanel::BtnOfChangeRole(bool left) {
    const int offers = int(LegendExchangeList.size());
    // Going left adds offers - 1 instead of taking 1 away, because % keeps the sign of a negative
    // number. With 5 offers, left from 0 gives (0 + 4) % 5 = 4, and right from 4 gives 0.
    CurSelectID = (CurSelectID + (left ? offers - 1 : 1)) % offers;
    RefreshUI();
    Stage->react("Show");
}

void LegendExchangePanel::BtnOfExchange() {
    const LegendExchange& offer = *LegendExchangeList.at(size_t(CurSelectID));
    // This test comes before the payment, so a reward that is refused costs nothing.
    if (!GoodsGrants::CanSell({{offer.RewardItem, offer.RewardItemCount, 1}})) return;
    ItemsManager::Instances()->UseItems(offer.ItemId, offer.ItemCount, Action<>(this, &LegendExchangePanel::give), {},
                                        QPayReason::购买物品, 0, 1);
}
// The callback has no arguments, so the offer is found again through CurSelectID. The last step
// redraws the materials, whose amounts have just gone down.
void LegendExchangePanel::give() {
    const LegendExchange& offer = *LegendExchangeList.at(size_t(CurSelectID));
    GoodsGrants::AddAllData(offer.RewardItem, offer.RewardItemCount);
    GoodsGrants::SetGetWindowUI(offer.RewardItem, offer.RewardItemCount, 1);
    RefreshUI();
}
