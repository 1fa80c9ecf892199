#pragma once
// The base of everybody and everything that can be struck: heroes, foes, crates.
#include "engine/core/animator.h"
#include "engine/world/visible.h"
#include "game/battle/combatants/buff.h"
#include "game/battle/combatants/role_info.h"
#include "game/core/table_reader.h"

class Mover;
class NavAgent;
class NavObstacle;

struct BuffCdRecord {
    int buffID;
    float curBuffCD;
};

class RoleBase : public Component {
public:
    // ---- His parts
    Ref<RoleInfo> roleInfo;
    Ref<Animator> animator;
    Ref<Mover> moveControl;
    Ref<NavAgent> autoAgent;
    Ref<NavObstacle> obstacle;
    ObjectRef head;
    ObjectRef slowEffect, MultiPvpTag;
    void findParts();
    bool isHero() const { return roleInfo->roleType == EnumRoleType::Player; }
    Vec3 place() const { return object()->worldPosition(); }
    void walks(bool on);  // finds his way himself, else others go around him

    // ---- Life
    bool isDead = false, relive = false, relived = false;
    float invincible = 0;                      // seconds
    void addHp(float hp);                      // healing and harm that no blow brings
    // 0 a hit, 1 a critical one, 2 healing, 3 a loss. Nothing shows of none
    void showDamageNum(float life, int type, Ref<RoleBase> by = {});
    enum { kDodged, kImmune };
    void showTag(int type, Ref<RoleBase> by = {});

    // ---- What he is bound by
    bool silenttime = false, fearstime = false, freezetime = false, timeStop = false, paralysistime = false,
         dizzytime = false;
    bool NoBuffState = false;    // states that bind don't take hold
    bool nochangeState = false;  // blows don't reach him
    bool damagNohurt = false;    // they do, but don't stop him
    bool isBound() const { return freezetime || fearstime || paralysistime || dizzytime || timeStop; }

    // ---- States
    std::vector<Shared<Buff>> buffLists;
    std::vector<BuffCdRecord> buffRecords;
    void addBuffToList(Shared<Buff> buff, bool replace = false, bool isPassiveBuff = false, bool willcd = false);
    void removeBuffFromList(const Shared<Buff>& buff);
    void endBuff(const Shared<Buff>& buff);  // takes it back and off the list
    void BuffClear();
    void BuffUpdate();
    void BuffCdUpdate();
    void AddtoBuffRecord(int buffid, float cd);
    bool BuffIsInCD(int id) const;
    bool IsHaveBuff(int buffid) const { return bool(findBuff(buffid)); }
    Shared<Buff> findBuff(int buffid) const;
    bool isIll() const;  // some harmful state still lasts

    // ---- What heroes and foes do alike, each in his own way
    virtual Ref<RoleBase> opponent() const { return {}; }  // whom he is after
    virtual void takeBlow(const AttackParam& hit, Ref<RoleBase> by = {}, const std::string& hurtEffect = {},
                          const std::optional<ConditionData>& data = {}) = 0;
    virtual void toIdle() {}  // whatever he does is over
    virtual void AddForce(Vec3 dir, bool IsAtt = false) { (void)IsAtt, push(dir); }
    virtual void DoForceMove(bool self) { pushOn(self); }
    bool closeForce = false;  // something else moves him in his skill
    bool isFsmAct = true;     // his states decide what he does; false: a skill does until it is over
    void SetFsmAct() { isFsmAct = true; }
    void SetFsmPause() { isFsmAct = false; }

    // ---- Attacks and skills
    int CurAttack = 0, CurSkill = 0;
    float attackRadius = 0, skillRadius = 0;
    float curskillCD = 0;          // until any skill can follow
    float SkillHurtAddBase = 100;  // percent
    std::vector<int> curSkills, tempSkill;
    Rows<SkillData> PassiveSkills;
    static float lifeWith(const Rows<SkillData>& passives);  // 1 is his own: what several of them add is added up
    void takePassives();                                     // what they add to his numbers, but for cooldowns
    std::optional<ConditionData> data;                       // goes along with the hits of the present skill
    int findSkill(int skillId) const;                        // -1 if he has none of that id
    int getSkillIndex(int skillId) const { return std::max(0, findSkill(skillId)); }
    bool choseNextSkill();
    bool SkillCDjudge() const { return !silenttime && !roleInfo->skills.empty() && curskillCD <= 0; }
    float firstCooldown(size_t button) const;  // against players the strongest ones aren't ready at once
    void changeSkillIndex(int slot);
    int GetBrotherSkill() const;
    void ChangeToBro(int slot);
    void fillVariants();  // numbers for what buttons with several skills hold
    Rows<SkillData> skillsOfForm(const struct HeroData& hero, int form) const;
    void wearForm();
    void ChangeModel(int m, float animatime);
    virtual void HeroRest() {}
    void setDamages();              // from his present attack
    float shorterByStates() const;  // the part of cooldowns that his states take away now
    Attack& attack() { return roleInfo->attacks.at(CurAttack); }
    Skill& skill() { return roleInfo->skills.at(CurSkill); }

    // ---- The moments still to come of what he does
    std::vector<MovePoint> moveMents;
    std::vector<AnimaPoint> damagePoints;
    std::vector<EffectPoint> effectPoints;
    std::vector<CameraEffectPoint> cameraeffectPoints;
    std::vector<RotationPoint> rotationPoints;
    std::vector<AudioPoint> audioPoints;
    std::vector<ObjectRef> curEffectPointShow, curDisable;  // what it has shown, and hidden
    void clearPoints();                                     // but for sounds
    void loadPoints(const Timeline& from, int times = 1);
    void fireEffects(const EffectPoint& point, ObjectRef target);
    void hideShown();  // and forgets it
    void restoreHidden();
    // The bullets of a point, each ready to be turned somewhere else.
    std::vector<ObjectRef> fireBullets(const AnimaPoint& point, const AttackParam& hit, const std::string& hurtEffect,
                                       const Condition& condition = {});
    Vec3 pushOf(const AnimaPoint& point, Vec3 target) const;
    bool reaches(Vec3 target, float distance, float reach, float angle) const;

    // ---- Motion
    bool PhysicsMov = true, stopMove = false;
    float gravity = 180, navY = 0;
    // His speed, as a part of the usual one. Each state and area adds its share and takes it back later; several
    // together can ask for less than nothing, but he still goes on.
    float slowRate = 1;
    float pace() const { return std::max(.1f, slowRate); }
    float curForceZ = 0;
    Vec3 forceDir;
    float curSpeedY = 0, nextSpeedY = 0;
    bool isGround = false, isGravity = false;
    float explodeTime = 0, explodeZ = 0;
    Vec3 explodePt;
    void explodeForce(Vec3 explodePoint, float t, float force);
    void explodeMove();
    void push(Vec3 dir);     // any push ends, another begins
    void pushOn(bool self);  // a frame of it
    static constexpr float kArm = 1.5f;
    void stopBeforeTarget();  // a step or a dash ends at arm's length
    void endDash();           // before his target: behind him the blow would miss
    void fall();              // a frame
    void clampToGround();
    float GetTargetDistance(Ref<RoleBase> target) const;
    void faceTarget(Ref<RoleBase> target);
    float fearChangeTime = 0;
    Vec3 areaTarget;
    void flee();                   // a frame of running about in fear
    Vec3 nearby(int reach) const;  // a place around him

    // ---- Clones
    Ref<RoleBase> cloneParent;
    int MutilPVPid = 0;
    float escaptime = 0, escapCD = 0;
    Vec3 orignPt;
    void CloneProperty(RoleBase& parent, float database);
    void setCloneParent(Ref<RoleBase> role) { cloneParent = role; }

    // ---- Looks
    void PlayAnimation(const std::string& anima);
    const Animator& animaInfo() const { return *animator; }
    bool hasPlayed(std::string_view state) const;  // what he was told to play is over
    float secondsUntil(float point) const;         // of what he plays; 0: it has passed
    std::vector<Ref<Visible>> ski;                 // his body,
    std::vector<std::vector<MaterialRef>> skimat;  // and its own surfaces
    void findBody();
    void showBody(bool on);
    void Restmaterial();
    void removeice() { roleInfo->isRestmat ? transMaterial() : Restmaterial(); }  // a transformed one stays golden
    void iceMaterial() { cover("ice"); }
    void timestopMaterial() { cover("time"); }
    void transMaterial() { cover("gold"); }
    void showHurtEffect(const std::string& name, bool always);
    void showArrival();                           // in place of another
    float Transtime = 0;                          // since he has changed
    void wearOwnShape();                          // whatever ends a transformation
    HurtType CurHurtType = HurtType::NormalHurt;  // of the last blow
    double preHurtTime = -1000;
    float playhitsoundCd = .1f;
    DESCRIBED

protected:
    void cover(const char* material);
    void flashUp(float seconds);
    void leaveImagesWhenCharging();
    void stepTransformation();
    virtual void endTransformation() {}
    virtual void die() = 0;  // enters the state of the dead
};

ObjectRef overHeads();  // where numbers, bars and marks of this scene are
float groundHeight();   // of the scene
