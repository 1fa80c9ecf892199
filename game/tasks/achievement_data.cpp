/*
 * Describes the fields that Achievement adds to its base; ID and the player's progress, which
 * belong to AchievementSaveData, aren't listed here.
 */
#include "game/tasks/achievement_data.h"

DESCRIBE_TYPE(Achievement,
              fields(Name, Describe, MissionTag, MissionType, LevelID, LevelType, LevelPassedTimes, EquipmentID,
                     EquipmentQuality, EquipmentLevelUpTimes, EquipmentAmount, RoleID, RoleLevel, RoleQuality,
                     RoleAmount, RuneQuality, RuneAmount, PlayerLevel, CardQuality, CardAmount, DailyAmount, AwardGold,
                     AwardDiamond, AwardVigor, AwardPlayerExp, AwardItemID, AwardItemNumber, Teach))
