#pragma once
// Who fights on whose side, for bullets, fields, clones and all else that strikes in a fighter's name.
#include "game/battle/combatants/role_base.h"

bool fightGoesOn();
bool endsInFight(const Object& thing);  // and not because its scene is left: then it may burst, or leave something
std::vector<Ref<RoleBase>> sideOf(bool heroes);  // who is on the field and stands
// Of the other side, those nearer to a place than `reach`: to its edge, if somebody is large.
std::vector<Ref<RoleBase>> foesWithin(bool ofHeroes, Vec3 at, float reach);
std::vector<Ref<RoleBase>> thingsWithin(Vec3 at, float reach);  // crates, and what bosses summon

// The blow of his present skill, without a push.
AttackParam blowOf(const RoleBase& role);
// The places that shots leave from: a muzzle, or all that were authored below it. What flashes there is none.
std::vector<ObjectRef> muzzlesOf(const AnimaPoint& point);
// Where somebody gets who goes from one place towards another: before the wall, if there is one.
Vec3 freeWay(Vec3 from, Vec3 to);
bool isWalled(Vec3 from, Vec3 way, float length);
