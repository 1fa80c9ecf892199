/*
 * Gives a sock for a wish when five hours have passed since the last one, and exchanges socks for
 * goods. The time of the last wish is saved here; the red dot and wish share the same check of it.
 */
#include "game/events/new_year_wish.h"

#include "engine/base/settings_store.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/events/festival_center.h"
#include "game/flow/goods_grants.h"
#include "game/items/items_manager.h"

namespace {
constexpr const char* kLastWish = "lastwish";
const TimeSpan kWishPause = TimeSpan::ofHours(5);
const FestivalDot sockDot(EnumFestivalActivity::许愿, NewYearWishManager::CanShowRedpoint);
}

TimeSpan NewYearWishManager::sinceWish() {
    return TimeDataManager::NowTime() - DateTime::parse(MPlayerPrefs::GetString(kLastWish)).value_or(DateTime());
}
// Exactly five hours is enough.
bool NewYearWishManager::CanShowRedpoint() { return sinceWish() >= kWishPause; }

bool NewYearWishManager::wish() {
    if (!FestivalActivity_CenterManager::isOn(EnumFestivalActivity::许愿) || !CanShowRedpoint()) return false;
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetString(kLastWish, TimeDataManager::NowTime().text());
    GoodsGrants::AddAllData(AllItems::圣诞袜, 1, OUTPUTTYPE::游戏内活动);
    return true;
}

bool NewYearWishManager::exchange(int goods, int count, int socks) {
    // It refers to goods and count, so UseItem must run it before exchange returns.
    Action<> give([&] { GoodsGrants::AddAllData(goods, count, OUTPUTTYPE::游戏内活动); });
    return ItemsManager::Instances()->UseItem(AllItems::圣诞袜, socks, give, Action<>([] {}));
}
