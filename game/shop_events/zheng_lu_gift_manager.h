#pragma once
#include "engine/core/action.h"

// Offers a hero, 峥麓, after an early stage.
class ZHENGluGiftManager {
public:
    static Global<Action<>> onClose;
    static void OnShow(Action<> whenClosed) { onClose = whenClosed; }
};
