// A hero's skill, from the press to whatever follows it.
#include "engine/core/animator.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/crates.h"
#include "game/battle/combatants/effect_audio_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/skills/skill_conditions.h"
#include "game/flow/game_manager.h"

namespace {
bool tellsSkills(const Player& hero) { return hero.isSteered() && !PlayerManager::Instance->IsTest; }
// animaEnd counts in lengths of the clip, so a loop that ends at 3.5 has 3 whole rounds, and its
// points are loaded three times.
int rounds(const Skill& s) { return s.isLoop ? int(s.playing().animaEnd) : 1; }
std::string number(int n) { return std::to_string(n); }

void showIcon(const Player& hero, int button) {
    const Skill& s = hero.roleInfo->skills[size_t(button)];
    if (tellsSkills(hero) && !s.skillIDs.empty()) display()->ChangeSkillIcon(button, s.shownId());
}

// Which skill the slot holds now: variants go by the company, or take turns.
void chooseVariant(Player& hero) {
    int slot = hero.CurSkill;
    auto& skills = hero.roleInfo->skills;
    // Moves a slot to its next variant: with three ids, 2 is followed by 0. Without ids there is
    // nothing to wrap at, and the number just grows.
    auto next = [&](int place) {
        Skill& s = skills[size_t(place)];
        s.curBrother = s.skillIDs.empty() ? s.curBrother + 1 : (s.curBrother + 1) % int(s.skillIDs.size());
    };
    const Skill& now = hero.skill();
    // Read before ChangeToBro, which may put another skill into the slot that now refers to.
    bool tells = now.isBrotherSkill;
    if (!now.skillIDs.empty() && !now.isRobotSkill && !now.isSeveralID && !now.ChangeOtherskill) {
        hero.ChangeToBro(slot);
        tells = true;
    }
    // Asked anew through hero.skill(), as the slot may have changed just above. The linked slot
    // moves on together with this one, so the two keep in step.
    if (hero.skill().ChangeOtherskill) {
        next(slot);
        hero.ChangeToBro(slot);
        int linked = hero.skill().changeSkillID;
        if (linked >= 0 && linked < int(skills.size())) {
            next(linked);
            // The linked slot moves its number in any case, but it is changed at once just when it
            // lies among curSkills or in a test.
            if (linked < int(hero.curSkills.size()) || PlayerManager::Instance->IsTest) {
                hero.ChangeToBro(linked);
                showIcon(hero, linked);
            }
        }
    }
    if (tells) hero.animator->setNumber("CurSkillIndex", float(hero.skill().curBrother));
}

// A skill in several steps has one cooldown, and a time in which the next step may follow.
void startCooldown(Player& hero) {
    Skill& s = hero.skill();
    if (!s.isSeveralID) return void(s.curCDtime = s.cooldown());
    int count = int(s.skillIDs.size());
    // The counter is wound back before it is read: with three ids, 3 becomes 0 and the chain
    // begins anew.
    if (s.curSeverlID >= count) s.curSeverlID = 0;
    // The cooldown starts with the first step, or when the chain is no longer live. A later step
    // of a live chain leaves it running, so the whole chain costs one cooldown.
    if (!s.auToskill || !s.curSeverlID) s.curCDtime = s.cooldown();
    int step = s.curSeverlID;
    bool isLive = s.auToskill;
    float left = s.curCDtime;
    // This call may write over the slot's state, so the live flag and the time left are kept aside
    // and put back.
    hero.changeSkillIndex(hero.CurSkill);
    s.auToskill = isLive;
    s.curCDtime = left;
    hero.animator->setNumber("CurSkillIndex", float(step));
    // There may be fewer times than steps: with two entries, step 2 takes the second; with none,
    // the time is 0.
    s.curIndexTime = s.IndexTime =
        s.SeveralCDs.empty() ? 0 : float(s.SeveralCDs[std::min(size_t(step), s.SeveralCDs.size() - 1)]);
    // From here on the counter means the next step. showCooldown and Execute both read it so.
    s.curSeverlID = step + 1;
}

void showCooldown(Player& hero) {
    // The resets below are skipped as well for a hero without buttons. His counter is wound back
    // by startCooldown at the next use.
    if (!tellsSkills(hero)) return;
    Skill& s = hero.skill();
    const int slot = hero.CurSkill;
    if (!s.isSeveralID) return display()->OpenCDMask(slot, s.curCDtime);
    // The counter is already one ahead: in the third step of three it is 3, which marks the last.
    bool isLast = s.curSeverlID >= int(s.skillIDs.size());
    // A middle step shows that more can follow and keeps the mask closed.
    if (!isLast && !s.canSkillMove) return display()->UpdateCDBlue(slot, 1);
    display()->UpdateCDBlue(slot, 0);
    display()->OpenCDMask(slot, s.curCDtime);
    s.curIndexTime = -1;
    if (isLast) s.curSeverlID = 0;
    // This ends the live chain. Enter sets auToskill to true just before it calls this, and in the
    // other order the end would be lost.
    if (isLast || s.curSeverlID == 3) s.auToskill = false;
}

void loadAnimation(Player& hero, const SkillAnimation& a) {
    Skill& s = hero.skill();
    // isLoop must be set before the points are added below, because rounds reads it to decide how
    // often they repeat. The movement values go into the skill too, where steerInSkill looks for
    // them.
    s.isLoop = a.isLoop;
    s.canMove = a.canMove;
    s.moveSpeedInSkill = a.moveSpeed;
    s.moveStartAnimapoint = a.moveStartAnimapoint;
    s.moveEndAnimapoint = a.moveEndAnimapoint;
    append(hero.rotationPoints, a.rotationPoints);
    append(hero.audioPoints, a.audioPoints);
    append(hero.damagePoints, a.damagePoints, rounds(s));
    append(hero.effectPoints, a.effectPoints, rounds(s));
    append(hero.moveMents, a.moveMents);
    append(hero.cameraeffectPoints, a.cameraEffectPoints);
}

void startTimeline(Player& hero) {
    Skill& s = hero.skill();
    RoleInfo& r = *hero.roleInfo;
    // Everything below appends, so points left by a skill that was cut short would otherwise mix
    // with the new ones.
    hero.clearPoints();
    std::string slot = number(hero.CurSkill);
    const bool movesCamera = PlayerManager::movesCamera(hero);
    if (r.isTrans && hero.CurSkill < int(r.transSkills.size())) {
        const Skill& changed = r.transSkills[size_t(hero.CurSkill)];
        append(hero.audioPoints, changed.audioPoints);
        hero.loadPoints(changed);
        if (movesCamera) append(hero.cameraeffectPoints, changed.cameraEffectPoints);
        return hero.PlayAnimation((changed.havaPre ? "TransSkillPre" : "TransSkill") + slot);
    }
    bool isSeries = s.haveMultiAimationName && !s.SkillAniamtions.empty();
    // Follows the names that Execute waits for: slot 1 in its third animation plays "Skill1-2". A
    // preparing clip comes first and keeps Execute waiting, while the points of the real clip are
    // already loaded.
    hero.PlayAnimation(s.havaPre  ? "SkillPre" + slot
                       : isSeries ? "Skill" + slot + "-" + number(s.curMultiAnima)
                                  : "Skill" + slot);
    if (isSeries) {
        const SkillAnimation& a =
            s.SkillAniamtions[size_t(std::clamp(s.curMultiAnima, 0, int(s.SkillAniamtions.size()) - 1))];
        // These two are copied here but not in loadAnimation, so later animations of the series
        // keep the values of the one it began with.
        s.stopTotarget = a.stopTotarget;
        s.stopdistance = a.stopdistance;
        return loadAnimation(hero, a);
    }
    append(hero.audioPoints, s.audioPoints);
    hero.loadPoints(s, rounds(s));
    if (movesCamera) append(hero.cameraeffectPoints, s.cameraEffectPoints);
}
}

void PlayerSkill::Enter(Player& hero) {
    hero.CurSkill = std::clamp(hero.CurSkill, 0, int(hero.roleInfo->skills.size()) - 1);
    hero.SkillHurtAddBase = 100;
    // These two may change what the slot holds, so they run before the flags of the skill are
    // read. The cooldown comes second because it belongs to the chosen variant.
    chooseVariant(hero);
    startCooldown(hero);

    Skill& s = hero.skill();
    hero.curEffectPointShow.clear();
    // Wishes from before the skill are forgotten. What followUp finds later was asked for while
    // the skill ran.
    hero.willDoSkill = hero.willmove = false;
    // The next row of blows starts from its beginning. attackRadius is set to that first blow
    // below, and followUp measures by it.
    hero.CurAttack = 0;
    hero.PhysicsMov = s.isPhysicsMove;
    hero.nochangeState = s.notChangeState;
    hero.damagNohurt = s.damagNohurt;
    hero.curskillCD = 2;
    hero.attackRadius = float(hero.roleInfo->attacks.at(0).attackRadius);
    s.auToskill = true;
    showCooldown(hero);
    showIcon(hero, hero.CurSkill);

    SkillConditions conditions(hero, hero.Target);
    conditions.begin();
    hero.stateType = PlayerStateType::Skill;
    hero.AddForce({});
    if (s.NeedTarget && hero.Target) hero.faceTarget(hero.Target);
    // Taken once at the start: this is the fixed centre that steerInSkill circles about, even if
    // Point moves on with the hero.
    if (s.AutoRotate && s.Point) s.worldPoint = s.Point->worldPosition();
    for (auto& shown : s.enterSkillObj)
        if (shown) shown->show();
    s.SkillSpeed = 1;
    hero.isGravity = false;
    startTimeline(hero);
    hero.stopMove = false;
    conditions.convert();
    if (s.canSkillMove && hero.Target) s.targetPosition = hero.Target->object();
}

// ---- A frame ------------------------------------------------------------------------------------------------------

static AttackParam hitOf(const RoleBase& role, const Skill& s, const AnimaPoint& point) {
    // SkillHurtAddBase is a percentage that Enter sets to 100, which changes nothing; at 120,
    // damage 50 becomes 60.
    return {.hurtType = s.hurtType,
            .damage = s.damage * role.SkillHurtAddBase / 100,
            .attackType = s.attackType,
            .forceIsPt = point.forceToPt};
}

static void throwBullets(Player& hero, const AnimaPoint& point) {
    const Skill& s = hero.skill();
    AttackParam hit = hitOf(hero, s, point);
    // The push goes along the hero's view by z and upward by y. A sideways x has no effect here.
    hit.force = hero.object()->forward() * point.force.z + Vec3::up() * point.force.y;
    if (!point.isFaceToTarget) return void(hero.fireBullets(point, hit, s.HurtEffect, s.condition));
    if (!point.isMultiTarget) return;
    // Counts enemies, not bullets: one fireBullets call may bring several. The count stands last
    // in the test, so enemies out of range don't use it up. With a limit of 2, the third enemy in
    // range gets none.
    int left = point.MaxBulletCount;
    for (auto& enemy : std::vector(LevelManger::Instance()->LevelEnemys)) {
        if (!enemy || distance(enemy->place(), hero.place()) >= point.MaxTargetRadius || left-- <= 0) continue;
        for (auto& bullet : hero.fireBullets(point, hit, s.HurtEffect, s.condition))
            bullet->lookAt(enemy->roleInfo->bodyCenter->worldPosition());
    }
}

// Rolls first and then deals the hit, by bullets or directly. The life roll belongs to both ways;
// after that bullets and blows have their own.
static void resolveBlow(Player& hero, const AnimaPoint& point) {
    SkillConditions conditions(hero, hero.Target);
    conditions.rollForLife();
    if (point.isAncher) {
        conditions.rollForBullets();
        return throwBullets(hero, point);
    }
    conditions.rollForBlow();
    const Skill& s = hero.skill();
    bool hasHit = false;
    for (auto& enemy : std::vector(LevelManger::Instance()->LevelEnemys)) {
        if (!enemy) continue;
        // With a locked target the distance counts from him, so enemies round him are struck even
        // when the hero stands far off.
        float far = point.isLockTarget && hero.Target ? distance(enemy->place(), hero.Target->place())
                                                      : enemy->distanceTo(hero);
        if (!hero.reaches(enemy->place(), far, s.damageR, s.damageAngle)) continue;
        // Built anew for each enemy, because conditions may change the damage for one of them and
        // the push depends on where he stands.
        AttackParam hit = hitOf(hero, s, point);
        hit.force = hero.pushOf(point, enemy->place());
        hit.damage = conditions.changed(hit.damage, *enemy);
        hasHit |= enemy->ReceiveAttack(hit, &hero, s.HurtEffect, s.condition, hero.data);
    }
    const Attack& first = hero.attack();
    // Things also get the values of the plain blow. Enter has set CurAttack to 0, so that is the
    // first of the row.
    strikeThings(hero, s.damage, s.damageR, s.damageAngle, first.damage, float(first.damageR), first.damageAngle);
    if (hasHit && hero.isSteered()) CameraManager::getInstance()->holdForABlink();
}

static void steerInSkill(Player& hero, Skill& s, float t) {
    // Circles about worldPoint: the flat line from the centre to the hero is turned a little, and
    // he moves by the difference. The angle grows with the frame time, so the pace doesn't depend
    // on the frame rate.
    if (s.AutoRotate && t > s.Autostart && t < s.AutoEnd) {
        Vec3 from = (hero.place() - s.worldPoint).flat();
        Vec3 to = Quat::about(Vec3::up(), -s.AutoSpeed * Clock::delta()) * from;
        hero.moveControl->move(to - from);
        hero.object()->faceTo(s.worldPoint);
    }
    if (!s.canMove || t <= s.moveStartAnimapoint || t >= s.moveEndAnimapoint) return;
    // He halts near his target just while the stick is at rest; a player who steers can still walk
    // past.
    bool isThere =
        hero._dir == Vec2{} && s.stopTotarget && hero.Target && hero.GetTargetDistance(hero.Target) < s.stopdistance;
    if (!isThere) hero.RunMove(s.moveSpeedInSkill);
    // The handler is set up once and then kept. The turn towards the target below it therefore
    // happens once too, and later turns come from the stick.
    if (hero.TouchMoveAct) return;
    if (s.TowardsTarget) hero.faceTarget(hero.Target);
    Player* self = &hero;
    hero.TouchMoveAct = Action<Vec2>(self, [self](Vec2 dir) {
        Vec3 way{dir.x, self->object()->forward().y, dir.y};
        // Differences of 2 or less are ignored, so a slightly trembling stick doesn't make him
        // twitch.
        if (angleBetween(self->object()->forward(), way) > 2) self->object()->setWorldRotation(Quat::look(way));
    });
}

static void nextAnimation(Player& hero) {
    Skill& s = hero.skill();
    // Moves first, since both the clip's name and the points depend on it. Callers must know that
    // another animation exists: at() throws past the last one.
    s.curMultiAnima++;
    hero.PlayAnimation("Skill" + number(hero.CurSkill) + "-" + number(s.curMultiAnima));
    hero.clearPoints();
    loadAnimation(hero, s.SkillAniamtions.at(size_t(s.curMultiAnima)));
}

static void followUp(Player& hero) {
    auto rest = [&] {
        hero.isGravity = true;
        hero.animator->speed = 1;
    };
    // Done before the branches, since whatever comes next needs gravity and the usual speed.
    rest();
    if (std::exchange(hero.isAssistant, false)) {
        // A companion leaves after his one skill. Clearing this flag lets callCompanion consider
        // helpers again, once its own rest is over.
        PlayerManager::curPlayer->roleInfo->haveSummon = false;
        hero.stopWalking();
        hero.obstacle->disable();
        hero.enter(PlayerIdle::Instance());
        hero.wearOwnShape();
        return hero.object()->hide();
    }
    if (GameManager::Instance()->gamestate == GameState::Win) return hero.enter(PlayerIdle::Instance());
    // A waiting skill goes before a wish to move, and both go before the next blow.
    if (hero.goesToCast()) return;
    if (hero.willmove) return hero.enter(PlayerRun::Instance());
    if (hero.hasTarget() && hero.GetTargetDistance(hero.Target) < hero.attackRadius)
        return hero.enter(PlayerNormalAttack::Instance());
    if (!hero.hasTarget()) {
        // The old target no longer counts, so it is cleared before the search. If the search finds
        // nobody, the test below brings the hero to rest instead of sending him after it.
        hero.Target = {};
        hero.FindNearstEnemy(false);
    }
    if (!hero.Target) {
        hero.stopWalking();
        hero.obstacle->disable();
        return hero.enter(PlayerIdle::Instance());
    }
    hero.startWalking();
    hero.enter(PlayerRun::Instance());
}

void PlayerSkill::Execute(Player& hero) {
    Skill& s = hero.skill();
    RoleInfo& r = *hero.roleInfo;
    std::string slot = number(hero.CurSkill);
    bool isChanged = r.isTrans && hero.CurSkill < int(r.transSkills.size());
    // A changed hero takes the speed, the stop time and the end from his changed skill, while the
    // steering, gravity and step values still come from the slot.
    const Skill& playing = isChanged ? r.transSkills[size_t(hero.CurSkill)] : s;
    const Timeline& authored = isChanged ? playing : s.playing();
    float t = hero.animaInfo().normalizedTime();
    // Set before the test of the clip's name, so the preparing clip runs by this curve as well.
    hero.animator->speed = playing.AnimationSpeedCure.at(t) * (isChanged ? 1 : float(s.SkillSpeed));
    if (!hero.animaInfo().plays("Skill" + slot) && !hero.animaInfo().plays("TransSkill" + slot) &&
        !hero.animaInfo().plays("Skill" + slot + "-" + number(s.curMultiAnima)))
        return;  // he still prepares himself

    hero.endDash();
    if (!hero.closeForce) hero.DoForceMove(true);
    if (t > s.gravityAnimatime) hero.isGravity = true;
    steerInSkill(hero, s, t);
    if (t > playing.stopXZmoveTime && !hero.closeForce && !std::exchange(hero.stopMove, true)) hero.AddForce({});
    // One point per list is handled in a frame; a second one that is due waits for the next.
    if (auto* point = passedInRounds(hero.moveMents, authored.moveMents, s, t)) {
        if (!hero.closeForce) hero.AddForce(point->force);  // else a script drives him
        dropFirst(hero.moveMents);
    }
    playPassedSound(hero, t);
    if (passed(hero.rotationPoints, t)) {
        hero.faceTarget(hero.Target);
        dropFirst(hero.rotationPoints);
    }
    if (auto* point = passedInRounds(hero.damagePoints, authored.damagePoints, s, t)) {
        AnimaPoint now = *point;
        dropFirst(hero.damagePoints);
        resolveBlow(hero, now);
        // The blow can take him out of the skill. Effects, camera and the ending below would then
        // disturb the new state.
        if (hero.stateType != PlayerStateType::Skill) return;
    }
    if (auto* point = passedInRounds(hero.effectPoints, authored.effectPoints, s, t)) {
        EffectPoint now = *point;
        dropFirst(hero.effectPoints);
        hero.fireEffects(now, hero.Target ? hero.Target->object() : ObjectRef());
        // These objects are shown just for the hero who moves the camera, and are noted down as
        // shown.
        if (PlayerManager::movesCamera(hero))
            for (auto& shown : now.OnlyPlayer)
                if (shown) {
                    shown->show();
                    hero.curEffectPointShow.push_back(shown);
                }
    }
    if (auto* point = passed(hero.cameraeffectPoints, t)) {
        CameraManager::getInstance()->play(*point);
        dropFirst(hero.cameraeffectPoints);
    }

    if (s.canSkillMove && s.curSeverlID == 2) {  // he strides on while it lasts; a turn of the stick ends it
        if (s.isLoop && hero._dir != Vec2{}) {
            hero.hideShown();
            // The counter is 2 while the second step plays, so entering again starts the third one
            // where there are three ids.
            return hero.enter(PlayerSkill::Instance());
        }
        // Normalized, so he isn't faster along a diagonal.
        hero.moveControl->move(Vec3{hero._dir.x, 0, hero._dir.y}.normalized() * (s.skillMoveSpeed * Clock::delta()));
        if (s.targetPosition && s.LookTarget) hero.object()->faceTo(s.targetPosition->worldPosition());
    }
    bool isSeries = s.haveMultiAimationName && !s.SkillAniamtions.empty();
    bool hasNext = isSeries && s.curMultiAnima + 1 < int(s.SkillAniamtions.size());
    // The cast holds just for a series, where playing() gives a SkillAnimation. isSeries must
    // therefore stay in front of it.
    bool isTouched = isSeries && static_cast<const SkillAnimation&>(s.playing()).TouchEndSkill && hero._dir != Vec2{};
    // A touch skips to the next animation at once. In the last one there is nowhere to skip to,
    // and the touch ends the skill further down.
    if (isTouched && hasNext) {
        hero.hideShown();
        return nextAnimation(hero);
    }
    if (isChanged) {
        // A changed skill ends by its own time and knows no series or steps. A companion still
        // goes through followUp, which puts him away.
        if (t > playing.animaEnd) hero.isAssistant ? followUp(hero) : hero.toIdle();
        return;
    }
    if (t <= s.playing().animaEnd && !isTouched) return;
    // The animator's number is the step that plays now, one behind the counter: after 0 and 1 the
    // next step starts by itself, after 2 it doesn't. A chain that showCooldown has ended stops
    // earlier.
    if (s.canSkillMove && hero.animator->number("CurSkillIndex") < 2 && s.auToskill)
        return hero.enter(PlayerSkill::Instance());
    // If the skill just done stands first in the queue, the whole queue is emptied, so it isn't
    // cast again from there.
    if (!hero.skillList.empty() && hero.skillList[0] == hero.CurSkill) hero.skillList.clear();
    if (hasNext) return nextAnimation(hero);
    // The next use begins with the first animation; left at the last index, it would play just the
    // end of the series.
    s.curMultiAnima = 0;
    hero.CurSkill = 0;
    followUp(hero);
}

void PlayerSkill::Exit(Player& hero) {
    for (auto& shown : hero.skill().enterSkillObj)
        if (shown) shown->hide();
    // Needed when the skill is cut short, since followUp, which also resets the speed, hasn't run
    // then.
    hero.animator->speed = 1;
}
