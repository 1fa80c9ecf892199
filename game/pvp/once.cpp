// What headers without a source of their own declare.
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/pvp_end_panel_manager.h"

Global<int> PVPEndPanelManager::isWin;
Global<std::map<int, float>> MultiPVPManager::MutliPvPHp;
