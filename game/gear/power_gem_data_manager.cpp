/*
 * Makes power gems from the table, keeps those in the bag and answers what screens ask about them.
 * A new gem starts with its row's numbers, gets its main attribute and then drawn ones, and enters
 * the bag only when a caller passes it to AddPowerGemToPackage. Init fills the bag from the save;
 * adding and removing save the list at once. Sorting and summing work on the gems passed in and
 * leave the bag alone.
 */
#include "game/gear/power_gem_data_manager.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/save_datas.h"
#include "game/core/single_mono_once.h"

template class SingleMono<PowerGemDataManager>;
DESCRIBE_TYPE(PowerGemDataManager)

static const Rows<PowerGemAttributeXML>& attributes() { return DataManager::Instance()->PowerAttribute; }

// ---- Gems

Shared<PowerGemAttributeXML> PowerGemDataManager::FindPowerGemAttribute(int id) { return rowOf(attributes(), id); }

Shared<SkinPowerGemData> PowerGemDataManager::CreatePowerGem(GoodsId id) {
    auto row = FindPowerGem(id);
    if (!row) return {};
    return Shared(SkinPowerGemData{row->ID, row->Level, row->Type, row->Rarity, {}});
}

Shared<SkinPowerGemData> PowerGemDataManager::CreateNewPowerGem(GoodsId id) {
    auto gem = CreatePowerGem(id);
    if (!gem) {
        logError(fillIn("there is no power gem {0}", int(id)));
        return gem;
    }
    auto row = FindPowerGem(id);
    gem->Attribute.push_back({row->Attribute, getRandomMainAttribute(row->AttributeProb)});
    // The main attribute counts towards Rarity: a gem of rarity 3 draws two more. A draw doesn't
    // look at what the gem already has, so an id can repeat.
    while (int(gem->Attribute.size()) < gem->Rarity) {
        auto& extra = Random::of(attributes());
        gem->Attribute.push_back(
            {extra->ID, getRandomMainAttribute(textOf(extra->ValueMin) + "," + textOf(extra->ValueMax))});
    }
    return gem;
}

float PowerGemDataManager::getRandomMainAttribute(const std::string& AttributeProb) {
    // Both ends must be there: at(1) throws for a text without a comma.
    auto ends = split(AttributeProb, ",");
    return roundTo(Random::real(parseFloat(ends.at(0)), parseFloat(ends.at(1))), 1);
}

// Looked up by level and rarity, not by ID, so the first row with that pair sets the price.
// Without such a row it is 0.
int PowerGemDataManager::GetPowerGemSellPrice(const SkinPowerGemData& gem) {
    for (auto& row : DataManager::Instance()->PowGems)
        if (row->Level == gem.Level && row->Rarity == gem.Rarity) return row->Price;
    MDebug::LogError("未找到该宝石的价格");
    return 0;
}

std::vector<int> PowerGemDataManager::GetSameLevelID(int level) {
    auto rows = filtered(DataManager::Instance()->PowGems, [&](auto& row) { return row->Level == level; });
    return mapped(rows, [](auto& row) { return row->ID; });
}

// ---- The bag

void PowerGemDataManager::Init() { SkinPowerGemList = SaveDatas::ReadSkinPowerGemList(); }

void PowerGemDataManager::AddPowerGemToPackage(const Shared<SkinPowerGemData>& gem) {
    if (!gem) return;
    SkinPowerGemList.push_back(gem);
    SaveDatas::SaveSkinPowerGemList();
}
void PowerGemDataManager::RemovePowerGems(const Shared<SkinPowerGemData>& gem) {
    std::erase(SkinPowerGemList, Shared(gem));
    SaveDatas::SaveSkinPowerGemList();
}

// ---- What screens say of them

std::string PowerGemDataManager::PowerGemRarityName(int rarity) {
    static constexpr std::array names{"", "普通", "卓越", "史诗", "传说"};
    return names[rarity >= 1 && rarity <= 4 ? rarity : 0];
}
std::string PowerGemDataManager::powGemAttributeName(int id) {
    static constexpr std::array names{"攻击", "生命", "闪避", "物防", "魔抗", "暴击", "爆伤"};
    // The names repeat every seven ids: 9 gives (9 - 1) % 7 = 1, so 生命.
    return id >= 1 && id <= 28 ? names[(id - 1) % 7] : "";
}

std::vector<int> PowerGemDataManager::FindPowGemAttributeWithType(PowerGemAttributeType type) {
    auto rows = filtered(attributes(), [&](auto& row) { return row->Attribute == enumName(type); });
    return mapped(rows, [](auto& row) { return row->ID; });
}
static float sumOf(const SkinPowerGemData& gem, const std::vector<int>& ids) {
    float sum = 0;
    for (auto& [id, value] : gem.Attribute)
        if (contains(ids, id)) sum += value;
    return sum;
}
float PowerGemDataManager::FindTotalPowerGemAttributeValue(const SkinPowerGemData& gem, PowerGemAttributeType type) {
    return sumOf(gem, FindPowGemAttributeWithType(type));
}

Rows<SkinPowerGemData> PowerGemDataManager::JointsortPowerGemList(Rows<SkinPowerGemData> list,
                                                                  PowerGemAttributeType type, int rightIndex) {
    auto ids = filtered(FindPowGemAttributeWithType(type), raisesPower);  // as screens show them; none for all types
    // Sorted ascending, hence the minus signs where the larger goes first. With equal sums and
    // rightIndex 0, level 3 of rarity 1 comes before level 2 of rarity 4; with another rightIndex,
    // after it. Ties go by the main attribute's id, then by its higher value, and full ties keep
    // their order.
    std::ranges::stable_sort(list, {}, [&](auto& gem) {
        auto main = gem->Attribute.empty() ? AttributeSaveData() : gem->Attribute[0];
        auto [first, second] = rightIndex ? std::pair(gem->Rarity, gem->Level) : std::pair(gem->Level, gem->Rarity);
        return std::tuple(-sumOf(*gem, ids), -first, -second, main.ID, -main.Value);
    });
    return list;
}
