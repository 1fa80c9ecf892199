/*
 * Works out what a rune gives at a level, and describes its fields.
 */
#include "game/gear/rune_data.h"

// Takes the object's own values as those of level 1, so level 4 means three steps of growth. Call
// it on a table row or a fresh clone: on a rune already grown, the earlier levels would count
// twice.
FightAttribute RunesData::valuesAt(int level) const {
    return after(level - 1, {{&FightAttribute::HP, HPInc},
                             {&FightAttribute::Attack, AttackInc},
                             {&FightAttribute::PhysicsDefense, PhysicsDefenseInc},
                             {&FightAttribute::MagicDefense, MagicDefenseInc},
                             {&FightAttribute::Dodge, DodgeInc},
                             {&FightAttribute::CritChance, CritChanceInc},
                             {&FightAttribute::CritDamage, CritDamageInc},
                             {&FightAttribute::IgnoreDefense, IgnoreDefenseInc}});
}

DESCRIBE_TYPE(RunesData,
              fields(ID, Name, Icon, Describe, Level, MaxLevel, Quality, Price, Exp, TotalExp, isLocked, HP, Attack,
                     PhysicsDefense, MagicDefense, Dodge, CritChance, CritDamage, IgnoreDefense, HPInc, AttackInc,
                     PhysicsDefenseInc, MagicDefenseInc, DodgeInc, CritChanceInc, CritDamageInc, IgnoreDefenseInc))
