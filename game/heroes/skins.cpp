#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "game/core/mdebug.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skin_data_manager.h"

static Shared<HeroData> find(const Rows<HeroData>& list, int id) {
    for (auto& skin : list)
        if (skin->RoleID == id) return skin;
    return {};
}
static Shared<HeroData> findOrTell(const Rows<HeroData>& list, int id) {
    auto found = find(list, id);
    if (!found) MDebug::LogError("cound not Find!!!" + std::to_string(id));
    return found;
}

Shared<HeroData> RoleDataManager::FindSkin(int id) {
    auto found = find(SkinList, id);
    return found ? found : Shared{HeroData()};
}
Shared<HeroData> RoleDataManager::FindLevelSkin(int id) { return findOrTell(SkinLevelList, id); }
Shared<HeroData> RoleDataManager::FindSkinInfo(int id) { return findOrTell(SkinInfoLsit, id); }

int SkinDataManager::getSkinRarity(int skinID) {
    auto row = RoleDataManager::FindRoleNotClone(skinID);
    return row ? row->SkinRarity : 0;
}
int SkinDataManager::getSkinLevel(int skinID) {
    auto skin = RoleDataManager::Instance()->FindLevelSkin(skinID);
    return skin ? skin->SkinLevel : 0;
}

Shared<SkinLevelData> SkinDataManager::FindSkin(int skinID, int level) {
    int rarity = getSkinRarity(skinID);
    for (auto& row : DataManager::Instance()->SkinLevel)
        if (row->Rarity == rarity && row->LV == level) return row;
    MDebug::LogError("返回为空");
    return {};
}

float SkinDataManager::getSkinValue(int skinID, int level) {
    auto row = FindSkin(skinID, level);
    return row ? roundTo(float(row->Value) / 10000, 3) : 0;
}
float SkinDataManager::getSkinRarityValue(int skinID) {
    switch (getSkinRarity(skinID)) {
        case 2: return .08f;
        case 3: return .10f;
        case 4: return .12f;
        default: return 0;
    }
}
float SkinDataManager::getSkinFulllAttributeBonus(int skinID) {
    return getSkinFullAttributeBonusWithLevel(skinID, getSkinLevel(skinID));
}
float SkinDataManager::getSkinFullAttributeBonusWithLevel(int skinID, int level) {
    return roundTo(getSkinValue(skinID, level) + getSkinRarityValue(skinID), 3);
}
