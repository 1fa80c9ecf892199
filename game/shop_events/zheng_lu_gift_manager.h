#pragma once
#include "engine/core/action.h"

// Offers hero 5025 after an early stage.
class ZHENGluGiftManager {
public:
    static Global<Action<>> onClose;
    static void OnShow(Action<> whenClosed) { onClose = whenClosed; }
};
