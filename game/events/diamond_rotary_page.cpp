// The diamond wheel in the festival's window
#include "engine/base/text.h"
#include "game/events/diamond_rotary.h"
#include "game/events/festival_center.h"
#include "game/events/prize_wheel.h"
#include "game/items/gift_odds.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/rate_show_window.h"
#include "game/ui/live_page.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// A spin passes from the button through a confirming pop-up to rotate(), which gets the result
// from DiamondRotary before the wheel moves. The animation therefore decides nothing; it ends on a
// sector that is already fixed.
class FestivalActivity_DiamondRotary : public LivePage {
public:
    void BtnOfRotateRotary();
    void ClickRateBtn();
    DESCRIBE(FestivalActivity_DiamondRotary, fields(Wheel, consumeText, getText, times, rotateButtonMask),
             calls(BtnOfRotateRotary, ClickRateBtn))

private:
    void refresh() override;
    void rotate();

    Ref<PrizeWheel> Wheel;
    Ref<Label> consumeText, getText, times;
    ObjectRef rotateButtonMask;
};

void FestivalActivity_DiamondRotary::refresh() {
    // Laying new sectors would change the wheel under the player's eyes, so a refresh during a
    // spin is dropped. The callback in rotate() refreshes afterwards.
    if (Wheel->isTurning()) return;
    const int used = DiamondRotary::used();
    // `used` is also the index of the next spin, valid from 0 to kTurns - 1. Once it reaches
    // kTurns there is no next stake, so isOver has to be tested before the lookups; the page then
    // shows zeros and the mask.
    const bool isOver = used >= DiamondRotary::kTurns;
    const int stake = isOver ? 0 : DiamondRotary::consumeDiamondArray[used];
    consumeText->text = textOf(stake);
    getText->text = textOf(isOver ? 0 : DiamondRotary::oddsOf(used).chances.front().count);
    times->text = textOf(std::max(0, DiamondRotary::kTurns - used));
    rotateButtonMask->setActive(isOver);
    std::vector<PrizeWheel::Prize> sectors;
    for (int i = 0; i < DiamondRotary::kSectors; i++)
        sectors.push_back({.goods = int(AllItems::钻石),
                           .count = isOver ? 0 : DiamondRotary::prizeOf(used, i),
                           .text = textOf(DiamondRotary::multiples[i]) + "倍"});
    Wheel->lay(sectors);
}

void FestivalActivity_DiamondRotary::BtnOfRotateRotary() {
    const int used = DiamondRotary::used();
    if (Wheel->isTurning() || used >= DiamondRotary::kTurns) return;
    TipsWindow::Instance()->CreatPopWindow(
        fillIn("是否花费{0}钻石购买一张奖券？", DiamondRotary::consumeDiamondArray[used]), "确定并抽奖", "取消",
        Action<>(this, &FestivalActivity_DiamondRotary::rotate), {});
}
void FestivalActivity_DiamondRotary::rotate() {
    if (Wheel->isTurning()) return;
    // The player may answer the pop-up much later, so what held when the button was pressed is
    // tested again before anything is spent.
    if (!FestivalActivity_CenterManager::isOn(EnumFestivalActivity::钻石转盘)) return sayTip("活动已结束");
    const DiamondRotary::Won won = DiamondRotary::turn();
    // A negative sector means that no spin took place, so the wheel stays still.
    if (won.sector < 0) return;
    // The amount is copied into the callback, because `won` is gone by the time the wheel stops.
    Wheel->turn(won.sector, 7, Action<>(this, [this, diamonds = won.diamonds] {
                    refresh();
                    GoodsGrants::SetGetWindowUI(AllItems::钻石, diamonds, 1);
                }));
}

void FestivalActivity_DiamondRotary::ClickRateBtn() { UIManagerBase::Instances()->OpenPanel<RateShowWindow>(9); }
