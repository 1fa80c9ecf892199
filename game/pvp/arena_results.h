#pragma once
// A fight against another player's team is over: counts it, and tells the service, whose answer brings the real score.
struct Play;
void bookArenaFight(const Play& play, bool isWon);
