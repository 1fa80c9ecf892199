// Socks full of wishes, in the festival's window
#include "engine/base/text.h"
#include "game/events/new_year_wish.h"
#include "game/flow/goods_grants.h"
#include "game/flow/lookups.h"
#include "game/items/items_manager.h"
#include "game/ui/live_page.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

// Lists the gifts with their prices in socks, shows the socks owned and lets the player wish or
// exchange. The rules about time and payment are in NewYearWishManager, and refresh reads the
// state anew.
class NewYearWish : public LivePage {
public:
    void BtnOfWish();
    void BtnOfExchange(int i);
    DESCRIBE(NewYearWish, fields(Gifts, awardId, awardNum, consumeNum, totalCoins, remainTtimeText, wishButtonMask),
             calls(BtnOfWish, BtnOfExchange))

private:
    void refresh() override;

    std::vector<ObjectRef> Gifts;
    // Three lists in the order of Gifts. Each needs an entry for each gift, as at() throws past
    // the end.
    std::vector<int> awardId, awardNum, consumeNum;  // what comes for how many socks
    Ref<Label> totalCoins, remainTtimeText;
    ObjectRef wishButtonMask;  // over the button until the next wish
};

void NewYearWish::refresh() {
    for (size_t i = 0; i < Gifts.size(); i++) {
        Gifts[i]->below<Tile>()->showGoods(awardId.at(i), awardNum.at(i));
        Gifts[i]->below("GiftName")->get<Label>()->text = Lookups::GetItmeName(awardId.at(i));
        Gifts[i]->below<PriceButton>()->ask(AllItems::圣诞袜, consumeNum.at(i));
    }
    totalCoins->text = "x" + textOf(ItemsManager::Instances()->GetItems(AllItems::圣诞袜));
    const TimeSpan since = NewYearWishManager::sinceWish();
    const bool canWish = NewYearWishManager::CanShowRedpoint();
    wishButtonMask->setActive(!canWish);
    // Subtracting from 4:59:59 needs no borrowing: 1:20:30 after a wish it shows 3:39:29, and in
    // the last second 0:0:0. The hours don't fall below 0, as a wish is possible from five hours
    // on.
    if (!canWish)
        remainTtimeText->text =
            fillIn("下次许愿倒计时{0}:{1}:{2}", 4 - since.hours(), 59 - since.minutes(), 59 - since.seconds());
}

void NewYearWish::BtnOfWish() {
    if (NewYearWishManager::wish()) GoodsGrants::SetGetWindowUI(AllItems::圣诞袜, 1, 1);
    else sayTip("活动已结束");
    refresh();
}

void NewYearWish::BtnOfExchange(int i) {
    const int goods = awardId.at(size_t(i)), count = awardNum.at(size_t(i));
    // A refused exchange returns here, without a refresh or a window.
    if (!NewYearWishManager::exchange(goods, count, consumeNum.at(size_t(i))))
        return sayTip("圣诞袜的数量不足，快去许愿吧!");
    GoodsGrants::SetGetWindowUI(goods, count, 1);
    refresh();
}
