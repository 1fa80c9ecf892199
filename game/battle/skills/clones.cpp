/*
 * Makes images of a fighter and runs them. The skill scripts at the end place them around their
 * owner; makeClone spawns the light ones from the pool and gives them his look, blow and
 * conditions through Init, while RoleClone copies a whole fighter. Each frame a light image first
 * asks acts() whether it may go on, then compares its animation's time with lists of effect and
 * damage points, which are used up from the front. Bullets and effects go out through the parent,
 * whose own data and look are swapped for the image's during the call and then put back.
 */
#include "game/battle/skills/clones.h"

#include "engine/base/lists.h"
#include "engine/core/template.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/archer_bullet.h"
#include "game/battle/skills/sides.h"
#include "game/flow/game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"

DESCRIBE_TYPE(BodyClone,
              fields(animator, bulletPrefab, attackRadius, idleTime, attackPoint, effectPointList, damagePoints),
              optional(firePoint), order(1))
DESCRIBE_TYPE(YCCloneer, order(1))
DESCRIBE_TYPE(XuanZhengBodyClone, order(1))
DESCRIBE_TYPE(Understudy, order(1))
DESCRIBE_TYPE(NormalClone, order(1))
DESCRIBE_TYPE(YCCloneCreat, fields(ClonePrefab, CloneCount, Point, CreatRate, actAnimatortime, animShowtime),
              optional(disapear), order(1))
DESCRIBE_TYPE(DivideBodySkill, fields(BodyClon, point))
DESCRIBE_TYPE(RoleClone, fields(point, lasts))

// ---- Images -------------------------------------------------------------------------------------------------------

void BodyClone::Init(Ref<RoleBase> of) {
    // Everything is copied here, so the image keeps the strength, conditions and look of this
    // moment, whatever skill the parent turns to afterwards.
    constexpr float kSeeThrough = .62f;
    parent = of;
    const Skill& s = parent->skill();
    hurteffect = s.HurtEffect;
    look = parent->roleInfo->shown;
    data = parent->data;
    attackparams = {.hurtType = HurtType::None, .damage = s.damage, .attackType = s.attackType};
    // A hero's image deals its damage with HurtType::None; a foe's keeps the hurtType of the
    // skill.
    if (!parent->isHero()) attackparams = {.hurtType = s.hurtType, .damage = s.damage, .attackType = s.attackType};
    auto own = object()->below<Figure>(Hidden::With);
    auto his = parent->object()->below<Figure>(Hidden::With);
    if (!own || !his) return;
    own->wear(his->look());
    own->tint = look.colour;
    own->tint.a = kSeeThrough;
    if (animator->animations != parent->animator->animations) animator->use(parent->animator->animations);
    // Either clip is filed under the one name "Attack", so onFrame needn't know which of them the
    // parent's animations offer.
    animator->setMove("Attack", {animator->has("Shoot") ? "Shoot" : "Attack0"});
}

void BodyClone::onEnabled() {
    tempidle = 0;
    isattack = false;
    target = {};
    effectPoints = effectPointList;
    damagePts = damagePoints;
}

// Hides the image for good when its parent is dead or the game is loading. With no parent yet, or
// while the fight is halted, it only returns false and the image waits.
bool BodyClone::acts() {
    bool isOver = GameManager::Instance()->gamestate == GameState::Loading || (parent && parent->isDead);
    if (isOver) object()->hide();
    return !isOver && parent && fightGoesOn();
}

std::vector<ObjectRef> BodyClone::fire(const AnimaPoint& point) {
    // fireBullets works on the parent, so he carries the image's conditions for the length of the
    // call. Line order matters: they must be put back before anything else reads his data.
    auto kept = std::exchange(parent->data, data);
    auto bullets = parent->fireBullets(point, attackparams, hurteffect);
    for (auto& made : bullets) {
        auto bullet = made->get<ArcherBullet>();
        bullet->wear(look);
        bullet->Nodamge = point.NoDamage;
        if (point.isDelay) bullet->delay = point.delayTime;
    }
    parent->data = kept;
    return bullets;
}
// Its parent may be doing something else by now.
void BodyClone::show(const EffectPoint& point) {
    auto now = std::exchange(parent->roleInfo->shown, look);
    parent->fireEffects(point, {});
    parent->roleInfo->shown = now;
}
void BodyClone::fireEffects(float time) {
    // At most one point goes off in a frame. It still lies in the list, so it is shown before it
    // is dropped.
    if (auto* point = passed(effectPoints, time)) {
        show(*point);
        dropFirst(effectPoints);
    }
}

// Keeps a living target as long as he is in reach. When a new one has to be chosen the answer is
// false even if somebody was found, so turning and shooting start a frame later.
bool BodyClone::findTarget() {
    Vec3 here = object()->worldPosition();
    if (target && !target->isDead && distance(target->place(), here) < attackRadius) return true;
    auto near = foesWithin(parent->isHero(), here, attackRadius);
    target = near.empty() ? Ref<RoleBase>() : near.back();
    return false;
}

void BodyClone::onFrame() {
    if (!acts() || !findTarget()) return;
    // tempidle is 0 at the start, which costs a single frame; after a shot it is idleTime, so .5
    // means half a second of rest.
    if (tempidle >= 0) return void(tempidle -= Clock::delta());
    float time = animator->normalizedTime();
    // Starting a new attack refills the effects the last one used up. It returns at once because
    // time was read from the state before it.
    if (!animator->plays("Attack")) {
        effectPoints = effectPointList;
        animator->play("Attack");
        return object()->faceTo(target->place());
    }
    fireEffects(time);
    // isattack lets one bullet leave per attack, though time stays above attackPoint for many
    // frames; it is cleared once the attack has ended.
    if (time > attackPoint && !std::exchange(isattack, true))
        fire({.isAncher = true, .bulletName = bulletPrefab, .firePoint = {firePoint}});
    if (time <= 1) return;
    animator->play("Idle");
    isattack = false;
    tempidle = idleTime;
}

void YCCloneer::onFrame() {
    if (!acts()) return;
    float time = animator->normalizedTime();
    fireEffects(time);
    if (auto* point = passed(damagePts, time)) {
        // Copied, because dropping it from the list would leave the pointer dangling.
        AnimaPoint now = *point;
        dropFirst(damagePts);
        // Turns the point's force to where the image faces: z 10 and y 3 push 10 forward and 3 up.
        // x isn't used.
        attackparams.force = object()->forward() * now.force.z + Vec3::up() * now.force.y;
        if (now.isAncher) fire(now);
    }
}

void XuanZhengBodyClone::onFrame() {
    if (acts() && parent->opponent()) object()->faceTo(parent->opponent()->place());
}

void Understudy::onFrame() {
    constexpr const char* kPart = "Part";
    if (!acts()) return;
    const Animator& his = *parent->animator;
    // Joins the parent's clip at the moment he has reached, and notes his state so that the end
    // can be recognised.
    if (!animator->plays(kPart)) {
        const Timeline& what = parent->skill().playing();
        animator->setMove(kPart, {what.clip, what.tempo, what.mirrored});
        animator->play(kPart, his.normalizedTime());
        part = his.state();
    }
    if (!his.plays(part)) return object()->hide();
    // Copied every frame, so that both stay in step when his speed changes.
    animator->speed = his.speed;
}

// ---- One with skills ----------------------------------------------------------------------------------------------

void NormalClone::onCreated() {
    for (auto& slot : object()->allBelow<SkillSlot>(Hidden::With)) skills.push_back(slot->made());
}
void NormalClone::onEnabled() {
    curskill = 0;
    for (Skill& s : skills) s.curMultiAnima = 0;
    play();
}
void NormalClone::play() {
    if (curskill >= skills.size()) return;
    const Skill& s = skills[curskill];
    const Timeline& t = s.playing();
    // Each stage gets a state of its own, so skill 2 at stage 1 plays "Skill2-1", and a skill
    // without stages plays just "Skill2".
    std::string state = "Skill" + std::to_string(curskill);
    if (s.haveMultiAimationName) state += "-" + std::to_string(s.curMultiAnima);
    animator->setMove(state, {t.clip, t.tempo, t.mirrored});
    animator->play(state);
    PointInit();
}
void NormalClone::PointInit() {
    Skill& s = skills[curskill];
    const Timeline& t = s.playing();
    // playing() gives either the skill itself or one of its stages; for a stage the loop flag has
    // to come from that stage.
    if (&t != &s) s.isLoop = s.SkillAniamtions[size_t(s.curMultiAnima)].isLoop;
    // A loop needs its points once per round: with animaEnd 3.5 they are loaded three times, and
    // passedInRounds works through them.
    int times = s.isLoop ? int(t.animaEnd) : 1;
    effectPoints.clear();
    damagePts.clear();
    append(effectPoints, t.effectPoints, times);
    append(damagePts, t.damagePoints, times);
}

// Reach and angle come from the image's own skill, but the blow is the one taken from the parent
// in Init.
void NormalClone::resolve(const AnimaPoint& point) {
    const Skill& s = skills[curskill];
    Vec3 here = object()->worldPosition();
    if (point.isAncher && point.isFaceToTarget && point.isMultiTarget) {
        auto foes = foesWithin(parent->isHero(), here, point.MaxTargetRadius);
        // With five foes in range and MaxBulletCount 3, the first three are shot at; min keeps
        // resize from adding empty entries when there are fewer.
        foes.resize(std::min(foes.size(), size_t(point.MaxBulletCount)));
        for (auto& foe : foes)
            for (auto& bullet : fire(point)) bullet->lookAt(foe->roleInfo->bodyCenter->worldPosition());
        return;
    }
    if (point.isAncher) return void(fire(point));
    for (auto& foe : foesWithin(parent->isHero(), here, s.damageR))
        if (angleBetween(object()->forward(), (foe->place() - here).flat()) < s.damageAngle)
            foe->takeBlow(attackparams, parent, hurteffect, data);
    if (parent->isHero())
        for (auto& thing : thingsWithin(here, s.damageR)) thing->takeBlow(attackparams);
}

void NormalClone::onFrame() {
    if (!acts() || curskill >= skills.size()) return;
    Skill& s = skills[curskill];
    const Timeline& t = s.playing();
    float time = animator->normalizedTime();
    if (auto* point = passedInRounds(effectPoints, t.effectPoints, s, time)) {
        show(*point);
        dropFirst(effectPoints);
    }
    if (auto* point = passedInRounds(damagePts, t.damagePoints, s, time)) {
        AnimaPoint now = *point;
        dropFirst(damagePts);
        resolve(now);
    }
    // Past the end it goes to the next stage, then to the next skill. A first skill with two
    // stages and a second with none play as Skill0-0, Skill0-1, Skill1, and then the image hides.
    if (time <= t.animaEnd) return;
    if (&t != &s && s.curMultiAnima + 1 < int(s.SkillAniamtions.size())) {
        s.curMultiAnima++;
        return play();
    }
    if (++curskill < skills.size()) return play();
    object()->hide();  // it has shown all that it can
}

// ---- What makes them ----------------------------------------------------------------------------------------------

static void hideAll(std::vector<ObjectRef>& clones) {
    for (auto& clone : std::exchange(clones, {}))
        if (clone) clone->hide();
}
static ObjectRef makeClone(const std::string& name, Vec3 at, Quat turn, Ref<RoleBase> parent) {
    ObjectRef made = ResourcePool::Instance()->Spawn(name, at, turn);
    // Init follows the spawn, so an onEnabled that runs during it can't count on the parent; those
    // above don't read it.
    if (made) made->get<BodyClone>()->Init(parent);
    return made;
}

void YCCloneCreat::onEnabled() {
    if (!begin()) return;
    if (int(cloners.size()) >= CloneCount) hideAll(cloners);
    holds = true;
    role->skill().SkillSpeed = 0;
    for (auto& thing : disapear)
        if (thing) thing->hide();
    start(CreatCL());
}
void YCCloneCreat::release() {
    // Both the end of CreatCL and onDisabled come here. holds makes it work once, and makes it do
    // nothing when begin() had failed and no pose was held.
    if (!std::exchange(holds, false)) return;
    role->skill().SkillSpeed = 1;
    for (auto& thing : disapear)
        if (thing) thing->show();
}
void YCCloneCreat::onDisabled() { release(); }

Routine YCCloneCreat::CreatCL() {
    // Point gives both the radius of the ring and its first direction; flat() leaves height out of
    // it.
    Vec3 middle = role->place(), way = (Point->worldPosition() - middle).flat();
    for (int i = 0; i < CloneCount; i++) {
        // Four clones stand at 0, 90, 180 and 270 degrees.
        Vec3 at = middle + Quat::about(Vec3::up(), 360.f * float(i) / float(CloneCount)) * way;
        cloners.push_back(makeClone(ClonePrefab, freeWay(middle, at), Quat::look(middle - at), role));
        co_await seconds(CreatRate);
    }
    co_await seconds(actAnimatortime);
    // Speed returns before the animation is played, or it would stand still. With four clones,
    // CreatRate .2 and actAnimatortime 1, that is about 1.8 seconds after the start.
    release();
    role->animator->play("Skill" + std::to_string(role->CurSkill), animShowtime);
    object()->hide();
}

void DivideBodySkill::onEnabled() {
    if (!begin()) return;
    if (cloners.size() >= point.size()) hideAll(cloners);
    for (auto& at : point)
        cloners.push_back(makeClone(BodyClon, freeWay(role->place(), at->worldPosition()), at->worldRotation(), role));
    object()->hide();
}

void RoleClone::onEnabled() {
    if (!begin()) return;
    auto& clones = PlayerManager::Instance->clones;
    // These are copies of a body rather than objects spawned from the pool, so they are destroyed,
    // not hidden.
    for (auto& old : std::exchange(cloners, {}))
        if (old) old->destroy();
    std::erase_if(clones, [](auto& clone) { return !clone; });
    auto row = RoleDataManager::FindRoleNotClone(role->roleInfo->RoleID);
    ObjectRef body = row ? ResourcePool::Instance()->role(row->RoleModel) : ObjectRef();
    if (!body) return;
    // Rates of 80 and 20 give a share of 1.
    float share = (role->skill().HurtRate + role->skill().HurtRateAdd) / 100;
    for (auto& at : point) {
        // The copy is marked as a clone and given its ID in before, so that this is already set
        // when it is shown and Init runs.
        ObjectRef made = copyOf(body, {.parent = role->object()->parent(), .before = [&](Object& copy) {
                                           auto info = copy.get<RoleInfo>();
                                           info->roleType = role->roleInfo->roleType;
                                           info->RoleID = role->roleInfo->RoleID;
                                           info->isClone = true;
                                       }});
        made->setWorldPosition(freeWay(role->place(), at->worldPosition()));
        made->setWorldRotation(at->worldRotation());
        made->show();
        made->get<RoleInfo>()->Init();
        made->destroyAfter(lasts);
        cloners.push_back(made);
        auto clone = made->get<RoleBase>();
        clone->roleInfo = made->get<RoleInfo>();
        clone->CloneProperty(*role, share);
        clone->setCloneParent(role);
        for (auto& part : made->allBelow<Figure>(Hidden::With)) part->tint.a = .6f;
        // Only a Player is steered automatically and entered with PlayerManager; a foe's copy
        // skips both.
        if (auto hero = clone.as<Player>()) {
            hero->automatic = true;
            clones.push_back(hero);
        }
    }
}
