#pragma once
// Tells all that counts won fights: missions, the medal pass, the first seven days, and the publisher's own tasks.
#include "game/flow/play.h"

void tellStageWon(FROMTYPE kind, int mapId);
