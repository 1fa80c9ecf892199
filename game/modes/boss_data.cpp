/*
 * Names the fields of BossInfo for DESCRIBE_TYPE, lists included.
 */
#include "game/modes/boss_data.h"

DESCRIBE_TYPE(BossInfo, fields(MapId, RoleId, Info, Drops, DropNum, Describe, Level, Model))
