#pragma once
#include "engine/core/component.h"

// Leads through the fight of a scene.
class LevelManger : public Component {
public:
    static Ref<LevelManger> Instance() { return findFirst<LevelManger>(); }
    bool isOpen = false;  // the result is on the screen
    DESCRIBED
};
