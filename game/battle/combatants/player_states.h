#pragma once
// What a hero can be doing. Blows and skills have sources of their own, in ../skills.
#include "game/battle/combatants/player.h"

#define PLAYER_STATE(Name, ...)                     \
    class Name : public SharedState<Name, Player> { \
    public:                                         \
        void Enter(Player& hero) override;          \
        void Execute(Player& hero) override;        \
        __VA_ARGS__                                 \
    };

PLAYER_STATE(PlayerShow)
PLAYER_STATE(PlayerIdle)
PLAYER_STATE(PlayerRun)
PLAYER_STATE(PlayerHurt)
PLAYER_STATE(PlayerDead)
PLAYER_STATE(PlayerDizzy)
PLAYER_STATE(PlayerFrozen)
PLAYER_STATE(PlayerWin, bool isoP = false;)  // isoP: the result is on the screen
PLAYER_STATE(PlayerNormalAttack, void Exit(Player& hero) override;)
PLAYER_STATE(PlayerSkill, void Exit(Player& hero) override;)
