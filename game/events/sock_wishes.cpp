/*
 * Lets a wish bring a sock after each pause and takes socks for goods. The one thing saved is the
 * time of the last wish, as text under the flag given to the constructor. `isOn` limits wishing
 * but not `exchange`, so socks can still be spent when the wishes are over.
 */
#include "game/events/sock_wishes.h"

#include "engine/base/settings_store.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/events/festival_center.h"
#include "game/flow/goods_givers.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"

static bool isSockFestival() { return FestivalActivity_CenterManager::isOn(EnumFestivalActivity::许愿); }
const SockWishes NewYearWishManager::wishes("lastwish", isSockFestival);
static const FestivalDot sockDot(EnumFestivalActivity::许愿, NewYearWishManager::CanShowRedpoint);
static const GoodsGiver socks(GiverTurn::OwnPages,
                              duringEvent({PanelName::FestivalCenter_Window}, {AllItems::圣诞袜}, isSockFestival));

SockWishes::SockWishes(std::string lastWish, std::function<bool()> isOn)
    : lastWish(std::move(lastWish)), isOn(std::move(isOn)) {}

TimeSpan SockWishes::sinceWish() const {
    // Without a readable time the default date counts, which is so long ago that a wish is due.
    return TimeDataManager::NowTime() - DateTime::parse(MPlayerPrefs::GetString(lastWish)).value_or(DateTime());
}
static const TimeSpan kPause = TimeSpan::ofHours(5);
bool SockWishes::isDue() const {
    // If the clock was a day ahead at the last wish, this is -24 hours and a wish is due. At -2
    // hours one still has to wait.
    return sinceWish() >= kPause || sinceWish() <= -kPause;  // a clock that was once wrong locks no wishes
}
// Those -2 hours give 7 hours, more than the pause; an overdue wish gives a negative number.
int SockWishes::secondsLeft() const { return int((kPause - sinceWish()).totalSeconds()); }

bool SockWishes::wish() const {
    if (!isOn() || !isDue()) return false;
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetString(lastWish, TimeDataManager::NowTime().text());
    GoodsGrants::AddAllData(AllItems::圣诞袜, 1, OUTPUTTYPE::游戏内活动);
    return true;
}

void SockWishes::TestResetWish() const {
    MPlayerPrefs::SetString(lastWish, (TimeDataManager::NowTime() - kPause + TimeSpan::ofSeconds(5)).text());
}

bool SockWishes::exchange(int goods, int count, int socks) {
    // Asked before any socks are taken.
    if (!GoodsGrants::CanSell({{goods, count, 1}})) return false;
    Action<> give([&] { GoodsGrants::AddAllData(goods, count, OUTPUTTYPE::游戏内活动); });
    return ItemsManager::Instances()->UseItem(AllItems::圣诞袜, socks, give, Action<>([] {}));
}
