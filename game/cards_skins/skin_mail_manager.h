#pragma once
#include "engine/core/global.h"
#include "engine/core/shared.h"

struct HeroData;

// The screen where skins are sold
class SkinMailManager {
public:
    static Global<Shared<HeroData>> ShowSkinRole;  // the skin that is tried on, as the hero would be in it
    static Global<int> CurSkin;                    // its place in his skins
};
