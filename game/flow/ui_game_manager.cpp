#include "game/flow/ui_game_manager.h"

#include "engine/base/device.h"
#include "engine/screen/input.h"
#include "game/core/mdebug.h"
#include "game/heroes/role_data_manager.h"
#include "game/ui/ui_manager.h"

void UIGameManager::onCreated() {
    isLowDevice = Device::memory() < 1200;
    for (int quality = 0; quality <= 6; quality++) SpriteOfQuality.push_back(findSprite("quality" + std::to_string(std::max(quality, 1))));
    for (const char* card : {"lv", "lan", "zi", "cheng", "hong", "ur"}) _CardQualityIcon.push_back(findSprite(card));
}

void UIGameManager::onStarted() {
    MDebug::AllowLog = AllowLog;
    MDebug::AllowLogWarning = AllowLogWarning;
    MDebug::AllowLogError = AllowLogError;
    start([]() -> Routine {
        while (!DataManager::LoadOver) co_await nextFrame();
        RoleDataManager::Instance();  // reads the heroes, then the team
    }());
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
