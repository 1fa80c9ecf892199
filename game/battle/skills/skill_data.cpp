/*
 * Reads from a skill's lists by level the number for its present Level. Level 1 stands for the
 * first entry, and a skill without such a list gets 0.
 */
#include "game/battle/skills/skill_data.h"

// Levels beyond the list have its last value: those of other players' heroes can't be trusted.
static int levelValue(const std::vector<int>& values, int place) {
    // std::clamp needs an upper bound that isn't below the lower one, so an empty list is answered
    // first.
    return values.empty() ? 0 : values[std::clamp(place, 0, int(values.size()) - 1)];
}
int SkillData::CurrentHurtRateAdd() const { return levelValue(HurtRateAdd, Level - 1); }
// With {0, 2, 4}, levels 1 and 2 both give 2 and level 3 gives 4.
int SkillData::CurrentCdRateAdd() const { return levelValue(CdRateAdd, std::max(1, Level - 1)); }

DESCRIBE_TYPE(SkillData, fields(ID, Name, NamePic, Describe, Icon, Move, Sign, World, Steps, Company, Turns, Linked,
                                SkillType, CD, TriggerRatio, HurtNum, HurtRate, HurtRateAdd, CdRateAdd, HurtHpRate,
                                SuckBlood, ConsumeHp, Crit, Clear, AddHp, ConditionID, ConditionArgu, ConditionAttri,
                                ConditionNum, MultiTrg, noTrg, BuffID, BuffTarget, BuffRound, BuffRatio, PassiveAttri,
                                PassiveNum, PassiveType, AttackType, NeedIcon, Level, MaxLevel))
