// A blow at a hero, from the first doubt whether it counts to what becomes of him.
#include "engine/base/lists.h"
#include "engine/core/animator.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/skills/passives.h"
#include "game/battle/skills/skill_data.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"

void Player::takeBlow(const AttackParam& hit, Ref<RoleBase> by, const std::string& hurtEffect,
                      const std::optional<ConditionData>& data) {
    ReceiveAttack(hit, by.as<Enemy>(), hurtEffect, {}, data);
}

void Player::ReceiveAttack(const AttackParam& attackParam, Ref<Enemy> atcker, const std::string& hurtEffect,
                           const Condition&, const std::optional<ConditionData>& data) {
    RoleInfo& r = *roleInfo;
    const bool isTest = Play::now->isSkillShow();
    bool isAway = r.isClone || isRandomRole || isAssistant || nochangeState || invincible > 0 || isDead;
    if (GameManager::Instance()->gamestate != GameState::GameRun || PlayerManager::Instance->IsTest || isAway) return;
    if (attackParam.attackType == AttackType::Phys ? r.isInvalidphysics : r.isInvalidmagic) return showTag(kImmune);
    if (stateType == PlayerStateType::Dead || stateType == PlayerStateType::Qte) return;

    auto lose = [&](float damage) {
        damage *= LevelManger::force();
        showDamageNum(damage, 0);
        if (Play::now->isTutorial()) return;
        r.CurHp -= damage;
        r.curDamageSum += damage;
    };
    if (!isTest && !atcker) lose(attackParam.damage);
    if (atcker) {
        Blow blow{*atcker, *this, attackParam.damage, Blow::OnHero};
        blow.strikes();
        if (!isTest) {
            const RoleInfo& a = *atcker->roleInfo;
            HitFormula formula(a, r, attackParam.attackType);
            if (formula.isDodged()) {
                blow.misses();
                return showTag(kDodged);
            }
            blow.healAttacker();
            bool isCritical = formula.isCritical();
            float damage = formula.damage(attackParam.damage, isCritical) * blow.luck();
            blow.passOnWhenCritical(data);
            lose(damage);
            blow.reflect(damage);
            blow.drink(damage);
            if (isCritical) blow.isCritical();
        }
    }
    showHurtEffect(hurtEffect, false);
    if (data && atcker && data->buff.BuffID >= 1 && data->condition.ConditionID != SkillConditionID::暴击产生并叠加)
        addBuffToList(Buff::make(data->buff.BuffID, data->buff.BuffRound, atcker->roleInfo->attckNum));
    if (r.CurHp <= 0) return die();
    growWithDamage();

    flash();
    bool staggers = attackParam.hurtType != HurtType::None && attackParam.hurtType != HurtType::OnlyEnemyHurt;
    constexpr float kOften = 25;
    if (staggers && ((isLucky(kOften) && !damagNohurt) || attackParam.hurtType == HurtType::AllHurt)) {
        push(attackParam.force);
        enter(PlayerHurt::Instance());
    }
}

// Who has taken a lot grows stronger for it.
void Player::growWithDamage() {
    RoleInfo& r = *roleInfo;
    for (auto& skill : Rows<SkillData>(PassiveSkills)) {
        float part = float(skill->ConditionNum) * r.HP / 100;
        if (skill->ConditionID != SkillConditionID::累计效果 || part <= 0) continue;
        if (r.curDamageSum - r.preDamageSum <= part || r.curDamageSum >= 11 * part) continue;
        MDebug::Log(r.curDamageSum, r.preDamageSum);
        int strength = std::max(10, 10 * int(r.curDamageSum / part));
        addBuffToList(Buff::make(skill->BuffID, skill->BuffRound, 0, true, strength), true, true, true);
        r.preDamageSum = r.curDamageSum;
    }
}
