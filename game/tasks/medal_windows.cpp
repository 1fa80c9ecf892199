/*
 * Fills three panels from the state held by MedalDataManager and sends presses on to it, to the
 * goods grants or to other screens. UpgradeMedalPanel redraws itself after a purchase, while the
 * other two listen to MedalDataManager::onChange. The upgrade and experience panels hide
 * themselves when the medal activity is not in time, and check that before they read medalInfo.
 * The lists get a row count and a fill callback, so the container behind a list has to be in place
 * before setRows is called.
 */
#include "game/tasks/medal_windows.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/items/goods_grants.h"
#include "game/items/lookups.h"
#include "game/shop_events/once_packs.h"
#include "game/tasks/goal_row.h"
#include "game/tasks/goal_ways.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(UpgradeMedalPanel,
              fields(normalBonusFream, advancedBonusFream, advanceMedalBtn, superAdvanceMedalBtn, purchasedBtn1,
                     purchasedBtn2),
              calls(Advance))
DESCRIBE_TYPE(GetExpPanel, fields(medalTaskScroll, tipText))
DESCRIBE_TYPE(ReviewBonusPanel, fields(normalMedalToggle, advanceMedalToggle, Totals, upgradeMedalBtn, medalIcon))

// ---- The unlocks --------------------------------------------------------------------------------------------------

static std::string turnOf(bool isSuper) { return isSuper ? "medal1" : "medal0"; }

// Parses the same reward text twice, the second time for the goods that come at once, and marks
// the tiles whose goods are in that second list. The match is by Type alone, so two entries of one
// type get the same mark.
static void showUnlock(const std::vector<Ref<Tile>>& tiles, const std::string& rewards) {
    const auto goods = MedalDataManager::goodsOf(rewards), atOnce = MedalDataManager::goodsOf(rewards, true);
    Tile::showRow(tiles, goods);
    // Stops at the shorter list: with 5 tiles and 7 goods the first 5 goods are marked and nothing
    // is read past the tiles.
    for (size_t i = 0; i < std::min(tiles.size(), goods.size()); i++)
        tiles[i]->object()->child("AtOnce")->setActive(isAmong(atOnce, goods[i].Type));
}

void UpgradeMedalPanel::RefreshUI() {
    if (!medals()->MedalActivityInTime) return HidePanelSelf();
    showUnlock(normalBonusFream, medals()->medalInfo->reward1);
    showUnlock(advancedBonusFream, medals()->medalInfo->reward2);
    // TooLow is looked up beside the button, so each button's parent needs a child of that name.
    auto show = [](ObjectRef button, ObjectRef mark, bool isOwned, bool isSuper) {
        PackTurns::show(button, button->parent()->child("TooLow"), isOwned, turnOf(isSuper));
        mark->setActive(isOwned);
    };
    // The goods of the first are there also for who has the other one.
    show(advanceMedalBtn, purchasedBtn1, medals()->normalAdvance, false);
    show(superAdvanceMedalBtn, purchasedBtn2, medals()->superAdvance, true);
}

void UpgradeMedalPanel::Advance(bool super) {
    const bool isOwned = super ? medals()->superAdvance : medals()->normalAdvance;
    // Asks the medal data and not the look of the button, so a second press on an owned unlock
    // grants nothing.
    if (isOwned || !PackTurns::isOpen(turnOf(super))) return;
    // Two buttons lead to three goods: the super unlock is granted as 优惠传奇星甲勋章 to a player who has
    // normalAdvance, and as 传奇星甲勋章 to one who has not.
    const AllItems unlock = !super                    ? AllItems::至臻星甲勋章
                            : medals()->normalAdvance ? AllItems::优惠传奇星甲勋章
                                                      : AllItems::传奇星甲勋章;
    // The grant has to come before RefreshUI, which reads the owned flags again. This panel does
    // not listen for changes, so the call below is what updates the marks.
    GoodsGrants::SetGetWindowUI(GoodsGrants::AddAllData(unlock, 1));
    RefreshUI();
}

// ---- Tasks --------------------------------------------------------------------------------------------------------

void GetExpPanel::_OnPanelShown() {
    listen(MedalDataManager::onChange, &GetExpPanel::UpdateInfos);
    UpdateInfos();
}

// Runs on showing and again on each change, so a change that arrives after the season has ended
// closes the panel.
void GetExpPanel::UpdateInfos() {
    if (!medals()->MedalActivityInTime) return HidePanelSelf();
    medalTaskScroll->setRows(int(medals()->medalTaskList.size()), {this, &GetExpPanel::fill});
    tipText->text = fillIn("本周经验获取上限:({0}/{1})", medals()->hadReceivedExp, medals()->medalInfo->limit);
}

// A task without an event key is done by pressing its row here; one with a key sends the player to
// the screen where it is done.
void GetExpPanel::fill(int index, ObjectRef row) {
    auto& task = medals()->medalTaskList.at(size_t(index));
    const PanelName screen = MedalDataManager::screenOf(*task);
    const bool isPressed = MedalDataManager::GetEventKey(*task).empty();
    // Takes the id by value and not the reference above, so the press does not depend on this
    // entry keeping its place in the list.
    Action<> count(this, [id = task->id] { medals()->ExcuteTaskAction(id); });
    Action<> lead(this, [this, screen] { go(screen); });
    // There is no reward to collect by hand: the take action is left empty and the row counts as
    // taken once the target is reached, as with 3 of 3 times.
    row->get<GoalRow>()->show({.text = task->describe,
                               .done = task->reachedTimes,
                               .target = task->week_time,
                               .gives = {{int(AllItems::勋章经验), task->exp, 0}},
                               .isTaken = task->reachedTimes >= task->week_time,
                               .way = screen,
                               .goes = isPressed ? "签到" : "前往"},
                              {}, isPressed ? count : lead);
}

void GetExpPanel::go(PanelName screen) {
    HidePanelSelf();
    HidePanel(PanelName::WelfareCenter_Window);
    GoalWays::go(*this, screen, GoalWays::firstOfRoster());
}

// ---- All that the season gives ------------------------------------------------------------------------------------

void ReviewBonusPanel::_OnPanelCreated() {
    // Acts only on the toggle that goes on, so the one that goes off does not fill the list with
    // its own side.
    normalMedalToggle->changed.add(this, [this](bool isOn) {
        if (isOn) UpdateInfos(true);
    });
    advanceMedalToggle->changed.add(this, [this](bool isOn) {
        if (isOn) UpdateInfos(false);
    });
}
void ReviewBonusPanel::_OnPanelShown() {
    // Opens on the side that the player has: the advanced one if medalAdvanced() holds, else the
    // normal one.
    const bool isNormal = !medals()->medalAdvanced();
    (isNormal ? normalMedalToggle : advanceMedalToggle)->set(true);
    // Called outright, so the list is filled even if the toggle was already on from an earlier
    // showing.
    UpdateInfos(isNormal);
    listen(MedalDataManager::onChange, &ReviewBonusPanel::showUnlock);
}
void ReviewBonusPanel::showUnlock() { upgradeMedalBtn->setActive(medals()->canAdvance()); }

void ReviewBonusPanel::UpdateInfos(bool isNormal) {
    // The flag is turned round because reviewOf takes true for the advanced side. The result stays
    // in the member since fill reads it later by row.
    totals = medals()->reviewOf(!isNormal);
    showUnlock();
    medalIcon->sprite = Lookups::GetSprite(isNormal ? "silvermedal" : "medal");
    Totals->setRows(int(totals.size()), {this, &ReviewBonusPanel::fill});
}

void ReviewBonusPanel::fill(int index, ObjectRef row) {
    // The position is reached by stepping from the start, so row 3 is the fourth entry. The index
    // must be below the size that setRows was given.
    auto& [goods, total] = *std::next(totals.begin(), index);
    row->below("Gift")->get<Tile>()->showGoods(goods, 1);
    row->below("Name")->get<Label>()->text = Lookups::GetItmeName(goods);
    row->below("Number")->get<Label>()->text =
        fillIn("{0}/{1}", withCommas(total.receivedCount), withCommas(total.amount));
    // Without the casts this would be a whole-number division: 3 of 12 would give 0 and not 0.25.
    row->below("Bar")->get<Box>()->amount = float(total.receivedCount) / float(total.amount);
}
