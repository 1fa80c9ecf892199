#pragma once
// Small things on fighters' models that skills switch on, for what no list of moments can say.
#include "engine/core/component.h"

class RoleBase;

// A ghost runs through others. Fallen foes stay ghosts, fallen heroes may be called back.
void makeGhost(RoleBase& role, bool on);

// While it is on, its fighter runs through others. If it has a volume, that hurts whoever it touches.
class PlayerSkillTrgDamage : public Component {
public:
    bool isShark = false;
    float duration = 0;
    Vec3 sharkVec;
    int sharkcout = 10;
    void onEnabled() override;
    void onDisabled() override;
    void onContact(ObjectRef other) override;
    DESCRIBED

private:
    Ref<RoleBase> role;
};
