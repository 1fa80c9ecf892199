#include "game/tasks/achievement_data_manager.h"

#include "game/core/data_manager.h"
#include "game/tasks/achievement_data.h"

void AchievementDataManager::setShowComplete() {
    for (auto& one : DataManager::Instance()->Achievements)
        if (one->isReached) one->isShow = true;
}
