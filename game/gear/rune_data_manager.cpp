/*
 * Moves runes between the bag, the heroes' places, sale and the upgrade, and makes new ones by the
 * bless. A change of the bag ends in keep, which drops choices that have left it, sorts and saves,
 * with the hero if one is involved. The one-key methods build on the order from SortRuneList: the
 * best spare rune comes first, the weakest last. RuneSellList, upgradeRune and consumeRuneArray
 * point at the very runes of the bag or a hero, not at copies.
 */
#include "game/gear/rune_data_manager.h"

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/save_datas.h"
#include "game/core/single_mono_once.h"
#include "game/gear/owned_gear.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/legends/epic_mission_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/tips_window.h"

Global<int> RuneDataManager::BlessKey;
template class SingleMono<RuneDataManager>;
DESCRIBE_TYPE(RuneDataManager)

// ---- Runes

Shared<RunesData> RuneDataManager::getRuneData(GoodsId id) { return rowOf(DataManager::Instance()->Runes, id); }

Shared<RunesData> RuneDataManager::CreateRune(GoodsId id, int level) {
    auto rune = cloneOf(getRuneData(id));
    if (!rune || level < 1 || level > rune->MaxLevel) {
        logError(fillIn("there is no rune {0} of level {1}", int(id), level));
        return {};
    }
    // Only the FightAttribute part is replaced. The clone still holds the row's level 1 values
    // here, which valuesAt needs.
    static_cast<FightAttribute&>(*rune) = rune->valuesAt(level);
    rune->Level = level;
    return rune;
}

Rows<RunesData> RuneDataManager::ScreenRunes(int quality) {
    return filtered(DataManager::Instance()->Runes, [&](auto& row) { return row->Quality == quality; });
}

Rows<RunesData> RuneDataManager::TestCreatRune() {
    int id = Random::of(ScreenRunes(5))->ID;
    Rows<RunesData> runes;
    for (int i = 0; i < 10; i++) runes.push_back(CreateRune(id, 9));
    return runes;
}

KeyValue RuneDataManager::getRuneAttribute(const RunesData& rune) {
    const KeyValue all[] = {{"攻击力", rune.Attack},           {"生命值", rune.HP},
                            {"物理防御", rune.PhysicsDefense}, {"能量防御", rune.MagicDefense},
                            {"闪避强化", rune.Dodge},          {"暴击强化", rune.CritChance},
                            {"暴伤加成", rune.CritDamage},     {"穿刺加成", rune.IgnoreDefense}};
    KeyValue main;
    // No break, so the last positive entry wins: Attack 30 with CritDamage 0.5 gives 暴伤加成 with 1.
    // Lifting to 1 keeps screens that cut to int from showing 0.
    for (auto& [name, value] : all)
        if (value > 0) main = {name, std::max(value, 1.f)};
    return main;
}

// ---- The bag

void RuneDataManager::Init() {
    RuneSellList.clear();
    upgradeRune = nullptr;
    consumeRuneArray = {};
    RuneList = SaveDatas::ReadRuneList();
    SortRuneList();
}

void RuneDataManager::keep(const Shared<HeroData>& wearer) {
    // Bag and hero belong in one group, since a rune that moves between them changes both.
    SettingsStore::Group together(settings());
    forgetMissing(RuneList, consumeRuneArray);
    forgetMissing(RuneList, RuneSellList);
    SortRuneList();
    SaveDatas::SaveRuneList();
    if (wearer) SaveDatas::SaveRole(*wearer, true, false);
}

void RuneDataManager::AddToPackage(const Shared<RunesData>& rune) {
    if (!rune) return;
    RuneList.push_back(rune);
    keep();
    tellMissions(EPIC_MISSION_TYPE::收集源晶, rune->Quality);
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::获取源晶, rune->Quality, 1);
}

void RuneDataManager::SortRuneList() {
    std::ranges::stable_sort(
        RuneList, {}, [](auto& rune) { return std::tuple(!rune->isLocked, -rune->Quality, -rune->Level, rune->ID); });
}

void RuneDataManager::LockRune(const Shared<RunesData>& rune) {
    rune->isLocked = !rune->isLocked;
    keep();
}

// ---- The bless

int RuneDataManager::getBlessPrice(const std::string& currency) {
    // By step. Ask before blessing, since BlessProduceRune moves BlessKey.
    static constexpr std::array gold{100, 1000, 3000, 6000, 12000};
    return currency == "Gold" ? gold.at(BlessKey) : currency == "Diamond" ? 100 : 0;
}

Shared<RunesData> RuneDataManager::BlessProduceRune() {
    static constexpr int weights[5][4]{// of qualities 2 to 5, by step
                                       {100, 0, 0, 0},
                                       {90, 10, 0, 0},
                                       {70, 29, 1, 0},
                                       {40, 56, 4, 0},
                                       {20, 50, 25, 5}};
    int draw = Random::until(0, 100), quality = 2;
    // Takes each weight off the draw until nothing is left: at step 3 a draw of 41 leaves 1 after
    // 40, then -55 after 56, so quality 3. Each row sums to 100, so the loop stops by quality 5.
    for (int weight : weights[BlessKey]) {
        if ((draw -= weight) <= 0) break;
        quality++;
    }
    auto rune = CreateRune(Random::of(ScreenRunes(quality))->ID, 1);
    AchievementDataManager::Instance()->CountRuneNumber();
    AchievementDataManager::Instance()->CountRuneQualityNumber(*rune);
    setBlessKey();
    return rune;
}
Shared<RunesData> RuneDataManager::BlessByDiamond() {
    BlessKey = 4;
    return BlessProduceRune();
}

void RuneDataManager::setBlessKey() {
    static constexpr std::array chances{100, 55, 45, 20};
    // Step 4 cannot rise, and testing that first keeps the four chances from being read past their
    // end. So a bless by diamond leaves step 3.
    bool rises = BlessKey < 4 && Random::through(1, 100) < chances[BlessKey];
    BlessKey = rises ? BlessKey + 1 : std::max(BlessKey - 1, 0);
}

// ---- What heroes wear

std::array<Shared<RunesData>, 8>& RuneDataManager::getRoleRuneList(const HeroData& hero) {
    return RoleDataManager::Instance()->FindRoleInRolelist(hero)->Rune;
}

// Takes rune by value because callers may pass an element of RuneList, which the erase below
// shifts. The worn rune goes back to the bag only once the new one has left it, so a refused call
// changes nothing.
void RuneDataManager::InlayRune(const HeroData& role, Shared<RunesData> rune, int id) {
    auto hero = wearerOf(role);
    if (!hero) return;
    auto& place = hero->Rune.at(id);
    if (!rune || !std::erase(RuneList, rune)) return logError("only a rune from the bag can be worn");
    if (place) RuneList.push_back(place);
    place = rune;
    keep(hero);
}
void RuneDataManager::TakeOffRune(const HeroData& role, int id) {
    auto hero = wearerOf(role);
    auto rune = hero ? std::exchange(hero->Rune.at(id), nullptr) : nullptr;
    if (!rune) return;
    RuneList.push_back(rune);
    keep(hero);
}
FightAttribute RuneDataManager::getRuneAttribute(const HeroData& hero) {
    FightAttribute sum;
    for (auto& rune : hero.Rune)
        if (rune) sum += *rune;
    return sum;
}

// ---- Selling

void RuneDataManager::RefreshSellList(const Shared<RunesData>& rune) { toggle(RuneSellList, rune); }
void RuneDataManager::SellRune() {
    SettingsStore::Group together(settings());
    sell(RuneList, RuneSellList);
    keep();
}
void RuneDataManager::SaleRunesOneKey() {
    // A rune chosen by hand may get in twice; sell pays for it once, since the second erase finds
    // nothing.
    for (auto& rune : RuneList)
        if (!rune->isLocked && rune->Quality == 1) RuneSellList.push_back(rune);
    SellRune();
}

// ---- Levels

void RuneDataManager::addExp(RunesData& rune, int exp) {
    constexpr int kExpPerLevel = 1000;
    rune.TotalExp += exp;
    // Each level costs its own number times 1000: level 2 with 5500 gathered pays 2000, then 3000,
    // and ends at level 4 with 500. At MaxLevel the rest stays in TotalExp.
    while (rune.TotalExp >= rune.Level * kExpPerLevel && rune.Level < rune.MaxLevel) {
        rune.TotalExp -= rune.Level * kExpPerLevel;
        rune.Level++;
    }
    static_cast<FightAttribute&>(rune) = getRuneData(rune.ID)->valuesAt(rune.Level);
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::源晶升级, rune.Level, 1);
}

Rows<RunesData> RuneDataManager::spareRunes() const {
    return filtered(RuneList,
                    [](auto& rune) { return !rune->isLocked && rune->Quality != 1 && rune->Level != rune->MaxLevel; });
}
bool RuneDataManager::IsContainSeniorRune() const {
    auto spare = spareRunes();
    return spare.size() > 1 && spare[1]->Quality > 3;  // the first is the one that gets better
}
Shared<RunesData> RuneDataManager::CompoundRunesOneKey() {
    auto spare = spareRunes();
    if (spare.empty()) return {};
    AchievementDataManager::Instance()->CountRuneQualityNumber(*spare[0]);
    int exp = 0;
    // Only Exp counts, not the level or TotalExp of those used up. A lone spare rune gains 0, and
    // the method returns none.
    for (size_t i = 1; i < spare.size(); i++) {
        exp += spare[i]->Exp;
        std::erase(RuneList, spare[i]);
    }
    addExp(*spare[0], exp);
    keep();
    return spare.size() > 1 ? spare[0] : nullptr;
}

void RuneDataManager::SelectUpgradeRune(const Shared<RunesData>& rune) {
    upgradeRune = rune;
    // The new rune may have been chosen as food for the old one.
    ClearConsumeArray();
}
// These are the bag's own runes, in its order. Unlike spareRunes, it lets runes at MaxLevel be
// used up.
Rows<RunesData> RuneDataManager::GetCloneRuneList() const {
    return filtered(RuneList,
                    [this](auto& rune) { return rune != upgradeRune && !rune->isLocked && rune->Quality != 1; });
}
bool RuneDataManager::CurrentRuneSelected(const Shared<RunesData>& rune) const {
    return contains(consumeRuneArray, rune);
}

bool RuneDataManager::SelectConsumeRune(const Shared<RunesData>& rune) {
    auto place = std::find(consumeRuneArray.begin(), consumeRuneArray.end(), rune);
    bool isChosen = place != consumeRuneArray.end();
    if (!isChosen) place = std::find(consumeRuneArray.begin(), consumeRuneArray.end(), nullptr);
    if (place == consumeRuneArray.end()) {
        sayTip("消耗栏已满");
        return false;
    }
    *place = isChosen ? nullptr : rune;
    return true;
}
bool RuneDataManager::OnKeySelectRune() {
    if (!upgradeRune || upgradeRune->Level >= upgradeRune->MaxLevel) return false;
    auto list = GetCloneRuneList();
    // From the back, where the weakest are, until the five places are full. The test is needed
    // because SelectConsumeRune would drop a rune already chosen.
    for (auto rune = list.rbegin(); rune != list.rend() && contains(consumeRuneArray, nullptr); ++rune)
        if (!CurrentRuneSelected(*rune)) SelectConsumeRune(*rune);
    return true;
}
bool RuneDataManager::SureUpgrade(const Shared<HeroData>& wearer) {
    // With no upgradeRune an empty place of the hero would match, so the next condition tests
    // upgradeRune itself.
    bool isWorn = wearer && contains(wearer->Rune, upgradeRune);
    if (!upgradeRune || upgradeRune->Level >= upgradeRune->MaxLevel || !(isWorn || contains(RuneList, upgradeRune)))
        return false;
    int exp = 0;
    // Erasing decides what counts: a rune that has left the bag gives no exp.
    for (auto& rune : std::exchange(consumeRuneArray, {}))
        if (std::erase(RuneList, rune)) exp += rune->Exp;
    addExp(*upgradeRune, exp);
    keep(isWorn ? wearer : nullptr);
    if (isWorn) FightTeam::Instance()->ShowPower(wearer);
    return true;
}
