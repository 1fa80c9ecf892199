#pragma once
// A button that says what it costs: the price is red while the player has too little. It can show an older, higher
// price, and how long the offer lasts.
//     <PriceButton name="Buy" text="购买" click="BtnOfBuy"/>     Buy->ask(AllItems::钻石, 60, 120), Buy->until(end);
#include <functional>

#include "engine/base/dates.h"
#include "engine/screen/widget.h"
#include "game/core/goods_ids.h"

class PriceButton : public Component {
public:
    void ask(GoodsId goods, int price, int before = 0);
    void ask(Sprite picture, int price, std::function<int()> held);  // of something that isn't goods
    void until(DateTime end);
    void onFrame() override;
    DESCRIBED

private:
    Ref<Image> Goods;
    Ref<Label> Price, Before, TimeLeft;
    ObjectRef Offer;  // the pill that holds the time left
    std::function<int()> held;
    int price = 0;
    std::optional<DateTime> end;
};
