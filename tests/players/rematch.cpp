// Fights a stage of the story once more with the team that is in --data. tools/rematch does so again and again.
#include <cstdio>

#include "engine/base/options.h"
#include "game/flow/current_play.h"
#include "game/flow/levels.h"
#include "game/heroes/fight_team.h"
#include "game/stages/w_sweep_manager.h"
#include "tests/players/fight.h"
#include "tests/players/play.h"

static const Option rematch("rematch", "STAGE", "fight it once with the team of --data");
static const Option byThemselves("by-themselves", "", "in a rematch the heroes fight without their player");

int playRematch() {
    PlayedGame play;
    if (!play.beginInTown()) return 1;
    const int stage = rematch.integer(1);
    CurrentPlay::CurrentLevel = stage;
    Levels::Instance()->enter(
        {.stage = stage, .team = FightTeam::Instance()->ToPlayRole, .guest = WSweepManager::JudgeDisorderLrRole()});
    const FightEnd end = fightToTheEnd(play, !byThemselves, !byThemselves);
    std::printf("stage %d %s health %.0f seconds %.0f\n", stage, end.isWon ? "won" : "lost", end.health * 100,
                end.seconds);
    return 0;
}
