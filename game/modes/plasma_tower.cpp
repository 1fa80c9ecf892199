/*
 * Keeps the state of eight tower fights: which towers are open, how often each was won today, and
 * which heroes rest. Init builds the towers from the map data and lays the saved part over them,
 * and ResetData then starts a new day once the server's time is known. A won fight comes in
 * through giveTowerReward, which hands out the goods and lets CompleteLevel count the win, open
 * the next tower and save. ResetData has to run before today's counts are read or changed, since
 * it may set them to zero.
 */
#include "game/modes/plasma_tower.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/victories.h"
#include "game/tasks/achievement_data_manager.h"

template class SingleMono<PSTDataManager>;
Global<int> PSTDataManager::CurrentTower;
DESCRIBE_TYPE(PSTDataManager)
DESCRIBE_TYPE(PSTSaveData, fields(SpecialRoles, isOpen, isPassed, EnterTimes))

static const AtReset newTowerDay("PSTDataManager::ClearData", PSTDataManager::ClearData);

// ---- Its save: "5001_5002_5003,1_1_0+...;2024-03-07 12:00:00;5004_5005" --------------------------------------------

constexpr auto kTowerSlot = SaveKey::SAVE_PST_DATA;

// Takes the full towers as well as the bare saved part, since only the fields of PSTSaveData are
// written. A tower that names 5001 and 5002, is open, not passed and won twice becomes
// "5001_5002,1_0_2".
static std::string towersText(const auto& towers, DateTime day, const std::vector<int>& used) {
    auto entries = mapped(towers, [](const PSTSaveData& tower) {
        return fillIn("{0},{1}_{2}_{3}", join(tower.SpecialRoles, "_"), int(tower.isOpen), int(tower.isPassed),
                      tower.EnterTimes);
    });
    return join(entries, "+") + ";" + day.text() + ";" + join(used, "_");
}

// Empty text gives an empty list, not a single 0.
static std::vector<int> numbersIn(const std::string& text) {
    return mapped(splitNonEmpty(text, "_"), [](auto& number) { return readInt(number, 0); });
}
static PSTSaveData towerIn(const std::string& entry) {
    // The added comma makes sure that there is a second part: "5001" alone splits into "5001" and
    // "", which reads as closed, not passed and without wins.
    auto parts = split(entry + ",", ",");
    auto state = split(parts[1], "_");
    // Flags or counts that are absent become empty text, so the three reads below stay within the
    // list.
    state.resize(3);
    auto isOn = [](const std::string& flag) { return readBool(flag, readInt(flag, 0) > 0); };
    return {numbersIn(parts[0]), isOn(state[0]), isOn(state[1]), std::max(0, readInt(state[2], 0))};
}

static std::string oldTowersText(const std::string& key) {
    auto now = TimeDataManager::NowTime();
    // The old save kept its day apart, as the day of the year. If that is not today, the empty
    // date goes into the new text, and ResetData takes an empty date for a new day.
    bool isToday = settings().text("PST_CURRENTDATA") == textOf(now.dayOfYear());
    return towersText(SaveDataManager::ReadData<std::vector<PSTSaveData>>(key), isToday ? now : DateTime(),
                      SaveDataManager::ReadData<std::vector<int>>("RoleUsed"));
}

void PSTDataManager::ReadData() {
    SaveDataManager::AdoptOldKeys(kTowerSlot, {"PlasmaTowerSaving", "RoleUsed"}, oldTowersText);
    // Cleared before the early return, so that without a save there is an empty date and nobody
    // rests.
    currentDate = {};
    usedRoleId.clear();
    const std::string text = SaveDataManager::GetGameArchiveDic(kTowerSlot);
    if (text.empty()) return;
    auto parts = split(text, ";");
    parts.resize(3);
    auto entries = split(parts[0], "+");
    // Needs TowerList to be filled already. Surplus entries are dropped, and towers without an
    // entry keep their defaults. The cast assigns only the saved part, so the awards and the boss
    // from Init stay.
    for (size_t i = 0; i < std::min(entries.size(), TowerList.size()); i++)
        static_cast<PSTSaveData&>(TowerList[i]) = towerIn(entries[i]);
    currentDate = DateTime::parse(parts[1]).value_or(DateTime());
    usedRoleId = numbersIn(parts[2]);
    // Writing back what was just read shows whether anything was lost or altered on the way, such
    // as a negative count that became 0. In that case the raw text is handed to keepDamaged.
    if (towersText(TowerList, currentDate, usedRoleId) != text) keepDamaged(kTowerSlot, text);
}
void PSTDataManager::SavePSTData() const {
    SaveDataManager::SaveData(kTowerSlot, towersText(TowerList, currentDate, usedRoleId));
}

// The order matters: ReadData fills towers that must already exist, and the first tower is opened
// after it.
void PSTDataManager::Init() {
    TowerList.clear();
    for (int i = 0; i < kTowers; i++) {
        auto map = DataManager::Instance()->MapDatas[kFirstMap + i];
        // One entry for each tower; at() throws if kTowers grows and this list does not.
        static constexpr std::array kHonour{200, 225, 250, 300, 350, 400, 800, 1200};
        PSTData tower;
        tower.AwardGold = map->Money;
        tower.AwardHonorCoin = kHonour.at(size_t(i));
        tower.AwardBox = map->DropThingsID.at(0);
        tower.Boss = RoleDataManager::FindRole(map->BossID.at(0));
        tower.Boss->Level = readInt(map->MapLevel, 1);
        TowerList.push_back(tower);
    }
    // Always three places, with null for an empty one. isChosenFinish and ChooseRole look for that
    // null, so the list must not shrink.
    RoleChosen.assign(3, nullptr);
    ReadData();
    // Every other tower opens through a win in the one before it, so the first must be open
    // whatever the save says.
    TowerList[0].isOpen = true;
    isJustRead = true;
}

// ---- Its days -----------------------------------------------------------------------------------------------------

Ref<PSTDataManager> PSTDataManager::Today() {
    Instance()->ResetData();
    return Instance();
}

// Whoever plays through midnight keeps the heroes that the towers have named.
void PSTDataManager::ResetData() {
    constexpr const char* kBegun = "resetpstEnterTimesNew";
    // Returning here leaves isJustRead set, so the draw of named heroes waits until both the time
    // and the heroes are there.
    if (!TimeDataManager::isServerTime || TowerList.empty() || RoleDataManager::Instance()->RoleList.empty()) return;
    const DateTime now = TimeDataManager::NowTime();
    const bool isNewDay = currentDate.dayOfYear() != now.dayOfYear() || currentDate == DateTime();
    const bool isFirstOnDevice = !settings().has(kBegun);
    // The flag falls at the first call that gets this far, new day or not. A later change of day
    // in the same run therefore zeroes the wins but draws no new names.
    if (std::exchange(isJustRead, false) && isNewDay) CreateSpecialRole();
    if (!isNewDay && !isFirstOnDevice) return;
    SettingsStore::Group together(settings());
    settings().set(kBegun, std::string("yes"));
    for (PSTData& tower : TowerList) tower.EnterTimes = 0;
    // On a device without the mark the wins are zeroed even within the same day, but the date and
    // the resting heroes stay.
    if (isNewDay) {
        currentDate = now;
        usedRoleId.clear();
    }
    SavePSTData();
}

// The pool is a copy that all towers draw from in turn, so a short list runs out: with 10 heroes
// the first three towers get three each, the fourth gets one and the others none.
void PSTDataManager::CreateSpecialRole() {
    Rows<HeroData> pool = RoleDataManager::Instance()->RoleList;
    for (PSTData& tower : TowerList) {
        tower.SpecialRoles.clear();
        for (int i = 0; i < 3 && !pool.empty(); i++) tower.SpecialRoles.push_back(Random::take(pool)->heroID());
    }
}

// With 2 extra fights from the VIP level, each tower can be won 3 times a day.
int PSTDataManager::triesADay() { return 1 + VipTowerSys::GetCurrentVipInfo().addTownTimes; }

int PSTDataManager::GetMaxScene() const {
    // Searches from the back for the last open tower; base() points just behind it, so the
    // distance is a count. If the third is the last one open this gives 3, and if none is, 0.
    return int(std::ranges::find(TowerList.rbegin(), TowerList.rend(), true, &PSTData::isOpen).base() -
               TowerList.begin());
}

// ---- The team -----------------------------------------------------------------------------------------------------

bool PSTDataManager::isInSpecialList(const HeroData& role, int tower) const {
    return contains(TowerList.at(size_t(tower)).SpecialRoles, role.heroID());
}

void PSTDataManager::getRoleCanBeUsed() {
    // Comes first, so that heroes who won yesterday are not left out today. The list is built anew
    // here, and places taken from an earlier one may then stand for other heroes.
    ResetData();
    RoleCanBeChosen = filtered(RoleDataManager::Instance()->RoleList,
                               [this](auto& hero) { return hero->isOwn && !contains(usedRoleId, hero->heroID()); });
    SortCurrentList(CurrentTower);
}
void PSTDataManager::SortCurrentList(int tower) {
    std::ranges::stable_sort(RoleCanBeChosen, {}, [&](auto& hero) {
        // False sorts before true, so named heroes lead, then higher levels, then lower ids. A
        // named hero of level 10 stands before an unnamed one of level 50.
        return std::tuple(!isInSpecialList(*hero, tower), -hero->Level, hero->RoleID);
    });
}

bool PSTDataManager::isChosen(int id) const { return contains(RoleChosen, RoleCanBeChosen.at(size_t(id))); }
bool PSTDataManager::isChosenFinish() const { return !contains(RoleChosen, nullptr); }
void PSTDataManager::ChooseRole(int id) {
    auto place = std::ranges::find(RoleChosen, nullptr);
    // Does nothing if the team is full or the hero is already in it.
    if (place != RoleChosen.end() && !isChosen(id)) *place = RoleCanBeChosen.at(size_t(id));
}
void PSTDataManager::CancelChooseRole(int id) {
    // Only empties the place; the others of the team do not move up.
    std::ranges::replace(RoleChosen, RoleCanBeChosen.at(size_t(id)), nullptr);
}

// Changes the lists in memory only; CompleteLevel saves afterwards.
void PSTDataManager::RemoveChoosedRole(const Rows<HeroData>& team) {
    for (auto& hero : team)
        if (hero) usedRoleId.push_back(hero->heroID());
    RoleChosen.assign(3, nullptr);
}

void PSTDataManager::ReSetHero() {
    usedRoleId.clear();
    SavePSTData();
}

// ---- A win --------------------------------------------------------------------------------------------------------

static int towerOf(const Play& fight) { return fight.stage - PSTDataManager::kFirstMap; }

// Each named hero in the team draws one device id, and ids without data are dropped. Two named
// heroes can thus bring two devices, one or none, and the same id twice is possible.
std::vector<int> PSTDataManager::getDropKyvex(int tower, const Rows<HeroData>& team) const {
    std::vector<int> devices;
    for (auto& hero : team)
        if (hero && isInSpecialList(*hero, tower)) devices.push_back(Random::through(6501, 6509));
    return filtered(devices, [](int id) { return bool(KyvexDataManager::getKyvexData(id)); });
}

std::vector<MapDropThings> PSTDataManager::reward(const Play& fight) const {
    const PSTData& tower = TowerList.at(size_t(towerOf(fight)));
    std::vector<MapDropThings> goods{{tower.AwardBox, 1}, {int(AllItems::荣誉币), tower.AwardHonorCoin}};
    for (int device : getDropKyvex(towerOf(fight), fight.team)) goods.push_back({device, 1});
    return goods;
}

void PSTDataManager::CompleteLevel(const Play& won) {
    // If the reset came after the count, it would wipe out the win just added.
    ResetData();  // it may have been won after midnight
    const int place = towerOf(won);
    PSTData& tower = TowerList.at(size_t(place));
    // Only the first win opens the next tower, and the last tower has none after it.
    if (!std::exchange(tower.isPassed, true) && place + 1 < kTowers) TowerList[size_t(place + 1)].isOpen = true;
    tower.EnterTimes++;
    RemoveChoosedRole(won.team);
    SavePSTData();
}

static std::vector<MapDropThings> giveTowerReward(const Play& won) {
    auto towers = PSTDataManager::Instance();
    // Drawn once and used both for giving and for the returned list, because a second call could
    // draw other devices. It also runs before CompleteLevel, whose reset may name other heroes.
    auto goods = towers->reward(won);
    for (auto& one : goods) GoodsGrants::AddAllData(one.ID, one.Num, OUTPUTTYPE::能量塔);
    AchievementDataManager::Instance()->CountFinishPSTowerTimes();
    towers->CompleteLevel(won);
    return goods;
}
static const VictoryOf wonTower(FROMTYPE::能量塔,
                                {.output = OUTPUTTYPE::能量塔,
                                 .energy = 0,
                                 .journey = 2,
                                 .give = giveTowerReward,
                                 .promise = [](const Play& lost) { return PSTDataManager::Instance()->reward(lost); }});
