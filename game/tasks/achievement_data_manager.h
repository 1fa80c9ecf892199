#pragma once
#include "engine/base/log.h"

struct CardData;

class AchievementDataManager {
public:
    static void setShowComplete();  // the player has been told of all that are reached

    // Tells the publisher's own tasks how far the player is.
    static void UpLoadGameData(const std::string& key, const std::string& value) {
        logDebug("联动任务上传" + key + "=" + value);
    }

    static void CountCardNumber() {}
    static void CountCardQualityNumber(const CardData&) {}
};
