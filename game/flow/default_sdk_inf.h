#pragma once
// What the publisher's SDK may ask the game, and what it may give its player.
#include "engine/core/action.h"
#include "game/sdk/q_game_event.h"
#include "game/sdk/qsdk_inf.h"

class DefaultSDKInfImpl : public QSDKInf {
public:
    void ShowAlertTip(const std::string&) override {}
    std::string getPackageData() override;
    bool ChangeItemCount(int itemId, int count, bool isBasicDataAlreadyChanged) override;
    void UpgradeItem(int itemId, int changeLevel, bool isBasicDataAlreadyChanged) override;
    int GetGameLevel(bool isMaxLevel) override;
    void OpenLevel(int levelCount, QOpenLevelType type) override;
    void OnGotServerItemReward(
        const std::string& serverData) override;  // {"data":["1_2_5000", ...]}: the goods' id and count

    static void RegisterItemCountChanged(Action<int, int, Shared<LogData>> callback);
};
