/*
 * Registers the row types of three legend tables through DESCRIBE_TYPE; a field added to one of
 * the structs has to be named here too to be described.
 */
#include "game/legends/legend_data.h"

DESCRIBE_TYPE(EpicMissionInfo,
              fields(ID, Mission, Name, TaskName, TaskInfo, TaskReward, Type, ArerType, MapID, Count, EquipmentId,
                     EquipmentLv, RoleId, RoleStar, RuneColor, RuneCount, CardStar, CardCount, KyvexStar, KyvexCount,
                     ItemId, ItemCount, GiftTime1, GiftTime2, RewardItem, RewardItemCount))
DESCRIBE_TYPE(LegendExchange, fields(Id, RewardItem, RewardItemCount, ItemId, ItemCount, LegendID))
DESCRIBE_TYPE(CapsuleData, fields(ID, HeroID, CapsuleId, Capsule1, Capsule2))
