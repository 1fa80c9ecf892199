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
    bool isAssetbundlePool = false, isTest = false;
    bool HightQulity = true;  // more enemies at a time

    void QualitySet(GameQuilty quilty);
    void onCreated() override;

    // Windows that stop game time while they are shown
    void Pause() {
        Clock::setScale(0);
        gamestate = GameState::Pause;
    }
    void Resume() {
        Clock::setScale(1);
        goOn();
    }
    // What had stopped the fight is over. One that the player is leaving meanwhile stays as it is.
    void goOn() {
        if (!isLoading) gamestate = GameState::GameRun;
    }

    DESCRIBED
};
