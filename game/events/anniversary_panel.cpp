/*
 * Shows the birthday party as a window whose tabs hold gift pages, a prize wheel, wishes and
 * packs, drawn from the records of AnniversaryCenterManager, here called Party. Buttons that take
 * a gift, a wish, a pack or a new wheel hand the change to Party and then redraw, so the pages
 * keep no progress of their own. The window looks again at the ticks of its clock and swaps the
 * tabs for a quiet screen when the party ends. The wheel works with a delay: Party draws the prize
 * first, the animation follows, and the page is laid out anew afterwards.
 */
#include "game/events/anniversary_panel.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/enum_of_items.h"
#include "game/core/panel_name.h"
#include "game/events/wheel_draw.h"
#include "game/flow/goods_givers.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/bundles.h"
#include "game/shop_events/lottery_data.h"
#include "game/shop_events/rate_show_window.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/tab_pages.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// Members are listed by name, so renaming one in the header means changing its entry here too.
// AnniversaryCharge lists nothing because its cells and button come from AnniversaryGiftPage.
DESCRIBE_TYPE(AnniversaryUIPanel, fields(Gifts, Quiet))
DESCRIBE_TYPE(AnniversaryGiftPage, fields(GiftItems), calls(BtnOfGetAward))
DESCRIBE_TYPE(AnniversaryLoginGift, fields(giftProgress), calls(BtnOfGetGift))
DESCRIBE_TYPE(AnniversaryCharge)
DESCRIBE_TYPE(AnniversaryCakeActivity, fields(totalEnergyTxt, Layers, Tips, Candles),
              calls(BtnOfUseEnergy, BtnOfShowTip))
DESCRIBE_TYPE(AnniversaryHongxuTurntable, fields(Wheel, leftTime, drawPrice, Free, Paid),
              calls(BtnOfLottery, OnResetRewards, ShowRate))
DESCRIBE_TYPE(AnniversaryWishPanel, fields(FirstUI, SecondUI, ShowRewardBtn, rewardTips, Wished, Choices),
              calls(BtnOfShowReward, BtnOfGetWish))
DESCRIBE_TYPE(AnniversaryCheaperGift, fields(limitNum1, limitNum2, Packs), calls(BtnOfBuyGift))

using Party = AnniversaryCenterManager;

// HaveActivity is passed as a function, not as a value, because the answer changes while the game
// runs.
static const GoodsGiver keepsakes(GiverTurn::OwnPages, duringEvent({PanelName::AnniversaryCelebration_Window},
                                                                   {2067, 2176, 2198}, Party::HaveActivity));

// May be called at any time: the tip appears only if GrantWish reports that it has given
// something.
static void tellWish() {
    if (Party::GrantWish()) sayTip("许愿成功，请查收奖励!");
}

// ---- The window ---------------------------------------------------------------------------------------------------

void AnniversaryUIPanel::_OnPanelShown() {
    constexpr int kPartyPage = 3;
    LogManager::QAnalyticsSendPageLog(kPartyPage);
    // Stands before the check for the party, so a wish that is overdue is still paid out after the
    // last day.
    if (Party::IsWishLate()) tellWish();
    if (!Party::HaveActivity()) return;
    Party::SetLoginEveryDay();
    Gifts->object()->show();
    Gifts->choose(0);
}

// Also when the party is over
void AnniversaryUIPanel::onFrame() {
    if (clock.hasTicked()) SetRedPoint();
}
void AnniversaryUIPanel::SetRedPoint() {
    // The order is that of the tabs: the function at index 2 decides the dot of tab 2. A new tab
    // needs its entry at the same place.
    static constexpr std::array kDots{Party::LoginGiftTips, Party::ShowChargeTips, Party::ShowHongxuTips,
                                      Party::ShowCakeTips,  Party::ShowWishTips,   Party::ShowCheaperGiftTips};
    // wasOn has to be read before setActive below changes it; it tells a party that has just begun
    // from one already on show.
    const bool isOn = Party::HaveActivity(), wasOn = Gifts->active();
    Quiet->setActive(!isOn);
    Gifts->object()->setActive(isOn);
    if (!isOn) return;
    Party::SetLoginEveryDay();  // one may begin while he looks
    // Tabs that were hidden until now need a page opened. The one chosen last is kept, and max
    // turns a negative index, for none chosen, into the first tab.
    if (!wasOn) Gifts->choose(std::max(0, Gifts->current()));
    for (size_t tab = 0; tab < kDots.size(); tab++) Gifts->markDot(int(tab), kDots[tab]());
}

// ---- What is reached ----------------------------------------------------------------------------------------------

void AnniversaryGiftPage::refresh() {
    // Cell i shows tier i. The checked at() stops a layout with more cells than tiers, which makes
    // the plain all[i] after it valid.
    const auto all = gifts.all();
    for (size_t i = 0; i < GiftItems.size(); i++) {
        const int tier = int(i), need = all.at(i)->Need;
        ObjectRef cell = GiftItems[i];
        Tile::showRow(cell->allBelow<Tile>(Hidden::With), all[i]->goods());
        cell->below("Take")->setActive(gifts.isWaiting(tier));
        cell->below("Got")->setActive(gifts.isTaken(tier));
        cell->below("Later")->setActive(!gifts.isReached(tier));
        // Need, Progress and Done are optional in a cell, so one refresh serves layouts with and
        // without them.
        if (auto text = cell->below("Need")) text->get<Label>()->text = withCommas(need);
        if (auto text = cell->below("Progress"))
            text->get<Label>()->text = withCommas(std::min(gifts.soFar(), need)) + "/" + withCommas(need);
        // Both sides become floats because whole numbers would give 0 until the goal is met. With
        // 150 of 200 the bar stands at 0.75; with 250 of 200 it stays at 1, as the text above
        // stays at its goal.
        if (auto bar = cell->below("Done")) bar->get<Box>()->amount = std::min(1.f, float(gifts.soFar()) / float(need));
    }
}
void AnniversaryGiftPage::BtnOfGetAward(int tier) {
    gifts.take(tier);
    refreshAll();
}

// The base class goes first: it fills the cells and checks their number against the tiers, on
// which the unchecked index below relies. A cell is named after the first of its goods.
void AnniversaryLoginGift::refresh() {
    AnniversaryGiftPage::refresh();
    for (size_t i = 0; i < GiftItems.size(); i++)
        GiftItems[i]->below("Name")->get<Label>()->text = Lookups::GetItmeName(gifts.all()[i]->Good[0]);
    // Link i joins day i to day i + 1, so it lights up with the later one: link 0 needs tier 1,
    // the second day.
    for (size_t i = 0; i < giftProgress.size(); i++) giftProgress[i]->setActive(gifts.isReached(int(i) + 1));
}
// Days count from 0, like tiers. Asking first whether the day is reached gives a player who is too
// early the fitting message.
void AnniversaryLoginGift::BtnOfGetGift(int day) {
    if (!gifts.isReached(day)) return sayTip("未达到登录时间!");
    if (gifts.isTaken(day)) return sayTip("已领取奖励!");
    BtnOfGetAward(day);
}

void AnniversaryCakeActivity::refresh() {
    AnniversaryGiftPage::refresh();
    const int energy = gifts.soFar();
    totalEnergyTxt->text = withCommas(energy);
    int below = 0;
    for (size_t i = 0; i < Layers.size(); i++) {
        const int need = gifts.all()[i]->Need;
        // A layer fills between the need of the layer beneath and its own. With needs of 100 and
        // 300 and an energy of 150, the first is full and the second at (150 - 100) / (300 - 100)
        // = 0.25. Needs must rise from tier to tier, or the divisor would be zero or negative.
        Layers[i]->amount = std::clamp(float(energy - below) / float(need - below), 0.f, 1.f);
        below = need;
    }
    // After the loop, below holds the need of the topmost layer, so the candles appear once the
    // whole cake is iced.
    Candles->setActive(energy >= below);
}
// Closes the hint with the page; otherwise it would still be open on the next visit.
void AnniversaryCakeActivity::onDisabled() { Tips->hide(); }
void AnniversaryCakeActivity::BtnOfShowTip() { Tips->setActive(!Tips->active()); }
void AnniversaryCakeActivity::BtnOfUseEnergy() {
    constexpr int kSpoon = 20;
    ItemsManager::Instance()->UseItem(AllItems::体力, kSpoon, {}, {}, QPayReason::购买物品, 0, 1);
    refresh();
}

// ---- The wheel ----------------------------------------------------------------------------------------------------

void AnniversaryHongxuTurntable::onEnabled() {
    // Slots count from 0, so -1 points at none of them.
    Wheel->rest(-1);
    LivePage::onEnabled();
}
void AnniversaryHongxuTurntable::refresh() {
    // The prize is already drawn while the wheel turns, and laying the record out now could give
    // it away. The end of the turn calls refresh again.
    if (Wheel->isTurning()) return;
    // Has to come before the record is read, since the prizes laid out below are taken from it.
    Party::StartWheel();
    const AnniversaryRecord& now = Party::Record();
    Wheel->lay(prizesOf(now.CurRewardIDs, now.IsGetCurReward));
    leftTime->text = textOf(now.leftResetTime);
    showPrice();
}
// firstdraw means that the free turn is used up, the reverse of isFirstDraw in DailyWish. It is
// apart from refresh so that the price can change without the prizes being laid out.
void AnniversaryHongxuTurntable::showPrice() {
    const bool isFree = !Party::Record().firstdraw;
    Free->setActive(isFree);
    Paid->setActive(!isFree);
    drawPrice->text = textOf(Party::kTurnPrice) + "购买奖券";
}

// The flags are 0 for a prize still to be won. With no 0 left there is nothing to draw.
static bool isWheelEmpty() { return !contains(Party::Record().IsGetCurReward, 0); }

void AnniversaryHongxuTurntable::BtnOfLottery() {
    if (Wheel->isTurning()) return;
    // Both what to do on a yes and the way to a refill are handed over, so the turn itself happens
    // in the callback and not here.
    askToTurn(isWheelEmpty(), Party::Record().firstdraw ? Party::kTurnPrice : 0,
              {this, &AnniversaryHongxuTurntable::turn}, {this, &AnniversaryHongxuTurntable::OnResetRewards});
}
// Runs once the player has agreed. Time may have passed since the button was pressed, hence the
// second look at the wheel.
void AnniversaryHongxuTurntable::turn() {
    constexpr float kSeconds = 5;
    if (Wheel->isTurning() || !Wheel->active()) return;  // the party may be over
    refresh();  // a new day may have brought a new wheel while he thought about it
    const int slot = Party::TurnWheel();
    // A negative slot means that no prize was drawn, so the wheel stays still and no prize window
    // opens.
    if (slot < 0) return;
    // Updates just the price, as the free turn may be gone now. A full refresh would lay out the
    // drawn prize before the wheel has moved.
    showPrice();
    // Looked up before the animation and held by the callback, so the prize window shows what was
    // drawn even if the record changes in the meantime.
    const auto prize = wheelRow(Party::Record().CurRewardIDs.at(size_t(slot)));
    Wheel->turn(slot, kSeconds, Action<>(this, [this, prize] {
                    refresh();
                    GoodsGrants::SetGetWindowUI(prize->Item, prize->Num, 1);
                }));
}

// Serves the button and also the refill offered by askToTurn. The day's limit is checked before
// the price is mentioned.
void AnniversaryHongxuTurntable::OnResetRewards() {
    if (Wheel->isTurning()) return;
    if (Party::Record().leftResetTime < 1) return sayTip("今日重置次数已到上限");
    askToRefill(isWheelEmpty(), Party::kNewWheelPrice, {this, &AnniversaryHongxuTurntable::change});
}
// Refresh comes last, so that it lays out the prizes that ChangeWheel has put into the record.
void AnniversaryHongxuTurntable::change() {
    if (!Wheel->active()) return;
    Party::ChangeWheel();
    Wheel->rest(-1);
    refresh();
}
void AnniversaryHongxuTurntable::ShowRate() {
    constexpr int kPartyWheelOdds = 10;
    UIManagerBase::Instances()->OpenPanel<RateShowWindow>(kPartyWheelOdds);
}

// ---- Wishes -------------------------------------------------------------------------------------------------------

void AnniversaryWishPanel::refresh() {
    // A wish that has come due is granted first, so the record read below already shows the state
    // after it.
    tellWish();
    const AnniversaryRecord& now = Party::Record();
    const bool canAsk = Party::CanResetWish(), isChoosing = Party::IsChoosing();
    FirstUI->setActive(!isChoosing);
    SecondUI->setActive(isChoosing);
    ShowRewardBtn->setActive(canAsk);
    rewardTips->setActive(!canAsk);
    Wished->object()->setActive(now.wishRewardID > 0);
    if (now.wishRewardID > 0) Wished->showGoods(now.wishRewardID, Party::kWishCount);
    // threeWishID is read just while the player is choosing; at other times it need not hold three
    // goods, and at() would fail.
    for (size_t i = 0; isChoosing && i < Choices.size(); i++) {
        const int goods = now.threeWishID.at(i), level = Party::kWishLevels.at(i);
        Choices[i]->below<Tile>()->showGoods(goods, Party::kWishCount);
        Choices[i]->below("Name")->get<Label>()->text = Lookups::GetItmeName(goods);
        Choices[i]->below("Closed")->setActive(VipTowerSys::VipLevel() < level);
    }
}
void AnniversaryWishPanel::BtnOfShowReward() {
    Party::AskForWish();
    refresh();
}
// The level is checked again here, because the Closed cover set by refresh is merely a display.
void AnniversaryWishPanel::BtnOfGetWish(int choice) {
    const int level = Party::kWishLevels.at(size_t(choice));
    if (VipTowerSys::VipLevel() < level) return sayTip(fillIn("抱歉,至尊{0}才可许愿", level));
    if (Party::Wish(choice)) sayTip("许愿成功!");
    refresh();
}

// ---- Packs --------------------------------------------------------------------------------------------------------

void AnniversaryCheaperGift::onEnabled() {
    constexpr int kPacksPage = 4;
    LogManager::QAnalyticsSendPageLog(kPacksPage);
    LivePage::onEnabled();
}
void AnniversaryCheaperGift::refresh() {
    // Packs of one group share a limit: with a limit of 3 and 2 taken, 1 is left for all of them
    // together. Group 0 counts for the day, group 1 for the whole celebration. max keeps the text
    // from going below zero.
    auto left = [](int group) { return std::max(0, Party::kPackLimits.at(size_t(group)) - Party::PacksTaken(group)); };
    limitNum1->text = fillIn("今日还可领 {0}/{1}", left(0), Party::kPackLimits[0]);
    limitNum2->text = fillIn("庆典期间还可领 {0}/{1}", left(1), Party::kPackLimits[1]);
    for (size_t i = 0; i < Packs.size(); i++) {
        const Party::Pack& pack = Party::packs.at(i);
        Tile::showRow(Packs[i]->allBelow<Tile>(Hidden::With), Bundles::Listed(pack.goods));
        Packs[i]->below("Take")->setActive(left(pack.group) > 0);
        Packs[i]->below("Got")->setActive(left(pack.group) <= 0);
    }
}
void AnniversaryCheaperGift::BtnOfBuyGift(int pack) {
    Party::TakePack(pack);
    refresh();
}
