/*
 * Keeps the saved state of the challenge, books each run and works out what a victory pays. The
 * rules reach the record through today(), which loads it on first use and clears the daily part
 * when the day has changed. beginRun takes the stake, marks the hero and counts the run in
 * advance, and gives the Play a way to take back the last two. A victory comes in through
 * givePrizes, which draws the next multiplier, adds the first gift of the day and credits the
 * goods. Pools and their progress outlive the day, so a series goes on where it stopped.
 */
#include "game/modes/infinity_challenge.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/hero_data.h"
#include "game/items/gift_data.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/modes/battle_town_data.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/victories.h"

using Challenge = UniverseChaseOrdersManager;

struct Challenge::Record {
    DateTime currentDate;  // the day that these belong to: whether he has won, who was lent, and runs
    int todayWinNum = 0;
    std::vector<int> usedId;
    int todayRemainCount = 0;  // for all its name, it counts up
    // For each table its pool, -1 for none yet, and how many victories have drawn from it
    std::vector<int> currentPool = std::vector(kLevels, -1), currentRateProgress = std::vector(kLevels, 0);
    bool firstTime = false;  // the first victory of all was paid
};

Global<int> Challenge::currentSelectLevel;
Global<std::shared_ptr<Challenge::Record>> Challenge::kept;
static const AtReset newDay("UniverseChaseOrdersManager::ClearData", Challenge::ClearData);
static const AtReset otherSave("UniverseChaseOrdersManager::ResetData", Challenge::ResetData);

// ---- The day ------------------------------------------------------------------------------------------------------

Challenge::Record Challenge::ReadData() {
    const std::string text = SaveDataManager::GetGameArchiveDic(SAVE_UCOM_DATA);
    if (text.empty()) return {};
    SavedValues saved(SAVE_UCOM_DATA, text, ",", 7);
    // The indexes follow the order in which SaveData writes, not that of the members: progress is
    // value 2, the pools are value 3, the lent heroes value 5. A change on either side needs the
    // same on the other, and in the count of 7. A negative number of runs is raised to 0, or it
    // would add to the allowance.
    const Record record{saved.date(0),
                        saved.number(1),
                        saved.numbers(5, "_"),
                        std::max(0, saved.number(6)),
                        saved.numbers(3, "_", kLevels),
                        saved.numbers(2, "_", kLevels),
                        saved.number(4) != 0};
    saved.keepIfDamaged();
    return record;
}

// On a device that the challenge is new to, all runs of the day are there, whatever a save brings along.
void Challenge::beginOnDevice() {
    constexpr const char* kBegun = "resetpstUniver";
    if (settings().has(kBegun)) return;
    SettingsStore::Group together(settings());
    settings().set(kBegun, std::string("yes"));
    // The exchange yields the old count, so a save is written only if there was something to
    // clear.
    if (std::exchange((*kept)->todayRemainCount, 0)) SaveData();
}

Challenge::Record& Challenge::today() {
    if (!*kept) {
        // kept has to be filled before beginOnDevice, which dereferences it and may call SaveData,
        // and that comes back here.
        kept = std::make_shared<Record>(ReadData());
        beginOnDevice();
    }
    Record& record = **kept;
    // Only the daily part is cleared; pools, progress and firstTime stay. Nothing is written yet:
    // the next SaveData takes it along, and after a restart before that the old date leads to the
    // same clearing again.
    if (TimeDataManager::isNewDay(record.currentDate)) {
        record.currentDate = TimeDataManager::countedDay();
        record.todayWinNum = record.todayRemainCount = 0;
        record.usedId.clear();
    }
    return record;
}

void Challenge::SaveData() {
    const Record& record = today();
    // The positions are the format: ReadData fetches each value by its index. Lists are joined by
    // underscores because the comma separates the values.
    const std::vector<std::string> values{
        textOf(record.currentDate),     textOf(record.todayWinNum),   join(record.currentRateProgress, "_"),
        join(record.currentPool, "_"),  record.firstTime ? "1" : "0", join(record.usedId, "_"),
        textOf(record.todayRemainCount)};
    SaveDataManager::SaveData(SAVE_UCOM_DATA, join(values, ","));
}

// The call alone is enough, since today() does the clearing itself if the date has changed.
void Challenge::ClearData() { today(); }
// Drops the record in memory without saving it; the next today() reads the new save.
void Challenge::ResetData() { kept = nullptr; }

int Challenge::GetAllNums() {
    // Indexed by VIP level, 0 to 12: level 0 has 3 runs, level 12 has 10. A level outside that
    // range makes at() throw, so a new level needs a new entry.
    static constexpr std::array runs{3, 4, 4, 4, 5, 5, 5, 6, 6, 6, 8, 8, 10};
    return runs.at(size_t(VipTowerSys::VipLevel()));
}
int Challenge::GetTodayRemainCount() { return std::max(0, GetAllNums() - today().todayRemainCount); }
int Challenge::GetTodayWin() { return today().todayWinNum; }
bool Challenge::hasEverWon() { return today().firstTime; }
const std::vector<int>& Challenge::GetUsedRoleId() { return today().usedId; }
void Challenge::SetUsedId(int hero) {
    today().usedId.push_back(hero);
    SaveData();
}

// ---- A run --------------------------------------------------------------------------------------------------------

Play Challenge::beginRun(const Shared<HeroData>& hero) {
    const BattleTown& town = table();
    // A copy, not a reference, taken before anything is changed, so that returnTry can put back
    // the count and the used hero. The stake is not part of the record; it travels in .stake.
    const Record before = today();
    SettingsStore::Group together(settings());
    ItemsManager::Instances()->AddItems(town.Type, -town.Price);
    // Raised before SetUsedId, whose SaveData then writes the count together with the hero.
    today().todayRemainCount++;
    SetUsedId(hero->heroID());
    return {.kind = FROMTYPE::无限挑战,
            .stage = kFirstStage + currentSelectLevel,
            .team = {hero},
            .stake = {town.Type, town.Price},
            .returnTry = Action<>([before] {
                // If the day has turned since the run began, the old date comes back with the
                // copy, and the today() inside SaveData clears the daily part once more.
                today() = before;
                SaveData();
            })};
}

// ---- What a victory pays ------------------------------------------------------------------------------------------

const BattleTown& Challenge::table(int level) { return *DataManager::Instance()->battleTownInfo->at(size_t(level)); }

constexpr int kVictoriesOfAPool = 34;

// Returns the pool that the table is drawing from, or picks a new one by weight and starts it at
// 0. A pool serves 34 victories: with drawn at 33 it is used once more, GetCTDropThings raises
// that to 34, and the next victory gets a new pool. A pool that the table does not list, such as
// the initial -1, is replaced as well.
int Challenge::GetRatePool(int level, const std::vector<float>& weights) {
    Record& record = today();
    int& pool = record.currentPool.at(size_t(level));
    int& drawn = record.currentRateProgress.at(size_t(level));
    const std::vector<int>& pools = DataManager::Instance()->battleTownInfo[level]->Rate;
    if (contains(pools, pool) && drawn >= 0 && drawn < kVictoriesOfAPool) return pool;
    drawn = 0;
    // Fractions are cut off: a weight of 12.5 counts as 12.
    const std::vector<int> whole(weights.begin(), weights.end());
    // A negative result of the draw falls back to the first pool.
    pool = pools.at(size_t(std::max(0, Random::weighted(whole))));
    return pool;
}

// One of the goods at most, by chances in percent
static void drawOne(std::vector<MapDropThings>& prizes, const std::vector<int>& goods, const std::vector<int>& counts,
                    const std::vector<int>& chances) {
    int draw = Random::until(0, 100);
    // Walks through the chances, taking each one missed off the draw. With chances 20 and 30, a
    // draw of 35 misses the first, becomes 15 and hits the second; a draw of 60 passes both and
    // gives nothing. An entry that is hit with a count of 0 also ends the draw empty-handed.
    for (size_t i = 0; i < chances.size(); draw -= chances[i++]) {
        if (draw >= chances[i]) continue;
        if (counts.at(i)) prizes.push_back({goods.at(i), counts[i]});
        return;
    }
}

static void addGift(std::vector<MapDropThings>& prizes, const GiftBattle& gift) {
    // The first group is certain, apart from counts of 0; the other two are drawn independently,
    // one item at most from each.
    for (size_t i = 0; i < gift.Goods1.size(); i++)
        if (gift.Num1.at(i)) prizes.push_back({gift.Goods1[i], gift.Num1[i]});
    drawOne(prizes, gift.Goods2, gift.Num2, gift.Prob2);
    drawOne(prizes, gift.Goods3, gift.Num3, gift.Prob3);
}

std::vector<MapDropThings> Challenge::GetCTDropThings(int level) {
    constexpr int kFragments = 26;
    auto tables = DataManager::Instance();
    const BattleTown& town = *tables->battleTownInfo[level];
    const BattleTownConfig& with = *tables->battleTownConfigInfo[level];
    Record& record = today();
    // Prob2 is for the first victory of all, at whichever table, and the exchange marks it as
    // used. The weights matter only when GetRatePool has to pick a new pool.
    const int pool = GetRatePool(level, std::exchange(record.firstTime, true) ? town.Prob2 : town.Prob1);
    // Read after GetRatePool, which may just have set the progress back to 0.
    const size_t drawn = size_t(record.currentRateProgress.at(size_t(level))++);
    // Pool numbers and the entries of Times count from 1: pool 3 is row 2, and an entry of 4 means
    // Rate[3].
    const float multi = with.Rate.at(size_t(tables->battleTownRollInfo[pool - 1]->Times.at(drawn) - 1));
    // With rates 1, 2, 2 and a multiplier of 2 the place is 2, even if Times pointed to the middle
    // one. The exact comparison is sure to end, as multi was copied from this same list.
    size_t place = with.Rate.size() - 1;  // what comes along belongs to the multiplier: of equal ones to the last
    while (with.Rate[place] != multi) place--;
    // Written before the prizes are put together, so the drawn number stays used whatever follows.
    SaveData();

    // The multiplied stake has to stay first, because InfinityPrize shows the first drop as such.
    // The product is cut to a whole number.
    std::vector<MapDropThings> prizes{{town.Type, int(multi * float(town.Price))}};
    if (int fragments = with.Debris.at(place)) prizes.push_back({kFragments, fragments});
    if (int gift = with.Gift.at(place)) addGift(prizes, *tables->giftBattleInfo[gift - 1]);
    return prizes;
}

void Challenge::OnSuccess() {
    today().todayWinNum = 1;
    SaveData();
}

static std::vector<MapDropThings> givePrizes(const Play& run) {
    const int level = run.stage - Challenge::kFirstStage;
    auto prizes = Challenge::GetCTDropThings(level);
    // Asked before OnSuccess, which sets the flag; afterwards no victory would count as the first.
    run.victory->isFirstOfDay = !Challenge::GetTodayWin();
    if (run.victory->isFirstOfDay) {
        auto& gift = Challenge::table(level).FirstGift;
        prizes.push_back({gift.at(0), gift.at(1)});
    }
    Challenge::OnSuccess();
    for (auto& prize : prizes) GoodsGrants::AddAllData(prize.ID, prize.Num, OUTPUTTYPE::无限挑战);
    return prizes;
}

// Leaving needs no charge here, only the warning: beginRun has already taken the stake.
static const VictoryOf wonRun(FROMTYPE::无限挑战, {.output = OUTPUTTYPE::无限挑战,
                                                   .energy = 0,
                                                   .isAboutGrowth = false,
                                                   .canTryAgain = false,
                                                   .leaving = "现在退出，报名费就归擂主了。要退出吗？",
                                                   .give = givePrizes,
                                                   .moment = "modes/InfinityPrize",
                                                   .seconds = 5.2f});
