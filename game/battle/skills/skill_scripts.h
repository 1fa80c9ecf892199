#pragma once
// Parts of a fighter's model that a skill switches on, and that then move him or strike in his name: what no list of
// moments can say. They hide themselves, or are hidden with all that the skill has shown.
#include "game/battle/combatants/role_base.h"

class SkillScript : public Component {
protected:
    bool begin();  // finds him; false outside a running fight
    bool goesOn() const;
    Ref<RoleBase> target() const { return role->opponent(); }
    float time() const { return role->animaInfo().normalizedTime(); }
    // Whether his animation has passed the first of some moments; it is dropped then.
    bool passes(std::vector<float>& moments) const;
    void strike(RoleBase& foe, Vec3 force = {}) const;
    void shakeFor(float duration, Vec3 strength, int count) const;  // if the player steers him
    // A foe shows each new way before he takes it: until his sign is full he touches nobody, and can be struck.
    // Players' heroes go at once.
    bool isAnnounced() const;
    void turnTo(Vec3 place);
    bool showsWay();  // a frame of it; false: he goes
    void end();       // the skill is over before its time
    Ref<RoleBase> role;
};

// Strikes one after the other at authored moments: who stands before him, or at one of some places.
class RandomTargetSkill : public SkillScript {
public:
    float duration = .12f;
    Vec3 sharkVec{.2f, .2f, 0};
    int sharkcout = 6;
    std::string prefab;  // where it strikes
    std::vector<float> damagePoint;
    std::vector<ObjectRef> randomPoints;
    bool isRandoomPt = false;
    float RandomRadius = 4;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void collect();
    void strikeOne();
    void show(Vec3 at) const;
    std::vector<Ref<RoleBase>> targets, removetargets;
    std::vector<float> tempdamage;
};

// From a moment on he turns to whoever is near, and stops when nobody is.
class HMZRandomJumpSkill : public SkillScript {
public:
    std::vector<float> getTargetAnimaTime;
    float TargetRadius = 14;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED
};

// What is beside him as long as he does this, and goes where he goes.
class Escort : public SkillScript {
public:
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    std::string part;  // his state then
};

// He becomes something else for a while: other blows and skills, another surface, larger.
class TransSkill : public SkillScript {
public:
    bool closeSkill5 = true, changeSkillICon = false, changeMaterial = true, changeScale = false;
    float transtime = 20;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED
};

// A charge through the whole arena: he turns to his target before each wall.
class ImpactSkill : public SkillScript {
public:
    float speed = 30, lasts = 2.6f;  // seconds on his way
    ObjectRef skine;                 // isn't seen meanwhile
    void onEnabled() override;
    void onDisabled() override;
    void onFrame() override;
    DESCRIBED

private:
    float gone = 0, straight = 0;  // seconds: on his way, and since he has turned
};

// Shows some things of his model instead of others, for as long as it is on. His animation goes on.
class SkillChangeSkimesh : public SkillScript {
public:
    std::vector<ObjectRef> shows, disapears;  // what is seen usually, and what is seen now
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED

private:
    void change(bool usual);
};

// A hero of several forms takes another one: any that he has, but for the present one.
class ZluModelSwitch : public SkillScript {
public:
    std::vector<float> animatortime;  // from where the new form goes on, for each
    std::string changeAnimaName = "Skill0";
    virtual int getRandom() const;
    void onEnabled() override;
    DESCRIBED

private:
    virtual bool mayChange() const { return true; }
    void change() const;
};
// The same for foes, who have all their forms from the beginning.
class NormalSwitch : public ZluModelSwitch {
public:
    bool byScript = false;  // only where a boss's script leads him to it
    int getRandom() const override;
    DESCRIBED

private:
    bool mayChange() const override;
};

// Things that fight beside him for some seconds.
class YingCheWeapon : public Component {
public:
    float TimeLength = 8;
    void Rest() { tempTime = TimeLength; }
    void SkillExcute();
    void onEnabled() override { Rest(); }
    void onFrame() override;
    DESCRIBED

private:
    float tempTime = 0;
};
class YingcheweaponContrl : public SkillScript {
public:
    Ref<YingCheWeapon> weapon;
    void onEnabled() override;
    DESCRIBED
};
