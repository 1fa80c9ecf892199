#pragma once
// An errand that heroes are sent on for the day.
#include "engine/core/describe.h"

struct AirportData {
    int ID = 0;
    std::string Name, Describe;
    std::string PicName;  // where it leads: content/templates/dispatch/Views.xml
    int NeedLevel = 0;    // three heroes of it are sure to succeed
    int AwardExp = 0;
    int Time = 0;                                // minutes
    int Common = 0, Excellent = 0, Perfect = 0;  // from which chance on a success is that good
    DESCRIBED
};
