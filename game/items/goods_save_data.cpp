/*
 * Turns a list of owned goods into the text of one save slot and back. Reading first lets the slot
 * adopt its old keys, then parses the entries one by one and hands each to the caller's function.
 * Saving replaces the slot's text with the whole list given, so a caller passes all that it holds,
 * not just what changed.
 */
#include "game/items/goods_save_data.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"

std::string GoodsSaveData::ToString() const {
    // Parse expects these six numbers in just this order. With ID 6003, one piece, level 5, locked
    // and no attributes, the numbers read 6003_1_5_0_0_1.
    return join(std::array{ID, Num, Level, Quality, exp, int(BoolValue)}, "_") + SeparatorString::goodSaveData[0] +
           textOf(Attribute);
}

GoodsSaveData GoodsSaveData::Parse(const std::string& text) {
    auto parts = split(text, SeparatorString::goodSaveData[0]);
    auto numbers = split(parts[0], "_");
    // The attributes may be absent, the six numbers may not; a damaged entry throws here, before
    // take sees it.
    if (parts.size() > 2 || numbers.size() != 6) throw std::invalid_argument("no goods: " + text);
    return {parseInt(numbers[0]),
            parseInt(numbers[1]),
            parseInt(numbers[2]),
            parseInt(numbers[3]),
            parseInt(numbers[4]),
            parseBool(numbers[5]),
            parseAttributes(parts.size() > 1 ? parts[1] : "")};
}

static std::string listText(const std::string& slot, const std::vector<GoodsSaveData>& goods) {
    return writeEntries(slot, mapped(goods, [](auto& one) { return one.ToString(); }), SeparatorString::otherSaveData);
}

void GoodsSlot::adoptOldKeys() const {
    SaveDataManager::AdoptOldKeys(slot, oldKeys, [&](const std::string& key) { return listText(slot, oldList(key)); });
}
void GoodsSlot::read(const std::function<void(const GoodsSaveData&)>& take) const {
    adoptOldKeys();
    readEntries(slot, SaveDataManager::GetGameArchiveDic(slot), SeparatorString::otherSaveData,
                [&](const std::string& entry) { take(GoodsSaveData::Parse(entry)); });
}
void GoodsSlot::save(const std::vector<GoodsSaveData>& goods, bool send) const {
    if (send) SaveDataManager::SaveData(slot, listText(slot, goods));
    else SaveDataManager::SaveDataInCache(slot, listText(slot, goods));
}

std::vector<GoodsSaveData> GoodsSlot::oldList(const std::string& key) const {
    // A key may hold either form. If reading or converting the short one throws, the same key is
    // read again below as whole records.
    if (fromShortForm) try {
            return mapped(SaveDataManager::ReadData<std::vector<GoodsSaveSampleData>>(key), fromShortForm);
        } catch (const std::exception&) {}  // then they are whole records
    return SaveDataManager::ReadData<std::vector<GoodsSaveData>>(key);
}

DESCRIBE_TYPE(GoodsSaveData, fields(ID, Num, Level, Quality, exp, BoolValue, Attribute))
DESCRIBE_TYPE(GoodsSaveSampleData, fields(bD, aS))
