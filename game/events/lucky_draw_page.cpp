// The lucky draw in the festival's window: a light runs round the ring and stops at each prize.
#include "engine/base/text.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/tween.h"
#include "game/events/lucky_draw.h"
#include "game/flow/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/lottery_data.h"
#include "game/shop_events/rate_show_window.h"
#include "game/shop_events/shop_hub.h"
#include "game/ui/audio_manager.h"
#include "game/ui/live_page.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

class LuckyDrawActivity : public LivePage {
public:
    void LuckyDrawOnceTime() { LuckyDraw(1, 8); }
    void LuckyDrawTenTimes() { LuckyDraw(LuckyDrawActivityDataManager::kManyDraws, 3); }
    void GetTargetReward(int index);
    void OpenBonusShow(int index);
    void CloseBonusShow() { bonusShow->hide(); }
    void AddKey() { UIManagerBase::Instances()->OpenPanel(PanelName::BuyStarKey_Window); }
    void JumpToShop();
    void ShowRate();
    void ShowLuckyDrawBonus();  // what is still to be seen of a draw
    void SkipAnimation(bool skip);

    void onEnabled() override {
        CloseBonusShow();
        LivePage::onEnabled();
    }
    void onFrame() override;
    void onDisabled() override;
    DESCRIBE(LuckyDrawActivity,
             fields(bonus, targetRewardBtns, bonusShowContent, bonusShow, Progress, luckydrawTimesText, keyNumText,
                    onceTimeBtn, tenTimesBtn, hideAniToggle, Skip),
             calls(LuckyDrawOnceTime, LuckyDrawTenTimes, GetTargetReward, OpenBonusShow, CloseBonusShow, AddKey,
                   JumpToShop, ShowRate, ShowLuckyDrawBonus, SkipAnimation))

private:
    void refresh() override;
    void showTargets();
    void LuckyDraw(int draws, int rounds);
    void askForKeys();
    void step();
    void light(int cell);

    std::vector<Ref<Tile>> bonus, bonusShowContent;
    std::vector<ObjectRef> targetRewardBtns;
    ObjectRef bonusShow, Skip;
    Ref<Box> Progress;
    Ref<Label> luckydrawTimesText, keyNumText;
    Ref<PriceButton> onceTimeBtn, tenTimesBtn;
    Ref<Toggle> hideAniToggle;

    std::vector<int> drawn;  // the places at which the light still stops; none: it doesn't run
    std::vector<GoodsInfo> bonusData;
    size_t run = 0;
    int circleTime = 0, circleMaxTime = 5, curIndex = 0;
    float pause = 0;
};

// ---- What there is ------------------------------------------------------------------------------------------------

void LuckyDrawActivity::refresh() {
    auto& prizes = LuckyDrawActivityDataManager::DrawDatas();
    for (size_t i = 0; i < bonus.size(); i++) bonus[i]->showGoods(prizes.at(i)->Item, prizes[i]->ItemNum);
    keyNumText->text = withCommas(ItemsManager::Instances()->GetItems(AllItems::星穹钥匙));
    onceTimeBtn->ask(AllItems::星穹钥匙, 1);
    tenTimesBtn->ask(AllItems::星穹钥匙, LuckyDrawActivityDataManager::kManyDraws);
    showTargets();
}

void LuckyDrawActivity::showTargets() {
    const auto now = LuckyDrawActivityDataManager::ReadData();
    auto& targets = LuckyDrawActivityDataManager::DrawWeekDatas();
    const auto most = float(targets.back()->Target);
    const float width = Progress->object()->parent()->size().x;
    luckydrawTimesText->text = textOf(now.luckyDrawNum);
    Progress->amount = std::min(1.f, float(now.luckyDrawNum) / most);
    for (size_t i = 0; i < targetRewardBtns.size(); i++) {
        const DrawWeek& target = *targets.at(i);
        ObjectRef button = targetRewardBtns[i];
        button->setPosition({(float(target.Target) / most - .5f) * width, button->position().y, 0});
        button->child("Target")->get<Label>()->text = textOf(target.Target);
        button->child("ReceivedMark")->setActive(now.hasReceived(target));
        button->child("RedPoint")->setActive(now.canReceive(target));
    }
}

void LuckyDrawActivity::OpenBonusShow(int index) {
    const DrawWeek& target = *LuckyDrawActivityDataManager::DrawWeekDatas().at(size_t(index));
    std::vector<GoodsInfo> rewards;
    for (size_t i = 0; i < target.Item.size(); i++) rewards.emplace_back(target.Item[i], target.ItemNum.at(i), 1);
    Tile::showRow(bonusShowContent, rewards);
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
    WShopManager::OnShow(WShopManager::StarShop);
    UIManagerBase::Instances()->HidePanel(PanelName::FestivalCenter_Window);
    UIManagerBase::Instances()->OpenPanel(PanelName::WShopPanel);
}
void LuckyDrawActivity::ShowRate() {
    RateShowWindow::OnShow(12);
    UIManagerBase::Instances()->OpenPanel(PanelName::RateShow_Window);
}

// ---- The draw: all is given before the light runs -------------------------------------------------------------------

void LuckyDrawActivity::askForKeys() {
    TipsWindow::Instance()->CreatPopWindow("星穹钥匙数量不足，是否前往获取？", "获取", "取消",
                                           Action<>(this, &LuckyDrawActivity::AddKey), {});
}

void LuckyDrawActivity::LuckyDraw(int draws, int rounds) {
    if (!drawn.empty()) return;
    if (!LuckyDrawActivityDataManager::isOn()) return sayTip("活动已结束");
    drawn = LuckyDrawActivityDataManager::LuckyDraw(draws, {this, &LuckyDrawActivity::askForKeys});
    if (drawn.empty()) return;
    bonusData.clear();
    for (int place : drawn) {
        const Draw& prize = *LuckyDrawActivityDataManager::DrawDatas()[size_t(place)];
        bonusData.emplace_back(prize.Item, prize.ItemNum, 1);
    }
    refreshAll();
    if (hideAniToggle->isOn()) return ShowLuckyDrawBonus();
    circleMaxTime = rounds;
    if (draws == 1) curIndex = 0;
    run = 0, circleTime = 0, pause = 0;
    Skip->show();
    light(curIndex);
}

void LuckyDrawActivity::light(int cell) {
    for (size_t i = 0; i < bonus.size(); i++) bonus[i]->choose(int(i) == cell);
}

void LuckyDrawActivity::onFrame() {
    LivePage::onFrame();
    if (!drawn.empty() && (pause -= Clock::unscaledDelta()) <= 0) step();
}

// The light reaches each prize some times before it stays there, and becomes slower.
void LuckyDrawActivity::step() {
    constexpr float kStep = .0004f, kStay = .3f;
    const int cells = int(bonus.size());
    if (circleTime == circleMaxTime) {
        circleTime = 0;
        if (++run == drawn.size()) ShowLuckyDrawBonus();
        return;
    }
    pause = float(curIndex + circleTime * cells) * kStep;
    curIndex = (curIndex + 1) % cells;
    light(curIndex);
    if (curIndex != drawn[run] || ++circleTime < circleMaxTime) return;
    pause = kStay;
    AudioManager::Instance()->PlayButton("星星跳出");
    ObjectRef won = bonus[size_t(curIndex)]->object();
    won->setScale(1.25f);
    scaleTo(won, {1, 1, 1}, kStay).unscaled();
}

void LuckyDrawActivity::ShowLuckyDrawBonus() {
    if (drawn.empty()) return;
    drawn.clear();
    light(-1);
    Skip->hide();
    GoodsGrants::SetGetWindowUI(bonusData);
}
void LuckyDrawActivity::SkipAnimation(bool skip) {
    if (skip) ShowLuckyDrawBonus();
}
void LuckyDrawActivity::onDisabled() {
    if (!isEnding()) ShowLuckyDrawBonus();
}
