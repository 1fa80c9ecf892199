/*
 * Lists the fields of the building tables' row types for DESCRIBE_TYPE, one call for each struct;
 * there is no logic here.
 */
#include "game/hometown/build_data.h"

// BuildLevel and BuildBreak inherit these cost fields and list just their own, so a new cost field
// is added here once.
DESCRIBE_TYPE(BuildAdvance, fields(ItemId, ItemNum, PriceType, Price, Time))
DESCRIBE_TYPE(BuildLevel, fields(Id, Level, TagLv, BreakLv, QuestLv))
DESCRIBE_TYPE(BuildBreak, fields(ID, ChangeLv, BName, BuildInfo, LvMax, BreakMax, VipLv, ItemShow))
DESCRIBE_TYPE(BuildEffect, fields(Id, Level, Num))
DESCRIBE_TYPE(BuildReward, fields(Id, Blevel, ItemId, Num, Prob))
DESCRIBE_TYPE(BuildCore, fields(Id, PicName, Power, Time, ItemId, ItemNum, Prob, Lv))
DESCRIBE_TYPE(BuildQuest,
              fields(Id, BuildId, QName, Level, Quality, PicName, QProb, Qtime, Constant, ConstantNum, ConstantProb,
                     ItemId, ItemNum, ItemProb, RareId, RareNum, PareProb, RewardPreview, BigProb))
