#pragma once
#include "engine/base/log.h"

class AchievementDataManager {
public:
    // Tells the publisher's own tasks how far the player is.
    static void UpLoadGameData(const std::string& key, const std::string& value) {
        logDebug("联动任务上传" + key + "=" + value);
    }
};
