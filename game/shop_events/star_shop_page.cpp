// The star shop's tab in the shop
#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/flow/goods_givers.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/shop_data.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/star_shop.h"
#include "game/ui/live_page.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

// Hands places, not offers, from method to method: draw, OnClickItem and Exchange each look theirs
// up in StarShop::goods() again. That works as long as the list keeps its order between drawing a
// cell and confirming the question.
class DrawShopPanel : public LivePage {
public:
    DESCRIBE(DrawShopPanel, fields(Goods, source))

private:
    void refresh() override;
    void draw(int place, ObjectRef cell);
    void OnClickItem(int place);
    void Exchange(int place);
    void tellPoor() { sayTip("星穹之源数量不足！"); }

    Ref<RecyclingList> Goods;
    Ref<Label> source;
};

static bool isInStarShop(GoodsId goods) {
    const auto offers = StarShop::goods();
    // Looks on after a sold-out offer, since another place may have the same goods.
    for (size_t i = 0; i < offers.size(); i++)
        if (StarShop::goodsOf(*offers[i]).Type == goods && !StarShop::isSoldOut(int(i))) return true;
    return false;
}
static const GoodsGiver starShop(GiverTurn::StarShop,
                                 {.page = tabOf<WShopManager>(WShopManager::StarShop), .gives = isInStarShop});

void DrawShopPanel::refresh() {
    source->text = fillIn("【我的星穹之源：{0}】", withCommas(ItemsManager::Instances()->GetItems(AllItems::星穹之源)));
    const int count = int(StarShop::goods().size());
    // The rows are set up anew, with draw to fill them, when their number differs; otherwise those
    // that are there are refreshed.
    if (Goods->rows() != count) Goods->setRows(count, {this, &DrawShopPanel::draw});
    else Goods->refresh();
}

void DrawShopPanel::draw(int place, ObjectRef cell) {
    const Shared<DrawShop> offer = StarShop::goods().at(size_t(place));
    const GoodsInfo goods = StarShop::goodsOf(*offer);
    const bool isSoldOut = StarShop::isSoldOut(place);
    cell->below("Face")->get<Tile>()->showGoods(goods.Type, goods.Num);
    cell->below("itemName")->get<Label>()->text = Lookups::GetItmeName(goods.Type);
    // Written for unlimited offers too: a cell is used again for other places and would keep the
    // text of the last one. The same goes for both setActive calls below.
    cell->below("limit")->get<Label>()->text = offer->Limit ? fillIn("限兑{0}次", offer->Limit) : "";
    ObjectRef asked = cell->below("Asked");
    asked->get<PriceButton>()->ask(AllItems::星穹之源, offer->Price);
    asked->below("Price")->get<Label>()->text = fillIn("{0}兑换", offer->Price);
    asked->setActive(!isSoldOut);
    cell->below("SoldOut")->setActive(isSoldOut);
    // Bound at each drawing, so that a cell used again answers for the place it shows now.
    cell->get<Button>()->click.only(this, [this, place] { OnClickItem(place); });
}

void DrawShopPanel::OnClickItem(int place) {
    // Spares the player the question if nothing is left. StarShop::Exchange tests it again once he
    // has agreed.
    if (StarShop::isSoldOut(place)) return sayTip("兑换次数不足！");
    TipsWindow::Instance()->CreatPopWindow(
        fillIn("是否使用<color=#00B2FF>{0}</color>点星穹之源兑换？", StarShop::goods().at(size_t(place))->Price),
        Action<>(this, [this, place] { Exchange(place); }), {});
}
void DrawShopPanel::Exchange(int place) {
    // On false nothing was exchanged, so there is nothing to show. tellPoor is for a lack of
    // star-source; a sold-out place returns without calling it.
    if (!StarShop::Exchange(place, {this, &DrawShopPanel::tellPoor})) return;
    const GoodsInfo goods = StarShop::goodsOf(*StarShop::goods().at(size_t(place)));
    // The goods were given inside StarShop::Exchange; this shows them.
    GoodsGrants::SetGetWindowUI(goods.Type, goods.Num, 1);
    // The balance has dropped and the place may have reached its limit, so header and cells are
    // read again.
    refresh();
}
