/*
 * Moves a fighter, strikes in his name or changes his look while the part of his model that
 * carries the script is switched on. Scripts built on SkillScript call begin() when enabled, which
 * finds the fighter above them, and those that work frame by frame ask goesOn() before they touch
 * him. Authored moments are measured in the normalized time of his animation, while charges and
 * the weapon beside him count seconds. ImpactSkill and SkillChangeSkimesh bring the usual look
 * back in onDisabled().
 */
#include "game/battle/skills/skill_scripts.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/world/collider.h"
#include "engine/world/mover.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/sides.h"
#include "game/battle/skills/skill_conditions.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"

// They come after the fighters whose animation they watch.
DESCRIBE_TYPE(RandomTargetSkill, fields(duration, sharkVec, sharkcout, prefab, damagePoint, isRandoomPt, RandomRadius),
              optional(randomPoints), order(1))
DESCRIBE_TYPE(HMZRandomJumpSkill, fields(getTargetAnimaTime, TargetRadius), order(1))
DESCRIBE_TYPE(Escort)
DESCRIBE_TYPE(TransSkill, fields(closeSkill5, changeSkillICon, changeMaterial, changeScale, transtime), order(1))
DESCRIBE_TYPE(ImpactSkill, fields(speed, lasts), optional(skine), order(1))
DESCRIBE_TYPE(SkillChangeSkimesh, optional(shows, disapears))
DESCRIBE_TYPE(ZluModelSwitch, fields(animatortime, changeAnimaName), order(1))
DESCRIBE_TYPE(NormalSwitch, fields(byScript), order(1))
DESCRIBE_TYPE(YingCheWeapon, fields(TimeLength))
DESCRIBE_TYPE(YingcheweaponContrl, fields(weapon))

bool SkillScript::begin() {
    // The role is kept even when false is returned, so goesOn() can't tell whether begin() has
    // succeeded.
    role = object()->above<RoleBase>();
    if (!fightGoesOn() || !role || role->roleInfo->skills.empty()) return false;
    SkillConditions(*role, target()).rollForBullets();
    return true;
}
bool SkillScript::goesOn() const { return role && fightGoesOn(); }

bool SkillScript::passes(std::vector<float>& moments) const {
    // One moment goes per call, so the list must be in rising order. With {0.2, 0.25} and a slow
    // frame that lands at 0.3, this frame takes 0.2 and the next one 0.25.
    if (moments.empty() || time() <= moments[0]) return false;
    moments.erase(moments.begin());
    return true;
}
void SkillScript::strike(RoleBase& foe, Vec3 force) const {
    SkillConditions(*role, target()).rollForLife();
    AttackParam hit = blowOf(*role);
    hit.force = force;
    foe.takeBlow(hit, role, role->skill().HurtEffect, role->data);
}
void SkillScript::shakeFor(float duration, Vec3 strength, int count) const {
    if (PlayerManager::isSteered(*role)) CameraManager::getInstance()->Shark(duration, strength, count, false);
}
bool SkillScript::isAnnounced() const {
    auto foe = role.as<Enemy>();
    return foe && foe->threat.standsFirm();
}
void SkillScript::turnTo(Vec3 place) {
    role->object()->faceTo(place);
    // The warning starts over with each turn, so showsWay() can hold him again from the next frame
    // on.
    if (isAnnounced()) role.as<Enemy>()->threat.beginAnew(*role.as<Enemy>());
}
bool SkillScript::showsWay() {
    const bool on = isAnnounced() && role.as<Enemy>()->threat.waits();
    // A collider that is still as the other phase left it marks the change, so both settings are
    // switched once per phase and not in each frame. While he waits, it is off and nochangeState
    // is false; when he goes, the skill's own notChangeState applies.
    if (auto touch = get<Collider>(); touch && touch->enabled() == on) {
        touch->enable(!on);
        role->nochangeState = !on && role->skill().notChangeState;
    }
    return on;
}
void SkillScript::end() {
    if (!role->isDead) role->toIdle();
    object()->hide();
}

// ---- One after the other ------------------------------------------------------------------------------------------

void RandomTargetSkill::collect() {
    const Skill& s = role->skill();
    // Both sides look within damageR, but only heroes are also held to damageAngle.
    targets = filtered(foesWithin(role->isHero(), role->place(), s.damageR), [&](auto& foe) {
        return !role->isHero() || role->reaches(foe->place(), 0, s.damageR, s.damageAngle);
    });
}
void RandomTargetSkill::onEnabled() {
    // Emptied before begin() can fail, as onFrame() could otherwise go on with moments left from
    // the last use.
    tempdamage.clear();
    if (!begin()) return;
    tempdamage = damagePoint;
    removetargets.clear();
    collect();
}

void RandomTargetSkill::show(Vec3 at) const {
    if (ObjectRef made = ResourcePool::Instance()->Spawn(prefab, at, {})) role->roleInfo->shown.paint(made);
}

void RandomTargetSkill::strikeOne() {
    if (isRandoomPt && !randomPoints.empty()) {
        Vec3 at = Random::of(randomPoints)->worldPosition();
        show(at);
        for (auto& foe : foesWithin(role->isHero(), at, RandomRadius)) strike(*foe);
        return shakeFor(duration, sharkVec, sharkcout);
    }
    auto isGone = [](auto& who) { return !who || who->isDead || !who->object()->active(); };
    std::erase_if(targets, isGone);
    std::erase_if(removetargets, isGone);
    if (targets.empty()) collect();  // all have had their turn
    // Nobody is drawn twice until all have been struck: with A and B in reach, two moments take
    // one each, and the third collects both again. If collecting finds nobody, those struck
    // earlier are drawn once more, even if they have left the reach.
    auto& from = targets.empty() ? removetargets : targets;
    if (from.empty()) return;
    auto struck = Random::of(from);
    std::erase(targets, struck);
    if (!contains(removetargets, struck)) removetargets.push_back(struck);
    show(struck->place());
    strike(*struck);
    shakeFor(duration, sharkVec, sharkcout);
    constexpr float kOwnTarget = 39;  // how often his own target feels it, too
    if (auto own = target(); own && own != struck && isLucky(kOwnTarget)) strike(*own);
}

void RandomTargetSkill::onFrame() {
    if (!goesOn()) return;
    if (role->isDead) return object()->hide();
    if (passes(tempdamage)) strikeOne();
}

// ---- From one to the next -----------------------------------------------------------------------------------------

void HMZRandomJumpSkill::onEnabled() {
    if (begin()) role->faceTarget(target());
}
void HMZRandomJumpSkill::onFrame() {
    // Unlike passes(), this keeps the moment, so he is turned anew in every frame after it.
    if (!goesOn() || getTargetAnimaTime.empty() || time() <= getTargetAnimaTime[0]) return;
    auto near = foesWithin(role->isHero(), role->place(), TargetRadius);
    if (near.empty()) return end();
    if (auto hero = role.as<Player>()) hero->Target = near[0];
    else if (auto enemy = role.as<Enemy>()) enemy->Target = near[0].as<Player>();
    role->faceTarget(near[0]);
}

// ---- Not alone ----------------------------------------------------------------------------------------------------

void Escort::onEnabled() {
    if (begin()) part = role->animator->state();
}
void Escort::onFrame() {
    if (!goesOn() || !role->animator->plays(part)) object()->hide();
}

// ---- Another shape ------------------------------------------------------------------------------------------------

static bool tellsDisplay(const RoleBase& role) {
    return PlayerManager::isSteered(role) && !PlayerManager::Instance->IsTest;
}

void TransSkill::onEnabled() {
    if (!begin()) return;
    constexpr float kLarger = 1.25f, kWaits = 5;
    RoleInfo& r = *role->roleInfo;
    r.isTrans = true;
    role->curEffectPointShow.clear();
    // Below 0 means ready, as Skill::isReady() has it. The last skill is left out and keeps its
    // cooldown, and a changed slot without a skillId gets 5 instead.
    for (size_t i = 0; i + 1 < r.skills.size(); i++) r.skills[i].curCDtime = -1;
    for (Skill& changed : r.transSkills) changed.curCDtime = changed.skillId ? -1 : kWaits;
    r.restScale = changeScale;
    if (changeScale) role->animator->object()->setScale(RoleInfo::kScale * kLarger);
    role->Transtime = 0;
    r.Transtime = transtime;
    r.isRestmat = changeMaterial;
    if (changeMaterial) role->transMaterial();
}
void TransSkill::onFrame() {
    // Beyond 1 the animation has run through once. Only the script ends then; the marks that
    // onEnabled() has set on RoleInfo stay.
    if (!goesOn() || time() <= 1) return;
    RoleInfo& r = *role->roleInfo;
    MDebug::Log("transkill end");
    if (tellsDisplay(*role)) {
        if (closeSkill5) display()->showSkill5(false);
        if (changeSkillICon) {
            for (size_t i = 0; i < r.transSkills.size(); i++)
                display()->ChangeSkillIcon(int(i), r.transSkills[i].skillId);
            r.resticon = true;
        }
    }
    end();
}

// Switches the visible parts, hidden ones included, and leaves the things themselves active.
static void see(const std::vector<ObjectRef>& things, bool on) {
    for (auto& thing : things)
        if (thing)
            for (auto& part : thing->allBelow<Visible>(Hidden::With)) part->enable(on);
}
void SkillChangeSkimesh::change(bool usual) {
    see(shows, usual);
    for (auto& thing : disapears)
        if (thing) thing->setActive(!usual);
}
void SkillChangeSkimesh::onEnabled() {
    if (begin()) change(false);
}
// change() doesn't need the role, so the usual look returns even if begin() has failed.
void SkillChangeSkimesh::onDisabled() { change(true); }

// Forms count from 0 and stop at the smaller of count and ModelCount. With count 3, four models
// and form 1 worn, 0 and 2 are left.
static std::vector<int> otherForms(const RoleInfo& r, int count) {
    std::vector<int> forms;
    for (int form = 0; form < std::min(count, r.ModelCount); form++)
        if (form != r.curModel) forms.push_back(form);
    return forms;
}
int ZluModelSwitch::getRandom() const {
    const RoleInfo& r = *role->roleInfo;
    bool isTest = Play::now->isSkillShow();
    auto forms = otherForms(r, isTest ? r.ModelCount : r.Slv);
    return forms.empty() ? 0 : Random::of(forms);
}
int NormalSwitch::getRandom() const {
    const RoleInfo& r = *role->roleInfo;
    auto forms = otherForms(r, r.ModelCount);
    return forms.empty() ? r.curModel : Random::of(forms);
}

void ZluModelSwitch::onEnabled() {
    if (begin() && !role->isDead && mayChange()) change();
    // Hidden at once, changed or not, so that the next showing brings onEnabled() again.
    object()->hide();
}
bool NormalSwitch::mayChange() const { return !byScript || LevelManger::Instance()->hasScript(*role); }
void ZluModelSwitch::change() const {
    role->NoBuffState = true;
    int form = role->roleInfo->curModel = getRandom();
    // A form without an entry in animatortime goes on from where the animation is now, so the time
    // is read before the model changes.
    float from = size_t(form) < animatortime.size() ? animatortime[size_t(form)] : time();
    role->wearForm();
    role->ChangeModel(form, from);
    if (role->animator->plays(changeAnimaName)) role->animator->play(changeAnimaName, from);
}

// ---- Charges ------------------------------------------------------------------------------------------------------

void ImpactSkill::onEnabled() {
    gone = straight = 0;
    if (begin() && skine) skine->hide();
}
void ImpactSkill::onDisabled() {
    if (skine) skine->show();
}
void ImpactSkill::onFrame() {
    constexpr float kLooksAhead = 7, kStraight = .3f, kPast = 25;
    // Frames spent on the warning return here and take nothing from lasts. At speed 30 and 2.6
    // seconds his way is at most 78 long.
    if (!goesOn() || showsWay()) return;
    if ((gone += Clock::delta()) > lasts) return object()->hide();
    straight += Clock::delta();
    role->moveControl->move(role->object()->forward() * (speed * Clock::delta()));
    if (!target() || !isWalled(role->place(), role->object()->forward(), kLooksAhead)) return;
    const Vec3 way = (target()->place() - role->place()).flat();
    // Without the wait he could turn in every frame near a wall; 0.3 seconds at speed 30 take him
    // 9 on, further than the 7 he looks ahead. If he is less than 25 off his target's direction,
    // he keeps on.
    if (straight < kStraight || angleBetween(role->object()->forward(), way) < kPast) return;
    straight = 0;
    turnTo(target()->place());
}

// ---- Beside him ---------------------------------------------------------------------------------------------------

void YingCheWeapon::onFrame() {
    tempTime -= Clock::delta();
    if (tempTime <= 0) object()->hide();
}
void YingCheWeapon::SkillExcute() { object()->hide(); }

void YingcheweaponContrl::onEnabled() {
    if (!begin()) return;
    // Called outright, so that a weapon still out from an earlier use gets its full TimeLength
    // again.
    weapon->Rest();
    weapon->object()->show();
}
