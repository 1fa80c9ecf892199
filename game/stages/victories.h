#pragma once
// The end of a fight. What a victory brings is given, counted and saved once, and stays with the fight for whoever
// tells it. A defeat is counted when the fight can't go on.
//     const Victory& won = bookVictory(Play::now);
#include <functional>

#include "game/flow/play.h"
#include "game/sdk/game_logs.h"

struct Victory;

// What a mode's fights bring. Each mode enters it beside its rules:
//     static const VictoryOf prison(FROMTYPE::监狱, {.won = countPrison, .give = giveCards});
// All that these need to know is in the record: what is chosen in town may be another fight by then.
struct VictoryRules {
    OUTPUTTYPE output = OUTPUTTYPE::副本;  // as what its goods are reported
    int energy = 20;                       // and its cost, also when it is tried again; 0: its stake, if any
    std::optional<int> energyLost;         // that of lost ones, if it is another
    bool isAboutGrowth = true;             // the stage's gold and experience are given
    bool givesAsStory = false;             // its drops, a first prize, and the fragments of its hero, so often a day
    bool canTryAgain = true;
    const char* leaving = nullptr;  // asks who wants to leave before the end, if it costs him something
    int journey = 0;                // the hero journey's number for such fights, which counts lost ones, too

    std::function<void(const Play&)> won;
    std::function<std::vector<MapDropThings>(const Play&)> give;     // instead of the stage's drops; tells what it was
    std::function<std::vector<MapDropThings>(const Play&)> promise;  // what who has lost would have got
    const char* moment = nullptr;                                    // a template that shows before the prizes
    float seconds = 0;                                               // so long

    // For fights that aren't about a stage: both book all that such an end brings, and report it.
    std::function<void(const Play&, Victory&)> bookWon;
    std::function<void(const Play&)> bookLost;
};
struct VictoryOf {
    VictoryOf(FROMTYPE kind, VictoryRules rules);
    static const VictoryRules& now();  // of what is being fought
};

struct Growth {  // of the player or a hero
    int level = 0, reached = 0;
    float from = 0, to = 0;  // the way to the next level, then and now
};

struct Victory {
    struct Fighter {
        Shared<HeroData> hero;
        Growth growth;
        bool isDown = false;
    };
    int stars = 3, seconds = 0, gold = 0;
    Growth player;
    std::vector<Fighter> team;
    std::vector<MapDropThings> drops;
    MapDropThings first;                        // for the first win of the stage
    MapDropThings fragments;                    // of the stage's hero
    Shared<HeroData> found;                     // whose fragments the stage gives
    bool isAboutGrowth = true;                  // else nobody gains experience
    bool offersGear = false;                    // when the prizes are shown: some is better than what the leader wears
    bool isNewest = false;                      // there is more to tell of the story
    bool isCalledHome = false;                  // by a guide: something has opened there
    bool isFirstOfDay = false;                  // in the infinity challenge
    std::vector<MapDropThings> prizes() const;  // all goods, in the order in which they are shown
};

const Victory& bookVictory(Play& play);  // the first time; then it only tells
Play examplePlay();                      // for pages that are looked at without a fight

bool canTryAgain(const Play& play);
void bookDefeat(Play& play);                              // the first time
std::vector<MapDropThings> promisedBy(const Play& play);  // what a victory of the next try could give
void reportEnd(const Play& play, bool isWon);
