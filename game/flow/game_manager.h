#pragma once
// The state of the running game that battles and windows share.
#include <optional>

#include "engine/core/clock.h"
#include "game/core/single_mono.h"

ENUM(GameState, Logic, ChooseRole, Pause, GameRun, Loading, Win, Fail, Show)
ENUM(GameQuilty, Low, Middle, High)

class GameManager : public SingleMono<GameManager> {
public:
    bool isLoading = false;  // a level is being entered or left
    GameState gamestate = GameState::Logic;
    GameQuilty Quilty = GameQuilty::Low;
    bool isAssetbundlePool = false, isTest = false;
    bool HightQulity = true;  // more enemies at a time

    void QualitySet(GameQuilty quilty);
    void onCreated() override;

    // Windows stop the game while they are shown; then it is as it was.
    void Pause();   // time, too
    void Resume();  // both
    void hold();
    void letGo();

    bool isOver() const { return gamestate == GameState::Win || gamestate == GameState::Fail; }
    void goOn();  // with the fight, after a film. One that is over, or that the player is leaving, stays as it is.

    DESCRIBED

private:
    std::optional<GameState> held;
};
