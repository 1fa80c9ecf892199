/*
 * Fills one shop entry: each `show()` ends in the last form, which sets picture, name and price,
 * while `limit()` chooses between the price button and the sign that it was bought.
 */
#include "game/shop_events/good_ui.h"

#include "engine/base/text.h"
#include "game/core/goods_kinds.h"
#include "game/items/lookups.h"
#include "game/shop_events/shop_data.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(GoodUI, fields(Face, goodName, canBuyNum, goodPrice, HaveBuyGood))

// In the shop a fragment is called by its hero. The guild's has the full names.
static std::string nameOnShelf(int goods) {
    // "英雄碎片：承钧" becomes "承钧"; a name without that beginning stays whole.
    return kindOf(goods) == GoodsKind::GiftBox ? "礼包" : replace(Lookups::GetItmeName(goods), "英雄碎片：", "");
}

void GoodUI::show(const ShopData& offer) { show(offer, offer.Price); }
void GoodUI::show(const ShopData& offer, int price) {
    show({offer.GoodsID, offer.Num, 0}, offer.currency(), price, offer.Price);
    // Must follow the call above, which has just written the full name into the same label.
    goodName->text = nameOnShelf(offer.GoodsID);
}
void GoodUI::show(GoodsInfo goods, GoodsId currency, int price, int before) {
    Face->showGoods(goods.Type, goods.Num);
    goodName->text = Lookups::GetItmeName(goods.Type);
    goodPrice->ask(currency, price, before);
}

void GoodUI::limit(const std::string& text, bool isSoldOut) {
    canBuyNum->text = text;
    // An empty text hides the label as well.
    canBuyNum->object()->setActive(!text.empty());
    goodPrice->object()->setActive(!isSoldOut);
    HaveBuyGood->setActive(isSoldOut);
}
