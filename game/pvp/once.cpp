// What headers without a source of their own declare.
#include "game/pvp/pvp_end_panel_manager.h"

Global<int> PVPEndPanelManager::isWin;
