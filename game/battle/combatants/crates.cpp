/*
 * Runs the breakable things of a fight and their loot. Summoned things and crates enter lists of
 * LevelManger, and strikeThings() goes through copies of these, because a death can take an entry
 * out during the loop. A broken crate spawns Items, which leap, bounce to rest and then fly to the
 * hero. take() is the one place where an Item pays out, and it does so once per enabling, whether
 * come() or the flight gets there first.
 */
#include "game/battle/combatants/crates.h"

#include "engine/base/random.h"
#include "engine/core/animator.h"
#include "engine/core/scene.h"
#include "engine/world/mover.h"
#include "engine/world/strokes.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/resource_pool.h"
#include "game/core/const_data.h"
#include "game/core/data_manager.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/stages/map_data_manager.h"
#include "game/ui/audio_manager.h"

DESCRIBE_TYPE(Nonliving, optional(Trail))
DESCRIBE_TYPE(Crate, fields(cout, boxId, deadEffect), optional(gloweffect))
DESCRIBE_TYPE(Item, fields(type, Gravity, dumpY, dumZ, absorbRadius, speed))

// ---- Summoned things ----------------------------------------------------------------------------------------------

void Nonliving::onEnabled() {
    findParts();
    // Hidden parts change layer too; the object itself keeps its own.
    for (auto& seen : object()->allBelow<Visible>(Hidden::With))  // films of bosses leave it out
        if (seen->object() != object()) seen->object()->layer = kCloseCameraLayer;
    isDead = false;
    roleInfo->DamageNum = "whiteHitNum";
    LevelManger::Instance()->Nonlivings.push_back(this);
}
// die() only hides the object, so leaving the list is left to this. The level may be gone by now.
void Nonliving::onDisabled() {
    if (auto level = LevelManger::Instance()) std::erase(level->Nonlivings, Ref<Nonliving>(this));
}

// Makes for the first enemy in the list, whoever that is at the moment, and stands still while
// there is none.
void Nonliving::onFrame() {
    auto& enemies = LevelManger::Instance()->LevelEnemys;
    if (GameManager::Instance()->gamestate != GameState::GameRun || enemies.empty()) return;
    Vec3 goal = enemies[0]->place();
    if (Trail) Trail->points = {place(), enemies[0]->roleInfo->bodyCenter->worldPosition()};
    object()->translate((goal - place()).normalized() * (roleInfo->walkSpeed * Clock::delta()));
    constexpr float kThere = 3;
    constexpr int kMostLayers = 100;
    if (distance(place(), goal) >= kThere) return;
    // The buff goes to all enemies, not just the one it reached. The list is copied in case a buff
    // changes it. With another BuffTarget it dies here without giving anything.
    if (BuffTarget == ToOwner)
        for (auto& enemy : std::vector(enemies))
            enemy->addBuffToList(Buff::stacking(BuffID, Bufflife, damage, kMostLayers), true);
    die();
}

void Nonliving::ReceiveAttack(float damage) {
    roleInfo->CurHp -= damage;
    showDamageNum(damage, 0);
    if (roleInfo->CurHp <= 0) die();
}
void Nonliving::die() {
    isDead = true;
    if (!roleInfo->deadEffect.empty()) ResourcePool::Instance()->Spawn(roleInfo->deadEffect, place(), {});
    object()->hide();
}

// ---- Crates -------------------------------------------------------------------------------------------------------

void Crate::onStarted() {
    findParts();
    findBody();
    LevelManger::Instance()->boxs.push_back(this);
    // Without a number the crate keeps dropId 0, which die() turns into coins.
    if (boxId < 1) return;
    int stage = Play::now->stage;
    radio = MapDataManager::getSceneBoxDroprate(stage, sceneName(), boxId);
    dropId = MapDataManager::getSceneBox(stage, sceneName(), boxId);
}

// Counts blows, whatever their damage: with cout 2 the first flashes and the second breaks it. The
// crate stays for a second after its death, and isDead keeps further blows from dropping loot
// again.
void Crate::ReceiveAttack(float) {
    if (isDead) return;
    if (--cout > 0) return flashUp(.12f);
    die();
}

// Level, because Item::fall() moves along the object's forward axis and leaves height to gravity.
static Quat anyWay() {
    float x = float(Random::until(-4, 5)), z = float(Random::until(-4, 5));
    return Quat::look({x, 0, z});
}

void Crate::die() {
    isDead = true;
    std::erase(LevelManger::Instance()->boxs, Ref<Crate>(this));
    PlayAnimation("Boom");
    if (AudioManager::SoundControl) playSound("crate-break", .6f);
    if (gloweffect) gloweffect->hide();
    ResourcePool::Instance()->Spawn(deadEffect, place(), {});
    // The object outlives its death by a second, so the hero would go on aiming at it.
    if (auto hero = *PlayerManager::curPlayer; hero && hero->Target == Ref<RoleBase>(this)) hero->Target = {};
    constexpr int kCoins = 6;
    // A positive dropId is goods, if luck at radio allows; a negative one is a cup, with no luck
    // asked. Everything else, a failed draw included, gives six coins.
    if (boxId > 0 && dropId > 0 && isLucky(float(radio))) dropBox(place(), dropId);
    else if (boxId > 0 && dropId < 0) ResourcePool::Instance()->Spawn("cup", place(), anyWay());
    else dropCoins(place(), kCoins);
    object()->destroyAfter(1);
}

// ---- What falls out -----------------------------------------------------------------------------------------------

void dropCoins(Vec3 at, int count) {
    while (count-- > 0) ResourcePool::Instance()->Spawn("Coin", at, anyWay());
}
void dropBox(Vec3 at, int goods) {
    if (ObjectRef box = ResourcePool::Instance()->Spawn("Hun_HongSe", at, anyWay())) box->get<Item>()->dropid = goods;
}

// Items are hidden after use, not destroyed, so each enabling has to reset the leap and the
// payout.
void Item::onEnabled() {
    curSpeedY = float(Random::until(59, 64));
    curSpeedZ = float(Random::until(12, 16));
    falldown = true;
    abSorb = isTaken = false;
}

void Item::fall() {
    constexpr float kStill = 10;  // what lands more slowly lies still
    Vec3 at = object()->worldPosition();
    float ground = groundHeight() + .3f, t = Clock::delta();
    // The speed must point down, or an item that starts on the ground would be stopped before it
    // leaps.
    if (at.y <= ground && curSpeedY < 0) {
        // With dumpY .5, landing at -60 gives -10 + 30 = 20 upwards. Landing at -15 gives -2.5,
        // which is slow enough to end the fall in the next frame.
        if (curSpeedY < -kStill) curSpeedY = -kStill - curSpeedY * dumpY;
        else falldown = false;
        return object()->setWorldPosition({at.x, ground, at.z});
    }
    float next = clamp(curSpeedY - Gravity * t, -ConstData::RoleMaxSpeeY, ConstData::RoleMaxSpeeY);
    float slower = std::max(0.f, curSpeedZ - dumZ * t);
    // The mean of old and new speed keeps the height of the leap the same at any frame rate.
    // Forward speed brakes to 0 and never reverses.
    get<Mover>()->move(Vec3{0, t * (curSpeedY + next) / 2, 0} + object()->forward() * (slower * t));
    curSpeedY = next;
    curSpeedZ = slower;
}

void Item::onFrame() {
    if (falldown) return fall();
    auto hero = *PlayerManager::curPlayer;
    // Once the fight is over, only what come() has already paid out still flies.
    if (!hero || (GameManager::Instance()->isOver() && !isTaken)) return;
    constexpr float kHands = 8;
    const Vec3 way = hero->roleInfo->bodyCenter->worldPosition() - object()->worldPosition();
    const float far = distance(object()->worldPosition(), hero->place());
    // Stays set once the hero has been near, so the item follows him even if he runs off.
    abSorb |= far < absorbRadius;
    if (!abSorb) return;
    // The step is capped at the distance left, so it can't overshoot and swing around him.
    object()->translate(way.normalized() * std::min(way.length(), speed * Clock::delta()));
    if (far >= kHands) return;
    take(*hero);
    if (AudioManager::SoundControl) playSound(type == DropItemType::Adhp ? "heal" : "coin", .5f);
    object()->hide();
}

// Pays first and flies afterwards for show; ending the fall lets onFrame() start the flight even
// in mid-leap.
void Item::come() {
    auto hero = *PlayerManager::curPlayer;
    if (!object()->active() || !hero) return;
    take(*hero);
    falldown = false;
    abSorb = true;
}
void Item::take(Player& hero) {
    constexpr float kMeal = .3f;
    // The item that come() has paid for arrives here again at the hero's hands and must not count
    // twice.
    if (std::exchange(isTaken, true)) return;
    switch (type) {
        case DropItemType::Adhp: hero.addHp(kMeal * hero.roleInfo->HP); break;
        case DropItemType::Box:
            Play::now->find(dropid);
            display()->ShowGetItem(dropid, 0);
            break;
        case DropItemType::Coin: Play::now->coins++; break;
    }
}

// ---- Blows at them ------------------------------------------------------------------------------------------------

void strikeThings(Player& hero, float damage, float reach, float angle) {
    strikeThings(hero, damage, reach, angle, damage, reach, angle);
}
// The first three numbers are for crates, the last three for summoned things. Crates use only
// reach and angle, as their ReceiveAttack() ignores the damage.
void strikeThings(Player& hero, float damage, float reach, float angle, float damageOfThings, float reachOfThings,
                  float angleOfThings) {
    auto level = LevelManger::Instance();
    auto isHit = [&](const RoleBase& thing, float r, float a) {
        return hero.reaches(thing.place(), distance(thing.place(), hero.place()), r, a);
    };
    for (auto& thing : std::vector(level->Nonlivings))
        if (thing && isHit(*thing, reachOfThings, angleOfThings)) thing->ReceiveAttack(damageOfThings);
    for (auto& crate : std::vector(level->boxs))
        if (crate && isHit(*crate, reach, angle)) crate->ReceiveAttack(damage);
}
