// The window of the daily lottery
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/events/prize_ring.h"
#include "game/events/rotary_lottery.h"
#include "game/items/lookups.h"
#include "game/shop_events/lottery_data.h"
#include "game/ui/audio_manager.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_info.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// What a turn has brought
class GetLotteryAward : public BasePanel<GetLotteryAward> {
public:
    static const PanelName kPanel;
    // Static, so the prize is kept outside the window and read when it is shown.
    static void OnShow(const GoodsInfo& won) { prize = won; }
    DESCRIBE(GetLotteryAward, fields(Prize, awardDescrib))

private:
    void _OnPanelShown() override;
    static Global<GoodsInfo> prize;
    Ref<Tile> Prize;
    Ref<Label> awardDescrib;
};
const PanelName GetLotteryAward::kPanel = PanelName::GetLotteryAward_Window;
Global<GoodsInfo> GetLotteryAward::prize;

void GetLotteryAward::_OnPanelShown() {
    AudioManager::Instance()->PlayButton("寻宝物品");
    Prize->showGoods(prize->Type, prize->Num);
    awardDescrib->text = fillIn("你从补给箱中获得了{0}*{1}个", Lookups::GetItmeName(prize->Type), prize->Num);
}

// Shows a ring, draws from it and lets the light run to the result. The prize is given and saved
// before the light starts; `showPrize` comes after the run, opens the award window and lays the
// next ring.
class RotaryLotteryPanel : public BasePanel<RotaryLotteryPanel> {
public:
    void BtnNormalDraw();
    void ClearRemainCD();
    void onFrame() override;
    DESCRIBE(RotaryLotteryPanel,
             fields(Ring, remainTimesTxt, cdShowTxt, startLotteryBtnMask, canPlayVideoTip, Draw, Waiting),
             calls(BtnNormalDraw, ClearRemainCD))

private:
    void _OnPanelShown() override { FillUI(); }
    void FillUI();
    void showPrize();

    Ref<PrizeRing> Ring;
    Ref<Label> remainTimesTxt, cdShowTxt;
    Ref<PriceButton> Draw;
    Ref<Group> Waiting;  // the button's
    ObjectRef startLotteryBtnMask, canPlayVideoTip;
    // Must stay the ring that is on show until its prize has been shown, since `Draw` and
    // `showPrize` both take a place in it.
    Rows<LotteryItemInfo> lotteryAward;  // round the ring
};

void RotaryLotteryPanel::FillUI() {
    lotteryAward = RotaryLottery::SelectAward();
    Ring->lay(
        mapped(lotteryAward, [](auto& prize) { return GoodsInfo(prize->itemId, prize->itemNum, prize->itemQuality); }));
    // The saved place belongs to the ring before; the light just stays in the same cell, whatever
    // prize lies there now.
    Ring->rest(RotaryLottery::lastSelectPos());
    Draw->ask(AllItems::钻石, RotaryLottery::costMoney);
}

// Asked anew each frame, so the countdown, a new day and a cleared wait show without a refresh.
// With no draws left the button is masked; during the wait it is merely grey.
void RotaryLotteryPanel::onFrame() {
    const int left = RotaryLottery::remainLotteryTimes(), wait = RotaryLottery::remainLotteryCD();
    remainTimesTxt->text = fillIn("今日还可以抽奖{0}/{1}次", left, RotaryLottery::MAX_LOTTERY_NUM);
    cdShowTxt->text = "冷却剩余: " + minutesText(wait);
    cdShowTxt->object()->setActive(left > 0);
    startLotteryBtnMask->setActive(left < 1);
    canPlayVideoTip->setActive(RotaryLottery::canClearRemainCD());
    Waiting->grey = wait > 0 ? .7f : 0;
}

void RotaryLotteryPanel::BtnNormalDraw() {
    if (Ring->isRunning()) return sayTip("正在抽取奖品，请稍后");
    if (RotaryLottery::remainLotteryCD() > 0) return sayTip("正在冷却中");
    if (RotaryLottery::remainLotteryTimes() < 1) return sayTip("今日次数不足");
    constexpr int kRounds = 2;
    constexpr float kFirst = .05f, kSlower = .008f, kArrives = .1f, kBlink = .5f;
    // The old place is read first, because `Draw` overwrites it.
    const int from = RotaryLottery::lastSelectPos(), place = RotaryLottery::Draw(lotteryAward);
    // `Draw` has given nothing, so the light doesn't start.
    if (place < 0) return;
    std::vector<PrizeRing::Step> way;
    // From cell 5 to cell 2 of 14 it is 28 + 2 - 5 = 25 moves: the loop lights 5 to 13, goes round
    // and ends at 1, and cell 2 follows as the won one. Two rounds keep the number positive even
    // from 13 to 0. The ring needs a cell for each of the `NUM_OF_AWARD` places.
    const int moves = kRounds * Ring->size() + place - from;
    for (int i = 0; i < moves; i++)
        way.push_back({.cell = (from + i) % Ring->size(), .stay = kFirst + kSlower * float(i)});
    way.push_back({.cell = place, .stay = kArrives, .isWon = true});
    // Off and on twice, half a second each; it ends lit on the prize.
    for (int cell : {-1, place, -1, place}) way.push_back({.cell = cell, .stay = kBlink});
    Ring->run(way, {this, &RotaryLotteryPanel::showPrize});
}

void RotaryLotteryPanel::ClearRemainCD() {
    if (Ring->isRunning()) return sayTip("正在抽取奖品，请稍后");
    TipsWindow::Instance()->CreatPopWindow("观看视频可清除冷却时间\n是否观看视频？",
                                           Action<>(RotaryLottery::ClearRemainCD), {});
}

// `FillUI` comes last: it replaces `lotteryAward`, and the saved place would then point at another
// prize.
void RotaryLotteryPanel::showPrize() {
    const LotteryItemInfo& prize = *lotteryAward.at(size_t(RotaryLottery::lastSelectPos()));
    UIManagerBase::Instances()->OpenPanel<GetLotteryAward>(GoodsInfo(prize.itemId, prize.itemNum, prize.itemQuality));
    FillUI();
}
