/*
 * Puts a flat spot on the ground for each RoleBase that has a roleInfo and for each ArcherBullet,
 * while Camera::plain is set. The spots go into picture.puffs one after another, and a single
 * batch names their range by first and count, so nothing else may add puffs in between.
 */
#include "game/battle/combatants/spot_shadows.h"

#include "engine/world/camera.h"
#include "engine/world/nav_agent.h"
#include "game/battle/skills/archer_bullet.h"

DESCRIBE_TYPE(SpotShadows)

void SpotShadows::show(Picture& picture) const {
    constexpr float kOverGround = .06f, kOfRadius = 3.2f, kLeast = 2.6f, kShot = 1.6f;
    if (!Camera::plain) return;
    MarkBatch batch{.kind = MarkBatch::Ground, .first = int(picture.puffs.size()), .order = order};
    batch.layer = uint8_t(object()->layer);
    batch.at = object()->worldPosition();
    auto add = [&](Vec3 at, float ground, float size) {
        picture.puffs.push_back({{at.x, ground + kOverGround, at.z}, size, tint});
    };
    const float ground = groundHeight();
    forEach<RoleBase>([&](RoleBase& role) {
        if (!role.roleInfo) return;
        // A radius of 1 gives 3.2; one of .5 would give 1.6 and is raised to 2.6.
        const float size = std::max(kLeast, role.roleInfo->radius() * kOfRadius);
        // With autoAgent the spot lies at the fighter's own navY, otherwise at the ground height
        // of this object.
        add(role.place(), role.autoAgent ? role.navY : ground, size);
    });
    forEach<ArcherBullet>([&](ArcherBullet& shot) { add(shot.object()->worldPosition(), ground, kShot); });
    batch.count = int(picture.puffs.size()) - batch.first;
    if (batch.count) picture.marks.push_back(batch);
}
