/*
 * Names the fields of a sign-in row for the engine's type description.
 */
#include "game/tasks/login_data.h"

DESCRIBE_TYPE(LoginItem, fields(id, GoodsNum1, GoodsId))
