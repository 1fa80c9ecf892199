#pragma once
#include "engine/core/describe.h"

ENUM(SkillType, HurtSkill = 1, BuffSkill, TeamSkill, DeadSkill, AddHpSkill, PassiveSkill, ConditionSkill)
