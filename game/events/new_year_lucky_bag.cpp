/*
 * Sells lucky bags for blessings, with a daily limit for each kind, and adds blessings once a day.
 * open checks left, then UseItem takes the price and runs the action that picks the bag, counts it
 * and adds its goods. The counters are saved under a key for each kind and ClearData removes them
 * at the reset; the mark of the first special bag outlives that.
 */
#include "game/events/new_year_lucky_bag.h"

#include "engine/base/settings_store.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/events/festival_center.h"
#include "game/flow/main_panel.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/rate_show_window.h"

namespace {
using BagKind = NewYearLuckyBagManager::Kind;
constexpr int kNormalBag = 4023, kFirstSpecialBag = 4024, kSpecialBag = 4025, kDailyBlessings = 4;
constexpr const char *kLastBlessing = "autoab", *kFirstOpened = "sffirstopen";
const AtReset bagsOfDay("NewYearLuckyBagManager::ClearData", [] {
    NewYearLuckyBagManager::ClearData();
    if (MainPanelManager::IsExistence) NewYearLuckyBagManager::DailyAddBless();  // he is in town at midnight
});

const char* openedKey(BagKind kind) { return kind == BagKind::Normal ? "sfdno" : "sfdso"; }

const OddsPage bagOdds(11, [] {
    std::vector<OddsPage::Group> groups;
    for (int id : {kNormalBag, kFirstSpecialBag, kSpecialBag}) {
        auto bag = GiftDataManager::Instance()->getGiftData(id);
        // A chance c covers c + 1 of the 101 numbers from 0 to 100: for 49 that is 50 * 100 / 101,
        // about 49.5 percent.
        groups.push_back({bag->Name, oddsOfOne(*bag, float(bag->GoodChance.at(0) + 1) * 100 / 101)});  // 0 to 100
    }
    return groups;
});
}

void NewYearLuckyBagManager::DailyAddBless() {
    if (!FestivalActivity_CenterManager::CurFestival()) return;  // those without bags save up for one that has some
    const auto last = DateTime::parse(MPlayerPrefs::GetString(kLastBlessing)).value_or(DateTime());
    if (!TimeDataManager::isNewDay(last)) return;
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetString(kLastBlessing, TimeDataManager::NowTime().text());
    GoodsGrants::AddAllData(AllItems::福气值, kDailyBlessings);
}

void NewYearLuckyBagManager::ClearData() {
    for (Kind kind : {Kind::Normal, Kind::Special}) MPlayerPrefs::DeleteKey(openedKey(kind));
}
void NewYearLuckyBagManager::TestClearData() {
    ClearData();
    MPlayerPrefs::DeleteKey(kFirstOpened);
}
int NewYearLuckyBagManager::left(Kind kind) {
    return std::max(0, MaxOpenCount - MPlayerPrefs::GetInt(openedKey(kind)));
}
// At four blessings a day, one day pays for a normal bag, and a special one takes three days.
int NewYearLuckyBagManager::priceOf(Kind kind) { return kind == Kind::Normal ? 3 : 10; }

std::vector<GoodsInfo> NewYearLuckyBagManager::open(Kind kind, Action<> tooPoor) {
    std::vector<GoodsInfo> given;
    if (left(kind) == 0) return given;
    // given and kind are held by reference, so UseItem must run this before open returns; if it
    // isn't run, given stays empty.
    Action<> take([&] {
        int bag = kNormalBag;
        if (kind == Kind::Special) {
            // The mark is read before it is set, so the first special bag is 4024 and later ones
            // are 4025, until TestClearData.
            bag = MPlayerPrefs::GetInt(kFirstOpened) == 0 ? kFirstSpecialBag : kSpecialBag;
            MPlayerPrefs::SetInt(kFirstOpened, 1);
        }
        MPlayerPrefs::SetInt(openedKey(kind), MPlayerPrefs::GetInt(openedKey(kind)) + 1);
        auto boxes = GiftDataManager::Instance();
        given = GoodsGrants::AddAllData(boxes->GetGiftFromLuckBag(bag), boxes->getGiftData(bag)->GoodLv_1.at(0));
    });
    ItemsManager::Instances()->UseItem(AllItems::福气值, priceOf(kind), take, tooPoor);
    return given;
}
