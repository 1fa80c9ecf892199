// What headers without a source of their own declare.
#include "game/heroes/heros_panel_manager.h"

Global<Shared<HeroData>> HerosPanelManager::role;
