#include "game/ui/bar_end.h"

#include "engine/screen/widget.h"

DESCRIBE_TYPE(BarEnd, fields(bar))

void BarEnd::onLateFrame() {
    Box2 box = bar->object()->worldBox();
    Vec3 place = object()->worldPosition();
    object()->setWorldPosition({mix(box.low.x, box.high.x, clamp01(bar->amount)), place.y, place.z});
}
