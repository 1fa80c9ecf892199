/*
 * Spawns the sign hidden, hands it the area and the time, and only then shows it, so that its fill
 * and its end keep to the same seconds.
 */
#include "game/battle/hazards/danger.h"

#include "engine/world/strokes.h"
#include "game/battle/resource_pool.h"
#include "game/ui/effect_lifetime.h"

ObjectRef Danger::show(Vec3 at, Quat turn, const std::string& sign) const {
    ObjectRef made = ResourcePool::Instance()->Spawn(sign, at, turn);
    auto mark = made ? made->get<Warning>() : Ref<Warning>();
    // What has no Warning comes back as it was spawned.
    if (!mark) return made;
    made->hide();  // its time begins when it is shown
    mark->reach = reach;
    mark->angle = angle;
    mark->width = width;
    mark->seconds = seconds;
    if (auto end = made->get<autoDestroy>()) end->t = seconds;
    made->show();
    return made;
}
