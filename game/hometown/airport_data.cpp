#include "game/hometown/airport_data.h"

DESCRIBE_TYPE(AirportData, fields(ID, Name, Describe, NeedLevel, AwardExp, Time, Common, Excellent, Perfect))
