/*
 * Drives the shop window and its tabs. The wanted tab is kept in GetInShopIndex, which can be set
 * before there is a window, and is read when the window is shown. ChoiceShop hands it to the
 * TabPages, whose chosen event comes back to showHeader for the parts above the shelves. onFrame
 * then keeps countdown, honour and dots up to date.
 */
#include "game/shop_events/shop_hub.h"

#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/items/items_manager.h"
#include "game/shop_events/shop_data_manager.h"
#include "game/shop_events/summons.h"
#include "game/shop_events/value_packs.h"
#include "game/ui/tab_pages.h"
#include "game/ui/text_format.h"

Global<int> WShopManager::GetInShopIndex;
const PanelName WShopManager::kPanel = PanelName::WShopPanel;
DESCRIBE_TYPE(WShopManager, fields(Shelves, CountDownTime, Honour, GloryMoneyBg), calls(ChoiceShop, BtnRecharge))

static bool isOnAnyShelf(GoodsId goods) { return bool(ShopDataManager::getShopData(goods)); }
// isOnAnyShelf asks the whole shop table, not what is out today, which is why the answer sends the
// player to tomorrow.
static const GoodsGiver shelvesOfOtherDays(GiverTurn::ShelvesOfOtherDays,
                                           {.gives = isOnAnyShelf,
                                            .later = always("今天的货架上没有了，明天换了货再来看看")});

void WShopManager::BtnRecharge() { ShowPanel(PanelName::ChargePanel_Window); }
void WShopManager::OnShow(int shopIndex) {
    GetInShopIndex = shopIndex;
    // A window that is open already is switched at once; otherwise _OnPanelShown picks up the
    // index.
    if (auto shop = Instance(); shop && shop->object()->active()) shop->ChoiceShop(shopIndex);
}

void WShopManager::_OnPanelCreated() { Shelves->chosen.add(this, &WShopManager::showHeader); }
void WShopManager::_OnPanelShown() { ChoiceShop(GetInShopIndex); }

void WShopManager::ChoiceShop(int shopIndex) {
    // An index outside the tabs, such as -1 or 5, is ignored and the present tab stays.
    if (shopIndex >= Summons && shopIndex <= StarShop) Shelves->choose(shopIndex);
}
int WShopManager::CurShopIndex() const { return Shelves->current(); }

void WShopManager::showHeader(int tab) {
    // The label's parent is switched, so that what surrounds the time goes with it.
    CountDownTime->object()->parent()->setActive(tab == LimitedGoods);
    GloryMoneyBg->setActive(tab == GloryMall);
    onFrame();
}

void WShopManager::ShowHorCountUI() {
    Honour->text = withCommas(ItemsManager::Instances()->GetItems(AllItems::荣誉币));
}

void WShopManager::onFrame() {
    CountDownTime->text = "限购时间剩余:" + TimeDataManager::CountDownOfDay();
    ShowHorCountUI();
    Shelves->markDot(Summons, AllChectManager::CanShowRedpoint());
    Shelves->markDot(Packs, AllValuePromotionManager::HaveFreePack());
}
