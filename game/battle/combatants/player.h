#pragma once
// A hero on the field. His numbers are made from his record once (player_stats.cpp); each frame he moves, counts his
// cooldowns and does what his state says (player_states.h).
#include "engine/screen/controls.h"
#include "game/battle/combatants/role_base.h"
#include "game/battle/combatants/role_state_machine.h"

class Enemy;
struct HeroData;

ENUM(PlayerStateType, Show, Idle, Run, Attack, Skill, Hurt, Dead, Dizzy, Frozen, Win, Qte)

class Player : public RoleBase {
public:
    PlayerStateType stateType = PlayerStateType::Show;
    std::unique_ptr<RoleStateMachine<Player>> playerStateMachine;
    RoleStateMachine<Player>* getStateMachine() { return playerStateMachine.get(); }
    void enter(RoleStateBase<Player>* state) { playerStateMachine->SetCurrentState(state); }

    // ---- Who steers him
    bool automatic = false, isAssistant = false, isRandomRole = false;
    bool isSteered() const;
    void setAutomatic(bool on);  // no skill waits that somebody else had chosen
    Ref<RoleBase> Target;        // a foe, or something that breaks
    bool hasTarget() const;      // that can still be struck

    // ---- Commands (player_commands.cpp)
    void SetAttack();
    void SetSkill(int m, bool isTest);  // a skill's id, or in tests its place
    void SetAssistant();
    void SetQte() {}
    void ClickMove();
    void getKey();
    void FindNearstEnemy(bool addbox);
    void FindNearsArea();

    // ---- What he wants next
    bool isRun = false, willmove = false, willDoSkill = false, autoNav = false, moveToarea = false;
    std::vector<int> skillList;  // pressed during another skill
    void forgetSkills() { willDoSkill = false, skillList.clear(); }
    double curattackTime = 0, AtackEndTm = -1;

    // ---- Motion (player_movement.cpp)
    Vec2 _dir;  // of the stick
    Action<Vec2> TouchMoveAct;
    void SetMove(Vec2 dir);
    void endSteering();
    void RunMove() { RunMove(roleInfo->mvoeSpeed); }
    void RunMove(float speed);
    void stopWalking();  // on his own
    void startWalking();
    void approach();    // his target; with the stick held he goes where it points
    bool goesToCast();  // what was pressed while he was busy
    static float reachOf(const ::Skill& s);
    float walksAfter(float decides) const;  // how many seconds it takes if he wants to go that many from now

    // ---- Blows in a row
    float comboTime = 1;
    int comboCount = 0;
    void comboAdd();
    void comboUpdate();
    void SkillCdUpdate();

    Ref<RoleBase> opponent() const override { return Target; }
    void toIdle() override;

    // ---- Blows that he takes (player_damage.cpp)
    void takeBlow(const AttackParam& hit, Ref<RoleBase> by, const std::string& hurtEffect,
                  const std::optional<ConditionData>& data) override;
    void ReceiveAttack(const AttackParam& attackParam, Ref<Enemy> atcker, const std::string& hurtEffect = {},
                       const Condition& condition = {}, const std::optional<ConditionData>& data = {});

    // ---- Numbers (player_stats.cpp)
    bool isInit = false;
    static Rows<SkillData> passivesOf(const HeroData& hero, bool hasFallen = false);  // in this level already
    std::map<int, Rows<SkillData>> HeroSkills;                                        // those of each form
    void InitData();
    void HeroRest() override;
    void PassiveInit();
    void kyvexSkillRest();

    // ---- Looks
    ObjectRef showDir, clickShow;
    Ref<Slider> bloodUI;
    void flash() { flashUp(.18f); }
    void showBlood(bool isshow);
    void showQte(float t);
    void RestBuffIcon();

    void onEnabled() override;
    void onStarted() override;
    void onFrame() override;
    void onDisabled() override { BuffClear(); }
    DESCRIBED

protected:
    void die() override;
    void endTransformation() override;

private:
    void growWithDamage();
    void createStateMachine();
    void stateMachineInit();
    void strikeByKeys();
    bool steersByKeys = false;
    bool isSteering() const;  // with the stick or with keys
    Vec2 wayAtPress;          // of the stick, when his skill was pressed
    double struckByKeys = 0;  // when
    bool isAtCrate() const;
    void leaveCrate();  // for a foe, if there is one
    void turnArrow();
    void tellDisplay(float life, float all);

    Shared<HeroData> record() const;
    void showForm(size_t form);
    void buildHero(const HeroData& hero);
    void buildGuest(const HeroData& guest);
    void buildForTests();
    void applyPassives();
    void applyAlways(const SkillData& skill, bool isPassiveBuff, bool willcd, bool anybody);
    void learnForms(const HeroData& hero);
    void fillSkills(const HeroData& hero);
    void fillBrothers();
};
