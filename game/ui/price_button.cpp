#include "game/ui/price_button.h"

#include "game/core/time_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(PriceButton, fields(Goods, Price, Before, TimeLeft, Offer))

void PriceButton::ask(GoodsId goods, int newPrice, int before) {
    ask(Lookups::GetSprite(int(goods)), newPrice, [goods] { return ItemsManager::Instances()->GetItems(goods); });
    Before->text = withCommas(before);
    Before->object()->setActive(before > price);
}
void PriceButton::ask(Sprite picture, int newPrice, std::function<int()> counting) {
    held = std::move(counting);
    price = newPrice;
    Goods->sprite = picture;
    Price->text = withCommas(price);
    onFrame();
}

void PriceButton::until(DateTime offerEnds) {
    end = offerEnds;
    onFrame();
}

void PriceButton::onFrame() {
    static constexpr Colour kEnough{1, 1, 1, 1}, kTooLittle{1, .62f, .54f, 1};
    if (held) Price->colour = held() < price ? kTooLittle : kEnough;
    int left = end ? int((*end - TimeDataManager::NowTime()).totalSeconds()) : 0;
    Offer->setActive(left > 0);
    if (left > 0) TimeLeft->text = TextFormatUtil::SetTimeText(left);
}
