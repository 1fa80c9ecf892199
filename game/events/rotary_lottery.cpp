/*
 * Keeps the rules and the saved state of the lottery: draws left, the wait, and the last place.
 * `SelectAward` makes a ring, the caller shows it and hands the same one to `Draw`, which returns
 * an index into it. Nothing is kept in memory between calls; each question is answered from the
 * settings.
 */
#include "game/events/rotary_lottery.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "game/ads_mail/video_play_manager.h"
#include "game/core/time_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/lottery_data.h"

static Rows<LotteryItemInfo> lotteryPool(int quality) {
    static const LateTable<Rows<LotteryItemInfo>> all{"LotteryBox", "Box"};
    return filtered(*all, [quality](auto& row) { return row->itemQuality == quality; });
}

Rows<LotteryItemInfo> RotaryLottery::SelectAward() {
    // The commonest quality fills the rest of the 14 places: 14 - 2 - 3 - 4 = 5 at least, 14 - 1 -
    // 1 - 2 = 10 at most.
    const int best = Random::through(1, 2), great = Random::through(1, 3), good = Random::through(2, 4);
    const std::array counts{NUM_OF_AWARD - best - great - good, good, great, best};
    Rows<LotteryItemInfo> ring;
    for (size_t i = 0; i < counts.size(); i++) {
        const auto pool = lotteryPool(int(i) + 1);
        // Drawn anew for each place, so a prize may lie on the ring twice.
        for (int j = 0; j < counts[i]; j++) ring.push_back(Random::of(pool));
    }
    // The places were filled quality by quality; this mixes them.
    for (size_t left = ring.size(); left > 1; left--) std::swap(ring[left - 1], ring[Random::index(left)]);
    return ring;
}

static std::string lotteryDay() { return DateTime::now().dayText(); }
int RotaryLottery::remainLotteryTimes() {
    const bool isToday = settings().text(SAVE_LOTTERY_TODAY_DATE) == lotteryDay();
    // A count from another day is ignored, not reset; the next draw overwrites it.
    return isToday ? settings().integer(SAVE_LOTTERY_REMAIN_TIMES) : MAX_LOTTERY_NUM;
}
// Whatever was saved, the wait is never longer than an hour.
int RotaryLottery::remainLotteryCD() { return std::clamp(TimeDataManager::GetDeltaTime(SAVE_REMAIN_CD), 0, CD_TIME); }
bool RotaryLottery::canClearRemainCD() {
    return remainLotteryTimes() > 0 && remainLotteryCD() > 0 && VideoPlayManager::isOffered(VideoPosEnum::免费钻石);
}
void RotaryLottery::ClearRemainCD() {
    VideoPlayManager::PlayVideo(VideoPosEnum::免费钻石,
                                Action<>([] { TimeDataManager::RecordTime(SAVE_REMAIN_CD, 0); }));
}
int RotaryLottery::lastSelectPos() { return std::clamp(settings().integer(SAVE_LAST_SELECT_POS), 0, NUM_OF_AWARD - 1); }

int RotaryLottery::Draw(const Rows<LotteryItemInfo>& ring) {
    if (remainLotteryTimes() < 1 || remainLotteryCD() > 0) return -1;
    constexpr int kPurpose = 100009;
    int place = -1;
    // Refers to locals of `Draw`, so it has to run within `UseItem`. If it doesn't, `place` stays
    // -1.
    Action<> give([&] {
        SettingsStore::Group together(settings());
        place = Random::weighted(mapped(ring, [](auto& prize) { return prize->itemProb; }));
        GoodsGrants::AddAllData(ring.at(size_t(place))->itemId, ring[size_t(place)]->itemNum, OUTPUTTYPE::游戏内活动);
        // Before the date: on a new day the old date makes this 3 - 1 = 2. With today's date
        // already saved, yesterday's 0 would count and become -1.
        settings().set(SAVE_LOTTERY_REMAIN_TIMES, remainLotteryTimes() - 1);
        settings().set(SAVE_LOTTERY_TODAY_DATE, lotteryDay());
        settings().set(SAVE_LAST_SELECT_POS, place);
        TimeDataManager::RecordTime(SAVE_REMAIN_CD, CD_TIME);
    });
    ItemsManager::Instances()->UseItem(AllItems::钻石, costMoney, give, {}, QPayReason::购买物品, kPurpose, 1);
    return place;
}
