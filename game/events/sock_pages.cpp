/*
 * Shows the wish button with its countdown and the gifts that socks buy. The rules are in
 * `SockWishes`; a page picks its own through the virtual `wishes()`, so the buttons here serve
 * both kinds of page. Each successful press shows what came and refreshes the page.
 */
#include "game/events/sock_pages.h"

#include "engine/base/text.h"
#include "game/core/time_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(SockPage,
              fields(Gifts, awardId, awardNum, consumeNum, totalCoins, wishButton, wishButtonMask, remainTtimeText,
                     exchangeTip, Ready),
              calls(BtnOfWish, BtnOfExchange))
DESCRIBE_TYPE(ChristmasActivity)

void SockPage::refresh() {
    // Gift i takes entry i of three lists, so each list must be at least as long as `Gifts`; `at`
    // throws otherwise.
    for (size_t i = 0; i < Gifts.size(); i++) {
        Gifts[i]->below<Tile>()->showGoods(awardId.at(i), awardNum.at(i));
        Gifts[i]->below("GiftName")->get<Label>()->text = Lookups::GetItmeName(awardId.at(i));
        Gifts[i]->below<PriceButton>()->ask(AllItems::圣诞袜, consumeNum.at(i));
    }
    totalCoins->text = "x" + textOf(ItemsManager::Instances()->GetItems(AllItems::圣诞袜));
    wishButtonMask->setActive(!wishes().isDue());
    Ready->setActive(wishes().isDue());
    const int left = wishes().secondsLeft();
    // Once a wish is due the seconds may be negative, so the text is left alone. 14709 seconds
    // give 4:5:9, without leading zeros.
    if (!wishes().isDue())
        remainTtimeText->text = fillIn("下次许愿倒计时{0}:{1}:{2}", left / 3600, left / 60 % 60, left % 60);
}

void SockPage::BtnOfWish() {
    // `wish` also refuses when none is due, but then the mask lies over the button.
    if (!wishes().wish()) return sayTip("活动已结束");
    GoodsGrants::SetGetWindowUI(AllItems::圣诞袜, 1, 1);
    refresh();
    reportButton("许愿按钮");
}

void SockPage::BtnOfExchange(int i) {
    const int goods = awardId.at(size_t(i)), count = awardNum.at(size_t(i));
    if (!SockWishes::exchange(goods, count, consumeNum.at(size_t(i)))) return sayTip("圣诞袜的数量不足，快去许愿吧!");
    GoodsGrants::SetGetWindowUI(goods, count, 1);
    refresh();
    reportButton("领取许愿奖励按钮" + textOf(i + 1));
}

// ---- An older Christmas -------------------------------------------------------------------------------------------

Global<DateTime> ChristmasActivity::endTime, ChristmasActivity::closeTime;
static bool areWishesOpen() { return TimeDataManager::NowTime() < *ChristmasActivity::endTime; }

// Made at the first call and shared by all pages of this class. Its own flag keeps its pause apart
// from the festival's.
const SockWishes& ChristmasActivity::wishes() const {
    static const SockWishes all("jdkand53hbaf9a0jkfjahdjhj", areWishesOpen);
    return all;
}

void ChristmasActivity::refresh() {
    SockPage::refresh();
    wishButton->setActive(areWishesOpen());
    exchangeTip->setActive(!areWishesOpen());
    // The tip is hidden while wishes are open, so its label is looked for among hidden objects
    // too.
    exchangeTip->below<Label>(Hidden::With)->text =
        fillIn("兑换日期截止到{0}月{1}日，请及时兑换奖励", closeTime->month(), closeTime->day());
}
