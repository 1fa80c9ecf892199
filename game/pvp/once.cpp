// What headers without a source of their own declare.
#include "game/pvp/multi_pvp_manager.h"

Global<std::map<int, float>> MultiPVPManager::MutliPvPHp;
