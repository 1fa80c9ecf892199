#pragma once
// The fight team on the field.
#include "engine/core/global.h"
#include "game/battle/combatants/player.h"

class PlayerManager {
public:
    static Global<Ref<Player>> curPlayer;   // whom the player controls; none outside fights
    static Global<int> RoleID;              // the place in the team of the one whom the player controls
    static Global<int> coins;               // picked up in this fight
    static Global<bool> isClickMove;        // he goes where the player taps, else where the stick or the keys point
    static void ClearData() { coins = 0; }  // before a fight
};
