#pragma once
// A fight that is won by the present team without being fought.
#include "game/flow/current_play.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/victories.h"

inline void chooseFight(int stage, FROMTYPE kind = FROMTYPE::普通副本) {
    Play::now = Play{.kind = kind,
                     .stage = stage,
                     .difficulty = CurrentPlay::tollgateMode,
                     .team = RoleDataManager::Instance()->FightRoleList};
}
inline const Victory& winFight(int stage, FROMTYPE kind = FROMTYPE::普通副本) {
    chooseFight(stage, kind);
    return bookVictory(Play::now);
}
