/*
 * Decides whether a summon is allowed and what it costs, draws the prizes and keeps the record of
 * the day. Questions and changes go through today, which reads the save on first use and starts a
 * fresh record on a new day. Summon tries the tutorial gift, then a free call, then payment, and
 * adds the prizes to the player's goods before it returns them. today writes nothing itself, so
 * whoever changes the record has to call save afterwards.
 */
#include "game/shop_events/summons.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/player_data_manager.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/flow/hub_entries.h"
#include "game/flow/main_panel.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/legends/epic_mission_manager.h"

Global<std::optional<AllChectManager::Record>> AllChectManager::kept;
static const AtReset anotherSummons("AllChectManager::ResetData", AllChectManager::ResetData);
static const HubSign freeSummon("Dot_召唤", AllChectManager::CanShowRedpoint);
// Empties only the copy in memory. References from today must not be kept across this, since they
// point into it.
void AllChectManager::ResetData() { kept->reset(); }

// ---- What is kept -------------------------------------------------------------------------------------------------

AllChectManager::Record& AllChectManager::today() {
    if (!*kept) *kept = read();
    Record& record = **kept;
    // A new day clears the daily free call and all counts. lastSFreeDate is carried over, because
    // the weekly call depends on it for longer than a day.
    if (TimeDataManager::isNewDay(record.currentDate))
        record = {.currentDate = TimeDataManager::NowTime(), .lastSFreeDate = record.lastSFreeDate};
    return record;
}

AllChectManager::Record AllChectManager::read() {
    SavedValues saved(SAVE_CALL_DATA, SaveDataManager::GetGameArchiveDic(SAVE_CALL_DATA), "_", 5);
    const auto tens = saved.numbers(4, "|", 2);
    // The free call is stored as 0 when used and as -1 when not, so a missing value has to count
    // as -1.
    const Record record{saved.date(0), saved.number(1, -1) == 0, saved.date(2), saved.number(3), {tens[0], tens[1]}};
    saved.keepIfDamaged();
    return record;
}

void AllChectManager::save() {
    const Record& record = today();
    // The order is the one read expects. With the free call used, three paid summons and one usual
    // tenfold among them, the parts are date, 0, date, 3 and 1|0.
    const std::vector<std::string> parts{textOf(record.currentDate), record.isFreeUsed ? "0" : "-1",
                                         textOf(record.lastSFreeDate), textOf(record.normalNum), GetTodayTenCall()};
    SaveDataManager::SaveData(SAVE_CALL_DATA, join(parts, "_"));
}

std::string AllChectManager::GetTodayTenCall() {
    auto [usual, shining] = today().tenCallNum;
    return textOf(usual) + "|" + textOf(shining);
}

// ---- What is free -------------------------------------------------------------------------------------------------

bool AllChectManager::areFreeOnesOpen() {
    constexpr int kStagesWon = 5;
    // Scene 5 is not enough, 6 is. While isServerTime is false, nothing is free either.
    return TimeDataManager::isServerTime && PlayerDataManager::Instance()->Player.Scene > kStagesWon;
}
bool AllChectManager::HaveFreeCall() { return areFreeOnesOpen() && !today().isFreeUsed; }
bool AllChectManager::HaveSuperFree() {
    const DateTime last = today().lastSFreeDate, now = TimeDataManager::NowTime();
    // An empty date means never taken. Otherwise both the day and the week number must have
    // changed: taken in week 12, it opens again in week 13.
    return areFreeOnesOpen() &&
           (last == DateTime() || (TimeDataManager::isNewDay(last) && last.weekOfYear() != now.weekOfYear()));
}
bool AllChectManager::IsTutorialAward() { return MainPanelManager::GetTutorial("Teach20") == 2; }
bool AllChectManager::isFree(int box) {
    // Tenfold summons are never free. The tutorial gift doesn't depend on areFreeOnesOpen, so it
    // works early in the story, too.
    return (box == One && HaveFreeCall()) || (box == ShiningOne && (HaveSuperFree() || IsTutorialAward()));
}
int AllChectManager::remaining() {
    constexpr int kMost = 50;  // a day
    // Free summons and the gift don't count, and a tenfold one counts once: after 3 paid single
    // ones and 2 tenfold ones, 45 are left.
    return std::max(0, kMost - today().normalNum);
}

void AllChectManager::ResetTeach() {
    today().isFreeUsed = true;
    today().lastSFreeDate = {};
    save();
}

// ---- The summons --------------------------------------------------------------------------------------------------

static std::vector<GoodsInfo> given(std::vector<GoodsInfo> prizes) {
    for (auto& prize : prizes) GoodsGrants::AddAllData(prize.Type, prize.Num, OUTPUTTYPE::货币兑换);
    return prizes;
}

std::vector<GoodsInfo> AllChectManager::draw(int box) {
    constexpr size_t kAtOnce = 10;
    auto gates = GiftDataManager::Instance();
    std::vector<int> goods =
        stonesFor(box) == 1 ? std::vector{gates->GetRoleOfOnceGalaxyCall(box)} : gates->GetRoleOfTenGalaxyCall(box);
    // Cuts a longer list to ten; a shorter one stays as it is.
    if (goods.size() > kAtOnce) goods.resize(kAtOnce);
    const int count = gates->getGiftData(box)->GoodLv_1.at(0);
    return mapped(goods, [&](int one) { return GoodsInfo(one, count, 1); });
}

std::vector<GoodsInfo> AllChectManager::Summon(int box) {
    // The daily limit stops free calls as well; only the tutorial gift gets past it.
    if (!canSummon()) return {};
    // Lives until the function returns, so all the saves below fall into one group.
    SettingsStore::Group together(settings());
    // Has to come before isFree, which is true for the gift as well and would use up the weekly
    // call. Setting 3 first makes sure that the gift comes once.
    if (box == ShiningOne && IsTutorialAward()) {
        constexpr int kCompanionsFragments = 2002;
        MainPanelManager::SetTutorial("Teach20", 3);
        return given({{kCompanionsFragments, 40, 1}});
    }
    if (isFree(box)) {
        if (box == One) today().isFreeUsed = true;
        else today().lastSFreeDate = TimeDataManager::NowTime();
        save();
        return given(draw(box));
    }
    const bool isShining = box >= ShiningOne;
    const int stones = stonesFor(box);
    if (box == ShiningTen) {  // events count who wished for it, too
        today().tenCallNum[1]++;
        save();
    }
    std::vector<GoodsInfo> prizes;
    // The counts and the draw wait for the payment. open writes to the local prizes by reference,
    // so UseItem has to call it before returning and must not keep it. If it isn't called, prizes
    // stays empty, which is how the caller learns that nothing was summoned.
    Action<> open([&] {
        constexpr int kStonesUsed = 8;
        JihanEpicMissionDataManager::RecordMissionProgress(kStonesUsed, int(stoneOf(box)), false, stones);
        today().normalNum++;
        if (box == Ten) today().tenCallNum[0]++;
        save();
        prizes = given(draw(box));
    });
    const AllItems purpose = isShining ? AllItems::超级召唤 : AllItems::普通召唤;
    ItemsManager::Instances()->UseItem(stoneOf(box), stones, open, Action<>([] {}), QPayReason::购买物品, purpose,
                                       stones);
    return prizes;
}
