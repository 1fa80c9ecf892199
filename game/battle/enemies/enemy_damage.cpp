// A hero's blow at a foe, from the first doubt whether it counts to what becomes of him.
#include "engine/base/lists.h"
#include "game/battle/combatants/effect_audio_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/hazards/summon_manager.h"
#include "game/battle/skills/passives.h"
#include "game/battle/skills/skill_data.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/ui/audio_manager.h"

void Enemy::takeBlow(const AttackParam& hit, Ref<RoleBase> by, const std::string& hurtEffect,
                     const std::optional<ConditionData>& data) {
    ReceiveAttack(hit, by.as<Player>(), hurtEffect, {}, data);
}

bool Enemy::ReceiveAttack(const AttackParam& attackParam, Ref<Player> atcker, const std::string& hurtEffect,
                          const Condition&, const std::optional<ConditionData>& data) {
    RoleInfo& r = *roleInfo;
    auto level = LevelManger::Instance();
    if (r.isClone) return false;
    // Whatever isn't physical is checked as magic. This comes before the other refusals, so the
    // immune tag appears even while he couldn't be struck anyway.
    if (attackParam.attackType == AttackType::Phys ? r.isInvalidphysics : r.isInvalidmagic) {
        showTag(kImmune, atcker);
        return false;
    }
    bool runs = GameManager::Instance()->gamestate == GameState::GameRun;
    if (nochangeState || r.canNotbeAttacked || invincible > 0 || !runs || isDead || state == EnemyStateType::Show)
        return false;

    // The combo counts before the dodge is rolled, so a dodged blow adds to it too.
    if (atcker && atcker->isSteered()) atcker->comboAdd();
    constexpr float kShown = 3, kShownLong = 100;
    bool isScripted = level->hasScript(*this);
    showbloodtimne = level->isSpeciaBoss ? kShownLong : kShown;
    bool isCritical = false, isTest = Play::now->isSkillShow();
    if (!atcker && !isTest) {  // whoever has struck is gone: nothing but the damage is left
        // Without an attacker there are no numbers to weigh against his, so defence, dodging and
        // critical hits play no part.
        const float lost = attackParam.damage * LevelManger::force();
        r.CurHp -= lost;
        showDamageNum(lost, 0);
    } else if (atcker) {
        // He turns on whoever struck him, but helpers, random roles and clones don't draw him away
        // from his target.
        if (!atcker->isAssistant && !atcker->isRandomRole && !atcker->roleInfo->isClone) Target = atcker;
        Blow blow{*atcker, *this, attackParam.damage, Blow::OnEnemy};
        blow.strikes();
        if (!isTest) {
            HitFormula formula(*atcker->roleInfo, r, attackParam.attackType,
                               level->isSpeciaBoss ? .95f : HitFormula::kMostDodge);
            // A dodged blow ends here, before damage, sound and buffs, though the target has
            // already changed.
            if (formula.isDodged()) {
                blow.misses();
                showTag(kDodged, atcker);
                return false;
            }
            blow.healAttacker();
            isCritical = formula.isCritical();
            if (isCritical) {
                blow.isCritical();
                blow.passOnWhenCritical(data);
            }
            float damage = formula.damage(attackParam.damage, isCritical) * blow.luck();
            // The level's force scales the life lost but not what the attacker gets from it: with
            // a force of 2, damage 50 takes 100 life, while drink and reflect still reckon with
            // 50.
            const float lost = damage * LevelManger::force();
            r.CurHp -= lost;
            r.curDamageSum += lost;
            // The first form of who has two ends with half his life, and not before its time.
            float half = r.HP * .5f;
            if (isScripted && r.ModelCount == 2 && !r.curModel && ai.argNum > 50 &&
                (isCritical ? r.CurHp < half : r.CurHp <= half))
                r.CurHp = half - 1;
            showDamageNum(lost, isCritical, atcker);
            blow.drink(damage);
            blow.reflect(damage);
        }
    }
    if (playhitsoundCd <= 0) {  // blows at the same moment sound as one
        playhitsoundCd = .06f;
        playHitSound(r.hitsound);
    }
    showHurtEffect(isCritical ? "BD_BaoJi" : hurtEffect, isCritical);
    // Buffs that arise from critical hits are left out here, since the critical branch above has
    // passed the data on already.
    if (data && atcker && data->buff.BuffID > 0 && data->condition.ConditionID != SkillConditionID::暴击产生并叠加)
        addBuffToList(Buff::make(data->buff.BuffID, data->buff.BuffRound, atcker->roleInfo->attckNum));
    if (isScripted) {
        // The script reads his life, so it has to come after the loss and before he can die of it.
        SettingBossAI();
        if (auto summons = *SummonManager::Instance) summons->getArgIndex(lifePercent());
    }
    flash();
    if (isDead) return true;  // a state that the blow has brought
    if (r.CurHp <= 0) die();
    else react(attackParam, atcker);
    return true;
}

// He is unlisted first: whoever walks the list must not meet him any more, and one who stands up again lists himself.
void Enemy::die() {
    // Both a blow and onFrame can find him without life; the second call must not start his death
    // again.
    if (state == EnemyStateType::Dead) return;
    isDead = true;
    LevelManger::Instance()->RemoveEnemy(this);
    enter(EnemyDead::Instance());
}

void Enemy::react(const AttackParam& hit, Ref<Player> atcker) {
    CurHurtType = hit.hurtType;
    Vec3 force = hit.force;
    // Here the force names a point beside the attacker, and he is driven towards it with the
    // force's length. With the attacker at 0 and a force of 3 along x, a foe at 5 is pushed by -3
    // and one at 1 by +3.
    if (hit.forceIsPt && atcker) force = (atcker->place() + force - place()).normalized() * force.length();
    const bool isFirm = threat.standsFirm();
    if (!isFirm) AddForce(force, true);

    bool isLight = hit.hurtType == HurtType::None;
    // A boss grows before the refusals below, so damage counts even when it doesn't make him
    // flinch.
    if (isBoss()) growWithDamage(isLight);
    if (isTree() || (isLight && !isBoss())) return;
    bool isFrozen = freezetime || timeStop;
    if (isFrozen || damagNohurt || roleInfo->neverHurt || nochangeState || state == EnemyStateType::StandSkill) return;
    if (isBoss() && isLight && (dizzytime || fearstime)) return;
    constexpr float kLight = 25, kHard = 30;  // how often a boss loses his composure
    if (isBoss() && !isLucky(isLight ? kLight : kHard)) return;
    // A firm one was spared the push above; he gets it only now that the blow has broken through.
    if (isFirm) AddForce(force, true);
    enter(EnemyHurt::Instance());
}

void Enemy::growWithDamage(bool isLight) {
    RoleInfo& r = *roleInfo;
    for (auto& skill : Rows<SkillData>(PassiveSkills)) {
        // With ConditionNum 10 and HP 1000, part is 100. A hard blow that brings the sum from 0 to
        // 250 gives strength 10 * 2 = 20, and the next growth needs a sum above 350. A light one
        // needs just over 10 fresh damage and gives at least 10.
        float part = float(skill->ConditionNum) * r.HP / 100, fresh = r.curDamageSum - r.preDamageSum;
        if (skill->ConditionID != SkillConditionID::累计效果 || part <= 0) continue;
        bool grows = isLight ? r.preDamageSum < part && fresh > .1f * part && r.curDamageSum < 11 * part : fresh > part;
        if (!grows) continue;
        int strength = 10 * int(r.curDamageSum / part);
        addBuffToList(Buff::make(skill->BuffID, skill->BuffRound, 0, true, isLight ? std::max(10, strength) : strength),
                      true, isLight, isLight);
        // Damage that has been paid for doesn't count again, not even for a later passive in this
        // loop.
        r.preDamageSum = r.curDamageSum;
    }
}
