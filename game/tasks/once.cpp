// What headers without a source of their own declare.
#include "game/tasks/achievement_manager.h"

Global<bool> AchievementManager::IsFromAchievent;
Global<int> AchievementManager::ButtonID;
