/*
 * Opens presents with a key item, drawing a prize by weight for each and showing them all after an
 * animation. ButtonOfLottery() checks and pays; the payment's action calls LotteryRateControl(),
 * which draws and gives the goods at once, and show() merely presents what goodsInfos already
 * holds. The two kinds of page differ in their key and in where they count lucky openings: in the
 * festival's record or in the device's settings.
 */
#include "game/events/key_boxes.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/events/festival_center.h"
#include "game/events/scissors_windows.h"
#include "game/flow/goods_givers.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/cells.h"
#include "game/ui/next_step.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<std::vector<int>> FuDaiPreviewWindow::iconId;

DESCRIBE_TYPE(PrizeTest, fields(PrizeID, PrizeNum, PrizeRate, LuckyRate))
DESCRIBE_TYPE(KeyBoxPage,
              fields(prizes, awardsID, openingName, Present, OpenOne, OpenTen, CutNumTxt, LuckyText, Awards),
              calls(ButtonOfLottery, BuyButton, ShowRewardsWindowButton))
DESCRIBE_TYPE(FestivalActivity_OpenBox)
DESCRIBE_TYPE(FuPackageActivity, fields(CurStatus))
const PanelName FuDaiPreviewWindow::kPanel = PanelName::FuDaiPreview_Window;
DESCRIBE_TYPE(FuDaiPreviewWindow, fields(gridParent))

static bool areEggsThere() { return FestivalActivity_CenterManager::isOn(EnumFestivalActivity::金蛋礼盒); }
static const GoodsGiver goldenKeys(GiverTurn::OwnPages,
                                   duringEvent({PanelName::FestivalCenter_Window}, {AllItems::金钥匙}, areEggsThere));

// ---- The page -----------------------------------------------------------------------------------------------------

void KeyBoxPage::onEnabled() {
    // The page may have been left in the middle of an opening, with the present partly enlarged,
    // so the animation is stopped and the size put back.
    opening.stop();
    Present->setScale(1);
    for (size_t i = 0; i < Awards.size(); i++) Awards[i]->showGoods(awardsID.at(i));
    FestivalPage::onEnabled();
}

void KeyBoxPage::refresh() {
    const int keys = ItemsManager::Instances()->GetItems(key());
    CutNumTxt->text = textOf(keys);
    // At most one button is marked: none without keys, the single one from 1 to 9, the tenfold one
    // from 10 on.
    markNext(OpenOne, keys >= 1 && keys < 10);
    markNext(OpenTen, keys >= 10);
    // After 4 lucky openings 11 - 4 = 7 are announced; from 11 on the line is empty.
    const int left = std::max(0, kLuckyOnes - tenTimes());
    LuckyText->text = left ? fillIn("接下来{0}次特别幸运", left) : "";
}

void KeyBoxPage::ButtonOfLottery(int openNum) {
    // A second press during the animation would clear goodsInfos before its window has shown them.
    if (opening.running()) return;
    using Center = FestivalActivity_CenterManager;
    // The festival matters only to a page that sits inside the festival's window; elsewhere the
    // same page works without one.
    if (object()->above<Center>() && !Center::HaveActivity()) return sayTip("活动已结束");
    if (ItemsManager::Instances()->GetItems(key()) < openNum) {
        UIManagerBase::Instances()->OpenPanel<NoEnoughXJDWindow>(key(), openNum, Action<>(this, &KeyBoxPage::refresh));
        return;
    }
    goodsInfos.clear();
    // The action refers to the local openNum, so it has to run before this method returns. show()
    // also counts on goodsInfos being filled by then.
    Action<> openAll([&] {
        for (int i = 0; i < openNum; i++) goodsInfos.push_back(LotteryRateControl());
    });
    ItemsManager::Instances()->UseItem(key(), openNum, openAll, {}, QPayReason::购买物品, AllItems::开启宝箱, openNum);
    refresh();
    reportButton(openingName + textOf(openNum));
    show();
}

GoodsInfo KeyBoxPage::LotteryRateControl() {
    // Asked anew for each present, so ten at once can cross the limit: with 5 lucky openings
    // behind, the next 6 use LuckyRate and the last 4 PrizeRate.
    const bool isLucky = tenTimes() < kLuckyOnes;
    if (isLucky) setTenTimes(tenTimes() + 1);
    // The weights keep the order of `prizes`, so the index drawn from them is the index of the
    // prize.
    const auto weights = mapped(prizes, [=](auto& prize) { return isLucky ? prize.LuckyRate : prize.PrizeRate; });
    const PrizeTest& prize = prizes.at(size_t(Random::weighted(weights)));
    // The goods are given before the animation starts, so they don't depend on its being watched
    // to the end.
    GoodsGrants::AddAllData(prize.PrizeID, prize.PrizeNum, OUTPUTTYPE::游戏内活动);
    return {prize.PrizeID, prize.PrizeNum, 1};
}

// The present trembles, then it jumps open.
void KeyBoxPage::show() {
    constexpr float kTremble = .45f;
    AudioManager::Instance()->PlayButton("BOXOPEN");
    shake(Present, kTremble, {12, 8, 0}).unscaled();
    opening = scaleTo(Present, {1.25f, 1.25f, 1}, kTremble);
    // InBack first draws the present in a little and then lets it grow. When that is done, the
    // size returns to 1 for the next opening and the prizes are shown.
    opening.ease(Ease::InBack).unscaled().onDone(Action<>(this, [this] {
        Present->setScale(1);
        GoodsGrants::SetGetWindowUI(goodsInfos);
    }));
}

void KeyBoxPage::BuyButton() {
    UIManagerBase::Instances()->OpenPanel<BuyXiaoJianDaoWindow>(key(), 1, Action<>(this, &KeyBoxPage::refresh));
}
void KeyBoxPage::ShowRewardsWindowButton() {
    // Goods that stand in `prizes` twice, say in different amounts, appear twice in the preview.
    UIManagerBase::Instances()->OpenPanel<FuDaiPreviewWindow>(
        mapped(prizes, [](auto& prize) { return prize.PrizeID; }));
}

// ---- Its kinds ----------------------------------------------------------------------------------------------------

int FestivalActivity_OpenBox::tenTimes() const { return FestivalActivity_CenterManager::Record().openBox_tenTime; }
void FestivalActivity_OpenBox::setTenTimes(int count) {
    FestivalActivity_CenterManager::Record().openBox_tenTime = count;
    FestivalActivity_CenterManager::SaveData();
}

int FuPackageActivity::tenTimes() const { return settings().integer(TENTIMES, 0); }
void FuPackageActivity::setTenTimes(int count) { settings().set(TENTIMES, count); }

// ---- What can be in them ------------------------------------------------------------------------------------------

void FuDaiPreviewWindow::_OnPanelShown() {
    // Draws what OnShow() has left in iconId, with one cell for each entry.
    auto cells = cellsIn(gridParent, int(iconId->size()));
    for (size_t i = 0; i < cells.size(); i++) cells[i]->get<Tile>()->showGoods(iconId->at(i));
}
