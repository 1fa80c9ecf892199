#pragma once
// What is being played.
#include "engine/core/global.h"
#include "game/core/player_data.h"

ENUM(GameType, UI, Tutorial, SkillShow, Normal, PVP, Guard, Other, MultiPvp, DoubleBoss, Yunqihu,
     XuanchengjingChallenge, RunMode)

class CurrentPlay {
public:
    static Global<GameType> gameType;
    static Global<int> CurrentLevel;  // the stage that is played or chosen
    static Global<TOLLGATE_MODE> tollgateMode;
    static Global<bool> isInGame;          // a level is being played
    static Global<bool> isTry;             // with heroes on loan: nothing that happens to them is saved
    static Global<bool> showSkinDiscount;  // a skin was tried in it, and is offered afterwards
    static Global<bool> IsSweep, IsSuccessPanel, IsFailPanel;  // whose drops are shown
    static Global<bool> CanClick;
    static bool isAgainstPlayers();
    static bool isLeftByBackKey();  // not the practice ground, nor a fight against players
};
