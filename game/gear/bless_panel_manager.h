#pragma once
#include "engine/core/global.h"
#include "engine/core/shared.h"

struct HeroData;

// The screen where runes are wished for
class BlessPanelManager {
public:
    static Global<Shared<HeroData>> role;  // whom it shows
};
