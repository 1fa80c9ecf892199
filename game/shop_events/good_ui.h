#pragma once
// One of a shop's goods: what it is, how many are left, and the button with its price. The element `Offered` has all of
// it:
//     <Offered name="Good0" click="ClickBuyGod(0)"/>     Good0->show(row), Good0->limit("每日限购2次", false);
#include "engine/screen/widget.h"
#include "game/core/goods_ids.h"
#include "game/ui/goods_info.h"

class PriceButton;
class Tile;
struct ShopData;

class GoodUI : public Component {
public:
    void show(const ShopData& offer);
    void show(const ShopData& offer, int price);  // another one than the table's
    void show(GoodsInfo goods, GoodsId currency, int price, int before);
    void limit(const std::string& text, bool isSoldOut);
    DESCRIBED

private:
    Ref<Tile> Face;
    Ref<Label> goodName, canBuyNum;
    Ref<PriceButton> goodPrice;
    ObjectRef HaveBuyGood;
};
