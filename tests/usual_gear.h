#pragma once
// What players wear by then: heroes of tests fight with their level's usual gear, like the players that the foes are
// made for.
#include "game/battle/combatants/player.h"

inline void dress(Player& hero, int level) {
    RoleInfo& r = *hero.roleInfo;
    const float gear = 1 + float(level - 1) / 59;
    r.HP *= gear, r.CurHp = r.HP, r.attckNum *= gear;
    r.invalidPhysics = int(float(r.invalidPhysics) * gear), r.invalidMagic = int(float(r.invalidMagic) * gear);
    hero.setDamages();
}
