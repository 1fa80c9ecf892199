#include "engine/screen/spotlight.h"

#include "engine/screen/brush.h"

DESCRIBE_TYPE(Spotlight, fields(dark, radius, soft))

void Spotlight::draw(Paint& paint, Box2 box, const Look&) { Brush(paint).around(box, radius, soft, dark); }
