// The wishing wheel in the festival's window
#include "engine/base/text.h"
#include "game/events/daily_wish.h"
#include "game/events/prize_wheel.h"
#include "game/events/wheel_draw.h"
#include "game/flow/goods_grants.h"
#include "game/shop_events/lottery_data.h"
#include "game/ui/live_page.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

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
    bool hasChanged();  // since the player was asked: a day has begun, or the festival is over
    void BuySuccess();
    void ResetRewards();
    void tellPoor() { sayTip("钻石不足！"); }

    Ref<PrizeWheel> Wheel;
    Ref<Label> drawPrice, PrizesLeft;
    ObjectRef Free;
    std::vector<Ref<Tile>> Best;  // the rarest ones, which are the first two places' of the table
};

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
    if (DailyWish::isOn()) hasChanged();
    const WishWheel now = DailyWish::wheel();
    Wheel->lay(prizesOf(now.rewardsID, now.isGetRewards));
    drawPrice->text = now.isFirstDraw ? "0购买奖券" : "300购买奖券";
    Free->setActive(now.isFirstDraw);
    for (int id : now.rewardsID) {
        const PrizeWheelData& row = *wheelRow(id);
        if (row.Place <= int(Best.size())) Best[row.Place - 1]->showGoods(row.Item, row.Num);
    }
    PrizesLeft->text = fillIn("还有 {0} 份", std::ranges::count(now.isGetRewards, 0));
}

void FestivalActivity_DailyWish::OnBuyClicked() {
    if (Wheel->isTurning() || hasChanged()) return refresh();
    const WishWheel now = DailyWish::wheel();
    auto ask = [this](const char* question, const char* yes, auto operation) {
        TipsWindow::Instance()->CreatPopWindow(question, yes, "取消", Action<>(this, operation), {});
    };
    if (now.isAllGet())
        return ask("已经获得本次全部奖励，是否重置奖池继续抽取奖励？", "确定",
                   &FestivalActivity_DailyWish::OnResetRewards);
    ask(now.isFirstDraw ? "是否使用今天的免费抽奖机会？" : "是否花费300钻石购买一张奖券？", "确定并抽奖",
        &FestivalActivity_DailyWish::BuySuccess);
}

void FestivalActivity_DailyWish::BuySuccess() {
    if (Wheel->isTurning() || hasChanged()) return refresh();
    const int slot = DailyWish::draw({this, &FestivalActivity_DailyWish::tellPoor});
    if (slot < 0) return;
    const Shared<PrizeWheelData> prize = wheelRow(DailyWish::wheel().rewardsID[slot]);
    Wheel->turn(slot, 5, Action<>(this, [this, prize] {
                    refresh();
                    GoodsGrants::SetGetWindowUI(prize->Item, prize->Num, 1);
                }));
}

void FestivalActivity_DailyWish::OnResetRewards() {
    if (Wheel->isTurning()) return;
    const bool isEmpty = DailyWish::wheel().isAllGet();
    TipsWindow::Instance()->CreatPopWindow(fillIn("是否花费200钻石重置？{0}", isEmpty ? "" : "\n您还有未获取的物品!"),
                                           "重置", "取消", Action<>(this, &FestivalActivity_DailyWish::ResetRewards),
                                           {});
}
void FestivalActivity_DailyWish::ResetRewards() {
    if (!hasChanged()) DailyWish::refill({this, &FestivalActivity_DailyWish::tellPoor});
    refresh();
}
