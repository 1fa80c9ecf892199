#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/mdebug.h"
#include "game/core/save_datas.h"
#include "game/core/single_mono_once.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skin_data_manager.h"

template class SingleMono<SkinDataManager>;
DESCRIBE_TYPE(SkinDataManager)

// ---- Finding

static Shared<HeroData> findOrTell(const Rows<HeroData>& list, int id) {
    auto found = rowOf(list, id, &HeroData::RoleID);
    if (!found) MDebug::LogError("cound not Find!!!" + textOf(id));
    return found;
}

Shared<HeroData> RoleDataManager::FindSkin(int id) {
    auto found = rowOf(SkinList, id, &HeroData::RoleID);
    return found ? found : Shared{HeroData()};
}
Shared<HeroData> RoleDataManager::FindLevelSkin(int id) { return findOrTell(SkinLevelList, id); }
Shared<HeroData> RoleDataManager::FindSkinInfo(int id) { return findOrTell(SkinInfoLsit, id); }
Shared<HeroData> RoleDataManager::formOf(const HeroData& role, int id) {
    return role.hasForms() ? FindSkinInfo(role.skins.at(id)) : nullptr;
}

// ---- Owning

Shared<HeroData> RoleDataManager::BuySkin(int skinId) {
    Shared<HeroData> skin = FindSkin(skinId);
    if (skin->isOwn) return {};
    skin->isOwn = true;
    skin->growLike(HeroData());
    SaveDatas::SaveSkinList();
    return skin;
}

Shared<HeroData> RoleDataManager::BuySkin(const HeroData& role, int id) {
    SettingsStore::Group together(settings());
    Shared<HeroData> skin = FindSkin(role.skins.at(id)), form = formOf(role, id);
    if (form && !skin->isOwn) {  // a form that was there already keeps what it has reached
        form->growLike(*skin);
        SaveDatas::SaveSkinInfo();
    }
    skin->isOwn = true;
    SaveDatas::SaveSkinList();
    return skin;
}

std::vector<int> RoleDataManager::GetNoBuySkinList(const HeroData& role) {
    std::vector<int> missing;
    for (size_t i = 1; i < role.skins.size(); i++)
        if (int id = role.skins[i]; !FindSkin(id)->isOwn && !HeroExceptions::IsSpecialSkin(id)) missing.push_back(id);
    return missing;
}

// ---- Wearing. Each skin has a record of its own, which takes over what the hero is and has. Who wears it becomes like
// it.

void RoleDataManager::changeAttribute(HeroData& SkinData, const HeroData& role) {
    if (!role.hasForms()) SkinData.growLike(role);
    static_cast<FightAttribute&>(SkinData) = getRoleAttribute(SkinData, SkinData.Level, SkinData.Quality);
    refreshAttributes(SkinData);
    SkinData.Equipments = role.Equipments;
    SkinData.Rune = role.Rune;
    SkinData.Kyvex = role.Kyvex;
    SkinData.tiesLevel = role.tiesLevel;
    for (int slot = 0; slot < 6; slot++) {
        int level = role.OwnSkills[slot] ? role.OwnSkills[slot]->Level : 0;
        SkinData.OwnSkills[slot] = level ? skillOfSlot(SkinData, slot) : nullptr;
        if (SkinData.OwnSkills[slot]) SkinData.OwnSkills[slot]->Level = level;
    }
    SkinData.OwnSkills[7] = role.OwnSkills[7];
    for (int quality = 3; role.hasForms() && quality <= SkinData.Quality; quality++) learn(SkinData, quality);
}

// Screens also ask with records that they have shown for a while: what the hero is now tells the roster.
Shared<HeroData> RoleDataManager::PreviewSkin(const HeroData& role, int id) {
    Shared<HeroData> skin = FindSkin(role.skins.at(id)), own = FindRoleInRolelist(role);
    if (auto form = formOf(role, id)) skin->growLike(*form);
    changeAttribute(*skin, own ? *own : role);
    return skin;
}

void RoleDataManager::ChangeSkin(const HeroData& role, int id) {
    MDebug::Log(id);
    SettingsStore::Group together(settings());
    Shared<HeroData> own = FindRoleInRolelist(role);
    if (!own) return;
    HeroData worn = *PreviewSkin(role, id);
    worn.isOwn = own->isOwn;
    worn.IsNewRole = own->IsNewRole;
    worn.SkinEquipmentDic = own->SkinEquipmentDic;
    worn.currentPower = own->currentPower;
    *own = worn;  // and no other record: the team, fights and screens hold this one
    SaveDatas::ClearHeroCardList();
    SaveDatas::SaveRole(*own, true);
}

// ---- Growing

void RoleDataManager::UpgradeSkin(int skinId, int toLevel) {
    Shared<HeroData> skin = FindLevelSkin(skinId);
    if (!skin) return;
    skin->SkinLevel = toLevel == -1 ? skin->SkinLevel + 1 : toLevel;
    SaveDatas::SaveSkinLeveList();
    Shared<HeroData> hero = FindRoleInRolelist(skinId);
    if (!hero || hero->RoleID != skinId) return;
    refreshAttributes(*hero);
    hero->SetLastPower();
    auto team = FightTeam::Instance();
    team->ShowPower(contains(team->ToPlayRole, hero) ? nullptr : hero);
}

// The record may be one that is only shown. What it learns the hero knows as well, and each form keeps its own quality.
void RoleDataManager::SkinQualityUp(HeroData& role, int skinid) {
    SettingsStore::Group together(settings());
    Shared<HeroData> form = formOf(role, skinid), own = FindRoleInRolelist(role);
    if (form) {
        form->Quality = std::min(6, form->Quality + 1);
        SaveDatas::SaveSkinInfo();
    }
    for (HeroData* hero : {&role, own.get()}) {
        if (!hero) continue;
        if (form && hero->RoleID == form->RoleID) hero->Quality = form->Quality;
        refreshAttributes(*hero);
        addSkinSkill(*hero, skinid);
    }
    if (form) MDebug::Log(fillIn("{0}:{1}", form->Quality, role.Quality));
    if (own) SaveDatas::SaveRole(*own, true);
}

void RoleDataManager::addSkinSkill(HeroData& role, int skinid) {
    Shared<HeroData> form = skinid ? formOf(role, skinid) : nullptr;
    learn(role, form ? form->Quality : role.Quality);
}

int RoleDataManager::CalculatePowerWithSkinLevel(int skinID, int skinLevel) const {
    Shared<HeroData> hero = FindRoleInRolelist(skinID);
    if (!hero) return 0;
    FightAttribute block = DataManager::getFightAttributeForpowerWithSkinLevel(*hero, skinID, skinLevel, false, true);
    MDebug::Log(block.HP);
    return combatPower(block);
}

// ---- What skins are worth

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
    constexpr float kWhole = 10000;
    auto row = FindSkin(skinID, level);
    return row ? roundTo(float(row->Value) / kWhole, 3) : 0;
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
