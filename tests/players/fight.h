#pragma once
// A fight from its loading to its result, and home again. A player lets his heroes do it, or fights by hand and with
// care.
#include <vector>

#include "game/ui/goods_info.h"

class PlayedGame;

struct FightEnd {
    bool isWon = false;
    float seconds = 0, health = 0;  // health: what was left of the team, from 0 to 1
    std::vector<GoodsInfo> found;   // on the way
    int bossGold = 0;
};
// Of the level that is being entered. Who doesn't save his diamonds may pay to stand up again.
FightEnd fightToTheEnd(PlayedGame& play, bool byHand = false, bool saves = true);
void leaveFight(PlayedGame& play);
bool pressAway();  // whatever stands before what he wants to do
