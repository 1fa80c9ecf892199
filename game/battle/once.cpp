// What headers without a source of their own declare.
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/resource_pool.h"
#include "game/core/single_mono_once.h"

DESCRIBE_TYPE(ResourcePool)
template class SingleMono<ResourcePool>;
DESCRIBE_TYPE(RoleInfo)
DESCRIBE_TYPE(Player)
Global<Ref<Player>> PlayerManager::curPlayer;
Global<int> PlayerManager::RoleID;
Global<int> PlayerManager::coins;
Global<bool> PlayerManager::isClickMove;
DESCRIBE_TYPE(LevelManger)
