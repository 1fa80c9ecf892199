/*
 * Describes the season's rows; receivedProgress and reachedTimes are left out, as they are the
 * player's state.
 */
#include "game/tasks/medal_data.h"

DESCRIBE_TYPE(Medal, fields(Type, limit, reward0, reward1, reward2, photo))
DESCRIBE_TYPE(MedalReward, fields(Type, level, exp, medal1, medal2))
DESCRIBE_TYPE(MedalTask, fields(id, describe, task_type, fight_type, equip_type, week_time, exp, mapid))
