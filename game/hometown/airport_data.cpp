/*
 * Lists the fields of AirportData for code that handles described types.
 */
#include "game/hometown/airport_data.h"

DESCRIBE_TYPE(AirportData, fields(ID, Name, Describe, PicName, NeedLevel, AwardExp, Time, Common, Excellent, Perfect))
