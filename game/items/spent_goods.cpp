// What the player has spent: ever, of the goods that events and web pages ask for; and of diamonds today and this week.
#include "engine/base/log.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/events/new_year_diamond_return_manager.h"
#include "game/items/items_manager.h"

namespace {
constexpr const char *SAVE_CONSUME_COUNT = "wb80z7e577dl", *RECORD_TODAY_CONSUME = "tcd",
                     *RECORD_Weekly_CONSUME = "weekdiacon";

struct Spent {
    int64_t consumeCoin = 0, consumeDia = 0, consumePlasma = 0, consumeHonorCurrency = 0;
    int totalDiamond = 0;  // today
    int weeklyDiamondConsume = 0;

    void readTotals(const std::string& text) {
        if (text.empty()) return;
        auto parts = split(text, text.find('_') == text.npos ? "-" : "_");  // older games wrote 7-100-20-0-3
        if (text.find('_') == text.npos && parts.size() == 5) parts.erase(parts.begin());
        parts.resize(std::max<size_t>(parts.size(), 4));
        size_t place = 0;
        for (auto* total : {&consumeCoin, &consumeDia, &consumePlasma, &consumeHonorCurrency}) {
            auto saved = readInt64(parts[place++]);
            if (!saved) keepDamaged(SAVE_CONSUME_COUNT, text);
            *total = saved.value_or(0);
        }
    }
    std::string totals() const {
        return join(std::array{consumeCoin, consumeDia, consumePlasma, consumeHonorCurrency}, "_");
    }
};
Global<std::optional<Spent>> known;

Spent& spent() {
    if (!known.get()) ItemsManager::ReadData();
    return *known.get();
}

const AtReset day("ItemsManager::ClearData", ItemsManager::ClearData);
const AtReset week("ItemsManager::WeeklyClearData", ItemsManager::WeeklyClearData);
const AtReset saveRead("ItemsManager::ReadData", ItemsManager::ReadData);
const AtReset purseRead("ItemsManager::ResetData", &ItemsManager::ResetData);
}

void ItemsManager::ReadData() {
    Spent& spent = known->emplace();
    spent.totalDiamond = MPlayerPrefs::GetInt(RECORD_TODAY_CONSUME);
    spent.weeklyDiamondConsume = MPlayerPrefs::GetInt(RECORD_Weekly_CONSUME);
    spent.readTotals(MPlayerPrefs::GetString(SAVE_CONSUME_COUNT));
}

static int64_t* everSpent(int item) {  // none for goods that aren't counted
    switch (item) {
        case int(AllItems::钻石): return &spent().consumeDia;
        case int(AllItems::金币): return &spent().consumeCoin;
        case int(AllItems::荣誉币): return &spent().consumeHonorCurrency;
        case int(AllItems::等离子): return &spent().consumePlasma;
        default: return nullptr;
    }
}
int64_t ItemsManager::GetConsumeData(GoodsId item) {
    int64_t* total = everSpent(item);
    return total ? *total : 0;
}
void ItemsManager::SaveConsumeData(GoodsId item, int count) {
    if (int64_t* total = everSpent(item)) *total += count;
    MPlayerPrefs::SetString(SAVE_CONSUME_COUNT, spent().totals());
}

// What comes back on a later day, or in a later week, was never spent in this one.
static int changed(int& total, int delta) { return total = std::max(0, total + delta); }

int ItemsManager::GetTodayConsumeDiamond() { return spent().totalDiamond; }
void ItemsManager::SaveTodayConsumeDiamond(int delta) {
    MDebug::Log("SaveTodayConsumeDiamond", delta);
    const int before = spent().totalDiamond, now = changed(spent().totalDiamond, delta);
    MPlayerPrefs::SetInt(RECORD_TODAY_CONSUME, now);
    NewYearDiamondReturnManager::CountSpent(now - before);
}

int ItemsManager::GetWeeklyDiamondConsume() { return spent().weeklyDiamondConsume; }
void ItemsManager::SaveWeeklyDiamondConsume(int num) {
    MDebug::Log("SaveWeeklyDiamondConsume", num);
    MPlayerPrefs::SetInt(RECORD_Weekly_CONSUME, changed(spent().weeklyDiamondConsume, num));
}

void ItemsManager::ClearData() {
    spent().totalDiamond = 0;
    MPlayerPrefs::SetInt(RECORD_TODAY_CONSUME, 0);
}
void ItemsManager::WeeklyClearData() {
    spent().weeklyDiamondConsume = 0;
    MPlayerPrefs::DeleteKey(RECORD_Weekly_CONSUME);
}
