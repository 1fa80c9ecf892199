#include "game/heroes/hero_data.h"

#include "game/core/data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/growth_data.h"
#include "game/heroes/hero_ids.h"

bool HeroData::hasForms() const { return heroID() == HeroId::瑛澈; }

int HeroData::MaxLevel() const {
    auto& qualities = DataManager::Instance()->RoleQualityDatas;
    return qualities.at(std::clamp(Quality - 1, 0, 5))->MaxLevel;
}

int HeroData::lastLevel() const { return Level > kUsualTopLevel ? kTopLevel : MaxLevel(); }

void HeroData::growLike(const HeroData& other) {
    Level = other.Level;
    Quality = other.Quality;
    RoleExp = other.RoleExp;
    breakExp = other.breakExp;
}

int HeroData::CalculatePower() const { return combatPower(DataManager::getFightAttributeForpower(*this, false, true)); }

int HeroData::CurrentPower() {
    currentPower = CalculatePower();
    return currentPower;
}

int HeroData::lastPower() const {
    auto found = FightTeam::lastPowerDic->find(heroID());
    return found == FightTeam::lastPowerDic->end() ? 0 : found->second;
}
void HeroData::SetLastPower() {
    if (!currentPower) currentPower = lastPower();
    if (!currentPower) currentPower = CalculatePower();
    FightTeam::lastPowerDic.get()[heroID()] = currentPower;
}

DESCRIBE_TYPE(HeroData,
              fields(RoleID, DebrisID, skins, RoleName, RoleIcon, BackIcon, RoleModel, Describe, Species, AttackType,
                     Rarity, SkinLevel, SkinRarity, SkinDebris, HP, Attack, PhysicsDefense, MagicDefense, AntiMd,
                     AntiCri, AntiIgoD, AntiCriDmg, HitRate, AntiPd, Speed, Dodge, IgnoreDefense, CritChance,
                     CritDamage, AbnormalCondition, HPInc, AttackInc, PhysicsDefenseInc, MagicDefenseInc, HPWeighing,
                     AttactWeighing, HPWeighingsuper, AttactWeighingsuper, ColdDown, Ability, Style, Sign, CaptainSkill,
                     Skill, SkillBox, Passive, AddSkill, IsNewRole, Level, Quality))
