#include "game/guild/guild_data.h"

DESCRIBE_TYPE(GroupPrefixsData, fields(id, level, contribution, prefix))
DESCRIBE_TYPE(GroupMsgData, fields(id, describe))
DESCRIBE_TYPE(GroupShop, fields(id, type, itemid, number, limit, cost_type, cost))
DESCRIBE_TYPE(GroupTaskData, fields(id, task, name, describe, task_type, damage, pass_time, day_time, diamond, gold,
                                    contribution, money))
DESCRIBE_TYPE(GrouptaskRewardData, fields(id, degree, item, number))
DESCRIBE_TYPE(GroupRedPacketData, fields(id, chargemin, chargemax, name, diamond, number))
