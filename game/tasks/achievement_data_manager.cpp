/*
 * Counts what the player does, decides which achievements are reached, gives their awards and
 * keeps all of it saved. The Count methods only raise and save counters; a later check compares
 * these, the heroes or the player's level with the rows still open and marks those that are
 * reached. Rows and counters are saved separately, yet a new day has to reset both. Init therefore
 * reads the rows before the counters, since reading the counters may begin a day.
 */
#include "game/tasks/achievement_data_manager.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/cards_skins/card_data.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/core/save_entries.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/gear/equipment_data.h"
#include "game/gear/kyvex_data.h"
#include "game/gear/rune_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/energy.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/sdk/q_common_api.h"
#include "game/sdk/qkalvora.h"

template class SingleMono<AchievementDataManager>;
DESCRIBE_TYPE(AchievementDataManager)

static const AtReset dayOfAchievements("AchievementDataManager::ClearData", &AchievementDataManager::ClearData);

// ---- Counting -----------------------------------------------------------------------------------------------------

void AchievementDataManager::CountStoryMode() {
    FinishStoryModeTimesTotal++;
    FinishStoryModeTimesToday++;
    // Goes to the cache only, unlike the other fights counted here, which are saved with send set.
    SaveAchievementData(false);
}
void AchievementDataManager::CountEnterPVPTimes() {
    EnterPVPTimesTotal++;
    EnterPVPTimesToday++;
    SaveAchievementData(true);
}
void AchievementDataManager::CountWinPVPTimes() {
    WinPVPTimesTotal++;
    WinPVPTimesToday++;
    SaveAchievementData(true);
}
void AchievementDataManager::CountFinishPrisionTimes() {
    MDebug::Log("统计完成监狱次数");
    FinishPrisionTimesTotal++;
    FinishPrisionTimesToday++;
    SaveAchievementData(true);
}
void AchievementDataManager::CountFinishPSTowerTimes() {
    FinishPSTowerTimesTotal++;
    FinishPSTowerTimesToday++;
    SaveAchievementData(true);
}
// One call may stand for several levels: 5 levels at once add 5 to both counters, not 1.
void AchievementDataManager::CountEquipmentLevelUpTimes(int levels) {
    EquipmentLevelUpTimesTotal += levels;
    EquipmentLevelUpTimesToday += levels;
    SaveAchievementData(true);
}
void AchievementDataManager::CountEquipmentNumber(bool send) {
    EquipmentNumber++;
    SaveAchievementData(send);
}
void AchievementDataManager::CountRuneNumber() {
    RuneNumber++;
    SaveAchievementData(true);
}
void AchievementDataManager::CountKyvexNumber() {
    KyvexNumber++;
    SaveAchievementData(true);
}
void AchievementDataManager::CountCardNumber() {
    CardNumber++;
    SaveAchievementData(true);
}

// Qualities start at 1 and the array at 0, so quality 5 reads numbers[4], while 0 and 6 give -1.
static int countOf(const AchievementCounters::ByQuality& numbers, int quality) {  // -1 if there is no such quality
    return quality >= 1 && quality <= int(numbers.size()) ? numbers[size_t(quality - 1)] : -1;
}
void AchievementDataManager::countQuality(ByQuality& numbers, int quality, bool send) {
    // Serves as the range check for the index below; an unknown quality changes and saves nothing.
    if (countOf(numbers, quality) < 0) return;
    numbers[size_t(quality - 1)]++;
    SaveAchievementData(send);
}
void AchievementDataManager::CountEquipmentQualityNumber(const EquipmentData& piece, bool send) {
    countQuality(EquipmentQualityNumber, piece.Quality, send);
}
void AchievementDataManager::CountRuneQualityNumber(const RunesData& rune) {
    countQuality(RuneQualityNumber, rune.Quality);
}
void AchievementDataManager::CountKyvexQualityNumber(const KyvexsData& device) {
    countQuality(KyvexQualityNumber, device.Quality);
}
void AchievementDataManager::CountCardQualityNumber(const CardData& card) {
    countQuality(CardQualityNumber, card.Quality);
}

void AchievementDataManager::UpLoadGameData(const std::string& key, const std::string& value) {
    MDebug::LogError("联动任务上传" + key + "=" + value);
    // The upload is for two channels only, though the line above logs the values on any channel.
    std::string channel = QKalvora::getChannelID();
    if (channel == "0008144" || channel == "0006413") QGameTaskAPI::uploadGameData(key, value);
}

// ---- What is reached ----------------------------------------------------------------------------------------------

Rows<Achievement>& AchievementDataManager::getAchievementList() { return DataManager::Instance()->Achievements; }

// Finds the unreached rows with tags 2 to 4. Daily rows are picked by check itself, and steps of
// the journey by neither.
Rows<Achievement> AchievementDataManager::ScreenMissionList(int type) {
    return filtered(getAchievementList(), [&](auto& ach) {
        return !ach->isReached && ach->MissionTag > Achievement::kDaily && ach->MissionTag < Achievement::kJourney &&
               ach->MissionType == type;
    });
}

// The member pointer lets one count serve both levels and qualities; a hero exactly at the bound
// counts.
static int heroesWith(int HeroData::*value, int atLeast) {
    return int(std::ranges::count_if(RoleDataManager::Instance()->RoleList,
                                     [&](auto& hero) { return (*hero).*value >= atLeast; }));
}
int AchievementDataManager::getRoleNumberOfLevel(int level) { return heroesWith(&HeroData::Level, level); }
int AchievementDataManager::getRoleNumberOfQuality(int quality) { return heroesWith(&HeroData::Quality, quality); }

static bool areHeroesThere(const Achievement& ach) {
    using A = AchievementDataManager;
    // RoleID 0 names nobody, and then any hero may count. A named hero who isn't in the list means
    // the row isn't reached.
    auto named = ach.RoleID ? RoleDataManager::Instance()->FindRoleInRolelist(ach.RoleID) : nullptr;
    if (ach.RoleID && !named) return false;
    // For a named hero the level alone decides and RoleAmount is ignored. Otherwise RoleLevel 30
    // with RoleAmount 3 needs three heroes of level 30 or more.
    bool isLevel = named ? named->Level >= ach.RoleLevel : A::getRoleNumberOfLevel(ach.RoleLevel) >= ach.RoleAmount;
    // A RoleLevel of 0 means that no level is asked for. Without this test each hero would pass
    // it.
    return (ach.RoleLevel && isLevel) ||
           (ach.RoleQuality && A::getRoleNumberOfQuality(ach.RoleQuality) >= ach.RoleAmount);
}

using Progress = AchievementDataManager::Progress;
// LevelType picks the counter of today. Type 5 counts raised equipment levels and so takes its
// target from another field; an unknown type gives no value, which isReached treats as not
// reached.
static std::optional<Progress> foughtToday(const Achievement& ach, const AchievementCounters& counted) {
    switch (ach.LevelType) {
        case 1: return Progress{counted.FinishStoryModeTimesToday, ach.LevelPassedTimes};
        case 2: return Progress{counted.FinishPSTowerTimesToday, ach.LevelPassedTimes};
        case 3: return Progress{counted.FinishPrisionTimesToday, ach.LevelPassedTimes};
        case 4: return Progress{counted.EnterPVPTimesToday, ach.LevelPassedTimes};
        case 5: return Progress{counted.EquipmentLevelUpTimesToday, ach.EquipmentLevelUpTimes};
        default: return std::nullopt;
    }
}

bool AchievementDataManager::isReached(const Achievement& ach) const {
    auto isMade = [](auto& numbers, int quality, int amount) {
        int made = countOf(numbers, quality);
        // An unknown quality comes as -1 and is not reached, whatever amount the row asks for.
        return made >= 0 && made >= amount;
    };
    switch (AchievementType(ach.MissionType)) {
        case AchievementType::equipment:
            if (ach.EquipmentID) MDebug::Log("暂无");
            if (ach.EquipmentID) return false;
            if (!ach.EquipmentQuality) return EquipmentLevelUpTimesTotal >= ach.EquipmentLevelUpTimes;
            return isMade(EquipmentQualityNumber, ach.EquipmentQuality, ach.EquipmentAmount);
        case AchievementType::role: return areHeroesThere(ach);
        case AchievementType::rune: return isMade(RuneQualityNumber, ach.RuneQuality, ach.RuneAmount);
        case AchievementType::card: return isMade(CardQualityNumber, ach.CardQuality, ach.CardAmount);
        case AchievementType::player: return PlayerDataManager::Instance()->Player.Level >= ach.PlayerLevel;
        case AchievementType::level: {
            auto fought = foughtToday(ach, *this);
            return fought && fought->done >= fought->target;
        }
        case AchievementType::daily: return CurrentDailyAchievementCount >= ach.DailyAmount;
    }
    // A MissionType outside the enum ends up here and is not reached.
    return false;
}

// Gives the numbers behind isReached as a pair of done and target. An unknown quality is raised
// from -1 to 0, so that no negative count comes out.
AchievementDataManager::Progress AchievementDataManager::progressOf(const Achievement& ach) const {
    auto made = [](auto& numbers, int quality) { return std::max(0, countOf(numbers, quality)); };
    switch (AchievementType(ach.MissionType)) {
        case AchievementType::equipment:
            if (!ach.EquipmentQuality) return {EquipmentLevelUpTimesTotal, ach.EquipmentLevelUpTimes};
            return {made(EquipmentQualityNumber, ach.EquipmentQuality), ach.EquipmentAmount};
        case AchievementType::role: {
            if (!ach.RoleLevel) return {getRoleNumberOfQuality(ach.RoleQuality), ach.RoleAmount};
            // Several heroes are counted as heroes; for a single one the best level tells more.
            // With RoleLevel 30 and heroes of levels 12 and 25 the result is 25 of 30, not 0 of 1.
            if (ach.RoleAmount > 1) return {getRoleNumberOfLevel(ach.RoleLevel), ach.RoleAmount};
            int best = 0;
            for (auto& hero : RoleDataManager::Instance()->RoleList)
                if (!ach.RoleID || hero->RoleID == ach.RoleID) best = std::max(best, hero->Level);
            return {best, ach.RoleLevel};
        }
        case AchievementType::rune: return {made(RuneQualityNumber, ach.RuneQuality), ach.RuneAmount};
        case AchievementType::card: return {made(CardQualityNumber, ach.CardQuality), ach.CardAmount};
        case AchievementType::player: return {PlayerDataManager::Instance()->Player.Level, ach.PlayerLevel};
        case AchievementType::level: return foughtToday(ach, *this).value_or(Progress());
        case AchievementType::daily: return {CurrentDailyAchievementCount, ach.DailyAmount};
    }
    return {};
}

// Marks the rows of one type that are now reached. Types level and daily look among the daily
// rows, the others among the lasting ones. Sorting is left to the callers, and so is saving,
// except for level rows.
void AchievementDataManager::check(AchievementType type) {
    bool isDaily = type == AchievementType::level || type == AchievementType::daily;
    auto open = !isDaily ? ScreenMissionList(int(type)) : filtered(getAchievementList(), [&](auto& ach) {
        return !ach->isReached && ach->MissionTag == Achievement::kDaily && ach->MissionType == int(type);
    });
    for (auto& ach : open) {
        if (!isReached(*ach)) continue;
        ach->isReached = true;
        if (type != AchievementType::level) continue;
        // The mark and the raised count belong together. If only the count were saved, the row
        // would be open at the next start and be counted again.
        SettingsStore::Group together(settings());
        // Only level rows raise this count. Daily rows are measured against it, so they must not
        // add to it themselves.
        CurrentDailyAchievementCount++;
        SaveDatas::SaveAchievementList(true);
        SaveAchievementData(true);
    }
}

// Ends with daily, so that its rows see the count as the level check has just raised it. It
// doesn't save the list itself; only a newly reached level row does.
void AchievementDataManager::CheckMissionAchievement() {
    for (int type = int(AchievementType::equipment); type <= int(AchievementType::daily); type++)
        check(AchievementType(type));
    sortAchievementList();
}
// Saves the list even if nothing new was reached, unlike the overload for all types.
void AchievementDataManager::CheckMissionAchievement(AchievementType type) {
    check(type);
    sortAchievementList();
    SaveDatas::SaveAchievementList(true);
}

void AchievementDataManager::sortAchievementList() {
    // False sorts before true: rows with an award to fetch come first, then unreached ones, then
    // those already paid, each group by ID. A reached row 9 thus stands before an unreached row 2.
    std::ranges::sort(getAchievementList(), {},
                      [](auto& ach) { return std::tuple(ach->isAwardGet, !ach->isReached, ach->ID); });
}

void AchievementDataManager::setShowComplete() {
    for (auto& ach : getAchievementList())
        if (ach->isReached) ach->isShow = true;
    SaveDatas::SaveAchievementList(true);  // or each start would tell it again
}

// ---- Awards -------------------------------------------------------------------------------------------------------

void AchievementDataManager::setAwardGot(Achievement& ach) {
    // Only marks the row, which moves it to the end; AddAchievementAward gives the goods. That one
    // doesn't look at isAwardGet, so the caller must see to it that each award is given once.
    ach.isAwardGet = true;
    sortAchievementList();
    SaveDatas::SaveAchievementList(true);
}

void AchievementDataManager::AddAchievementAward(const Achievement& ach) {
    SettingsStore::Group together(settings());
    auto give = [items = ItemsManager::Instances()](GoodsId goods, int count) {
        // A count of 0 means that the row has no such award.
        if (count) items->AddItems(goods, count, OUTPUTTYPE::成就奖励);
    };
    give(AllItems::钻石, ach.AwardDiamond);
    give(AllItems::金币, ach.AwardGold);
    if (ach.AwardVigor) EnergysManager::Instance()->AddEnergys(ach.AwardVigor, -1);
    if (ach.AwardPlayerExp) GoodsGrants::SetPlayData(ach.AwardPlayerExp, true);
    if (ach.AwardItemID) give(ach.AwardItemID, ach.AwardItemNumber);
}

// ---- Days, and the save -------------------------------------------------------------------------------------------

// A day can begin before the tables are there. It waits for them, also if the game ends before.
static constexpr const char* kDayWaits = "achievementDayWaits";

void AchievementDataManager::ClearData() {
    // Only the mark is left here; Init calls again once it has read the rows.
    if (!DataManager::LoadOver) return MPlayerPrefs::SetInt(kDayWaits, 1);
    // Lasting achievements and steps of the journey keep their state over the day.
    for (auto& ach : getAchievementList())
        if (ach->MissionTag == Achievement::kDaily) ach->isReached = ach->isAwardGet = ach->isShow = false;
    // Has to come before the save below, which writes the counters as they are at that moment.
    beginDay(TimeDataManager::NowTime());
    SettingsStore::Group together(settings());
    // The mark goes along with the saved reset, so a day that waited isn't begun a second time at
    // the next start.
    MPlayerPrefs::DeleteKey(kDayWaits);
    SaveDatas::SaveAchievementList(true);
    SaveAchievementData(true);
}

// Writes all counters as one text each time; send chooses between SaveData and the cache.
void AchievementDataManager::SaveAchievementData(bool send) {
    if (send) SaveDataManager::SaveData(SAVE_ACHIEVEMENT_DATA, ToString());
    else SaveDataManager::SaveDataInCache(SAVE_ACHIEVEMENT_DATA, ToString());
}

void AchievementDataManager::Init() {
    SaveDatas::ReadAchievementList();
    ReadAchievementData();
    // If ReadAchievementData has already begun the day, the mark is gone and this does nothing.
    if (MPlayerPrefs::HasKey(kDayWaits)) ClearData();
    sortAchievementList();
}

constexpr const char* kOldDay = "ACH_CURRENTDATA";

void AchievementDataManager::ReadAchievementData() {
    // Through the base reference the assignments replace the counters alone and leave the rest of
    // the manager as it is.
    AchievementCounters& counters = *this;
    counters = {};
    // The old key decides which form is read. InitOld removes it, so later starts take the path
    // below.
    if (SaveDataManager::HasKey(kOldDay)) return InitOld();
    std::string text = SaveDataManager::GetGameArchiveDic(SAVE_ACHIEVEMENT_DATA);
    // With nothing saved the counters stay at their beginning, and no day is begun.
    if (text.empty()) return;
    counters = Parse(text);
    // Writing the values again must give the same text, apart from upper and lower case. A group
    // "1_2" would come back as "1_2_0_0_0", so such a text is handed to keepDamaged before
    // anything overwrites it.
    if (!equalIgnoringCase(ToString(), text)) keepDamaged(SAVE_ACHIEVEMENT_DATA, text);
    // Only a trusted clock begins a day.
    if (TimeDataManager::isServerTime && !currentTime.isSameDay(TimeDataManager::NowTime())) ClearData();
}

// Moves the values of an old game into the single text. The steps are ordered so that the old key,
// which leads here, is deleted last, after the new text is saved.
void AchievementDataManager::InitOld() {
    auto day = SaveDataManager::ReadData<std::string>(kOldDay);
    MDebug::LogError(std::string(kOldDay) + ":" + day);
    bool isToday = day == textOf(TimeDataManager::GetNowTime(TimeData::DayOfYear));
    SettingsStore::Group together(settings());
    static_cast<AchievementCounters&>(*this) = readOld(isToday);
    // readOld leaves the day empty, and an empty day would look like another day at the next
    // start.
    currentTime = TimeDataManager::NowTime();
    if (!isToday) ClearData();
    // Needed although ClearData may have saved already: it isn't called for values of today, and
    // it returns early while the tables aren't loaded.
    SaveAchievementData(true);
    SaveDataManager::DeleteKey(kOldDay);
}
