/*
 * Keeps the errands in one shared list, which is stored as a single text. ReadMissionStateData
 * makes the list from that text, and DealMissionStateData then moves the states on by the clock,
 * so they run in this order before a state is used. An errand goes from 未开始0 to 进行中1 in send, to
 * 完成2 by time, and in claim to 通过3 or straight back to 未开始0. The index of an errand in the list is
 * also its row in the Airport table. Both send and claim write the list back before they return.
 */
#include "game/hometown/airport_missions.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/improve_power.h"
#include "game/heroes/role_data_manager.h"
#include "game/hometown/airport_data.h"
#include "game/items/goods_grants.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/tasks/daily_modes.h"
#include "game/ui/screens.h"

using enum MISSION_STATE_ENUM;

constexpr const char* kMissionSlot = SaveKey::RECORD_MISSION_STATE;

Global<std::vector<AirportMissionData>> AirportMissions::airportMissionDataList;
// While it has no value it differs from any text, even an empty one, so the first read does make
// the list.
static Global<std::optional<std::string>> missionsRead;  // the text that the list was made from

static const DailyMode dispatchToday(
    PanelName::AirportPanel,
    [] {
        return DailyMode::Tries{AirportMissions::GetUnStartNums(), AirportMissions::GetAllTimes(), true};
    },
    AirportMissions::CanShowRedpoint);

// ---- What is kept -------------------------------------------------------------------------------------------------

std::string AirportMissionData::ToString() const {
    // Parse finds the six parts by their position, so the order here and there has to change
    // together.
    return fillIn("{0}_{1}_{2}_{3}_{4}_{5}", int(state), prob, heroID[0], heroID[1], heroID[2], beginTime);
}

AirportMissionData AirportMissionData::Parse(const std::string& text) {
    const auto parts = split(text, "_");
    auto number = [&](size_t place, int most) {
        // Text that is no number, a negative one and one above most all throw, so a damaged state
        // can't become an enum value that doesn't exist.
        const auto value = readInt(parts.at(place));
        if (!value || *value < 0 || *value > most) throw std::invalid_argument(parts[place] + " is no such number");
        return *value;
    };
    AirportMissionData mission;
    mission.state = MISSION_STATE_ENUM(number(0, int(通过3)));
    // The first argument is the place, not the least value: prob stands at place 1 and may be 0 to
    // 100.
    mission.prob = number(1, 100);
    for (size_t i = 0; i < mission.heroID.size(); i++) mission.heroID[i] = number(2 + i, INT_MAX);
    const auto date = DateTime::parse(parts.at(5));
    // With fewer than six parts at() has thrown already; here a seventh is refused too.
    if (!date || parts.size() > 6) throw std::invalid_argument("it has no date at its end");
    mission.beginTime = *date;
    return mission;
}

void AirportMissions::ReadMissionStateData() {
    auto& missions = *airportMissionDataList;
    const std::string text = SaveDataManager::GetGameArchiveDic(kMissionSlot);
    // The list is made anew only when the stored text is another one. Otherwise the states that
    // DealMissionStateData has changed without saving would be lost at the next read.
    if (missionsRead.get() != text) {
        missions.clear();
        readPlaces(kMissionSlot, text, ",", [&](size_t place, const std::string& entry) {
            // Parsed before the list grows, so an entry that throws adds nothing.
            const auto mission = AirportMissionData::Parse(entry);
            // A place that was passed over stays an unstarted errand: after places 0 and 3,
            // entries 1 and 2 are new ones. Places must come in rising order, as a lower one would
            // cut off those behind it.
            missions.resize(place + 1);
            missions[place] = mission;
        });
        missionsRead = text;
    }
    // The list grows with the player but isn't cut: at level 23 there are 23 / 5 * 2 = 8 places,
    // while a save with 10 keeps its 10.
    missions.resize(std::max(missions.size(), size_t(GetAllTimes())));
}

void AirportMissions::SaveMissionStateData() {
    const auto texts = mapped(*airportMissionDataList, [](auto& mission) { return mission.ToString(); });
    const std::string text = writePlaces(kMissionSlot, texts, ",", AirportMissionData().ToString());
    // The list already matches this text, so the next read needn't parse it.
    missionsRead = text;
    SaveDataManager::SaveData(kMissionSlot, text);
}

// ---- Older saves --------------------------------------------------------------------------------------------------

namespace {
// The list once stood in the slot of the world boss.
bool isMissionList(const std::string& text) try {
    // Parse is called just for its exceptions: one entry that it refuses makes the whole text
    // something else than a list.
    for (auto& entry : split(text, ",")) AirportMissionData::Parse(entry);
    return true;
} catch (const std::exception&) { return false; }

struct OldMission {  // and before that under a key for each errand
    int state = 0, prob = 0;
    std::vector<int> heroID;
    std::string beginTime;
    DESCRIBE(OldMission, fields(state, prob, heroID, beginTime))
};
std::string readOldMission(const std::string& key) try {
    auto old = SaveDataManager::ReadData<OldMission>(key);
    // Parse expects three heroes between the chance and the date. A lone 5003 becomes 5003_0_0;
    // without the zeros the date would stand at the wrong place.
    old.heroID.resize(AirportMissions::kHeroes);
    return fillIn("{0}_{1}_{2}_{3}", old.state, old.prob, join(old.heroID, "_"), old.beginTime);
} catch (const std::exception&) {
    // What can't be read is handed over for keeping, and a new errand takes its place, so those
    // after it keep their index.
    keepDamaged(kMissionSlot, settings().text(key));
    return AirportMissionData().ToString();
}
std::string joinOldMissions(const std::vector<std::string>& keys) {
    std::vector<std::string> missions;
    for (size_t i = 0; i < keys.size(); i++) {
        if (!SaveDataManager::HasKey(keys[i])) continue;
        // Fills the gap before errand i with new ones: if just keys 0 and 3 exist, four entries
        // come out, the middle two unstarted. The list is never longer than i here, so nothing is
        // cut.
        missions.resize(i, AirportMissionData().ToString());
        missions.push_back(readOldMission(keys[i]));
    }
    return join(missions, ",");
}
}

void AirportMissions::ReadOldData() {
    const bool isEmpty = SaveDataManager::GetGameArchiveDic(kMissionSlot).empty();
    const std::string shared = SaveDataManager::GetGameArchiveDic(SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::世界boss));
    // The text of the other slot is taken over only if it reads as a list and there is nothing in
    // the errands' own slot to overwrite.
    if (isEmpty && isMissionList(shared)) SaveDataManager::SaveData(kMissionSlot, shared);
    constexpr size_t kMost = PlayerData::MaxLevel / 5 * 2;
    std::vector<std::string> keys;
    // The key ends in the index of the errand, so joinOldMissions can take the position in this
    // list for that index.
    for (size_t i = 0; i < kMost; i++) keys.push_back("rdk4qsaf21s2" + textOf(i));
    SaveDataManager::AdoptOldKeys(kMissionSlot, keys, [&](const std::string&) { return joinOldMissions(keys); });
}
static const AtReset missionsOfOldSaves("AirportPanelManager::ReadOldData", AirportMissions::ReadOldData);

// ---- Time ---------------------------------------------------------------------------------------------------------

void AirportMissions::DealMissionStateData() {
    // Without the server's time neither the end of an errand nor a new day can be told, so all
    // states stay as they are.
    if (!TimeDataManager::isServerTime) return;
    const DateTime now = TimeDataManager::NowTime();
    bool wasAhead = false;
    for (int i = 0; i < count(); i++) {
        auto& mission = airportMissionDataList->at(size_t(i));
        if (mission.state == 进行中1) {
            if (mission.beginTime > now) {  // by a clock that was ahead; they would never come back
                // Counts from now on, so the team is away for the full time once more.
                mission.beginTime = now;
                wasAhead = true;
            }
            if (!secondsLeft(i)) mission.state = 完成2;
        } else if (mission.state == 通过3 && TimeDataManager::isNewDay(mission.beginTime)) {
            // claim has put the time of claiming into beginTime, so this is the first day after
            // that one.
            mission.state = 未开始0;
        }
    }
    // Only the corrected start has to be saved. The other changes follow from beginTime and come
    // out the same after the next read.
    if (wasAhead) SaveMissionStateData();
}

int AirportMissions::secondsLeft(int mission) {
    const DateTime back =
        airportMissionDataList->at(size_t(mission)).beginTime + TimeSpan::ofMinutes(row(mission).Time);
    // Rounded up, so 0 means that the time is really over: half a second before the end it is
    // still 1.
    return int(std::ceil(std::max(0., (back - TimeDataManager::NowTime()).totalSeconds())));
}

// ---- What there is ------------------------------------------------------------------------------------------------

int AirportMissions::GetAllTimes() { return PlayerDataManager::Instance()->Player.Level / 5 * 2; }

int AirportMissions::GetUnStartNums() {
    // While the panel is locked nothing is read and no tries are reported.
    if (!isUnlocked(PanelName::AirportPanel)) return 0;
    ReadMissionStateData();
    DealMissionStateData();
    return int(std::count_if(airportMissionDataList->begin(), airportMissionDataList->begin() + count(),
                             [](auto& mission) { return mission.state == 未开始0; }));
}
// Asks for the server's time first, since without it errands done yesterday would still count as
// done.
bool AirportMissions::CanShowRedpoint() { return TimeDataManager::isServerTime && GetUnStartNums() > 0; }

int AirportMissions::count() {
    // A list longer than the table, or a table longer than the list, ends at the shorter one, so
    // an index below count() is valid in both.
    return int(std::min(airportMissionDataList->size(), DataManager::Instance()->Airport.size()));
}
const AirportData& AirportMissions::row(int mission) { return *DataManager::Instance()->Airport->at(size_t(mission)); }

std::vector<int> AirportMissions::away() {
    std::vector<int> heroes;
    for (int i = 0; i < count(); i++) {
        auto& mission = airportMissionDataList->at(size_t(i));
        // Heroes who are back still count as away until their errand is claimed, so they can't be
        // sent on a second one.
        if (mission.state != 进行中1 && mission.state != 完成2) continue;
        for (int hero : mission.heroID)
            if (hero) heroes.push_back(hero);
    }
    return heroes;
}

float AirportMissions::chance(const Rows<HeroData>& team, int level) {
    int levels = 0;
    for (auto& hero : team) levels += hero ? hero->Level : 0;
    // Divides by three places even if some are empty: levels 20 and 25 on an errand of level 30
    // give 45 / 3 / 30 = .5. A hero above the level makes up for a weaker one, but the result
    // stops at 1.
    return std::min(1.f, float(levels) / kHeroes / float(level));
}

// ---- There and back -----------------------------------------------------------------------------------------------

void AirportMissions::send(int mission, const Rows<HeroData>& team) {
    auto& errand = airportMissionDataList->at(size_t(mission));
    errand.state = 进行中1;
    // Fixed at the start, so levels gained on the way don't count. The fraction is dropped: levels
    // 20 and 22 for level 30 give .467, kept as 46.
    errand.prob = int(chance(team, row(mission).NeedLevel) * 100);
    // The team needs a place for each of the three, as at() throws on a shorter one; a null hero
    // is stored as 0.
    for (size_t i = 0; i < errand.heroID.size(); i++) errand.heroID[i] = team.at(i) ? team[i]->heroID() : 0;
    errand.beginTime = TimeDataManager::NowTime();
    SaveMissionStateData();
}

COMPLETE_STATE_ENUM AirportMissions::gradeOf(const AirportData& errand, int successNum, int luckyNum, int prob) {
    using enum COMPLETE_STATE_ENUM;
    // With prob 46 a draw of 45 succeeds and 46 fails. Only after a success does luckyNum decide:
    // with Common 60 and Excellent 90, 59 is 普通通关1, 89 is 优秀通关2 and 90 is 完美通关3.
    if (successNum >= prob) return 失败0;
    if (luckyNum < errand.Common) return 普通通关1;
    return luckyNum < errand.Excellent ? 优秀通关2 : 完美通关3;
}

float AirportResult::wayToNext(const HeroData& hero) {
    const int needed = RoleDataManager::Instance()->getRoleLevelUpExp(hero);
    // Where no experience is needed the bar is full, and nothing is divided by zero.
    return needed ? clamp01(float(hero.RoleExp) / float(needed)) : 1;
}

AirportResult AirportMissions::claim(int mission) {
    auto heroes = RoleDataManager::Instance();
    // A copy, because the entry is overwritten below while its beginTime is still needed.
    const AirportMissionData errand = airportMissionDataList->at(size_t(mission));
    AirportResult result{DataManager::Instance()->Airport[mission]};
    const int luckyNum = Random::until(0, 100), successNum = Random::until(0, 100);
    {
        // Goods, experience and the errand's new state are changed within one group, which ends
        // with this block, before the result is returned.
        SettingsStore::Group together(settings());
        result.completeState = gradeOf(*result.airportData, successNum, luckyNum, errand.prob);
        // The number of the grade is the number of fragments: 优秀通关2 draws two, 失败0 none.
        for (int i = 0; i < int(result.completeState); i++) {
            const auto fragment = ItemDataManager::Instance()->RandomCreateDebrise();
            for (auto& goods : GoodsGrants::AddAllData(fragment->ItemID, 1, OUTPUTTYPE::航空港))
                result.debris.push_back(goods);
        }
        // Who missed it by a hair has learnt from it all the same.
        result.experience = successNum <= errand.prob ? result.airportData->AwardExp : 0;
        for (int id : errand.heroID) {
            // An empty place, or a hero who can't be found any more, is left out of the result.
            const auto hero = id ? heroes->FindRoleInRolelistForTies(id) : nullptr;
            if (!hero) continue;
            // Noted before the experience is added, as the window starts its bars from the old
            // level. Heroes who gain nothing are listed as well.
            result.heroes.push_back({hero, hero->Level, AirportResult::wayToNext(*hero)});
            if (!result.experience) continue;
            heroes->AddExp(*hero, result.experience, true);
            heroes->LevelUp(*hero, true);
            hero->CurrentPower();
            hero->SetLastPower();
        }
        ImprovePowerManager::CalculateTotalPower();  // their bars tell it all: what is done next didn't bring it
        // Emptying the entry also takes its heroes out of away(), so they can be sent again.
        auto& next = airportMissionDataList->at(size_t(mission)) = {};
        // The day of departure counts: who left at 23:50 and is claimed at 00:20 leaves the errand
        // open for the new day.
        if (!TimeDataManager::isNewDay(errand.beginTime)) {
            next.state = 通过3;
            next.beginTime = TimeDataManager::NowTime();
        }
        SaveMissionStateData();
    }
    return result;
}
