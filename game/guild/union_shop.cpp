/*
 * Runs the guild's shop: a window with two tabs, and the shelves that sell the goods and the gift.
 * On opening, the window asks for the guild's record, turns its discount into the price factor
 * UnionGoods::GoodDiscount and has the live pages redrawn. The shelves keep no goods of their own:
 * they read them from UnionGoods at each redraw and again at each press.
 */
#include "game/guild/union_shop.h"

#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/guild/rank_rows.h"
#include "game/guild/union_goods.h"
#include "game/guild/union_manager.h"
#include "game/items/gift_data.h"
#include "game/shop_events/buy_windows.h"
#include "game/shop_events/good_ui.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(UnionShopWindow, fields(toggles, DiscountGift, ContributionRank, Nobody, Buyers, cutDownTime),
              calls(ChangeToggle))
DESCRIBE_TYPE(UnionShelves,
              fields(LitmitGoodList, discountMark, sellOutGo, discountTxt, giftLimit, purchaseGo, Contents),
              calls(BtnOfClickBuyGod, BtnOfPurchaseGift))

// ---- The window ----------------------------------------------------------------------------------------------------

void UnionShopWindow::_OnPanelShown() {
    ChangeToggle(Gift);
    UnionManager::GetUnion(UnionManager::MyUnionID(), {this, &UnionShopWindow::ShowUnionInfo});
}
void UnionShopWindow::onFrame() { cutDownTime->text = TimeDataManager::CountDownOfDay(); }

void UnionShopWindow::ShowUnionInfo(const UnionJsonSingle& reply) {
    if (!reply.isFine()) return;
    // The service sends the percent off, the shop works with the share that is paid: 20 becomes
    // 0.8, and 0 becomes 1, which hides the discount mark. After a failed reply the former factor
    // stays.
    UnionGoods::GoodDiscount = float(100 - reply.info.discount) / 100;
    LivePage::refreshAll();
}

void UnionShopWindow::ChangeToggle(int tab) {
    toggles.at(size_t(tab))->set(true);
    DiscountGift->setActive(tab == Gift);
    ContributionRank->setActive(tab == Rank);
    if (tab == Rank) UnionManager::GetUnion(UnionManager::MyUnionID(), {this, &UnionShopWindow::showRankInfo});
}

void UnionShopWindow::showRankInfo(const UnionJsonSingle& reply) {
    constexpr size_t kListed = 10;
    if (!reply.isFine()) return;
    buyers = reply.info.Discountinfo;
    // Equal counts keep the order in which they were sent: 5, 7, 5 becomes 7 and then both fives
    // as they came. The cut to ten must follow the sorting, or a top buyer could be lost.
    std::ranges::stable_sort(buyers, std::greater(), &DiscountInfo::times);
    if (buyers.size() > kListed) buyers.resize(kListed);
    Nobody->setActive(buyers.empty());
    Buyers->setRows(int(buyers.size()), {this, &UnionShopWindow::fillRank});
}
void UnionShopWindow::fillRank(int place, ObjectRef row) {
    const DiscountInfo& buyer = buyers.at(size_t(place));
    showRank(row, place, buyer.name, textOf(buyer.times));
}

// ---- The goods -----------------------------------------------------------------------------------------------------

void UnionShelves::refresh() {
    const float discount = UnionGoods::GoodDiscount;
    const auto goods = UnionGoods::GetDailyGoodsData();
    for (size_t i = 0; i < LitmitGoodList.size(); i++) {
        auto cell = LitmitGoodList[i];
        cell->object()->setActive(i < goods.size());
        if (i >= goods.size()) continue;
        const GroupShop& row = goods[i];
        cell->show({row.itemid, row.number, 0}, row.cost_type == 1 ? AllItems::钻石 : AllItems::金币,
                   PurchaseConfirmManager::discounted(row.cost, discount), row.cost);
        // Shows what is left of the allowance in the table, such as 2/5; the second argument turns
        // true once nothing is left.
        cell->limit(fillIn("{0}/{1}", row.limit, UnionGoods::FindShopItemByID(row.id)->limit), row.limit < 1);
    }
    discountMark->setActive(discount < 1);
    discountTxt->text = fillIn("公会价 {0}%", PurchaseConfirmManager::discounted(100, discount));
    ShowGiftUI();
}

void UnionShelves::ShowGiftUI() {
    const GroupShop gift = UnionGoods::giftShop();
    Tile::showRow(Contents, UnionGoods::contentsOf(gift));
    giftLimit->text = textOf(gift.limit);
    purchaseGo->ask(AllItems::钻石, gift.cost);
    purchaseGo->object()->setActive(gift.limit > 0);
    sellOutGo->setActive(gift.limit < 1);
}

void UnionShelves::BtnOfClickBuyGod(int index) {
    const auto goods = UnionGoods::GetDailyGoodsData();
    // The index is the cell's place in refresh, so both must see the goods in the same order. The
    // row is copied into shared ownership because goods ends with this call, while the window
    // still needs it.
    const Shared row{GroupShop(goods.at(size_t(index)))};
    if (UnionGoods::MaxBuyNum(*row)) return sayTip("超过限购次数");
    PurchaseConfirmManager::Discount = *UnionGoods::GoodDiscount;
    UIManagerBase::Instances()->OpenPanel<PurchaseConfirmManager>(nullptr, row);
}

void UnionShelves::BtnOfPurchaseGift() {
    const GroupShop gift = UnionGoods::giftShop();
    if (UnionGoods::MaxBuyNum(gift)) return sayTip("超过限购次数");
    if (UnionGoods::isBuyingGift()) return sayTip("礼包正在路上，请稍等");
    // Nothing is bought until he agrees. BuyGift takes no argument, so the copy of the gift used
    // here serves only for the checks and the price in the question.
    TipsWindow::Instance()->CreatPopWindow(fillIn("是否花费{0}钻石购买礼包？", gift.cost),
                                           Action<>([] { UnionGoods::BuyGift(); }), {});
}
