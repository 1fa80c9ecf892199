#include "game/core/data_manager.h"
#include "game/core/save_datas.h"
#include "game/gear/equipment_data.h"
#include "game/gear/kyvex_data.h"
#include "game/gear/rune_data.h"
#include "game/items/goods_save_data.h"

template <class T>
static Shared<T> made(const Rows<T>& rows, const GoodsSaveData& saved) {
    if (saved.ID < 1) return {};
    for (auto& row : rows)
        if (row->ID == saved.ID) return cloneOf(row);
    throw std::invalid_argument("there is no such thing");
}

Shared<EquipmentData> SaveDatas::ReadEquipment(const GoodsSaveData& saved) {
    auto piece = made(DataManager::Instance()->Equipments, saved);
    if (!piece) return piece;
    piece->Level = saved.Level;
    for (auto& attribute : saved.Attribute) piece->changeAttributeID.push_back(attribute.ID);
    return piece;
}
Shared<RunesData> SaveDatas::ReadRune(const GoodsSaveData& saved) {
    auto rune = made(DataManager::Instance()->Runes, saved);
    if (rune) rune->Level = saved.Level;
    return rune;
}
Shared<KyvexsData> SaveDatas::ReadKyvex(const GoodsSaveData& saved) {
    auto device = made(DataManager::Instance()->Kyvexs, saved);
    if (device) device->Quality = saved.Quality, device->TotalExp = saved.exp;
    return device;
}
