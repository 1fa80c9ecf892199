#include "game/cards_skins/skin_month_card.h"

#include "engine/base/settings_store.h"
#include "game/core/data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/items/goods_grants.h"

static constexpr const char *SAVE_BUY_DATE = "bsd", *SAVE_GOT = "gsd";

static const AtReset dayOfSkinCard("SkinShopMonthCard::ClearData", SkinMonthCard::ClearData);
// Asking moves what an older game kept into the save.
static const AtReset oldSkinCard("SkinShopMonthCard::ReadOldData", [] {
    MPlayerPrefs::GetInt(SAVE_GOT);
    MPlayerPrefs::GetString(SAVE_BUY_DATE);
});

static std::optional<TimeSpan> sinceStart() {
    auto buyDate = DateTime::parse(MPlayerPrefs::GetString(SAVE_BUY_DATE));
    if (!buyDate) return {};
    return std::max(TimeSpan(), TimeDataManager::NowTime() - *buyDate);
}

void SkinMonthCard::PaySuccess() {
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetString(SAVE_BUY_DATE, TimeDataManager::NowTime().dayText());
    MPlayerPrefs::SetInt(SAVE_GOT, 0);
}

std::optional<TimeSpan> SkinMonthCard::timeLeft() {
    constexpr int kDays = 30;
    auto since = sinceStart();
    if (!since || since->days() >= kDays) return {};
    return TimeSpan::ofDays(kDays) - *since - TimeSpan{1};  // its last moment is 23:59:59
}

bool SkinMonthCard::isPickTaken() { return MPlayerPrefs::GetInt(SAVE_GOT) == 1; }
Rows<MonthCardData> SkinMonthCard::rows() { return DataManager::Instance()->GetMonthCardDataByType(1); }

std::optional<GoodsInfo> SkinMonthCard::Pick(const MonthCardData& row) {
    if (!canPick()) return {};
    SettingsStore::Group together(settings());
    GoodsGrants::AddAllData(row.ItemID, kPicked);
    MPlayerPrefs::SetInt(SAVE_GOT, 1);
    return GoodsInfo(row.ItemID, kPicked, 1);
}

void SkinMonthCard::ClearData() {
    constexpr int kForgotten = 31;  // days
    MPlayerPrefs::SetInt(SAVE_GOT, 0);
    if (auto since = sinceStart(); since && since->days() >= kForgotten) MPlayerPrefs::SetString(SAVE_BUY_DATE, "");
}
