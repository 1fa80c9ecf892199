#include "game/shop_events/value_packs_page.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "engine/screen/scroll.h"
#include "game/core/data_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/panel_name.h"
#include "game/flow/goods_givers.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/hero_packs.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/shop_data.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/value_packs.h"
#include "game/ui/m_button.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(ItemAllValue, fields(Title, num, describ, Contents, price, Free, SoldOut))
DESCRIBE_TYPE(AllValuePromotionUI, fields(ShopListUI, Brothers, Member, LastForm), calls(OpenOffer))

static bool isInPacks(GoodsId goods) {
    const GoodsKind kind = kindOf(goods);
    if (kind == GoodsKind::Equipment || kind == GoodsKind::Device) return true;  // boxes of it
    auto shop = AllValuePromotionManager::Instance();
    return std::ranges::any_of(shop->offered(), [&](int pack) {
        return !shop->isSoldOutToday(pack) && contains(DataManager::Instance()->giftBoxData->at(pack)->Good, goods);
    });
}
static std::string untilPackOpens(GoodsId goods) {
    return isInPacks(goods) ? "" : PackTurns::after(AllValuePromotionManager::missing(goods), "商店里就会有");
}
static bool isEverInPacks(GoodsId goods) { return isInPacks(goods) || !untilPackOpens(goods).empty(); }
static const GoodsGiver valuePacks(GiverTurn::ValuePacks, {.page = tabOf<WShopManager>(WShopManager::Packs),
                                                           .gives = isEverInPacks,
                                                           .later = untilPackOpens});

void ItemAllValue::show(int pack, Action<> buy) {
    using Packs = AllValuePromotionManager;
    auto& box = *DataManager::Instance()->giftBoxData->at(pack);
    const int most = limitsOf(pack).BuyMax;
    Title->text = box.Name;
    describ->text = box.Info;
    num->text = most == -1 ? "" : fillIn("({0}/{1})", Packs::Instance()->buyTotalNum.at(pack), most);
    Tile::showRow(Contents, Packs::GetGiftGoods(pack));
    const bool isSoldOut = Packs::Instance()->isSoldOutToday(pack), isFree = Packs::isFree(box);
    SoldOut->setActive(isSoldOut);
    showButton(Free, isFree && !isSoldOut, buy);
    showButton(price->object(), !isFree && !isSoldOut, buy);
    price->ask(AllItems::钻石, int(box.Price));
}

void AllValuePromotionUI::refresh() {
    Brothers->setActive(JingHuanGiftDataManager::isAnyOpen());
    Member->setActive(IOSLegendMemberGift::isOffered());
    LastForm->setActive(YingcheFinalGiftPanel::isWanted());
    auto there = AllValuePromotionManager::Instance()->offered();
    if (there == std::exchange(packs, there)) return ShopListUI->refresh();
    ShopListUI->setRows(int(packs.size()), {this, [this](int index, ObjectRef row) {
                                                const int pack = packs.at(size_t(index));
                                                row->get<ItemAllValue>()->show(
                                                    pack, Action<>(this, [this, pack] { BtnOfBuyGift(pack); }));
                                            }});
}

void AllValuePromotionUI::BtnOfBuyGift(int pack) {
    auto shop = AllValuePromotionManager::Instance();
    if (shop->isSoldOutToday(pack)) return sayTip("每日仅限购买一次！");
    const auto given = shop->Buy(pack);
    if (given.empty()) return;
    refreshAll();
    GoodsGrants::SetGetWindowUI(given);
}

void AllValuePromotionUI::OpenOffer(PanelName window) { UIManagerBase::Instances()->OpenPanel(window); }
