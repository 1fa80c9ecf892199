/*
 * Answers who can be struck and what stands in the way, for the skills and bullets. The lists are
 * built anew from the player team and the level at each call, so a caller may strike or kill while
 * walking through them. Wall checks send rays against the wall layer only, a little above the
 * floor.
 */
#include "game/battle/skills/sides.h"

#include "engine/base/lists.h"
#include "engine/core/world.h"
#include "engine/world/collider.h"
#include "game/battle/combatants/crates.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/flow/game_manager.h"

// The world is asked first: while it is quitting, GameManager isn't touched.
bool fightGoesOn() { return !World::get().quitting && GameManager::Instance()->gamestate == GameState::GameRun; }
bool endsInFight(const Object& thing) { return !thing.shown() && fightGoesOn(); }

std::vector<Ref<RoleBase>> sideOf(bool heroes) {
    std::vector<Ref<RoleBase>> all;
    auto add = [&](Ref<RoleBase> who) {
        if (who && !who->isDead && who->object()->active()) all.push_back(who);
    };
    if (heroes) {
        auto team = PlayerManager::Instance.get();
        for (auto& hero : team->roleList) add(hero);
        add(team->curRadomRole);
    } else
        for (auto& enemy : LevelManger::Instance()->LevelEnemys) add(enemy);
    return all;
}

// ofHeroes names the striker's side, so the other one is searched. With a reach of 10, somebody
// with an edge of 2 counts up to 12 away, 12 itself not included.
std::vector<Ref<RoleBase>> foesWithin(bool ofHeroes, Vec3 at, float reach) {
    return filtered(sideOf(!ofHeroes),
                    [&](auto& who) { return distance(who->place(), at) - who->roleInfo->edge() < reach; });
}
std::vector<Ref<RoleBase>> thingsWithin(Vec3 at, float reach) {
    std::vector<Ref<RoleBase>> all;
    auto add = [&](Ref<RoleBase> thing) {
        if (thing && distance(thing->place(), at) < reach) all.push_back(thing);
    };
    for (auto& thing : LevelManger::Instance()->Nonlivings) add(thing);
    for (auto& crate : LevelManger::Instance()->boxs) add(crate);
    return all;
}

// SkillHurtAddBase is a percentage: damage 40 at 150 gives 60. CurSkill must be a valid index, or
// at() throws.
AttackParam blowOf(const RoleBase& role) {
    const Skill& s = role.roleInfo->skills.at(size_t(role.CurSkill));
    return {.hurtType = s.hurtType, .damage = s.damage * role.SkillHurtAddBase / 100, .attackType = s.attackType};
}

constexpr float kOverTheGround = 1;  // rays go over what lies on the floor

bool isWalled(Vec3 from, Vec3 way, float length) {
    return way != Vec3{} && physics().ray(from + Vec3::up() * kOverTheGround, way, length, onLayer(kWallLayer));
}
std::vector<ObjectRef> muzzlesOf(const AnimaPoint& point) {
    std::vector<ObjectRef> all;
    for (auto& muzzle : point.firePoint) {
        // Children that carry components are passed over; if no bare child is left, the muzzle
        // itself serves.
        auto places = filtered(muzzle->children(), [](auto& child) { return child->components().empty(); });
        if (places.empty()) places = {muzzle};
        append(all, places);
    }
    return all;
}
// Keeps 1.5 off the wall, also off one just behind the goal. For a way of 10, a wall at 8 stops
// him at 6.5 and one at 11 at 9.5; a wall nearer than 1.5 leaves him where he is.
Vec3 freeWay(Vec3 from, Vec3 to) {
    constexpr float kShoulder = 1.5f;
    Vec3 way = to - from;
    float length = way.length();
    if (length < .01f) return to;
    auto wall = physics().ray(from + Vec3::up() * kOverTheGround, way, length + kShoulder, onLayer(kWallLayer));
    return wall ? from + way.normalized() * std::max(0.f, wall->distance - kShoulder) : to;
}
