#include "game/heroes/ties_data.h"

DESCRIBE_TYPE(TiesInfo, fields(RoleID, TiesID, TiesName))
DESCRIBE_TYPE(TiesCondition, fields(ID, Part, Condition, Level, Price, TiesStone))
DESCRIBE_TYPE(TiesPlues, fields(Id, Level, Plues1, Plues2))
