#pragma once
// What heroes, devices and cards can do: makes skills of their own from the rows of the table.
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"

class SkillDataManager : public SingleMono<SkillDataManager> {
public:
    static Shared<SkillData> CreateSkill(int id);  // at level 1; none if there is no such skill
    DESCRIBE(SkillDataManager)
};
