/*
 * Adds up the diamonds spent between begin and end and gives the same number back once, after end.
 * CheckDiamond raises the saved counter, refresh shows it, and BtnOfGet pays it out and sets the
 * flag that stops a second payment.
 */
#include "game/events/new_year_activity.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/core/time_data_manager.h"
#include "game/items/goods_grants.h"

static constexpr const char *kSpent = "nyf543s1d2f45wf12sd45fr4w53a3e4", *kIsTaken = "ny23f455441fs21544f1s2d4f231";

Global<DateTime> NewYearActivity::begin, NewYearActivity::end;
DESCRIBE_TYPE(NewYearActivity, fields(DiamondTxt, TimeTxt, GetButton, GetMask), calls(BtnOfGet))

int NewYearActivity::spent() { return settings().integer(kSpent); }
void NewYearActivity::CheckDiamond(int consumeNum) {
    if (TimeDataManager::IsInTimeInterval(TimeDataManager::NowTime(), *begin, *end))
        settings().set(kSpent, spent() + consumeNum);
}

void NewYearActivity::refresh() {
    const std::string digits = textOf(spent());
    // Pads to five digits: 42 becomes 00042, and longer numbers stay whole.
    DiamondTxt->text = std::string(size_t(std::max(0, 5 - int(digits.size()))), '0') + digits;
    TimeTxt->text = fillIn("{0}月{1}开启", end->month(), end->day());
    GetMask->setActive(TimeDataManager::NowTime() <= *end);
    GetButton->setActive(spent() && !settings().integer(kIsTaken));
}

void NewYearActivity::BtnOfGet() {
    if (settings().integer(kIsTaken) || !spent() || TimeDataManager::NowTime() <= *end) return;
    {
        // The inner block closes the group before the window opens, with the flag and the diamonds
        // both in it.
        SettingsStore::Group together(settings());
        settings().set(kIsTaken, 1);
        GoodsGrants::AddAllData(AllItems::钻石, spent(), OUTPUTTYPE::游戏内活动);
    }
    GoodsGrants::SetGetWindowUI(AllItems::钻石, spent(), 1);
    refresh();
}
