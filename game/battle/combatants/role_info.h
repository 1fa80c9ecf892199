#pragma once
// All that is known of a fighter: what his template says, and the numbers that the fight gives him. It stands on his
// object beside the component that makes him act.
#include "engine/world/figure.h"
#include "game/battle/skills/timeline.h"

ENUM(EnumRoleType, Enemy, Player, Boss, Box, TreeMonster, Nonliving)

class RoleInfo : public Component, public RoleStats {
public:
    EnumRoleType roleType = EnumRoleType::Enemy;
    int RoleID = 0;
    int money = 0;  // what a boss carries
    bool isClone = false;

    // ---- Blows and skills. The first lists are in use; a fighter with several models has those of all of them, too.
    std::vector<Attack> attacks, transAttacks, Zhengluattcks;
    std::vector<Skill> skills, transSkills, SeveralSkill, Zhengluskills;
    static constexpr int kSkillsOfModel = 5, kAttacksOfModel = 3;
    std::vector<EffectPoint> showEffects;
    EffectPoint StandSkillEffects;  // of a great boss in the centre
    std::vector<int> brothers;

    // ---- Several models, and a transformation for a while
    bool haveSerialModel = false;
    int ModelCount = 0, curModel = 0;
    size_t takeModel();  // its blows and skills, before the fight; which one it is
    void showMoves();    // tells the animator how what he can do now looks
    bool isTrans = false, isRestmat = false, resticon = false, restScale = false;
    float Transtime = 0;
    std::string robotPrefab;

    static constexpr float kScale = 2;        // of figures in fights
    static constexpr float kArenaLife = .3f;  // of his life, against players: such fights would last for ever

    // ---- The body. Distances are those at which he notices somebody, runs, walks and stands.
    Ref<Figure> figure;
    ObjectRef head, bodyCenter;
    std::vector<ObjectRef> buffPoints;  // over the head, at the body, at the feet
    float viewRadius = 60, walkRadius = 14, stopRadius = 4, runRadius = 30;
    float runSpeed = 12, walkSpeed = 7, mvoeSpeed = 16, angentSpeed = 0;
    float drag = 90;  // how soon a push ends
    float attackCD = 2;
    bool neverHurt = false, canNotbeAttacked = false, isactive = false;
    bool ispatrol = false;
    float patroltime = 0, patrolCd = 0;
    ObjectRef patrolEffect;
    bool willDeadBoom = false;  // explodes when he has fallen
    float boomRadius = 0, damageBase = 100;
    std::string deadEffect, hitsound;

    // ---- His effects: in his colours, with the sign that stands for him
    Colour colour, accent;
    Mark sign = Mark::Star;
    EffectLook shown;  // of what he is doing
    void showAs(const Timeline& what);

    // ---- The fight's own
    bool haveSummon = false;  // he has called a companion
    float summonRadioCD = 20;
    bool isInvalidphysics = false, isInvalidmagic = false;
    std::string DamageNum, CritHitNum, AddHpnum = "Addhp", ReduceHpNum = "reduceHp", MissPrefab = "Miss",
                                       MianyiPrefab = "mianyi", bloodPrefab;

    void Init();  // makes him a fighter of the side that his type tells
    float radius() const;
    float edge() const;  // how much farther out than that of most

    void onCreated() override;
    DESCRIBED
};
