// The wishing wheel in the festival's window
#include "engine/base/text.h"
#include "game/events/daily_wish.h"
#include "game/events/prize_wheel.h"
#include "game/events/wheel_draw.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/lottery_data.h"
#include "game/ui/live_page.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

// Shows the wheel that DailyWish stores and plays the draw. Questions to the player are answered
// later, so both answers, BuySuccess and ResetRewards, check the day again before they take
// diamonds.
class FestivalActivity_DailyWish : public LivePage {
public:
    void onEnabled() override {
        LivePage::onEnabled();
        Wheel->rest(-1);
    }
    void OnBuyClicked();
    void OnResetRewards();
    DESCRIBE(FestivalActivity_DailyWish, fields(Wheel, drawPrice, PrizesLeft, Free, Best),
             calls(OnBuyClicked, OnResetRewards))

private:
    void refresh() override;
    void showPrice();
    bool hasChanged();  // since the player was asked: a day has begun, or the festival is over
    void BuySuccess();
    void ResetRewards();

    Ref<PrizeWheel> Wheel;
    Ref<Label> drawPrice, PrizesLeft;
    ObjectRef Free;
    std::vector<Ref<Tile>> Best;  // the rarest ones, which are the first two places' of the table
};

// More than a question: ReadData stores a new wheel when the day has changed. A second call then
// finds the same day and returns false, so whoever gets true must redraw at once.
bool FestivalActivity_DailyWish::hasChanged() {
    if (!DailyWish::isOn()) {
        sayTip("活动已结束");
        return true;
    }
    const DailyWish::Day day = DailyWish::ReadData();
    if (day == DailyWish::Day::Same) return false;
    sayTip(day == DailyWish::Day::First ? "已初始化奖励！\n赠送您一次免费抽奖！"
                                        : "已重置奖励！\n赠送您一次免费抽奖！");
    return true;
}

void FestivalActivity_DailyWish::refresh() {
    if (Wheel->isTurning()) return;
    // isOn is asked first, or the tip that the festival is over would come with each refresh. The
    // result can be ignored, as the wheel is read just below.
    if (DailyWish::isOn()) hasChanged();
    const WishWheel now = DailyWish::wheel();
    Wheel->lay(prizesOf(now.rewardsID, now.isGetRewards));
    showPrice();
    for (int id : now.rewardsID) {
        const PrizeWheelData& row = *wheelRow(id);
        // Places count from 1, tiles from 0. With two tiles, places 1 and 2 go to Best[0] and
        // Best[1], and a row of place 3 is passed over.
        if (row.Place <= int(Best.size())) Best[row.Place - 1]->showGoods(row.Item, row.Num);
    }
    PrizesLeft->text = fillIn("还有 {0} 份", std::ranges::count(now.isGetRewards, 0));
}

void FestivalActivity_DailyWish::showPrice() {
    const bool isFree = DailyWish::wheel().isFirstDraw;
    drawPrice->text = textOf(isFree ? 0 : DailyWish::kTurn) + "购买奖券";
    Free->setActive(isFree);
}

void FestivalActivity_DailyWish::OnBuyClicked() {
    // With a new day the player sees the new wheel first and has to press again. While the wheel
    // turns, refresh returns at once and does no harm.
    if (Wheel->isTurning() || hasChanged()) return refresh();
    const WishWheel now = DailyWish::wheel();
    askToTurn(now.isAllGet(), now.isFirstDraw ? 0 : DailyWish::kTurn, {this, &FestivalActivity_DailyWish::BuySuccess},
              {this, &FestivalActivity_DailyWish::OnResetRewards});
}

void FestivalActivity_DailyWish::BuySuccess() {
    if (Wheel->isTurning() || hasChanged()) return refresh();
    const int slot = DailyWish::draw(Action<>(tellTooPoor));
    if (slot < 0) return;
    // The draw is saved by now, so this shows the price of the next turn. The prizes wait for the
    // callback.
    showPrice();
    // The record can be read again here because a draw changes the flags, not the order of the
    // prizes, so slot still fits.
    const Shared<PrizeWheelData> prize = wheelRow(DailyWish::wheel().rewardsID[slot]);
    Wheel->turn(slot, 5, Action<>(this, [this, prize] {
                    refresh();
                    GoodsGrants::SetGetWindowUI(prize->Item, prize->Num, 1);
                }));
}

void FestivalActivity_DailyWish::OnResetRewards() {
    if (Wheel->isTurning()) return;
    askToRefill(DailyWish::wheel().isAllGet(), DailyWish::kRefill, {this, &FestivalActivity_DailyWish::ResetRewards});
}
void FestivalActivity_DailyWish::ResetRewards() {
    // If a new day has begun, hasChanged has just filled the wheel for nothing, and no refill is
    // charged. The refresh is needed either way.
    if (!hasChanged()) DailyWish::refill(Action<>(tellTooPoor));
    refresh();
}
