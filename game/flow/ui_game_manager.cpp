#include "game/flow/ui_game_manager.h"

#include "engine/base/device.h"
#include "engine/screen/input.h"
#include "game/ui/ui_manager.h"

void UIGameManager::onCreated() { isLowDevice = Device::memory() < 1200; }

void UIGameManager::onFrame() {
    if (escapeTime >= 0) escapeTime -= Clock::unscaledDelta();
    else if (Keys::pressed("escape")) {
        Return();
        escapeTime = .8f;
    }
}

void UIGameManager::Return() {
    if (isCanReturn) UIManagerBase::Instances()->MyReturn();
}
