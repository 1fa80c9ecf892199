// What New Year gives back, in the festival's window
#include "engine/base/text.h"
#include "game/events/new_year_diamond_return_manager.h"
#include "game/items/goods_grants.h"
#include "game/ui/live_page.h"
#include "game/ui/tips_window.h"

// Shows the days, the sum that comes back and whether it can be taken. The state is asked from the
// manager at each refresh, and the page keeps none of its own.
class NewYearDiamondReturn : public LivePage {
public:
    void BtnOfGetReward();
    DESCRIBE(NewYearDiamondReturn, fields(Days, RewardTxt, ReciveStatusTxt, Take, Ready), calls(BtnOfGetReward))

private:
    void refresh() override;

    std::vector<ObjectRef> Days;
    Ref<Label> RewardTxt, ReciveStatusTxt;
    Ref<Group> Take;
    ObjectRef Ready;  // on the button
};

void NewYearDiamondReturn::refresh() {
    using Manager = NewYearDiamondReturnManager;
    Manager::UpdateLoginDayNum();  // a day may begin while he looks
    const Manager::Week week = Manager::spentByDay();
    for (size_t i = 0; i < Days.size(); i++) {
        // With three days counted, entries 0, 1 and 2 are reached.
        const bool isReached = int(i) < Manager::loginDays();
        Days[i]->child("Reached")->setActive(isReached);
        Days[i]->child("Ahead")->setActive(!isReached);
        // Each day is rounded down by itself, so these numbers can add up to less than RewardTxt.
        Days[i]->below("Returned")->get<Label>()->text = textOf(Manager::partOf(week.at(i)));
    }
    RewardTxt->text = textOf(Manager::reward());
    const bool canTake = Manager::isOver() && !Manager::isTaken();
    ReciveStatusTxt->text = canTake ? "可领取奖励" : Manager::isOver() ? "已领取奖励" : "时间未到";
    Take->grey = canTake ? 0 : .7f;
    Ready->setActive(canTake);
}

void NewYearDiamondReturn::BtnOfGetReward() {
    using Manager = NewYearDiamondReturnManager;
    if (!Manager::isOver()) return sayTip("登录第八天可领取！");
    if (Manager::isTaken()) return sayTip("已领取奖励");
    const int diamonds = Manager::reward();
    Manager::take();
    // A reward of 0 is marked as taken all the same, but no window opens for it.
    if (diamonds > 0) GoodsGrants::SetGetWindowUI(AllItems::钻石, diamonds, 1);
    refresh();
}
