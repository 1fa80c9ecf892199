// The lucky draw in the festival's window: a light runs round the ring and stops at each prize.
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/events/lucky_draw.h"
#include "game/events/prize_ring.h"
#include "game/flow/goods_givers.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/lottery_data.h"
#include "game/shop_events/rate_show_window.h"
#include "game/shop_events/shop_hub.h"
#include "game/ui/live_page.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// Shows the ring, the keys and the targets, and plays a draw whose result is already settled.
// LuckyDraw gets the places from the manager, keeps the goods in bonusData and turns the places
// into steps with wayTo; the ring plays them and calls ShowLuckyDrawBonus at the end. Prizes and
// rewards are added by the manager, and this class shows them.
class LuckyDrawActivity : public LivePage {
public:
    // The second number is the rounds for each prize: ten draws at three make up to 30 rounds in
    // one run, a single draw up to eight.
    void LuckyDrawOnceTime() { LuckyDraw(1, 8); }
    void LuckyDrawTenTimes() { LuckyDraw(LuckyDrawActivityDataManager::kManyDraws, 3); }
    void GetTargetReward(int index);
    void OpenBonusShow(int index);
    void CloseBonusShow() { bonusShow->hide(); }
    void AddKey() { UIManagerBase::Instances()->OpenPanel(PanelName::BuyStarKey_Window); }
    void JumpToShop();
    void ShowRate();
    void SkipAnimation(bool skip);

    void onEnabled() override {
        CloseBonusShow();
        LivePage::onEnabled();
    }
    DESCRIBE(LuckyDrawActivity,
             fields(targetRewardBtns, bonusShowContent, bonusShow, Progress, luckydrawTimesText, keyNumText,
                    onceTimeBtn, tenTimesBtn, hideAniToggle),
             calls(LuckyDrawOnceTime, LuckyDrawTenTimes, GetTargetReward, OpenBonusShow, CloseBonusShow, AddKey,
                   JumpToShop, ShowRate, SkipAnimation))

private:
    void refresh() override;
    void showTargets();
    void LuckyDraw(int draws, int rounds);
    void askForKeys();
    std::vector<PrizeRing::Step> wayTo(const std::vector<int>& places, int rounds);
    void ShowLuckyDrawBonus();
    Ref<PrizeRing> ring() const { return object()->get<PrizeRing>(); }

    std::vector<Ref<Tile>> bonusShowContent;
    std::vector<ObjectRef> targetRewardBtns;
    ObjectRef bonusShow;
    Ref<Box> Progress;
    Ref<Label> luckydrawTimesText, keyNumText;
    Ref<PriceButton> onceTimeBtn, tenTimesBtn;
    Ref<Toggle> hideAniToggle;

    // Kept as a field because the ring may call back many frames after LuckyDraw has returned.
    std::vector<GoodsInfo> bonusData;  // what was won last
    int curIndex = 0;                  // where the light stopped
};

static const GoodsGiver starKeys(GiverTurn::OwnPages,
                                 duringEvent({PanelName::BuyStarKey_Window}, {AllItems::星穹钥匙, AllItems::星穹之源},
                                             LuckyDrawActivityDataManager::isOn));

static GoodsInfo goodsOf(const Shared<Draw>& prize) { return {prize->Item, prize->ItemNum, 1}; }

// ---- What there is ------------------------------------------------------------------------------------------------

void LuckyDrawActivity::refresh() {
    // Cells are laid in the order of DrawDatas, so a place from the manager is also the number of
    // its cell.
    ring()->lay(mapped(LuckyDrawActivityDataManager::DrawDatas(), goodsOf));
    keyNumText->text = withCommas(ItemsManager::Instances()->GetItems(AllItems::星穹钥匙));
    onceTimeBtn->ask(AllItems::星穹钥匙, 1);
    tenTimesBtn->ask(AllItems::星穹钥匙, LuckyDrawActivityDataManager::kManyDraws);
    showTargets();
}

void LuckyDrawActivity::showTargets() {
    const auto now = LuckyDrawActivityDataManager::ReadData();
    auto& targets = LuckyDrawActivityDataManager::DrawWeekDatas();
    // The last target stands for the full bar, so the table must be in rising order of Target.
    const auto most = float(targets.back()->Target);
    const float width = Progress->object()->parent()->size().x;
    luckydrawTimesText->text = textOf(now.luckyDrawNum);
    Progress->amount = std::min(1.f, float(now.luckyDrawNum) / most);
    for (size_t i = 0; i < targetRewardBtns.size(); i++) {
        const DrawWeek& target = *targets.at(i);
        ObjectRef button = targetRewardBtns[i];
        // The position is measured from the middle of the bar: with a last target of 100 and a
        // width of 400, target 25 lands at (.25 - .5) * 400 = -100.
        button->setPosition({(float(target.Target) / most - .5f) * width, button->position().y, 0});
        button->child("Target")->get<Label>()->text = textOf(target.Target);
        button->child("ReceivedMark")->setActive(now.hasReceived(target));
        button->child("RedPoint")->setActive(now.canReceive(target));
    }
}

void LuckyDrawActivity::OpenBonusShow(int index) {
    const DrawWeek& target = *LuckyDrawActivityDataManager::DrawWeekDatas().at(size_t(index));
    Tile::showRow(bonusShowContent, goodsListed(target.Item, target.ItemNum));
    bonusShow->setPosition({targetRewardBtns.at(size_t(index))->position().x, bonusShow->position().y, 0});
    bonusShow->show();
}
void LuckyDrawActivity::GetTargetReward(int index) {
    if (!LuckyDrawActivityDataManager::isOn()) return sayTip("活动已结束");
    if (!LuckyDrawActivityDataManager::GetTargetReward(index)) return;
    const DrawWeek& target = *LuckyDrawActivityDataManager::DrawWeekDatas().at(size_t(index));
    GoodsGrants::SetGetWindowUI(target.Item, target.ItemNum);
    refreshAll();
}

void LuckyDrawActivity::JumpToShop() {
    auto ui = UIManagerBase::Instances();
    ui->HidePanel(PanelName::FestivalCenter_Window);
    ui->OpenPanel<WShopManager>(WShopManager::StarShop);
}
void LuckyDrawActivity::ShowRate() { UIManagerBase::Instances()->OpenPanel<RateShowWindow>(12); }

// ---- The draw: all is given before the light runs -------------------------------------------------------------------

void LuckyDrawActivity::askForKeys() {
    TipsWindow::Instance()->CreatPopWindow("星穹钥匙不够了，去看看哪里有吗？", "去看看", "取消",
                                           Action<>(this, &LuckyDrawActivity::AddKey), {});
}

void LuckyDrawActivity::LuckyDraw(int draws, int rounds) {
    // A second draw during a run would replace bonusData and the steps that the light is still
    // following.
    if (ring()->isRunning()) return;
    if (!LuckyDrawActivityDataManager::isOn()) return sayTip("活动已结束");
    const auto places = LuckyDrawActivityDataManager::LuckyDraw(draws, {this, &LuckyDrawActivity::askForKeys});
    if (places.empty()) return;
    bonusData = mapped(places, [](int place) { return goodsOf(LuckyDrawActivityDataManager::DrawDatas().at(place)); });
    refreshAll();
    // A single draw starts from the first cell; ten draws go on from where the light last stopped.
    if (draws == 1) curIndex = 0;
    ring()->run(wayTo(places, rounds), {this, &LuckyDrawActivity::ShowLuckyDrawBonus});
    // Finish does nothing unless the ring is running, so it has to come after run. It then calls
    // ShowLuckyDrawBonus at once.
    if (hideAniToggle->isOn()) ring()->Finish();
}

// The light reaches each prize some times before it stays there, and becomes slower.
std::vector<PrizeRing::Step> LuckyDrawActivity::wayTo(const std::vector<int>& places, int rounds) {
    constexpr float kStep = .0004f, kStay = .3f;
    const int cells = ring()->size();
    std::vector<PrizeRing::Step> way;
    for (int place : places) {
        for (int times = 0; times < rounds; times += curIndex == place) {
            // In a ring of 12, cell 5 stays 5 * .0004 = .002 before the first arrival at the prize
            // and (5 + 12) * .0004 = .0068 after it.
            way.push_back({.cell = curIndex, .stay = float(curIndex + times * cells) * kStep});
            curIndex = (curIndex + 1) % cells;
        }
        way.push_back({.cell = place, .stay = kStay, .isWon = true});
    }
    return way;
}

void LuckyDrawActivity::ShowLuckyDrawBonus() {
    // -1 matches no cell, so the mark on the last prize is taken off.
    ring()->rest(-1);
    GoodsGrants::SetGetWindowUI(bonusData);
}
void LuckyDrawActivity::SkipAnimation(bool skip) {
    if (skip) ring()->Finish();
}
