// Players who look for faults. tools/random_player, tools/killed_player and tools/campaign start them.
#include <cstdio>

#include "engine/base/options.h"

// A plain declaration for each way to play, so that main can call them without a header of their
// own.
int playAtRandom();
int playUntilKilled();
int playCampaign();
int playContest();
int playDuels();
int playTeamContest();
int playRematch();
int visitScreens();

static const Option help("help", "", "list these options");
static const Option ledger("ledger", "FILE", "");
static const Option campaign("campaign", "TEMPER", "");
static const Option contest("contest", "STAGE", "");
static const Option teamContest("team-contest", "STAGE", "");
static const Option duels("duels", "N", "");
static const Option rematch("rematch", "STAGE", "");
static const Option visit("visit", "SCREENS", "");

int main(int count, char** words) {
    // The loop leaves in its first pass, so one problem at most is printed before the exit code 2.
    for (auto& problem : readOptions(count, words)) {
        std::fprintf(stderr, "%s\n", problem.c_str());
        return 2;
    }
    if (help) {
        std::fputs(optionHelp().c_str(), stdout);
        return 0;
    }
    // The order decides when several modes are given: with both contest and duels the contest is
    // played and the duels are ignored.
    if (campaign) return playCampaign();
    if (contest) return playContest();
    if (duels) return playDuels();
    if (teamContest) return playTeamContest();
    if (rematch) return playRematch();
    if (visit) return visitScreens();
    // ledger chooses the player just when no mode above is set.
    return ledger ? playUntilKilled() : playAtRandom();
}
