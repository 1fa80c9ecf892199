#pragma once
// The state of the running game that battles and windows share.
#include "engine/core/clock.h"
#include "game/core/single_mono.h"

ENUM(GameState, Logic, ChooseRole, Pause, GameRun, Loading, Win, Fail, Show)
ENUM(GameQuilty, Low, Middle, High)

class GameManager : public SingleMono<GameManager> {
public:
    bool isLoading = false;  // a level is being entered or left
    GameState gamestate = GameState::Logic;
    GameQuilty Quilty = GameQuilty::Low;
    bool isAssetbundlePool = false;  // templates come out of bundles: game/battle/bundle_registry.h
    bool isTest = false;
    bool HightQulity = true;  // more enemies at a time

    void QualitySet(GameQuilty quilty);
    void onCreated() override;

    bool isOver() const { return gamestate == GameState::Win || gamestate == GameState::Fail; }
    void goOn();  // with the fight, after a film. One that is over, or that the player is leaving, stays as it is.

    DESCRIBED
};

// On what stops the game while it is shown: time, and a fight that runs. They go on when the last of them is hidden.
class StopsGame : public Component {
public:
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED
};

// On what covers the screen until something that moves has arrived: nobody can press away what stops the game below
// it, as a reward does, and nobody sees what is slow there.
class KeepsTimeGoing : public Component {
public:
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED
};
