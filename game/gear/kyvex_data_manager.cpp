/*
 * Makes transformation devices from the rows of the table, raises them, and moves them between the
 * bag, the heroes and the choices for selling and feeding. Rows are shared, so a device is a
 * clone, and its totals are worked out anew from its attributes after each change. A worn device
 * is held by its hero and not by KyvexList; put swaps the two. Changes to the bag by wearing,
 * selling or feeding end in keep, which tidies the choices, sorts and saves.
 */
#include "game/gear/kyvex_data_manager.h"

#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "game/core/mdebug.h"
#include "game/core/save_datas.h"
#include "game/core/single_mono_once.h"
#include "game/gear/owned_gear.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/skill_data_manager.h"
#include "game/legends/epic_mission_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"

template class SingleMono<KyvexDataManager>;
DESCRIBE_TYPE(KyvexDataManager)

namespace {
constexpr int kFirstDevice = 6501, kTopQuality = 5, kSkillQuality = 3, kSkillSlot = 7;

// What can be drawn, in the table's order. The row after these nine is the skill.
constexpr int kDraws = 9;
// Ties an attribute's name in the table to the field that it adds to.
struct Stat {
    const char* name;
    float FightAttribute::*value;
};
// The first nine must stand in the order of the table, since getInitialAttribute uses one index
// for both. The tenth lies beyond kDraws and matters only when setKyvexAttribute looks for names.
constexpr std::array stats{Stat{"攻击加成", &FightAttribute::Attack},
                           Stat{"生命加成", &FightAttribute::HP},
                           Stat{"物防加成", &FightAttribute::PhysicsDefense},
                           Stat{"能防加成", &FightAttribute::MagicDefense},
                           Stat{"闪避加成", &FightAttribute::Dodge},
                           Stat{"暴击加成", &FightAttribute::CritChance},
                           Stat{"穿刺加成", &FightAttribute::IgnoreDefense},
                           Stat{"冷却加成", &FightAttribute::ColdDown},
                           Stat{"暴伤加成", &FightAttribute::CritDamage},
                           Stat{"穿透加成", &FightAttribute::IgnoreDefense}};  // by another name

const Rows<KyvexAttribute>& pool() { return DataManager::Instance()->KyvexAttributes; }
}

// ---- Attributes

KyvexAttribute KyvexDataManager::getInitialAttribute(const KyvexsData& row) {
    // The first value above zero wins and later ones are passed over: with attack 0 and HP 12, the
    // second row of the pool is taken with the value 12.
    for (int place = 0; place < kDraws; place++)
        if (float value = row.*stats[place].value; value > 0) {
            KyvexAttribute attribute = *pool().at(place);
            attribute.Value = value;
            return attribute;
        }
    return {};
}

KyvexAttribute KyvexDataManager::CreateKyvexAttribute(bool isSkill) {
    if (isSkill) {
        // Value holds the number of a skill here, not a percentage; getKyvexSkill turns it back
        // into an int.
        KyvexAttribute skill = *pool().at(kDraws);
        skill.Value = float(Random::through(kFirstSkill, kLastSkill));
        return skill;
    }
    // One draw is held against the rows in turn, so Probability is a running bound and not a
    // share: with bounds of 10 and 25, a draw of 12 takes the second row. A draw past the last
    // bound gives a blank attribute with ID 0.
    int draw = Random::until(0, 100);
    for (int place = 0; place < kDraws; place++)
        if (draw < pool().at(place)->Probability) return *pool()[place];
    return {};
}

KyvexAttribute KyvexDataManager::findAttribute(int id) {
    if (!id) return {};  // a draw that gave nothing
    auto row = rowOf(pool(), id);
    return row ? *row : throw std::invalid_argument("devices have no attribute " + textOf(id));
}

void KyvexDataManager::setKyvexAttribute(KyvexsData& device) {
    // Through the base only the totals are cleared, while id, quality and attributes stay. Without
    // clearing, each call would add everything once more.
    FightAttribute& sum = device;
    sum = {};
    // An attribute whose name isn't among stats adds nothing.
    for (auto& attribute : device.Attribute)
        for (auto& stat : stats)
            if (attribute.Attribute == stat.name) sum.*stat.value += attribute.Value;
}

// ---- Devices

Shared<KyvexsData> KyvexDataManager::getKyvexData(GoodsId id) { return rowOf(DataManager::Instance()->Kyvexs, id); }

// Quality and the number of attributes grow together, which getKyvexSkill relies on. The first
// attribute must be there already: starting from 10 with an Increase of 2, it is 14 at quality 3.
// The top quality isn't checked here; callers stop before it.
void KyvexDataManager::raise(KyvexsData& device, const KyvexAttribute& gained) {
    device.Quality++;
    device.Attribute.at(0).Value += device.Increase;
    device.Attribute.push_back(gained);
    setKyvexAttribute(device);
}
static void raiseByChance(KyvexsData& device) {
    // The quality about to be reached decides: a device of quality 2 gets its skill now.
    KyvexDataManager::raise(device, KyvexDataManager::CreateKyvexAttribute(device.Quality + 1 == kSkillQuality));
}

static Shared<KyvexsData> makeDevice(const Shared<KyvexsData>& row, int quality, bool isCount) {
    auto device = cloneOf(row);
    device->Attribute = {KyvexDataManager::getInitialAttribute(*row)};
    KyvexDataManager::setKyvexAttribute(*device);
    while (device->Quality < std::min(quality, kTopQuality)) raiseByChance(*device);
    // Devices read from the save come with false, or each loading would count them again.
    if (isCount) {
        AchievementDataManager::Instance()->CountKyvexNumber();
        AchievementDataManager::Instance()->CountKyvexQualityNumber(*device);
    }
    return device;
}

Shared<KyvexsData> KyvexDataManager::CreateKyvexSpecified(GoodsId id, int quality, bool isCount) {
    auto row = getKyvexData(id);
    if (!row) {
        logError(fillIn("there is no device {0}; the player gets the first one", int(id)));
        row = getKyvexData(kFirstDevice);
    }
    // None only if the first device is missing from the table too.
    return row ? makeDevice(row, quality, isCount) : nullptr;
}
Shared<KyvexsData> KyvexDataManager::CreateKyvexRandom(int quality) {
    if (quality <= kTopQuality) return makeDevice(Random::of(DataManager::Instance()->Kyvexs), quality, true);
    MDebug::LogError("品质过高，无法生成");
    return {};
}

Shared<SkillData> KyvexDataManager::getKyvexSkill(const Shared<KyvexsData>& device) {
    // From quality 3 on the third attribute exists, so at() below finds it.
    if (!device || device->Quality < kSkillQuality) return {};
    return SkillDataManager::CreateSkill(int(device->Attribute.at(kSkillQuality - 1).Value));
}

// ---- The bag

void KyvexDataManager::Init() {
    // Choices point to devices of the bag read before, so they go first.
    KyvexSellList.clear();
    KyvexExpList = {};
    KyvexList = SaveDatas::ReadKyvexList();
    SortKyvexList();
}

// Call it after the bag has changed, so that the choices are held against what is left. Bag and
// wearer are saved in one group, because a device that moves between them changes both.
void KyvexDataManager::keep(const Shared<HeroData>& wearer) {
    SettingsStore::Group together(settings());
    forgetMissing(KyvexList, KyvexExpList);
    forgetMissing(KyvexList, KyvexSellList);
    SortKyvexList();
    SaveDatas::SaveKyvexList();
    if (wearer) SaveDatas::SaveRole(*wearer, true, true);
}

void KyvexDataManager::Add(const Shared<KyvexsData>& device, bool send) {
    if (!device) return;
    KyvexList.push_back(device);
    SortKyvexList();
    SaveDatas::SaveKyvexList(send);
    tellMissions(EPIC_MISSION_TYPE::收集变身器, device->Quality);
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::获取变身器, device->Quality, 1);
}

void KyvexDataManager::SortKyvexList() {
    // Quality and experience are negated to put the highest first; ChooseMaterialOneKey counts on
    // the worst being last.
    std::ranges::stable_sort(KyvexList, {},
                             [](auto& device) { return std::tuple(-device->Quality, -device->TotalExp, device->ID); });
}

bool KyvexDataManager::HaveBestKyvox(const Shared<KyvexsData>& worn) const {
    return std::ranges::any_of(KyvexList, [&](auto& device) {
        // For a hero without a device anything in the bag will do; otherwise it takes the same
        // name and a higher quality.
        return !worn || (device->Name == worn->Name && device->Quality > worn->Quality);
    });
}

// ---- What heroes wear

Shared<KyvexsData> KyvexDataManager::getRoleKyvex(const Shared<HeroData>& hero) { return hero ? hero->Kyvex : nullptr; }

// The device must have left the bag already; none takes off what is worn. Below quality 3 the
// skill slot is emptied.
void KyvexDataManager::put(const Shared<KyvexsData>& device, const Shared<HeroData>& on) {
    if (on->Kyvex) KyvexList.push_back(on->Kyvex);
    on->Kyvex = device;
    on->OwnSkills[kSkillSlot] = getKyvexSkill(device);
    keep(on);
}
// device is taken by value because callers may pass an element of KyvexList, which the erase below
// would change under a reference.
void KyvexDataManager::PutOn(const HeroData& role, Shared<KyvexsData> device) {
    auto hero = wearerOf(role);
    if (!hero) return;
    if (!device || !std::erase(KyvexList, device)) return logError("only a device from the bag can be worn");
    put(device, hero);
}
void KyvexDataManager::TakeOff(const HeroData& role) {
    auto hero = wearerOf(role);
    if (hero && hero->Kyvex) put(nullptr, hero);
}
FightAttribute KyvexDataManager::getAttribute(const HeroData& hero) {
    // Copies only the totals out of the device.
    return hero.Kyvex ? *hero.Kyvex : FightAttribute();
}

// ---- Selling

bool KyvexDataManager::RefreshSellList(Shared<KyvexsData> device, bool key) {
    return choose(KyvexSellList, device, key);
}
void KyvexDataManager::Sell() {
    SettingsStore::Group together(settings());
    sell(KyvexList, KyvexSellList);
    keep();
}

// ---- Feeding

void KyvexDataManager::ChooseMaterial(const Shared<KyvexsData>& device) {
    // Takes the first empty place; with all five taken, or the device chosen already, nothing
    // happens.
    auto place = std::find(KyvexExpList.begin(), KyvexExpList.end(), nullptr);
    if (place != KyvexExpList.end() && !contains(KyvexExpList, device)) *place = device;
}
void KyvexDataManager::ChooseMaterialOneKey(const Shared<KyvexsData>& target) {
    // Goes from the worst upwards and stops once the chosen ones suffice: for quality 1, five
    // devices of 200 make up the 1000. At the top quality 0 is needed, so none is chosen.
    for (auto device = KyvexList.rbegin(); device != KyvexList.rend() && !isExpFull(*target); ++device)
        if (*device != target) ChooseMaterial(*device);
}
void KyvexDataManager::CancelChooseMaterial(const Shared<KyvexsData>& device) {
    // The copy is needed if device is itself an element of this list: std::replace compares by
    // reference and would go on with the value it has just emptied.
    std::replace(KyvexExpList.begin(), KyvexExpList.end(), Shared(device), Shared<KyvexsData>());
}

int KyvexDataManager::getTotalExp() const {
    int sum = 0;
    for (auto& device : KyvexExpList)
        if (device) sum += device->Exp();
    return sum;
}
int KyvexDataManager::getQualityUpExp(const KyvexsData& device) {
    static constexpr std::array needed{1000, 5000, 25000, 125000};
    return device.Quality < kTopQuality ? needed.at(device.Quality - 1) : 0;
}

void KyvexDataManager::AddExp(Shared<KyvexsData> target, const Shared<HeroData>& wearer) {
    if (!target || target->Quality >= kTopQuality) return;
    // The list is emptied first, and only what could really be taken from the bag gives
    // experience, so neither the target nor a device that has left is eaten.
    for (auto& device : std::exchange(KyvexExpList, {}))
        if (device != target && std::erase(KyvexList, device)) target->TotalExp += device->Exp();
    // 300 and four devices of 200 make 1100, enough for the 1000 of quality 1. One call raises by
    // one quality at most, however much was fed.
    if (target->TotalExp >= getQualityUpExp(*target)) {
        target->TotalExp = 0;  // what is too much is lost
        QualityUp(*target);
        // The raise may have brought the skill, and the hero's slot doesn't follow by itself.
        if (wearer) wearer->OwnSkills[kSkillSlot] = getKyvexSkill(target);
    }
    // Needed without a raise as well, since the eaten devices have left the bag.
    keep(wearer);
}
void KyvexDataManager::QualityUp(KyvexsData& device) {
    raiseByChance(device);
    // After the raise, so that the new quality is counted.
    AchievementDataManager::Instance()->CountKyvexQualityNumber(device);
    tellMissions(EPIC_MISSION_TYPE::收集变身器, device.Quality);
}
