#pragma once
#include "engine/core/action.h"
#include "engine/core/shared.h"

struct HeroData;

// Offers the skin that was tried in the last fight.
class TestSkinEndManager {
public:
    static Global<Shared<HeroData>> hero;
    static Global<Action<>> onClose;
    static void OnShow(Shared<HeroData> tried, Action<> whenClosed) {
        if (tried) hero = tried;
        if (whenClosed) onClose = whenClosed;
    }
};
