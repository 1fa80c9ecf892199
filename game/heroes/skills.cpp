#include "engine/base/text.h"
#include "game/battle/combatants/player_manager.h"
#include "game/core/mdebug.h"
#include "game/core/save_datas.h"
#include "game/core/single_mono_once.h"
#include "game/flow/play.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"

template class SingleMono<SkillDataManager>;
DESCRIBE_TYPE(SkillDataManager)

// ---- Skills

Shared<SkillData> SkillDataManager::GetSkillBaseInfo(int id) { return DataManager::Instance()->Skills[id]; }

Shared<SkillData> SkillDataManager::CreateSkill(int id) {
    auto skill = cloneOf(GetSkillBaseInfo(id));
    if (skill) skill->Level = 1;
    return skill;
}

static bool is(const SkillData& skill, SkillType type) { return skill.SkillType == int(type); }

bool SkillDataManager::CanSkillLevelUP(const SkillData& skill) {
    return skill.Level < kLastLevel && !is(skill, SkillType::AddHpSkill) && !is(skill, SkillType::ConditionSkill);
}

int SkillDataManager::getSkillLevelUpCost(const SkillData& skill) {
    return skill.Level >= 1 && skill.Level < kLastLevel ? cost[skill.Level - 1] : 0;
}

void SkillDataManager::SkillLevelUp(HeroData& owner, const Shared<SkillData>& skill) {
    if (!skill || is(*skill, SkillType::AddHpSkill)) return;
    skill->Level = std::min(skill->Level + 1, kLastLevel);
    SaveDatas::SaveRole(owner, true);
}

Shared<SkillData> SkillDataManager::getSkillAfterGradeUp(const Shared<SkillData>& skill) {
    auto next = cloneOf(skill);
    next->Level++;
    return next;
}

std::string SkillDataManager::getSkillDescribe(const SkillData& skill) {
    MDebug::Log(fillIn("skill {0}, level {1}", skill.ID, skill.Level));
    return skill.Describe;
}

std::string SkillDataManager::GetAttackDes(const SkillData& skill) {
    static constexpr std::array kAdds{"附加物理伤害 ", "附加能量伤害 ", "附加回复量 ",
                                      "变身时间延长 ", "分身伤害增加 ", "效果时间延长 "};
    bool isKnown = skill.AttackType >= 0 && skill.AttackType < int(kAdds.size());
    return (isKnown ? kAdds[skill.AttackType] : "") + textOf(skill.CurrentHurtRateAdd());
}

// ---- Those of a hero

void RoleDataManager::setInitialSkills(HeroData& hero) {
    for (size_t i = 0; i < hero.Skill.size() && i < hero.OwnSkills.size(); i++)
        hero.OwnSkills[i] = SkillDataManager::CreateSkill(hero.Skill[i]);
    hero.OwnSkills[6] = SkillDataManager::CreateSkill(hero.CaptainSkill);
}

// The place in SkillBox of each slot's skill; the passive one is the last there.
static constexpr std::array kBoxOfSlot{0, 1, 2, 5, 3, 4};

Shared<SkillData> RoleDataManager::skillOfSlot(const HeroData& hero, int slot) {
    size_t place = kBoxOfSlot.at(slot);
    return place < hero.SkillBox.size() ? SkillDataManager::CreateSkill(hero.SkillBox[place]) : nullptr;
}

void RoleDataManager::learn(HeroData& hero, int quality) {
    int slot = quality - 1;
    if (quality >= 3 && quality <= 6 && !hero.OwnSkills[slot]) hero.OwnSkills[slot] = skillOfSlot(hero, slot);
}
void RoleDataManager::addSkill(HeroData& hero) { learn(hero, hero.Quality); }

// The forms of a hero share their skills, but each uses only those of its own quality. Records of other players'
// heroes know nothing of the player's forms.
static int qualityOfForm(const HeroData& hero) {
    auto heroes = RoleDataManager::Instance();
    if (heroes->FindRoleInRolelist(hero).get() != &hero) return hero.Quality;
    auto form = heroes->FindSkinInfo(hero.RoleID);
    return form ? form->Quality : HeroData::kTopQuality;
}

Rows<SkillData> RoleDataManager::getInitiativeSkill(const HeroData& hero) const {
    Rows<SkillData> skills;
    for (int slot : {0, 1, 2, 4, 5})
        if (hero.OwnSkills[slot]) skills.push_back(hero.OwnSkills[slot]);
    if (!hero.hasForms() || Play::now->isSkillShow()) return skills;
    int quality = qualityOfForm(hero);
    size_t count = quality == 1 || quality == 2 ? 2 : quality == 3 || quality == 4 ? 3 : quality == 5 ? 4 : 5;
    if (skills.size() > count) skills.resize(count);
    return skills;
}

Shared<SkillData> RoleDataManager::getPassivitySkill(const HeroData& hero) const {
    return hero.hasForms() && qualityOfForm(hero) < 3 ? nullptr : hero.OwnSkills[3];
}

Rows<SkillData> RoleDataManager::getRoleSkills(const HeroData& hero) const {
    return mapped(kBoxOfSlot, [&](int place) { return getRoleSkill(hero, place); });
}
Shared<SkillData> RoleDataManager::getRoleSkill(const HeroData& hero, int index) const {
    return SkillDataManager::GetSkillBaseInfo(hero.SkillBox.at(index));
}

int RoleDataManager::getOpenSkillNum(const HeroData& hero) const {
    return 6 - int(std::count(hero.OwnSkills.begin(), hero.OwnSkills.begin() + 6, nullptr));
}

int RoleDataManager::getSkillPosition(const HeroData& hero, int id) const {
    Ref<Player> steered = PlayerManager::curPlayer;
    bool hasForms = steered && steered->roleInfo && steered->roleInfo->haveSerialModel;
    Rows<SkillData> skills = hasForms ? steered->HeroSkills[steered->roleInfo->curModel] : getInitiativeSkill(hero);
    auto found = std::ranges::find_if(skills, [&](auto& skill) { return skill->ID == id; });
    return found == skills.end() ? -1 : int(found - skills.begin());
}

std::vector<int> RoleDataManager::GetBaseAddSkills(const HeroData& hero) const {
    Shared<HeroData> row = hero.AddSkill.size() == 3 ? nullptr : FindRoleNotClone(hero.heroID());
    return row ? row->AddSkill : hero.AddSkill;
}

int RoleDataManager::getOpenRuneHole(const HeroData& hero) {
    static constexpr std::array kOpensAt{10, 20, 30, 35, 40, 45, 50};
    return 1 + int(std::ranges::count_if(kOpensAt, [&](int level) { return hero.Level >= level; }));
}
