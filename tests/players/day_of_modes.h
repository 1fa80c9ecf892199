#pragma once
// The modes that can be played every day, without their fights: the player wins where three of his heroes have about
// the level of the stage, and the game's own pages and rules give him what that brings.
#include <functional>

#include "game/core/table_reader.h"
#include "tests/players/play.h"
#include "tests/players/purse.h"

enum class FROMTYPE;
enum class PanelName;
struct HeroData;

class DayOfModes {
public:
    DayOfModes(Play& play, Purse& purse, std::function<void()> goHome)
        : play(play), purse(purse), goHome(std::move(goHome)) {}
    void morning();  // what there is once a day
    void session();  // what wants to be looked after each time

private:
    void visit(PanelName mode, void (DayOfModes::*play)());  // if it is open already
    void win(FROMTYPE mode, int stage, const Rows<HeroData>& team);
    void climbPlasmaTower();
    void climbTrialTower();
    void beatWorldBosses();
    void catchFugitive();
    void playForStakes();
    void fightDuels();
    void winHonourBattles();
    void runErrands();
    void workAtHome();

    Play& play;
    Purse& purse;
    std::function<void()> goHome;
};
