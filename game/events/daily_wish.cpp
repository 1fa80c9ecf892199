/*
 * Keeps the festival's wishing wheel as one line of text in the player's settings. wheel() reads
 * that text anew at each call, and whoever changes the copy must save() it. ReadData() replaces
 * the wheel when the day or the festival is another, so it has to run before a draw that should
 * count for today. draw() and refill() write nothing until the turn is free or paid.
 */
#include "game/events/daily_wish.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/events/festival_center.h"
#include "game/events/wheel_draw.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/lottery_data.h"

namespace {
constexpr int kWishPlaces = 1, kNeverFree = 2175;
const FestivalDot wishDot(EnumFestivalActivity::每日许愿, DailyWish::CanShowRedpoint);
const AtNewFestival forgetWishes(DailyWish::ClearData);

// Days begin at the hour at which the festival ends.
int wishDay() { return (FestivalActivity_CenterManager::endTime() - TimeDataManager::NowTime()).days(); }

// Lists are joined by "_" and the five parts by ",". Prizes 3 and 8 with the second won, day 4,
// festival 2 and a free turn left give "3_8,0_1,4,2,1". wheel() reads the parts by these
// positions.
void save(const WishWheel& wheel) {
    const std::string text =
        join(std::vector{join(wheel.rewardsID, "_"), join(wheel.isGetRewards, "_"), textOf(wheel.day),
                         textOf(wheel.festival), textOf(int(wheel.isFirstDraw))},
             ",");
    MDebug::Log("转盘存储数据：" + text);
    MPlayerPrefs::SetString(DailyWish::SAVE_NationalDay, text);
}
// Leaves day, festival and isFirstDraw alone, so a paid refill brings no second free turn.
void fill(WishWheel& wheel) {
    wheel.rewardsID = fillWheel(kWishPlaces);
    wheel.isGetRewards.assign(wheel.rewardsID.size(), 0);
}
}

bool WishWheel::isAllGet() const { return !contains(isGetRewards, 0); }

bool DailyWish::isOn() { return FestivalActivity_CenterManager::isOn(EnumFestivalActivity::每日许愿); }

WishWheel DailyWish::wheel() {
    SavedValues values(SAVE_NationalDay, MPlayerPrefs::GetString(SAVE_NationalDay), ",", 5);
    WishWheel saved{.rewardsID = values.numbers(0, "_"),
                    .day = values.number(2, -1),
                    .festival = values.number(3, -1),
                    .isFirstDraw = values.number(4) == 1};
    // Read after the prizes, because their number is the number of flags wanted.
    saved.isGetRewards = values.numbers(1, "_", saved.rewardsID.size());
    // One id without a row in the table empties the whole list. ReadData then fills a new wheel,
    // and the users of the ids may rely on wheelRow finding them.
    if (!std::ranges::all_of(saved.rewardsID, [](int id) { return wheelRow(id) != nullptr; })) saved.rewardsID.clear();
    values.keepIfDamaged();
    return saved;
}

DailyWish::Day DailyWish::ReadData() {
    if (!isOn()) return Day::Same;
    const int festival = int(FestivalActivity_CenterManager::CurActivity());
    const WishWheel saved = wheel();
    if (!saved.rewardsID.empty() && saved.day == wishDay() && saved.festival == festival) return Day::Same;
    // Must be asked before save, which writes this very key.
    const bool isFirst = MPlayerPrefs::GetString(SAVE_NationalDay).empty();
    // isFirstDraw is not named and so starts as true: this is where the day's free turn comes
    // from.
    WishWheel next{.day = wishDay(), .festival = festival};
    fill(next);
    save(next);
    return isFirst ? Day::First : Day::Next;
}

// Changes nothing. A record of another day counts as well, since ReadData will replace it with one
// that has a free turn.
bool DailyWish::CanShowRedpoint() {
    const WishWheel saved = wheel();
    return saved.isFirstDraw || saved.day != wishDay();
}

int DailyWish::draw(Action<> tooPoor) {
    WishWheel now = wheel();
    const int slot = hitSlot(now.rewardsID, now.isGetRewards, now.isFirstDraw ? kNeverFree : 0);
    if (slot < 0) return slot;
    // Reads the old value and uses up the free turn in one step, after hitSlot has seen it. This
    // touches the local copy; if the payment fails, the stored turn remains.
    const bool isFree = std::exchange(now.isFirstDraw, false);
    now.isGetRewards[slot] = 1;
    // Holds references to locals, so it must run before draw returns. The group spans both the
    // prize and the record.
    Action<> take([&] {
        SettingsStore::Group together(settings());
        const PrizeWheelData& prize = *wheelRow(now.rewardsID[slot]);
        GoodsGrants::AddAllData(prize.Item, prize.Num, OUTPUTTYPE::游戏内活动);
        save(now);
    });
    if (isFree) take();
    // A free turn ends the condition at once, so payForWheel is not called and the prize is not
    // given twice.
    return isFree || payForWheel(kTurn, take, tooPoor) ? slot : -1;
}

bool DailyWish::refill(Action<> tooPoor) {
    return payForWheel(kRefill, Action<>([] {
                           // Read within the action, so the refill works on the record as it is
                           // once paid for.
                           WishWheel now = wheel();
                           fill(now);
                           save(now);
                       }),
                       tooPoor);
}

void DailyWish::ClearData() { MPlayerPrefs::DeleteKey(SAVE_NationalDay); }
