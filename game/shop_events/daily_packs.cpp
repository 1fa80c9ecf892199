/*
 * Runs two pages of daily gifts: small packs that open by VIP level, and tiers that open by the
 * amount topped up that day. GiftRecord holds what was taken, and the pages, their red dots and
 * their buttons ask the same small tests on it. A button tests again, then marks the gift as taken
 * and grants it within one settings group. The small packs are also registered as a source of
 * their goods, so that who lacks some can be led here. Packs count from 1, while rows, records and
 * tiers count from 0.
 */
#include "game/shop_events/daily_packs.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/tasks/presents.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(SmallChargingManager, fields(Packs), calls(BtnBuy))
DESCRIBE_TYPE(DayChargingManager, fields(Tiers, todayPayTxt, remainDay), calls(BtnOfGetAward))

// ---- Small packs --------------------------------------------------------------------------------------------------

static const GiftVIPInfo& smallPack(int row) { return *DataManager::Instance()->giftVIPInfo->at(size_t(row)); }

std::vector<GoodsInfo> SmallChargingManager::SmallChargeGoods(int row) {
    const GiftVIPInfo& pack = smallPack(row);
    std::vector<GoodsInfo> goods;
    for (size_t i = 0; i < pack.Goods1.size(); i++) goods.emplace_back(pack.Goods1[i], pack.Goods1num.at(i), 1);
    return goods;
}

bool SmallChargingManager::isTaken(int pack) { return GiftRecord::GetPayState().at(size_t(pack - 1)) == 1; }
bool SmallChargingManager::CheckVIP(int pack) { return VipTowerSys::VipLevel() >= smallPack(pack - 1).VipNeed; }

// The first two are always there, and call nobody.
bool SmallChargingManager::CanShowRedPoint() {
    constexpr std::array kCalling{3, 4, 5, 6};
    return TimeDataManager::isServerTime &&
           std::ranges::any_of(kCalling, [](int pack) { return !isTaken(pack) && CheckVIP(pack); });
}

static constexpr std::array kPacks{1, 2, 3, 4, 5, 6};
// A pack that the player's level doesn't open counts as not holding the goods, so nobody is sent
// to a pack he can't take.
static bool isInPack(int pack, GoodsId goods) {
    return contains(smallPack(pack - 1).Goods1, goods) && SmallChargingManager::CheckVIP(pack);
}
static bool isInSmallPacks(GoodsId goods) {
    return std::ranges::any_of(kPacks, [&](int pack) { return isInPack(pack, goods); });
}
// Goods that lie in several open packs count as left until the last of these is taken.
static bool isLeftToday(GoodsId goods) {
    return std::ranges::any_of(kPacks,
                               [&](int pack) { return isInPack(pack, goods) && !SmallChargingManager::isTaken(pack); });
}
static std::string untilTomorrow(GoodsId goods) {
    return isLeftToday(goods) ? "" : "今天的已经拿过了，明天的天天礼包里又有";
}
static const GoodsGiver smallPacks(GiverTurn::SmallPacks, {.page = tabOf<GiftCenterWindow>(GIFT_ENUM::礼包136),
                                                           .gives = isInSmallPacks,
                                                           .later = untilTomorrow,
                                                           .place = always("天天礼包")});

// Stamina is looked for by way of the two restorers, and this giver counts only while an open pack
// not yet taken holds one of them.
static bool isRestorerLeft() { return isLeftToday(AllItems::低级体力回复器) || isLeftToday(AllItems::高级体力回复器); }
static const GoodsGiver restorers(GiverTurn::Gifts, {.page = tabOf<GiftCenterWindow>(GIFT_ENUM::礼包136),
                                                     .gives = only({AllItems::体力}, isRestorerLeft),
                                                     .place = always("天天礼包")});

void SmallChargingManager::refresh() {
    for (int pack = 1; pack <= int(Packs.size()); pack++) {
        auto cell = Packs[size_t(pack - 1)];
        const bool isHad = isTaken(pack), isOpen = CheckVIP(pack);
        auto goods = SmallChargeGoods(pack - 1);
        for (size_t i = 0; i < 3; i++) cell->below("Gift" + textOf(i))->get<Tile>()->showGoods(goods, i);
        // One of the three shows at a time, and taken goes first: a pack that was had shows Got
        // whatever the level is.
        cell->below("Got")->setActive(isHad);
        cell->below("Take")->setActive(!isHad && isOpen);
        cell->below("TooLow")->setActive(!isHad && !isOpen);
        const int need = smallPack(pack - 1).VipNeed;
        cell->below("buyLimitText")->get<Label>()->text = need ? fillIn("至尊{0}每日可领", need) : "";
    }
}

void SmallChargingManager::BtnBuy(int pack) {
    if (isTaken(pack)) return;
    if (!CheckVIP(pack)) return sayTip(fillIn("至尊{0}才能打开这个礼包哦！", smallPack(pack - 1).VipNeed));
    SettingsStore::Group together(settings());
    // The record counts from 0, so pack 3 is marked in place 2. The grant goes by itemIds while
    // the tiles show the table's row, so the two must keep the same order.
    GiftRecord::SetPayState(pack - 1);
    GoodsGrants::SetGetWindowUI(GoodsGrants::AddAllData(itemIds.at(size_t(pack - 1)), 1));
}

// ---- For what was topped up ---------------------------------------------------------------------------------------

static Rows<PresentData> topUpGifts() { return presentsOf("TopUps"); }
// The amount itself suffices: with a Need of 60, a day's pay of 60 reaches the tier and 59
// doesn't.
static bool isTopUpReached(int tier) { return GiftRecord::GetTodayPay() >= topUpGifts().at(size_t(tier))->Need; }
static bool isTopUpTaken(int tier) { return GiftRecord::GetGetList().at(size_t(tier)) == 1; }
static bool isTopUpWaiting(int tier) { return isTopUpReached(tier) && !isTopUpTaken(tier); }

int DayChargingManager::GetRemainMinutes() {
    // The cast drops the started minute, so with 59 seconds left this is 0 and the activity counts
    // as over; after the end it goes below 0.
    return int((GiftRecord::GetEndTime() - TimeDataManager::NowTime()).totalMinutes());
}

bool DayChargingManager::CanShowRedpoint() {
    if (!TimeDataManager::isServerTime || isActivityEnd() <= 0) return false;
    for (int tier = 0; tier < int(topUpGifts().size()); tier++)
        if (isTopUpWaiting(tier)) return true;
    return false;
}

void DayChargingManager::refresh() {
    const TimeSpan left = TimeSpan::ofMinutes(std::max(0, GetRemainMinutes()));
    todayPayTxt->text = textOf(GiftRecord::GetTodayPay());
    remainDay->text = fillIn("{0}时{1}分", int(left.totalHours()), left.minutes());
    for (int tier = 0; tier < int(Tiers.size()); tier++) {
        auto cell = Tiers[size_t(tier)];
        auto gift = topUpGifts().at(size_t(tier));
        cell->below("Gift")->get<Tile>()->showGoods(gift->goods(), 0);
        cell->below("Need")->get<Label>()->text = fillIn("当日累计{0}", gift->Need);
        cell->below("Take")->setActive(isTopUpWaiting(tier));
        cell->below("Got")->setActive(isTopUpTaken(tier));
    }
}

void DayChargingManager::BtnOfGetAward(int tier) {
    if (!isTopUpWaiting(tier)) return;
    // Only the first goods of a tier are given, the same that its tile shows; further ones in the
    // table would be passed over.
    const GoodsInfo gift = topUpGifts().at(size_t(tier))->goods().at(0);
    SettingsStore::Group together(settings());
    GiftRecord::SetGetList(tier);
    GoodsGrants::AddAllData(gift.Type, gift.Num, OUTPUTTYPE::游戏内活动);
    GoodsGrants::SetGetWindowUI(gift.Type, gift.Num, 1);
}
