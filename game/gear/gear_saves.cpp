// Gear as the save archive holds it. Only what can't be known from the tables is written.
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/core/save_entries.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/items/goods_save_data.h"

namespace {
// Older games wrote numbers and attributes, each kind of gear in its own way.
std::vector<std::string> numbersOf(const GoodsSaveSampleData& old) { return split(old.bD, "_"); }
// "1203_15" with "4;9" becomes ID 1203 at level 15 with attributes 4 and 9. Their values stay 0,
// as only ids were written. A missing number makes at() throw.
GoodsSaveData oldEquipment(const GoodsSaveSampleData& old) {
    auto numbers = numbersOf(old);
    GoodsSaveData piece{.ID = parseInt(numbers.at(0)), .Level = parseInt(numbers.at(1))};
    for (auto& id : splitNonEmpty(old.aS, ";")) piece.Attribute.push_back({parseInt(id), 0});
    return piece;
}
GoodsSaveData oldRune(const GoodsSaveSampleData& old) {
    auto numbers = numbersOf(old);
    GoodsSaveData rune{.ID = parseInt(numbers.at(0)), .Level = parseInt(numbers.at(1))};
    rune.BoolValue = parseBool(numbers.at(2));
    // The fourth number may be absent; such a rune keeps the default experience.
    if (numbers.size() > 3) rune.exp = parseInt(numbers[3]);
    return rune;
}
// Unlike the other two, the second number is the quality, and the experience that follows must be
// there.
GoodsSaveData oldDevice(const GoodsSaveSampleData& old) {
    auto numbers = numbersOf(old);
    GoodsSaveData device{.ID = parseInt(numbers.at(0)), .Quality = parseInt(numbers.at(1))};
    device.exp = parseInt(numbers.at(2));
    device.Attribute = parseAttributes(replace(old.aS, ";", "="));
    return device;
}
// Each slot ties a save key to the reader of its old form, so that saving and loading a bag go
// through the same object.
const GoodsSlot equipmentSlot{SaveKey::EquipmentSaving, {"EquipmentSaving", "njsjksadf3da234"}, oldEquipment};
const GoodsSlot runeSlot{SaveKey::RuneSaving, {"RuneSaving", "sdfs2f7189njysjh"}, oldRune};
const GoodsSlot kyvexSlot{SaveKey::KyvexSaving, {"KyvexSaving", "dfs5a4fa1f2ds1a"}, oldDevice};

// The type of the piece picks the entryOf, so one template serves all three bags.
std::vector<GoodsSaveData> entriesOf(const auto& bag) {
    return mapped(bag, [](auto& piece) { return SaveDatas::entryOf(piece); });
}

// Lets the readers go on without a test for none. The reference doesn't keep the row alive, so use
// it at once, as ReadRune does with MaxLevel.
template <class T>
const T& known(const Shared<T>& row) {
    return row ? *row : throw std::invalid_argument("there is no such thing");
}
// What no game would write is refused, whoever it comes from.
void check(bool isPossible) {
    if (!isPossible) throw std::invalid_argument("it can't be like this");
}
}

// ---- Bags

void SaveDatas::SaveEquipmentList(bool send) {
    equipmentSlot.save(entriesOf(EquipmentDataManager::Instance()->EquipmentList), send);
}
void SaveDatas::SaveRuneList() { runeSlot.save(entriesOf(RuneDataManager::Instance()->RuneList)); }
void SaveDatas::SaveKyvexList(bool send) { kyvexSlot.save(entriesOf(KyvexDataManager::Instance()->KyvexList), send); }

Rows<EquipmentData> SaveDatas::ReadEquipmentList() {
    MDebug::Log("读取装备列表");
    return equipmentSlot.readBag(ReadEquipment);
}
Rows<RunesData> SaveDatas::ReadRuneList() { return runeSlot.readBag(ReadRune); }
Rows<KyvexsData> SaveDatas::ReadKyvexList() { return kyvexSlot.readBag(ReadKyvex); }

static const std::string kGemSlot = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::能量宝石);
// Writing and reading must use the same mark, or lists already saved no longer come apart.
static constexpr const char* kBetweenGems = ";";

void SaveDatas::SaveSkinPowerGemList() {
    auto gems = mapped(PowerGemDataManager::Instance()->SkinPowerGemList, [](auto& gem) { return gem->ToString(); });
    SaveDataManager::SaveData(kGemSlot, writeEntries(kGemSlot, gems, kBetweenGems));
}
Rows<SkinPowerGemData> SaveDatas::ReadSkinPowerGemList() {
    Rows<SkinPowerGemData> bag;
    readEntries(kGemSlot, SaveDataManager::GetGameArchiveDic(kGemSlot), kBetweenGems,
                [&](const std::string& entry) { bag.push_back(ReadGem(SkinPowerGemData::Parse(entry))); });
    return bag;
}

// ---- Pieces

GoodsSaveData SaveDatas::entryOf(const Shared<EquipmentData>& piece) {
    GoodsSaveData entry;
    if (!piece) return entry;
    entry.ID = piece->ID;
    entry.Level = piece->Level;
    // Only the ids are written, with 0 as the value; the value belongs to the table row, where
    // showFacts looks it up too.
    for (int attribute : piece->changeAttributeID) entry.Attribute.push_back({attribute, 0});
    return entry;
}
GoodsSaveData SaveDatas::entryOf(const Shared<RunesData>& rune) {
    if (!rune) return {};
    return {.ID = rune->ID, .Level = rune->Level, .exp = rune->TotalExp, .BoolValue = rune->isLocked};
}
GoodsSaveData SaveDatas::entryOf(const Shared<KyvexsData>& device) {
    if (!device) return {};
    GoodsSaveData entry{.ID = device->ID, .Quality = device->Quality, .exp = device->TotalExp};
    // Here the values are written as well: that of the third attribute is a drawn skill, which no
    // table could give back.
    for (auto& attribute : device->Attribute) entry.Attribute.push_back({attribute.ID, attribute.Value});
    return entry;
}

Shared<EquipmentData> SaveDatas::ReadEquipment(const GoodsSaveData& saved) {
    if (saved.ID < 1) return {};
    known(EquipmentDataManager::getEquipmentData(saved.ID));
    // The bound is kTopLevel and not MaxLevel(), so a piece above the limit of the moment still
    // loads.
    check(saved.Level >= 1 && saved.Level <= EquipmentData::kTopLevel && saved.Attribute.size() <= 6);
    auto piece = EquipmentDataManager::CreateEquipment(saved.ID, saved.Level, false);
    for (auto& attribute : saved.Attribute) piece->changeAttributeID.push_back(attribute.ID);
    // Has to follow the loop, since the attributes are added after the piece was created.
    EquipmentDataManager::refresh(*piece);
    return piece;
}

Shared<RunesData> SaveDatas::ReadRune(const GoodsSaveData& saved) {
    if (saved.ID < 1) return {};
    // The highest level comes from the rune's own row, so an unknown id throws here as well.
    check(saved.Level >= 1 && saved.Level <= known(RuneDataManager::getRuneData(saved.ID)).MaxLevel && saved.exp >= 0);
    auto rune = RuneDataManager::CreateRune(saved.ID, saved.Level);
    rune->TotalExp = saved.exp;
    rune->isLocked = saved.BoolValue;
    return rune;
}

Shared<KyvexsData> SaveDatas::ReadKyvex(const GoodsSaveData& saved) {
    if (saved.ID < 1) return {};
    known(KyvexDataManager::getKyvexData(saved.ID));
    // Fewer attributes than the quality are accepted, more are not: at quality 3, two pass and
    // four throw.
    check(saved.Quality >= 1 && saved.Quality <= 5 && int(saved.Attribute.size()) <= saved.Quality && saved.exp >= 0);
    // Starts at quality 1 and is raised once for each further quality, which rebuilds the first
    // attribute from the row and its Increase. The saved first attribute is therefore not read.
    // Nothing is counted, as loading is no gain.
    auto device = KyvexDataManager::CreateKyvexSpecified(saved.ID, 1, false);
    device->TotalExp = saved.exp;
    for (int place = 1; place < saved.Quality; place++) {
        // place is an index, so 2 means the third attribute. One that wasn't saved is drawn anew.
        bool isSkill = place == 2, isSaved = place < int(saved.Attribute.size());  // some old ones have too few
        auto gained = isSaved ? KyvexDataManager::findAttribute(saved.Attribute[place].ID)
                              : KyvexDataManager::CreateKyvexAttribute(isSkill);
        // Only the skill takes its saved value; other attributes keep that of the table.
        if (isSkill && isSaved) gained.Value = saved.Attribute[place].Value;
        check(!isSkill || KyvexDataManager::isSkill(gained.Value));
        KyvexDataManager::raise(*device, gained);
    }
    return device;
}

Shared<SkinPowerGemData> SaveDatas::ReadGem(const SkinPowerGemData& saved) {
    known(PowerGemDataManager::FindPowerGem(saved.ID));
    auto gem = PowerGemDataManager::CreatePowerGem(saved.ID);
    // Replaces whatever attributes the new gem came with.
    gem->Attribute = saved.Attribute;
    return gem;
}
