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
#include "game/tasks/welfare_record.h"

Global<Event<>> GiftRecord::onChange;
Global<std::optional<GiftRecord::Fields>> GiftRecord::kept;

static const AtReset anotherGiftCenter("GiftCenterWindow::ResetData", GiftRecord::ResetData);
void GiftRecord::ResetData() { kept->reset(); }
static const TopUpCounter topUpsOfDay(GiftRecord::SetTodayPay);

GiftRecord::Fields& GiftRecord::fields() {
    if (!*kept) *kept = read();
    return **kept;
}

static DateTime dateOf(const std::string& text) { return DateTime::parse(text).value_or(DateTime()); }
static std::vector<int> flagsOf(const std::string& text, size_t count) {
    std::vector<int> flags;
    for (auto& flag : splitNonEmpty(text, "_")) flags.push_back(readInt(flag, 0));
    flags.resize(count);  // older games had fewer packs
    return flags;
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
                                                  "4kjhjsyf53d4f13dad1fdf"};

GiftRecord::Fields GiftRecord::read() {
    constexpr size_t kParts = 13, kTiers = 7, kPacks = 6, kRebates = 5;
    const std::string text = SaveDataManager::GetGameArchiveDic(SaveKey::SAVE_GIFT_CENTER_DATA);
    auto parts = split(text, ",");
    if (text.empty()) parts = mapped(kOlderFlags, [](const char* flag) { return MPlayerPrefs::GetString(flag); });
    else if (parts.size() != kParts) keepDamaged(SaveKey::SAVE_GIFT_CENTER_DATA, text);
    parts.resize(kParts);
    return {.cardEnd = {dateOf(parts[0]), dateOf(parts[1])},
            .cardGot = {dateOf(parts[2]), dateOf(parts[3])},
            .tiers = {dateOf(parts[4]), flagsOf(parts[5], kTiers), readInt(parts[7], 0)},
            .packs = {dateOf(parts[8]), flagsOf(parts[9], kPacks)},
            .tiersEnd = dateOf(parts[6]),
            .rebateEnd = dateOf(parts[11]),
            .rebate = flagsOf(parts[10], kRebates),
            .advance = readInt(parts[12], 0)};
}

void GiftRecord::save() {
    Fields& f = fields();
    f.tiersEnd = GetEndTime();
    f.rebateEnd = GetRebateEndTime();
    SaveDataManager::SaveDataInCache(
        SaveKey::SAVE_GIFT_CENTER_DATA,
        join(std::array{f.cardEnd[0].text(), f.cardEnd[1].text(), f.cardGot[0].text(), f.cardGot[1].text(),
                        f.tiers.day.text(), join(f.tiers.taken, "_"), f.tiersEnd.text(), textOf(f.tiers.pay),
                        f.packs.day.text(), join(f.packs.taken, "_"), join(f.rebate, "_"), f.rebateEnd.text(),
                        textOf(f.advance)},
             ","));
    onChange.get()();
}

GiftRecord::OfDay GiftRecord::today(const OfDay& last) {
    if (!WelfareRecord::isNewDay(last.day)) return last;
    return {TimeDataManager::NowTime(), std::vector<int>(last.taken.size())};
}

// ---- Month cards --------------------------------------------------------------------------------------------------

DateTime GiftRecord::GetBuyDate(int card) { return fields().cardEnd.at(size_t(card)); }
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
    OfDay& tiers = fields().tiers = today(fields().tiers);
    tiers.taken.at(size_t(tier)) = 1;
    save();
}

int GiftRecord::GetTodayPay() { return today(fields().tiers).pay; }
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

std::vector<int> GiftRecord::GetRebateBuyState() { return fields().rebate; }
void GiftRecord::SetRebateBuyState(int pack) {
    fields().rebate.at(size_t(pack)) = 1;
    save();
}
int GiftRecord::GetAdvanceBuyNum() { return fields().advance; }
void GiftRecord::SetAdvanceBuyNum(int buyNum) {
    fields().advance = buyNum;
    save();
}
