#pragma once
// The camera of the pages that celebrate a hero. It looks straight at him while he arrives, then past him at what there
// is to say: he and what belongs to him stand beside it from then on.
//     EffectCamera::face(*Stage, {stars});
//     EffectCamera::turn(*Stage, 20, {stars});
#include "engine/core/object.h"

class HeroStage;

class EffectCamera {
public:
    static void face(HeroStage& hero, const std::vector<ObjectRef>& along = {});
    static void turn(HeroStage& hero, float degrees, const std::vector<ObjectRef>& along = {});
};
