// A great boss with a script: what he does from some part of his life on, and how he stands in the centre between.
#include "engine/base/log.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/hazards/summon_manager.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/skill_data.h"
#include "game/flow/game_manager.h"
#include "game/heroes/skill_data_manager.h"

// Moves the boss along his script by the life he has left, and does nothing for foes without one.
// The first call teaches him the skills of every step and takes step 0, whatever its argNum. Later
// calls only go forward, never back to an earlier step, even if he is healed.
void Enemy::SettingBossAI() {
    auto level = LevelManger::Instance();
    auto& steps = level->BossAI.AI.Aidatas;
    if (!level->hasScript(*this) || level->BossAI.AI.TrgType != BossAiTrgType::HpTrg || steps.empty()) return;
    auto learnAll = [&] {
        for (auto& step : steps)  // his stars alone would leave his last skills without harm
            for (int id : step.skills) {
                const int slot = findSkill(id);
                if (slot >= 0 && roleInfo->skills[size_t(slot)].curSkillLevel > 0) continue;
                if (auto row = SkillDataManager::CreateSkill(id)) learnSkills({row});
            }
    };
    if (!std::exchange(isInitAI, true)) {
        learnAll();
        takeStep(0);
    } else if (curSkills.empty()) {  // in his second form he goes on with this step
        learnAll();
        learnStep();
    }
    // What he has begun he brings to its end.
    if (ai.isChangeModel || state == EnemyStateType::StandSkill) return;
    int percent = lifePercent(), next = curBossAI;
    for (int k = curBossAI + 1; k < int(steps.size()); k++) {
        // The last step reached wins, but a finale is not jumped over. With steps at 100, 70, 40
        // (a finale) and 10, a fall to 5 percent takes the one at 40; the one at 10 follows after
        // castInCentre() has cleared isChangeModel.
        if (steps[size_t(k)].argNum < percent) continue;
        next = k;
        if (steps[size_t(k)].isChangeModel) break;
    }
    if (next > curBossAI) takeStep(next);
}

// The fraction is cut off, so 40.9 counts as 40 and a step for 40 begins just below 41 percent.
int Enemy::lifePercent() const { return int(roleInfo->CurHp / roleInfo->HP * 100); }

void Enemy::takeStep(int index) {
    curBossAI = index;
    // A copy, because the stand counts SlientTime down and clears flags in it, while the script
    // must stay as it was read.
    ai = LevelManger::Instance()->BossAI.AI.Aidatas[size_t(index)];
    learnStep();
    // Emptied first, so that effects of the step before don't appear again at the next stand.
    roleInfo->StandSkillEffects = {};
    for (auto& name : ai.effects) roleInfo->StandSkillEffects.effectIns.push_back({.effectName = name});
}

void Enemy::learnStep() {
    curSkills = ai.skills;
    // Skills and cooldowns belong together by index; skills past the end of the shorter list keep
    // the cooldown they have.
    for (size_t i = 0; i < ai.skills.size() && i < ai.skillcd.size(); i++) {
        int slot = findSkill(ai.skills[i]);
        if (slot >= 0) roleInfo->skills[size_t(slot)].skillCD = float(ai.skillcd[i]);
        else logError(object()->name() + " has no place for skill " + std::to_string(ai.skills[i]));
    }
}

// ---- In the centre ------------------------------------------------------------------------------------------------

static void givePhaseBuff(Enemy& boss) {
    const AiData& ai = boss.ai;
    if (ai.BuffID < 1) return;
    auto give = [&](RoleBase& who) {
        who.addBuffToList(Buff::make(ai.BuffID, float(ai.BuffLife), boss.roleInfo->attckNum));
    };
    auto hero = *PlayerManager::curPlayer;
    if (ai.BuffTarget == ToOwner) give(boss);
    // Runs over a copy of the list, so that a foe who leaves it while buffs are given doesn't
    // upset the loop.
    if (ai.BuffTarget == ToTeam)
        for (auto& enemy : std::vector(LevelManger::Instance()->LevelEnemys)) give(*enemy);
    if (ai.BuffTarget == ToFoe && hero) give(*hero);
}

static void faceAsCentre(Enemy& boss) {
    boss.object()->setWorldRotation(LevelManger::Instance()->SceneCenter->worldRotation());
    boss.walks(false);
    boss.nochangeState = boss.PhysicsMov = false;
    boss.damagNohurt = true;
}

void Enemy::castInCentre() {
    constexpr int kLastSkill = 4;
    CurSkill = kLastSkill;
    // With isChangeModel gone, SettingBossAI() may take a further step again.
    ai.isChangeModel = ai.isReturnCenter = false;
    givePhaseBuff(*this);
    faceAsCentre(*this);
    enter(EnemySkill::Instance());
}

void BossStandSkillState::Enter(Enemy& boss) {
    boss.effectPoints.clear();
    if (auto summons = *SummonManager::Instance) summons->bossInCenter();
    LevelManger::Instance()->filmChange(boss);
    // While this state lasts, SettingBossAI() takes no new step, however much life he loses.
    boss.state = EnemyStateType::StandSkill;
    faceAsCentre(boss);
    boss.animator->speed = 1;
    MDebug::Log("转向");
    effects.clear();
    for (auto& shown : boss.roleInfo->StandSkillEffects.effectShow) shown->show();
    // The spawned effects are remembered, so that StateExitSth() can hide them again.
    for (auto& effect : boss.roleInfo->StandSkillEffects.effectIns)
        effects.push_back(
            ResourcePool::Instance()->Spawn(effect.effectName, boss.place(), boss.object()->worldRotation()));
    boss.PlayAnimation("Stand");
    givePhaseBuff(boss);
}

void BossStandSkillState::Execute(Enemy& boss) {
    if (boss.hasPlayed("Stand")) boss.PlayAnimation("Idle");
    // The time runs down first and the film is asked about afterwards, so a SlientTime of 3 means
    // at least 3 s, and longer if the film isn't over.
    if (boss.ai.SlientTime > 0) return void(boss.ai.SlientTime -= Clock::delta());
    if (LevelManger::Instance()->isFilming()) return;
    boss.ai.isReturnCenter = false;
    // For the way back to idle; castInCentre() turns it off again through faceAsCentre().
    boss.PhysicsMov = true;
    if (boss.ai.isChangeModel) boss.castInCentre();
    else boss.enter(EnemyIdleState::Instance());
}

void BossStandSkillState::StateExitSth(Enemy&) {
    // The list is emptied as it is taken, so a second call finds nothing to hide. A spawn that
    // failed left an empty entry, hence the test.
    for (auto& effect : std::exchange(effects, {}))
        if (effect) effect->hide();
}
void BossStandSkillState::Exit(Enemy& boss) {
    boss.PlayAnimation("Idle");
    boss.enter(EnemyIdleState::Instance());
}
