#pragma once
#include "engine/core/describe.h"
#include "engine/core/global.h"

ENUM(FROMTYPE, 普通副本, 监狱, 能量塔, 峥麓, 昀麒鹄, 胜利, 无限挑战, 暄铖靖挑战, 飒晟麟韬, 瑛澈, 骥晗, 火花试炼, 跑酷)

// The screen of a victory
class SuccessManager {
public:
    static Global<FROMTYPE> levelType;  // what was won
};
