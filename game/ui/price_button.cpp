#include "game/ui/price_button.h"

#include "engine/base/text.h"
#include "game/core/time_data_manager.h"
#include "game/flow/lookups.h"
#include "game/items/items_manager.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(PriceButton, fields(Goods, Price, Before, TimeLeft, Offer))

void PriceButton::ask(GoodsId asked, int newPrice, int before) {
    goods = asked;
    price = newPrice;
    Goods->sprite = Lookups::GetSprite(int(asked));
    Price->text = withCommas(price);
    Before->text = withCommas(before);
    Before->object()->setActive(before > price);
    onFrame();
}

void PriceButton::until(DateTime offerEnds) {
    end = offerEnds;
    onFrame();
}

void PriceButton::onFrame() {
    static constexpr Colour kEnough{1, 1, 1, 1}, kTooLittle{1, .62f, .54f, 1};
    if (goods) Price->colour = ItemsManager::Instances()->GetItems(*goods) < price ? kTooLittle : kEnough;
    int left = end ? int((*end - TimeDataManager::NowTime()).totalSeconds()) : 0;
    Offer->setActive(left > 0);
    if (left > 0) TimeLeft->text = TextFormatUtil::SetTimeText(left);
}
