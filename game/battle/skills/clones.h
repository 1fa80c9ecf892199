#pragma once
// Images of a fighter that act in his name. Most are light: they stand where they are put, can't be struck, and follow
// small rules of their own. A RoleClone is a fighter himself.
#include "game/battle/skills/skill_scripts.h"

// Waits, turns to a foe in reach, and shoots at him.
class BodyClone : public Component {
public:
    Ref<Animator> animator;
    std::string bulletPrefab;
    ObjectRef firePoint;
    float attackRadius = 24, idleTime = .5f;
    float attackPoint = .5f;  // the part of "Attack" at which the bullet leaves
    std::vector<EffectPoint> effectPointList;
    std::vector<AnimaPoint> damagePoints;
    void Init(Ref<RoleBase> parent);  // takes his looks, and the strength of his present skill
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

protected:
    bool acts();  // false: not now, or never again
    std::vector<ObjectRef> fire(const AnimaPoint& point);
    void fireEffects(float time);
    void show(const EffectPoint& point);
    Ref<RoleBase> parent, target;
    AttackParam attackparams;
    std::string hurteffect;
    EffectLook look;
    std::optional<ConditionData> data;  // what his skill puts on whom it hits
    std::vector<EffectPoint> effectPoints;
    std::vector<AnimaPoint> damagePts;

private:
    bool findTarget();
    float tempidle = 0;
    bool isattack = false;
};

// Shoots along with its own animation.
class YCCloneer : public BodyClone {
public:
    void onFrame() override;
    DESCRIBED
};

// Only looks at whom he looks at.
class XuanZhengBodyClone : public BodyClone {
public:
    void onFrame() override;
    DESCRIBED
};

// Does what he does, at the same moment, and goes when he has done it.
class Understudy : public BodyClone {
public:
    void onFrame() override;
    DESCRIBED

private:
    std::string part;  // his state then
};

// Performs skills of its own, one after the other.
class NormalClone : public BodyClone {
public:
    void onCreated() override;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void PointInit();
    void play();
    void resolve(const AnimaPoint& point);
    std::vector<Skill> skills;
    size_t curskill = 0;
};

// ---- What makes them, on the fighter's model

// One after the other in a ring around him, while he holds his pose.
class YCCloneCreat : public SkillScript {
public:
    std::string ClonePrefab;
    int CloneCount = 4;
    ObjectRef Point;  // where the ring begins
    float CreatRate = .2f, actAnimatortime = 1;
    float animShowtime = 0;  // from where his animation goes on
    std::vector<ObjectRef> disapear;
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED

private:
    Routine CreatCL();
    void release();
    std::vector<ObjectRef> cloners;
    bool holds = false;
};

// One at each point, at once.
class DivideBodySkill : public SkillScript {
public:
    std::string BodyClon;
    std::vector<ObjectRef> point;
    void onEnabled() override;
    DESCRIBED

private:
    std::vector<ObjectRef> cloners;
};

// Fighters like him, who fight by themselves for a while.
class RoleClone : public SkillScript {
public:
    std::vector<ObjectRef> point;
    float lasts = 12;
    void onEnabled() override;
    DESCRIBED

private:
    std::vector<ObjectRef> cloners;
};
