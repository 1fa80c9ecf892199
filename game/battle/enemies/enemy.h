#pragma once
// A foe: an ordinary one, a boss, or another player's hero. Ordinary ones come from the pool and go back there; their
// numbers are made anew each time (enemy_set_up.cpp).
#include "engine/screen/controls.h"
#include "game/battle/combatants/role_base.h"
#include "game/battle/combatants/role_state_machine.h"
#include "game/battle/enemies/boss_ai.h"
#include "game/battle/enemies/threat.h"

class Player;

ENUM(EnemyStateType, Idle, NormalAttack, Run, Walk, BackState, Hurt, JumpBoard, Skill, Controlled, Dead, Dizzy, Frozen,
     Show, Patrol, StandSkill)

class Enemy : public RoleBase {
public:
    EnemyStateType state = EnemyStateType::Idle;
    std::unique_ptr<RoleStateMachine<Enemy>> enemyStateMachine;
    RoleStateMachine<Enemy>* getStateMachine() { return enemyStateMachine.get(); }
    void enter(RoleStateBase<Enemy>* next) {
        if (enemyStateMachine) enemyStateMachine->SetCurrentState(next);  // none yet in the frame in which he comes
    }

    // ---- Whom he is after, and how far all heroes are: over the ground, from the edge of who is large
    Ref<Player> Target;
    Ref<RoleBase> opponent() const override;
    float distance = 0;  // to the target
    std::vector<std::pair<Ref<Player>, float>> distanceToRole;
    static constexpr float kNowhere = 100000;
    float distanceTo(const Player& hero) const;  // kNowhere without an entry
    float targetDistance() const;
    void getDistance();
    void FindNearstEnemy();

    // ---- What he is about to do
    bool willSkill = false, WillStand = false;
    float curattackCD = 0;
    bool AttacckCDjudge() const { return curattackCD <= 0; }
    Threat threat;  // of the blow or skill that he has begun

    // ---- Numbers
    void InitData();
    int getSkillIndex(int skillId) const;
    bool isBoss() const { return roleInfo->roleType == EnumRoleType::Boss; }
    bool isPlayersHero() const;  // another player's
    bool isTree() const { return roleInfo->roleType == EnumRoleType::TreeMonster; }
    void HeroRest() override;

    // ---- A great boss's script (boss_ai.cpp)
    AiData ai;  // the present step
    int curBossAI = 0;
    bool isInitAI = false;
    void SettingBossAI();  // goes on to the step that his life asks for
    void castInCentre();   // his last skill
    int lifePercent() const;

    // ---- Blows that he takes
    bool ReceiveAttack(const AttackParam& attackParam, Ref<Player> atcker, const std::string& hurtEffect = {},
                       const Condition& condition = {},
                       const std::optional<ConditionData>& data = {});  // false: it was in vain
    void takeBlow(const AttackParam& hit, Ref<RoleBase> by, const std::string& hurtEffect,
                  const std::optional<ConditionData>& data) override;
    bool isdeadAfterHurt = false;

    // ---- Motion
    void AddForce(Vec3 dir, bool IsAtt) override;  // IsAtt: by a blow, which some don't feel
    void DoForceMove(bool self) override;
    void toIdle() override;

    // ---- Looks
    void flash();
    void showBlood(bool isshow);
    void openLifeBar() const;  // a boss's, at the top of the screen
    void tellLife() const;
    void showBossTag(bool isshow);
    void DeadBlade();
    float showbloodtimne = -1;  // seconds

    void onEnabled() override;
    void onStarted() override;
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

protected:
    void die() override;
    void endTransformation() override;

private:
    void createStateMachine();
    void takeStep(int index);
    void learnStep();
    void cdupdate();
    void showLife();
    void fillAsFoe(const struct EnemyData& row);
    void fillAsBoss(const struct HeroData& row);
    void fillAsRival(const struct PVPEnemyData& rival);
    void takeNumbers(const struct FightAttribute& numbers);
    void learnSkills(const Rows<SkillData>& skills);
    void applyPassives(float damage, bool isPassiveBuff, bool sets);
    void armPassive(SkillData& skill, float damage, bool isPassiveBuff);
    void react(const AttackParam& hit, Ref<Player> atcker);
    void growWithDamage(bool isLight);
    Ref<Slider> bloodUI;
    ObjectRef bossTag, bossGuanghuan;
    std::optional<RoleStats> authored;  // before the first set-up
};
