#pragma once
// A film lets the player try a skin in a stage.
#include "engine/core/action.h"
#include "game/core/table_reader.h"

struct HeroData;

class AdsSkinManager {
public:
    static Global<bool> IsTryRole_Ads;             // he is trying one
    static Global<Shared<HeroData>> DemoRole;      // whose skin is offered
    static Global<Action<>> PlayEndFunction_2;     // the film is over: he fights on in it
    static bool HaveReaminNum() { return false; }  // there are no films yet
};
