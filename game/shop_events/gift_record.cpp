/*
 * Holds the gift center's record in memory and writes it as one text into one save slot. Every
 * question goes through `fields()`, which reads the slot at first need; every setter changes those
 * fields in place and calls `save()`, which writes the whole text and then raises `onChange`. What
 * belongs to a day first passes `today()`, so yesterday's marks and sum are neither shown nor
 * added to. The ends of the events that run for a few days are settled by the first save, whatever
 * caused it.
 */
#include "game/shop_events/gift_record.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/shop_events/daily_packs.h"
#include "game/shop_events/top_ups.h"

Global<Event<>> GiftRecord::onChange;
Global<std::optional<GiftRecord::Fields>> GiftRecord::kept;

static const AtReset anotherGiftCenter("GiftCenterWindow::ResetData", GiftRecord::ResetData);
// Empties only the copy in memory. A reference taken from `fields()` must not be kept across this
// call.
void GiftRecord::ResetData() { kept->reset(); }
static const TopUpCounter topUpsOfDay(GiftRecord::SetTodayPay);

GiftRecord::Fields& GiftRecord::fields() {
    if (!*kept) *kept = read();
    return **kept;
}

// Where older games kept some of the slot's parts
static const std::vector<const char*> kOlderFlags{"DiamondBuyDateSave",
                                                  "DebrisBuyDateSave",
                                                  "DiamondGetDate",
                                                  "DebrisGetDate",
                                                  "",
                                                  "",
                                                  "dfh534h54fd5",
                                                  "",
                                                  "",
                                                  "",
                                                  "",
                                                  "4kjhjsyf53d4f13dad1fdf",
                                                  ""};

// The places 0 to 12 are those in which `save()` joins its values, and `kOlderFlags` has the same
// order. A new value belongs at the end of all three, or older saves are read into the wrong
// fields.
GiftRecord::Fields GiftRecord::read() {
    constexpr size_t kTiers = 7, kPacks = 6, kRebates = 5;  // older games had fewer
    std::string text = SaveDataManager::GetGameArchiveDic(SaveKey::SAVE_GIFT_CENTER_DATA);
    // An empty slot is replaced by the older settings, joined into the same thirteen places, so
    // that one way of reading serves both.
    if (text.empty()) text = join(mapped(kOlderFlags, [](auto flag) { return MPlayerPrefs::GetString(flag); }), ",");
    SavedValues saved(SaveKey::SAVE_GIFT_CENTER_DATA, text, ",", kOlderFlags.size());
    const Fields fields{.cardEnd = {saved.date(0), saved.date(1)},
                        .cardGot = {saved.date(2), saved.date(3)},
                        .tiers = {saved.date(4), saved.numbers(5, "_", kTiers), saved.number(7)},
                        .packs = {saved.date(8), saved.numbers(9, "_", kPacks)},
                        .tiersEnd = saved.date(6),
                        .rebateEnd = saved.date(11),
                        .rebate = saved.numbers(10, "_", kRebates),
                        .advance = saved.number(12)};
    saved.keepIfDamaged();
    return fields;
}

void GiftRecord::save() {
    Fields& f = fields();
    // Here an open end becomes a fixed one: the getters answer with now plus three days while none
    // is stored, and with the stored date ever after. Buying a month card therefore also starts
    // both events.
    f.tiersEnd = GetEndTime();
    f.rebateEnd = GetRebateEndTime();
    // Commas part the values and underscores the entries of a list, so neither may occur inside an
    // entry. Only the tiers have a sum to store.
    SaveDataManager::SaveDataInCache(
        SaveKey::SAVE_GIFT_CENTER_DATA,
        join(std::array{f.cardEnd[0].text(), f.cardEnd[1].text(), f.cardGot[0].text(), f.cardGot[1].text(),
                        f.tiers.day.text(), join(f.tiers.taken, "_"), f.tiersEnd.text(), textOf(f.tiers.pay),
                        f.packs.day.text(), join(f.packs.taken, "_"), join(f.rebate, "_"), f.rebateEnd.text(),
                        textOf(f.advance)},
             ","));
    // Comes last, so that listeners who ask again get the new values.
    onChange.get()();
}

// Gives a copy and stores nothing. On a new day, taken marks 1,0,1 become 0,0,0, as long as
// before, and the sum is 0 again. The getters drop this copy after use; only a setter puts it into
// the record.
GiftRecord::OfDay GiftRecord::today(const OfDay& last) {
    if (!TimeDataManager::isNewDay(last.day)) return last;
    return {TimeDataManager::NowTime(), std::vector<int>(last.taken.size())};
}

// ---- Month cards --------------------------------------------------------------------------------------------------

DateTime GiftRecord::GetBuyDate(int card) { return fields().cardEnd.at(size_t(card)); }
// Bought at any hour of 1 March, a card ends on 30 March at 23:59:59. The days count from today,
// not from the end of a card that still runs.
void GiftRecord::SetBuyDate(int card) {
    constexpr int kDays = 30;
    fields().cardEnd.at(size_t(card)) =
        TimeDataManager::NowTime().midnight() + TimeSpan::ofDays(kDays) - TimeSpan::ofSeconds(1);
    save();
}
DateTime GiftRecord::GetGetDate(int card) { return fields().cardGot.at(size_t(card)); }
void GiftRecord::SetGetDate(int card) {
    fields().cardGot.at(size_t(card)) = TimeDataManager::NowTime().midnight();
    save();
}

// ---- Today --------------------------------------------------------------------------------------------------------

std::vector<int> GiftRecord::GetGetList() { return today(fields().tiers).taken; }
void GiftRecord::SetGetList(int tier) {
    // The day is turned before the mark is set, or the new mark would join yesterday's. `tiers`
    // must be a reference, or the mark would miss the record.
    OfDay& tiers = fields().tiers = today(fields().tiers);
    tiers.taken.at(size_t(tier)) = 1;
    save();
}

int GiftRecord::GetTodayPay() { return today(fields().tiers).pay; }
// Adds, in spite of its name: 30 and then 68 on one day make 98.
void GiftRecord::SetTodayPay(int todayPay) {
    if (DayChargingManager::isActivityEnd() <= 0) return;
    fields().tiers = today(fields().tiers);
    fields().tiers.pay += todayPay;
    save();
}

std::vector<int> GiftRecord::GetPayState() { return today(fields().packs).taken; }
void GiftRecord::SetPayState(int pack) {
    OfDay& packs = fields().packs = today(fields().packs);
    packs.taken.at(size_t(pack)) = 1;
    save();
}

// ---- Events -------------------------------------------------------------------------------------------------------

static DateTime orFromNow(DateTime end) {
    constexpr int kDays = 3;
    return end == DateTime() ? TimeDataManager::NowTime() + TimeSpan::ofDays(kDays) : end;
}
DateTime GiftRecord::GetEndTime() { return orFromNow(fields().tiersEnd); }
DateTime GiftRecord::GetRebateEndTime() { return orFromNow(fields().rebateEnd); }
// One of the two ends is enough to ask, because `save()` settles both together.
bool GiftRecord::haveOffersBegun() { return fields().rebateEnd != DateTime(); }
void GiftRecord::BeginOffers() {
    // Nothing needs changing before this save, since saving itself fixes the ends. It waits for
    // the server's time, because the ends stay as they were first written.
    if (!haveOffersBegun() && TimeDataManager::isServerTime) save();
}

std::vector<int> GiftRecord::GetRebateBuyState() { return fields().rebate; }
// These marks have no day, so unlike those of the small packs they outlast midnight.
void GiftRecord::SetRebateBuyState(int pack) {
    fields().rebate.at(size_t(pack)) = 1;
    save();
}
int GiftRecord::GetAdvanceBuyNum() { return fields().advance; }
// Replaces the number, so the caller passes the new total.
void GiftRecord::SetAdvanceBuyNum(int buyNum) {
    fields().advance = buyNum;
    save();
}
