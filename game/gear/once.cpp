// What headers without a source of their own declare.
#include "game/gear/bless_panel_manager.h"
#include "game/gear/equipment_panel_manager.h"

Global<Shared<HeroData>> EquipmentPanelManager::role;
Global<int> EquipmentPanelManager::SelectedInEquipBox;
Global<Shared<HeroData>> BlessPanelManager::role;
