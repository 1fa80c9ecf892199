/*
 * Lists the fields of the festival tables' five row types; the enum accessors are absent because
 * they are computed from ActivityID and FestivalID.
 */
#include "game/events/festival_data.h"

DESCRIBE_TYPE(Activity, fields(ID, PanelName, ActivityID, BtnName, Icon))
DESCRIBE_TYPE(Festival, fields(ID, FestivalID, ServerParam, TimeString, Activities, TestOpen))
DESCRIBE_TYPE(ActivityInvest, fields(ID, Taget, Award, Number))
DESCRIBE_TYPE(ActivityContinu, fields(ID, Taget, Award, Number))
DESCRIBE_TYPE(ActivityWish, fields(ID, Vip, Award, Number1, Number2))
