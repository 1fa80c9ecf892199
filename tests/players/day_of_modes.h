#pragma once
// All that can be done every day besides the story. The first fight of a mode, and each that is clearly harder than
// what was won there, is really fought; the others go as that one went, and the game's own pages and rules give the
// player what they bring. What isn't a fight is in day_in_town.cpp.
#include <functional>
#include <map>
#include <set>

#include "game/core/table_reader.h"
#include "tests/players/fight.h"
#include "tests/players/play.h"
#include "tests/players/purse.h"

enum class FROMTYPE;
enum class HomeBuildingType;
enum class PanelName;
struct HeroData;
struct LegendStory;

// The first three who are up to it; none if there are fewer.
Rows<HeroData> upTo(int level, const Rows<HeroData>& heroes);

class DayOfModes {
public:
    DayOfModes(PlayedGame& play, Purse& purse, std::function<void()> goHome)
        : play(play), purse(purse), goHome(std::move(goHome)) {}
    void morning();     // what there is once a day
    void session();     // what wants to be looked after each time
    void takeOffers();  // all that is given for a press

    std::set<int> fighters;  // heroes who had a fight; whoever counts them by days empties it

private:
    void visit(PanelName mode, void (DayOfModes::*play)());  // if it is open already
    void open(PanelName page);

    // ---- Fights
    bool win(FROMTYPE mode, int stage, const Rows<HeroData>& team);  // false: he can't yet
    FightEnd fight(FROMTYPE mode, int stage, const Rows<HeroData>& team);
    void climbPlasmaTower();
    void climbTrialTower();
    void beatWorldBosses();
    void patrol();
    void catchFugitive();
    void playForStakes();
    void fightDuels();
    void winHonourBattles();
    void goOnWithLegends();
    void playStory(const LegendStory& story);
    void dreamOfMountains();

    // ---- In town
    void welcomeHeroes();
    void goOnJourney();
    void runErrands();
    void workAtHome();
    void sendExpeditions(HomeBuildingType airport);
    void helpGuild();
    void celebrate();
    void takeAll(PanelName window);
    void takeFragmentsOfCard();
    void takeStageOffers();

    PlayedGame& play;
    Purse& purse;
    std::function<void()> goHome;
    struct Known {                                 // of a mode's fights
        int wonTo = 0, lostFrom = 0, lostIn = -1;  // levels, and the week of the defeat
        float seconds = 0;
    };
    std::map<FROMTYPE, Known> known;
    FightEnd patrolled;  // the first one of the week
    int patrolledIn = -1;
};
