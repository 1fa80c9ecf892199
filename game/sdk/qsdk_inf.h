#pragma once
// What the SDK asks of the game. The game registers its answers once, with QKalvora::RegisterSDKInf.
#include <string>

#include "engine/core/describe.h"

// Up to a stage, so many further ones, or all
ENUM(QOpenLevelType, 解锁到指定关卡, 解锁后面关卡, 开启全关卡)

struct QSDKInf {
    virtual ~QSDKInf() = default;
    virtual void ShowAlertTip(const std::string& tip) = 0;
    virtual std::string getPackageData() = 0;
    // The SDK's own store has changed already, if the last argument says so.
    virtual bool ChangeItemCount(int itemId, int count, bool isBasicDataAlreadyChanged) = 0;
    virtual void UpgradeItem(int itemId, int changeLevel, bool isBasicDataAlreadyChanged) = 0;
    virtual int GetGameLevel(bool isMaxLevel) = 0;
    virtual void OpenLevel(int levelCount, QOpenLevelType type) = 0;
    virtual void OnGotServerItemReward(const std::string& serverData) = 0;  // grants it
};
