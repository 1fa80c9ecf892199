#pragma once
#include "engine/core/global.h"
#include "engine/core/shared.h"

struct HeroData;

// The screen of one hero
class HerosPanelManager {
public:
    static Global<Shared<HeroData>> role;  // whom it shows
};
