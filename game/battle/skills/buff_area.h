#pragma once
// Places that heal, harm or strengthen whoever stands in them, once a second for as long as they last.
#include "game/battle/combatants/role_base.h"

ENUM(BuffAreaType, Hp, Damage, AddBuff)

class BuffArea : public Component {
public:
    BuffAreaType type = BuffAreaType::Hp;
    Ref<RoleBase> parent;  // whose it is
    int hpAdd = 0, buffID = 0;
    float Radius = 8;
    void begin(RoleBase& caster);  // with the strength of his present skill

    void onEnabled() override { t = 2; }
    void onFrame() override;
    DESCRIBED

private:
    void act(RoleBase& who) const;
    float t = 2;
};

// Leaves the owner's area behind when it is shown.
class BuffCreate : public Component {
public:
    std::string effect;
    void onEnabled() override;
    DESCRIBED
};

// Ground that hurts whoever stands on it, with the strength that its owner's skill had when it began.
class AreaDamage : public Component {
public:
    float Radius = 5, Framerate = .5f;  // seconds between two hits
    void onCreated() override { before = object()->position(); }
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    Ref<RoleBase> role;
    Vec3 before, ground;  // where it begins, seen from its owner, and where it stays
    AttackParam hit;
    std::optional<ConditionData> data;
    float temptime = 0;
};

// Everybody in it moves more slowly, or faster. One that belongs to somebody spares his side.
class SlowArea : public Component {
public:
    float SlowRadius = 8, SlowSpeed = .5f;
    Ref<RoleBase> owner;
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    void release(Ref<RoleBase> who);
    std::vector<Ref<RoleBase>> roles;
};
