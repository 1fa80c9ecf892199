#pragma once
#include "engine/core/action.h"
#include "engine/core/global.h"

// Offers the month card after a stage.
class MonthCardGift {
public:
    static Global<Action<>> onClose;
    static bool CanShowGift() { return false; }  // there are no month cards yet
    static void OnShow(Action<> whenClosed) { onClose = whenClosed; }
};

class MonthCardDemoManager {
public:
    static Global<bool> IsTryHero;       // a hero of the month card is tried in this fight
    static Global<Action<>> function_1;  // brings him into it
};
