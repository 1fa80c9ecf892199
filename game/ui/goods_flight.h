#pragma once
// What changes its place can be seen doing so: pictures leap out of one widget and fly into another, which jumps as
// they arrive.
//     flyInto(Pot, TotalFuel, Lookups::GetSprite("fuel"), 9);
#include "engine/core/object.h"
#include "engine/screen/sprites.h"

void flyInto(ObjectRef from, ObjectRef to, Sprite picture, int count);
