/*
 * Shows the running season and passes the player's presses on to the medal manager. UpdateInfos
 * redraws everything, once when the panel is enabled and again at each onChange, so the buttons
 * needn't refresh anything after a reward is received. The list calls fill for its cells, while
 * showMilestone follows the scrolling from frame to frame. The panel keeps no state of the season
 * itself, only the milestone it last drew.
 */
#include "game/tasks/medal_panel.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/items/lookups.h"
#include "game/tasks/medal_data_manager.h"
#include "game/ui/button_effects.h"
#include "game/ui/m_button.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(MedalPanel,
              fields(medalLevelText, medalExpText, activityDurText, bonusShowLevel, medalExpSlider, activityPic,
                     medalScroll, receiveAllBtn, lockPic, Milestone, upgradeMedalBtn, bonusShow),
              calls(ReceiveAllReword, OpenWindow))

void MedalPanel::onEnabled() {
    listen(MedalDataManager::onChange, &MedalPanel::UpdateInfos);
    UpdateInfos();
    // The rows must be set before the list can jump to one of them, so this follows UpdateInfos.
    medalScroll->jumpTo(medals()->GetCurrentReceiveRewardIndex());
}
// Cheap, as it returns early while the milestone is the same.
void MedalPanel::onFrame() { showMilestone(); }

void MedalPanel::UpdateInfos() {
    auto medal = medals();
    // Without a season medalInfo may be null and the reward list empty.
    if (!medal->MedalActivityInTime) return;
    const int needed = medal->playerNextMedalReward().exp;
    medalLevelText->text = textOf(medal->playerMedalLevel);
    medalExpText->text = fillIn("当前经验：{0}/{1}", medal->playerMedalExp, needed);
    // A last row without a bar shows as full, which also avoids a division by zero.
    medalExpSlider->amount = needed ? clamp01(float(medal->playerMedalExp) / float(needed)) : 1;
    activityDurText->text = fillIn("活动持续时间：{0}-{1}", medal->medalActivityBeginTime, medal->medalShowEndTime);
    activityPic->sprite = Lookups::GetSprite(medal->medalInfo->photo);
    lockPic->setActive(!medal->medalAdvanced());
    upgradeMedalBtn->setActive(medal->canAdvance());
    showReady(receiveAllBtn->object(), medal->hasBonusNotReceive());
    medalScroll->setRows(int(medal->medalRewardList.size()), {this, &MedalPanel::fill});
    // Matches no row, so the milestone is drawn again even if only its goods have changed with the
    // season.
    shownMilestone = -1;
    showMilestone();
}

void MedalPanel::fill(int index, ObjectRef cell) {
    // Cells serve different rows in turn, so each part is set in both cases, not only switched on.
    auto row = medals()->medalRewardList.at(size_t(index));
    const bool isReached = medals()->playerMedalLevel >= row->level;
    const auto usual = MedalDataManager::goodsOf(row->medal1), further = MedalDataManager::goodsOf(row->medal2);
    cell->below("LevelText")->get<Label>()->text = fillIn("{0}级", row->level);
    cell->below("Reached")->setActive(isReached);
    cell->below("Usual")->get<Tile>()->showGoods(usual, 0);
    cell->below("Further0")->get<Tile>()->showGoods(further, 0);
    cell->below("Further1")->get<Tile>()->showGoods(further, 1);
    cell->below("GotUsual")->setActive(row->receivedProgress > 0 && !usual.empty());
    cell->below("GotFurther")->setActive(row->receivedProgress > 1 && !further.empty());
    // The action holds the row itself and not its index, so it stays with this reward whatever the
    // cell shows later.
    showButton(cell->below("Take"), medals()->canReceive(*row), Action<>(this, [row] { medals()->receive({row}); }));
}

void MedalPanel::OpenWindow(PanelName window) { UIManagerBase::Instances()->OpenPanel(window); }
void MedalPanel::ReceiveAllReword() {
    if (!medals()->hasBonusNotReceive()) return sayTip("没有可以领取的奖励！");
    // The whole list will do, as receive passes over rows that aren't reached.
    medals()->receive(medals()->medalRewardList);
}

// Every tenth level gives more: the next of these after what is in view, unless it was taken.
void MedalPanel::showMilestone() {
    constexpr int kEvery = 10;
    const auto& rows = medals()->medalRewardList;
    const int count = int(rows.size()), seen = std::max(0, medalScroll->lastVisible());
    // Index 9 is the tenth row: with row 0 to 9 last in view it gives 9, with row 10 it gives 19.
    // Rows that were taken are then skipped in steps of ten.
    int next = seen / kEvery * kEvery + kEvery - 1;
    while (next < count && rows[size_t(next)]->receivedProgress) next += kEvery;
    // All further ones were taken, so the last one stays in view: index 49 of 50 rows.
    if (next >= count) next = count / kEvery * kEvery - 1;
    if (next == shownMilestone) return;
    shownMilestone = next;
    Milestone->setActive(next >= 0);
    if (next < 0) return;
    const MedalReward& row = *rows[size_t(next)];
    bonusShowLevel->text = fillIn("{0}级可领取", row.level);
    bonusShow.at(0)->showGoods(MedalDataManager::goodsOf(row.medal1), 0);
    bonusShow.at(1)->showGoods(MedalDataManager::goodsOf(row.medal2), 0);
    bonusShow.at(2)->showGoods(MedalDataManager::goodsOf(row.medal2), 1);
}
