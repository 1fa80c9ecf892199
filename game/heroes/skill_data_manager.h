#pragma once
// What heroes, devices and cards can do: makes skills of their own from the rows of the table, and raises them.
//     auto skill = hero.OwnSkills[0];
//     if (skills->CanSkillLevelUP(*skill)) pay(skills->getSkillLevelUpCost(*skill));
//     skills->SkillLevelUp(hero, skill);
// Which skills a hero has is RoleDataManager's affair.
#include <array>

#include "game/battle/skills/skill_data.h"
#include "game/battle/skills/skill_type.h"
#include "game/core/data_manager.h"

class SkillDataManager : public SingleMono<SkillDataManager> {
public:
    static constexpr int kLastLevel = 6;
    static constexpr std::array cost{3000, 10000, 30000, 60000, 100000};  // gold, by level

    static Shared<SkillData> CreateSkill(int id);       // at level 1; none if there is no such skill
    static Shared<SkillData> GetSkillBaseInfo(int id);  // the row, which all share

    static bool CanSkillLevelUP(const SkillData& skill);
    static int getSkillLevelUpCost(const SkillData& skill);                         // 0 at the last level
    static void SkillLevelUp(HeroData& owner, const Shared<SkillData>& skill);      // who has paid
    static Shared<SkillData> getSkillAfterGradeUp(const Shared<SkillData>& skill);  // to show what it would be like

    static std::string getSkillDescribe(const SkillData& skill);
    static std::string GetAttackDes(const SkillData& skill);  // what its level adds: "附加物理伤害 120"
    DESCRIBED
};
