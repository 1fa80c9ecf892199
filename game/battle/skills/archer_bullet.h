#pragma once
// What flies from one fighter to another. It comes from the pool, is told by whoever shoots it what it carries, and
// acts alone from then on. Its template says how it flies, what it does where it hits, and when it ends.
#include "game/battle/combatants/role_base.h"

ENUM(BulletType, PlayerBullet, EnemyBullet)

class ArcherBullet : public Component {
public:
    float speed = 40;
    float lane = 0;  // how wide a way a foe's shot hurts, for the sign before it; 0: slow enough to be seen coming
    bool isTrgBoom = false;   // ends where it hits
    bool boomdamage = false;  // and hurts all around, also when it falls to the ground
    float boomradius = 0;
    std::string boomEffect;
    bool isShark = false;  // shakes the camera
    float duration = 0;
    Vec3 sharkVec;
    int sharkcout = 10;
    bool isEndBullet = false;  // sends others on their way when it ends
    std::string endBullet;
    std::vector<ObjectRef> endPoints;
    bool isKeepDamage = false;  // leaves something that goes on hurting
    std::string keepbullet;
    float damageBase = 1;  // of what those two do
    float delay = 0;

    AttackParam attackParams;
    Ref<RoleBase> archer;  // none: his side is all that is left of him
    BulletType bulletType = BulletType::PlayerBullet;
    std::string hurtEffect;
    Condition condition;
    std::optional<ConditionData> data;
    bool Nodamge = false;  // only startles
    EffectLook look;       // of what follows it as well, whatever its archer is doing by then
    void BulletInit(const AttackParam& attackparam, Ref<RoleBase> target, const std::string& _hurtEffect,
                    const Condition& _condition, const std::optional<ConditionData>& _data, bool isNodamage);
    virtual void InitAct() {}
    void wear(const EffectLook& of);

    void onFrame() override;
    void onContact(ObjectRef other) override;
    void onDisabled() override;
    DESCRIBED

protected:
    bool isHeros() const;
    void hit(RoleBase& target);
    void explode(Vec3 at, bool onGround);
    ObjectRef announce(Vec3 burst, float seconds) const;  // a foe's, so that heroes can leave; none for others
    void shakeCamera(bool always);
    void keepOn(RoleBase& struck);
    Ref<ArcherBullet> follow(const std::string& name, Vec3 at, Quat turn);
    bool isRun = false;  // it has touched something, on this flight or an earlier one
};

// Hurts one fighter at intervals, and ends with its last blow.
class KeepDamageBullet : public ArcherBullet {
public:
    std::vector<EffectPoint> damagePoints;  // a blow for each; their times are the seconds before one, drawn anew
    ObjectRef targetRole;
    void onEnabled() override;
    void onFrame() override;
    void onContact(ObjectRef) override {}
    void onDisabled() override {}
    DESCRIBED

private:
    float temp = 0, randomTime = 0;
    size_t curCount = 0;
};
