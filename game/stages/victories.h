#pragma once
// The end of a fight. What a victory brings is given, counted and saved once, and stays with the fight for whoever
// tells it. A defeat is counted when the fight can't go on.
//     const Victory& won = bookVictory(Play::now);
#include <functional>

#include "game/flow/play.h"

// What a mode does when one of its fights was won or lost, what it gives instead of the stage's usual drops, and a
// template of its own that shows for some time before the prizes. Each mode enters its own beside its rules:
//     static const VictoryOf prison(FROMTYPE::监狱, {.won = countPrison, .give = giveCards});
// All that they need to know is in the record: what is chosen in town may be another fight by then.
struct VictoryHooks {
    std::function<void(const Play&)> won;
    std::function<std::vector<MapDropThings>(const Play&)> give;     // gives them, and tells what it was
    std::function<std::vector<MapDropThings>(const Play&)> promise;  // what who has lost would have got
    std::function<void(const Play&)> lost;                           // of modes that let nobody try again
    std::function<MapDropThings(const Play&)> stake;                 // what it costs, if not energy
    const char* moment = nullptr;
    float seconds = 0;  // that the moment lasts
};
struct VictoryOf {
    VictoryOf(FROMTYPE kind, VictoryHooks hooks);
    static const VictoryHooks& now();  // of what is being fought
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
    std::vector<MapDropThings> prizes() const;  // all goods, in the order in which they are shown
};

const Victory& bookVictory(Play& play);  // the first time; then it only tells
Play examplePlay();                      // for pages that are looked at without a fight

bool canTryAgain(const Play& play);
void bookDefeat(Play& play);                              // the first time
void holdStake(const Play& play);                         // a fight begins: who doesn't come back from it has lost
void releaseStake();                                      // he has come back
std::vector<MapDropThings> promisedBy(const Play& play);  // what a victory of the next try could give
MapDropThings stakeOf(const Play& play);
