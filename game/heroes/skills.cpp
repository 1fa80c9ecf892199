#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"

Shared<SkillData> SkillDataManager::CreateSkill(int id) {
    auto skill = cloneOf(DataManager::Instance()->Skills[id]);
    if (skill) skill->Level = 1;
    return skill;
}

void RoleDataManager::setInitialSkills(HeroData& hero) {
    for (size_t i = 0; i < hero.Skill.size() && i < hero.OwnSkills.size(); i++)
        hero.OwnSkills[i] = SkillDataManager::CreateSkill(hero.Skill[i]);
    hero.OwnSkills[6] = SkillDataManager::CreateSkill(hero.CaptainSkill);
}

void RoleDataManager::addSkill(HeroData& hero) {
    struct Step {
        int quality, slot, box;
    };
    static constexpr Step kSteps[]{{3, 2, 2}, {4, 3, 5}, {5, 4, 3}, {6, 5, 4}};
    for (auto& [quality, slot, box] : kSteps)
        if (hero.Quality == quality && !hero.OwnSkills[slot] && box < int(hero.SkillBox.size()))
            hero.OwnSkills[slot] = SkillDataManager::CreateSkill(hero.SkillBox[box]);
}
