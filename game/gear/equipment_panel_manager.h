#pragma once
#include "engine/core/global.h"
#include "engine/core/shared.h"

struct HeroData;

// The screen where heroes are equipped
class EquipmentPanelManager {
public:
    static Global<Shared<HeroData>> role;   // whom it shows,
    static Global<int> SelectedInEquipBox;  // and which place, from 0
};
