#pragma once
// Attacks and skills as fighters' templates author them: lists of moments, each of which comes when the animation has
// passed it. Times are parts of the animation, distances are units of the world, angles are degrees.
#include "engine/core/curve.h"
#include "engine/world/picture.h"
#include "game/battle/combatants/hits.h"
#include "game/battle/skills/skill_type.h"
#include "game/ui/audio_manager.h"

// A blow falls, or bullets leave their muzzles.
struct AnimaPoint {
    bool NoDamage = false;  // when a clone repeats it
    float animaPoint = 0;
    Vec3 force;  // z away from the attacker, y upward
    float forcePtPower = 0;
    bool forceToPt = false;  // towards a spot before the attacker instead, `force` away from him
    bool isAncher = false;   // bullets instead of a blow
    bool isDelay = false;
    float delayTime = 0;
    bool isFaceToTarget = false;  // with isMultiTarget: each flies at an enemy
    std::string bulletName;
    std::vector<ObjectRef> firePoint;
    bool isLockTarget = false;  // the reach counts from the target
    bool isMultiTarget = false;
    int MaxBulletCount = 0;
    float MaxTargetRadius = 0;
    DESCRIBED
};

// The fighter is pushed, in his own directions.
struct MovePoint {
    float animaPoint = 0;
    Vec3 force;
    DESCRIBED
};

// He turns to his target.
struct RotationPoint {
    float animaPoint = 0;
    DESCRIBED
};

struct Effect {
    bool isBuffArea = false;
    std::string effectName;
    ObjectRef pos;          // none: the fighter's feet
    bool Isparent = false;  // goes along with it
    bool IsLockTarget = false;
    DESCRIBED
};
struct EffectPoint {
    float animaPoint = 0;
    std::vector<Effect> effectIns;
    bool isAddshow = true;
    std::vector<ObjectRef> effectShow, OnlyPlayer;  // shown; the second for the player's eyes only
    bool isWinshow = false;
    std::vector<ObjectRef> disapear;
    DESCRIBED
};

ENUM(SharkType, NormalShark, BlackSceen, CloseBlackSceen, TimeScaleSlow, TimeRest, ViewChange, MotionBlurOpen,
     MotionBlurClose, OpenUIeffectEmo, OpenUIeffectTianshi, Nothing0, Nothing1, SceneEffectOpen, SceneEffectClose,
     OpenBiaoyangUIbackground = 100, CloseBiaoyangUIbackground)
struct CameraEffectPoint {
    float animaPoint = 0;
    float effectTime = 0;  // seconds, or how fast time goes
    Vec3 effectPower;
    int sharkCount = 0;  // vibrations, or the field of view
    SharkType effectType = SharkType::NormalShark;
    std::string sceneEffect;
    bool seePlayer = true, seeEnemy = true;
    DESCRIBED
};

// What effects are made of: a sign, and two colours.
struct EffectLook {
    Colour colour, accent;
    Mark sign = Mark::Star;
    void paint(ObjectRef effect) const;
};

// What an attack, a skill and each animation of a longer skill have in common. `clip` is the animation that shows it,
// faster or slower, or with its sides changed.
struct Timeline {
    std::string clip;
    float tempo = 1;
    bool mirrored = false;
    std::vector<MovePoint> moveMents;
    std::vector<AnimaPoint> damagePoints;
    std::vector<EffectPoint> effectPoints;
    std::vector<RotationPoint> rotationPoints;
    std::vector<CameraEffectPoint> cameraEffectPoints;
    std::vector<AudioPoint> audioPoints;
    float animaEnd = 1;
    // How a foe threatens with it (enemies/threat.h): where he waits before he strikes, if not at the beginning; how
    // wide his way is, if he hurts along it; when a script begins to strike for him, and whether it does so at his
    // target.
    float gathers = -1, lane = 0, harms = -1;
    bool atTarget = false;
    Mark sign = Mark::Own;                          // of its effects, and
    Colour colour{0, 0, 0, 0}, accent{0, 0, 0, 0};  // their colours: as the fighter's own if there are none
};

struct Attack : Timeline {
    bool isPhysicsMove = true, AtkRot = true;  // AtkRot: he turns to his target first
    AttackType attackType = AttackType::Phys;
    float attackRadius = 0;  // how near the target has to be
    float damageR = 0;
    float damageAngle = 0;  // to either side
    float damage = 0;
    HurtType hurtType = HurtType::NormalHurt;
    Curve AnimationSpeedCure;
    int NextAttackRate = 0;  // percent
    std::string HurtEffect;
    float stopXZmoveTime = 1;
    DESCRIBED
};

struct SkillAnimation : Timeline {
    bool canMove = false;
    float moveStartAnimapoint = 0, moveEndAnimapoint = 0, moveSpeed = 0;
    bool isLoop = false, TouchEndSkill = false, stopTotarget = false;
    float stopdistance = 0;
    DESCRIBED
};

struct Skill : Timeline {
    int skillId = 0;
    SkillType skillType = SkillType::HurtSkill;
    AttackType attackType = AttackType::Phys;
    HurtType hurtType = HurtType::NormalHurt;
    std::string HurtEffect;
    int curSkillLevel = 0;

    // ---- How it is done
    float skillRadius = 0;  // how near the target has to be
    float damageR = 0, damageAngle = 0;
    bool NeedTarget = false;
    bool notChangeState = false;  // hits don't count meanwhile,
    bool damagNohurt = false;     // or count but don't stop him
    bool isPhysicsMove = true;
    bool havaPre = false;  // another animation comes first
    Curve AnimationSpeedCure;
    int SkillSpeed = 1;
    float gravityAnimatime = 0, stopXZmoveTime = 1;
    std::vector<ObjectRef> enterSkillObj;
    bool canMove = false, stopTotarget = false;  // he walks on between two moments
    float moveStartAnimapoint = 0, moveEndAnimapoint = 0, moveSpeedInSkill = 0, stopdistance = 0;
    bool TowardsTarget = false, AutoRotate = false;  // AutoRotate: he circles the Point
    float Autostart = 0, AutoEnd = 0, AutoSpeed = 0;
    ObjectRef Point, targetPosition;
    Vec3 worldPoint;
    bool isLoop = false;  // animaEnd is then the number of rounds
    bool haveMultiAimationName = false;
    std::vector<SkillAnimation> SkillAniamtions;
    int curMultiAnima = 0;

    // ---- One button for several skills: variants by the company he is in, or steps that follow each other
    std::vector<int> skillIDs;
    bool isBrotherSkill = false, ChangeOtherskill = false, isRobotSkill = false;
    int curBrother = 0, changeSkillID = -1;
    bool isSeveralID = false, canSkillMove = false, auToskill = false, LookTarget = true;
    std::vector<int> SeveralCDs;
    int curSeverlID = 0;
    float skillMoveSpeed = 30;
    float curIndexTime = 0, IndexTime = 0;

    // ---- Numbers, from the table
    float skillCD = 0, reduceCD = 0, curCDtime = 0;
    float damage = 0, HurtRate = 0, HurtRateAdd = 0;
    int TriggerRatio = 0, SuckBlood = 0, ConsumeHp = 0;
    float addHP = 0;
    Condition condition;
    BuffProperties buffProperties;

    const Timeline& playing() const;           // its only animation, or the present one of several
    int shownId() const;                       // what its button shows: the present variant, or the next step
    float cooldown(float least = .01f) const;  // `least` of its full time is always left, and a second
    void fill(const struct SkillData& row);    // the numbers that heroes and foes take alike
    void setDamage(float attack) { damage = attack * HurtRate / 100 + HurtRateAdd; }
    bool isReady() const;
    DESCRIBED
};

// The first moment of a list, once the animation has passed it.
template <class P>
const P* passed(const std::vector<P>& points, float time) {
    return !points.empty() && time > points.front().animaPoint ? &points.front() : nullptr;
}
// In a skill that loops, the moments of each round come a round later.
template <class P>
const P* passedInRounds(const std::vector<P>& points, const std::vector<P>& authored, const Skill& s, float time) {
    if (points.empty()) return nullptr;
    float later = 0;
    if (s.isLoop && !authored.empty())
        later = s.playing().animaEnd - float(int(float(points.size()) / float(authored.size()) + .99f));
    return time > points.front().animaPoint + later ? &points.front() : nullptr;
}
template <class P>
void dropFirst(std::vector<P>& points) {
    points.erase(points.begin());
}
template <class P>
void append(std::vector<P>& to, const std::vector<P>& points, int times = 1) {
    while (times-- > 0) to.insert(to.end(), points.begin(), points.end());
}

// Parts of a fighter's template: his blows in their order, and the skills of his buttons.
class BlowSlot : public Component {
public:
    Attack attack;
    bool changed = false;  // how he strikes while he is transformed
    DESCRIBED
};
class SkillSlot : public Component {
public:
    Skill skill;
    bool changed = false, variant = false;  // variant: a button comes to it by its number
    int hits = 0;      // if the table wants another number: spread from the first to the last of the authored ones
    EffectPoint each;  // comes with every hit, its animaPoint earlier
    Skill made() const;
    DESCRIBED
};
