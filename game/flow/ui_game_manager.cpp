#include "game/flow/ui_game_manager.h"

#include "engine/base/device.h"
#include "engine/screen/input.h"
#include "game/core/mdebug.h"
#include "game/ui/ui_manager.h"

void UIGameManager::onCreated() { isLowDevice = Device::memory() < 1200; }

void UIGameManager::onStarted() {
    MDebug::AllowLog = AllowLog;
    MDebug::AllowLogWarning = AllowLogWarning;
    MDebug::AllowLogError = AllowLogError;
}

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
