/*
 * Runs the traps of a scene. The field, the turret and the launcher count their own seconds, and
 * only while the game runs; the gear strikes on contact. Blows of field, turret and gear go
 * through hitByTrap, which makes points of their percentage with foesAttack and the hero's armour,
 * while the launcher only sends its missile off. Sounds go through soundNear, which fades them
 * with the distance to the steered hero.
 */
#include "game/battle/hazards/traps.h"

#include "engine/core/animator.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/area_manager.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/battle/enemies/level_manger.h"
#include "game/flow/game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/ui/audio_manager.h"

DESCRIBE_TYPE(Dianci, fields(showEffect, effect, warningtime, startShoot, endShoot, shootTime, Radius, force, damage,
                             warnSound, shootSound, tempT))
DESCRIBE_TYPE(Gun, fields(isdamage, showEffect, shootEffect, Radius, Damage, showTime, attackCd, shootTime, warnSound,
                          shootSound))
DESCRIBE_TYPE(MachineGun, fields(bulletPre, delay, ShootTime, warnSound))
DESCRIBE_TYPE(Gear, fields(damage, hitSound))

static bool trapsWork() { return GameManager::Instance()->gamestate == GameState::GameRun; }

// A group counts once, and bosses and unknown IDs are left out. Attack 50 with AttackInc 10 at
// level 3 adds 50 + 10 * 2 = 70. With no group to count the result is 0, and so is the damage of
// the traps.
float foesAttack() {
    float sum = 0;
    int count = 0;
    for (auto& area : LevelManger::Instance()->areas)
        for (auto& wave : area->EnemyWaves)
            for (auto& group : wave.waves) {
                auto foe = group.isBoss ? nullptr : RoleDataManager::getEnemyData(group.ID);
                if (!foe) continue;
                sum += foe->Attack + foe->AttackInc * float(group.level - 1);
                count++;
            }
    return count ? sum / float(count) : 0;
}
// Armour helps against a trap as it does against a foe. Nobody strikes, so the blow itself wouldn't ask for it.
static void hitByTrap(Player& hero, float percent, HurtType hurt, Vec3 force = {}) {
    constexpr float kHalf = HitFormula::kHalf, kAlways = HitFormula::kAlways;
    // The share that gets through never falls below kAlways, however strong the armour. With a
    // share of 0.5, foes that strike with 200 and a trap of 40 percent, the blow is 200 * 0.5 * 40
    // / 100 = 40.
    const float through = std::max(kAlways, throughMagic(hero.roleInfo->invalidPhysics, kHalf) - kAlways);
    hero.ReceiveAttack({.force = force, .hurtType = hurt, .damage = foesAttack() * through * percent / 100}, {}, "", {},
                       {});
}

// Only the near ones are heard.
static void soundNear(const Component& trap, const std::string& clip) {
    constexpr float kFar = 22;
    auto hero = *PlayerManager::curPlayer;
    if (clip.empty() || !hero || !AudioManager::SoundControl) return;
    // At 11 away the volume is 1 - 11 / 22 = 0.5; from 22 on nothing is played.
    float near = 1 - distance(hero->place(), trap.object()->worldPosition()) / kFar;
    if (near > 0) playSound(clip, near);
}

void clearTraps(const Object& scene) {
    auto hide = [](const auto& traps) {
        for (auto& trap : traps) trap->object()->hide();
    };
    hide(scene.allBelow<Dianci>());
    hide(scene.allBelow<Gun>());
    hide(scene.allBelow<MachineGun>());
    for (auto& gear : scene.allBelow<Gear>()) gear->object()->parent()->hide();  // and what is seen of it
}

// ---- The field ----------------------------------------------------------------------------------------------------

void Dianci::onFrame() {
    if (!trapsWork()) return;
    // By default the cycle is quiet up to 1.8 seconds, glows up to 3, strikes up to 4.6 and begins
    // again. warningtime must lie below startShoot, because the strikes' effect is shown only
    // after a warning has set warded.
    if (tempT < startShoot) {
        if (tempT > warningtime && !std::exchange(warded, true)) {
            showEffect->show();
            soundNear(*this, warnSound);
        }
        tempT += Clock::delta();
        return;
    }
    if (std::exchange(warded, false)) {
        showEffect->hide();
        effect->show();
        // Far above shootTime, so that the first strike falls in this very frame.
        tempShoot = 100;
    }
    tempT += Clock::delta();
    if (tempT > endShoot) {
        effect->hide();
        tempT = tempShoot = 0;
        return;
    }
    if (tempShoot <= shootTime) return void(tempShoot += Clock::delta());
    tempShoot = 0;
    shoot();
}

void Dianci::shoot() {
    soundNear(*this, shootSound);
    Vec3 here = object()->worldPosition();
    for (auto& hero : PlayerManager::Instance->present())
        if (::distance(hero->place(), here) < Radius)
            hitByTrap(*hero, damage, HurtType::AllHurt, (hero->place() - here).normalized() * force);
}

// ---- The turret ---------------------------------------------------------------------------------------------------

void Gun::onStarted() { anima = object()->below<Animator>(); }

void Gun::onFrame() {
    if (!trapsWork()) return;
    // Without a hero the last distance stays; it begins at 1000, out of reach.
    if (auto hero = *PlayerManager::curPlayer) distance = ::distance(hero->place(), object()->worldPosition());
    cd += Clock::delta();
    // cd starts at 0 and goes back to 0 as the turret rises, so even the first warning waits for
    // attackCd.
    if (distance < Radius && cd > attackCd && !isshow && anima->plays("Idle")) {
        showEffect->show();
        soundNear(*this, warnSound);
        isshow = true;
        tempshow = showTime;
    }
    bool isOver = anima->normalizedTime() > 1;
    if (isshow && anima->plays("Idle")) {
        // Once it has warned it will rise, even if he has left by then.
        if (tempshow >= 0) return void(tempshow -= Clock::delta());
        anima->play("Up");
        cd = 0;
        isshow = false;
    } else if (anima->plays("Up") && isOver) anima->play("Shoot");
    else if (anima->plays("Shoot") && isOver) {
        anima->play("Down");
        showEffect->hide();
    }
    if (!anima->plays("Shoot")) return;
    // tempTime grows only during Shoot and starts at 100, so the very first volley comes at once.
    if (tempTime > shootTime) shoot();
    else tempTime += Clock::delta();
}

void Gun::shoot() {
    tempTime = 0;
    soundNear(*this, shootSound);
    for (auto& shown : shootEffect) {
        shown->hide();  // the last volley's may still be there
        shown->show();
    }
    auto hero = *PlayerManager::curPlayer;
    if (isdamage && hero && distance < Radius) hitByTrap(*hero, Damage, HurtType::None);
}

// ---- The launcher, and what rolls and turns -----------------------------------------------------------------------

void MachineGun::onStarted() {
    // A head start: with delay 3 and ShootTime 4 the first missile leaves after about 1 second,
    // the next ones 4 apart. Different delays keep launchers out of step.
    temptime = delay;
    muzzle = bulletPre->position();
}
void MachineGun::onFrame() {
    if (!trapsWork()) return;
    if (temptime <= ShootTime) return void(temptime += Clock::delta());
    temptime = 0;
    // One missile serves for every launch. It is hidden first, so that its way back to the muzzle
    // isn't seen and showing it starts it anew, even if it was still flying.
    bulletPre->hide();
    bulletPre->setPosition(muzzle);
    bulletPre->show();
    soundNear(*this, warnSound);
}

void Gear::onContact(ObjectRef other) {
    auto hero = other->get<Player>();
    // Both are asked for: a Player component and the tag.
    if (!hero || other->tag != "Player") return;
    hitByTrap(*hero, float(damage), HurtType::NormalHurt);
    soundNear(*this, hitSound);
}
