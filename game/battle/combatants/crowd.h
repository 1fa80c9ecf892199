#pragma once
// Small things that scenes and labels are furnished with.
#include "engine/screen/widget.h"
#include "game/battle/combatants/role_base.h"

// Keeps fighters from standing in each other. Around the steered hero lie nine cells; only those in the same one are
// compared.
class PhysicsCheck : public Component {
public:
    float exitBoxSpeed = 30, midRadius = 10;
    void onFrame() override;
    DESCRIBED

private:
    void part(RoleBase& a, RoleBase& b) const;
    std::array<std::vector<RoleBase*>, 9> boxareas;
};

// A number or a word that rises over somebody's head.
class DamageNum : public Component {
public:
    Ref<Label> NumText;
    // target: his head, which it leaves free
    void Init(ObjectRef target, int num, float radius = 0, bool isSmall = false);
    DESCRIBED

private:
    float letters = 0;  // as authored
};

// The small icon of a state
class BuffIconInit : public Component {
public:
    Ref<Image> Icon;
    void InitIcon(Sprite sprite) { Icon->sprite = sprite; }
    DESCRIBED
};

// Shows the first child of whoever with that tag stands in its volume.
class CheckCollider : public Component {
public:
    std::string Tag;
    void onContact(ObjectRef other) override { show(other, true); }
    void onContactEnd(ObjectRef other) override { show(other, false); }
    DESCRIBED

private:
    void show(ObjectRef other, bool on);
};

// Drifts a little when the device is tilted.
class GravityControll : public Component {
public:
    float maxX = 0, maxY = 0, SpeedMax = 0;
    void onStarted() override;
    void onFrame() override;
    DESCRIBED

private:
    struct Axis {
        float gone = 0, last = 0;
        int way = 0;
    } x, y;
    float step(Axis& axis, float most) const;
};

// Goes its way upward, or along with the main camera: weather that is only where it is seen.
class AutoMo : public Component {
public:
    float Speed = 0;
    bool isRigidbody = false;  // keeps the place before the camera that it had at first
    void onStarted() override;
    void onLateFrame() override;
    DESCRIBED

private:
    Vec3 cameraPt;
};
