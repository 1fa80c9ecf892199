#pragma once
// The 1v1 arena. Scores stay; the tiers, 0 to 4, are settled when the week ends.
#include <cstdint>
#include <vector>

#include "engine/base/dates.h"
#include "engine/base/json.h"
#include "publisher/ranking.h"

struct ArenaStanding {  // the engine has another Standing
    int64_t uid;
    int score, level, wins, total, streak;
    int fights;  // of this week: who has none isn't settled
    int lastScore, lastLevel, lastRank;
};
void writeAwards(int64_t uid);          // the letters about his past weeks
int awardsFor(int64_t uid);             // how many of them aren't written yet
ArenaStanding standingOf(int64_t uid);  // who isn't there begins
Ranking arenaRanking();                 // of all tiers together
// {"score", "rank", "level", ...}: as lists say it
Json describe(const ArenaStanding& player, int rank, Json into = {});

int64_t dayOf(DateTime date);   // counted on, as are hours and weeks
int64_t weekOf(DateTime date);  // from Monday to Sunday
