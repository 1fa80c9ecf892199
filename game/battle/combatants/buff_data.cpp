/*
 * Lists the fields of BuffData by name for the engine's type descriptions. A field added to the
 * struct has to be added here as well to be described with the others.
 */
#include "game/battle/combatants/buff_data.h"

DESCRIBE_TYPE(BuffData,
              fields(ID, Name, Describe, Icon, Status, Type, isBad, TriggerRate, AttackAdd, HurtRate, ReduceHurtRate,
                     MagicDefenseAdd, PhysicsDefenseAdd, Cooldown, SpeedAdd, HitAdd, DodgeAdd, CritRate, ConsumeHpRate,
                     PerHurt, PerResumeHp, isRemove, ResumeAdd, ImmuneRound, Invalidphysics, Invalidmagic, SuckBlood,
                     Influence, TimeInf, MaxTime, AtkNum, AntiPd, AntiMd, AntiCri, HitRate, AntiIgoD, AntiCriD, Dodgeup,
                     Critup, IsSuperpose, BuffPoint, BuffEffectName, DebuffAdd, CD, IgnoreDefense))
