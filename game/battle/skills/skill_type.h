#pragma once
#include "engine/core/describe.h"

ENUM(SkillType, HurtSkill = 1, BuffSkill, TeamSkill, DeadSkill, AddHpSkill, PassiveSkill, ConditionSkill)

// When a skill does more, or a passive one answers: SkillData::ConditionID.
enum SkillConditionID {
    自己生命比例 = 2,               // he has little life left
    敌人生命比例 = 3,               // who is struck has little
    当前生命比例 = 4,               // one of the two has more than the other
    状态 = 6,                       // he is in that state
    被攻击 = 7,                     // he is struck
    始终触发 = 8,                   // always
    任意异常 = 9,                   // who is struck is ill
    暴击成功 = 10,                  // he strikes critically
    闪避成功 = 11,                  // he dodges
    攻击时 = 12,                    // he strikes
    复活 = 13,                      // he falls: once he stands up again
    累计效果 = 14,                  // he has taken much
    产生叠加buff = 16,              // it gives him a layer
    暴击叠加buff = 17,              // a critical blow adds a layer to a state that he has
    闪避叠加buff = 19,              // he dodges: a layer
    根据buff层数获得伤害倍数 = 20,  // the more layers he has, the harder it strikes
    中异常状态释放buff = 21,        // he falls ill
    暴击产生并叠加 = 22,            // he strikes critically: a layer
    普攻产生并叠加 = 23,            // he strikes: a layer
    被暴击触发 = 24,                // he is struck critically
    攻击被闪避触发 = 25,            // somebody dodges him
    可叠加buff = 26,                // he is struck: a layer
    使用技能 = 27,                  // he uses a skill
    单次Buff叠加伤害 = 28,          // one blow takes all his layers
    Buff转换 = 29,                  // his layers become those of another state
    使用技能叠加Buff = 30,          // he uses a skill: a layer
};
// Who gets a state: BuffTarget, of a skill, of a boss and of what foes lay on the field.
enum BuffReceiver { ToOwner = 1, ToTeam = 2, ToFoe = 4 };
// What a passive skill adds to: SkillData::PassiveAttri.
enum PassiveKind { MoreCrit = 1, MoreAttack = 3, MoreLife = 4, LessCooldown = 6, MoreDodge = 7, LessDamage = 8 };
