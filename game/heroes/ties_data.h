#pragma once
// Ties: a hero inherits attributes from three others, in three parts that are raised level by level.
#include "engine/core/describe.h"

struct TiesInfo {
    int RoleID = 0;
    std::vector<int> TiesID;  // the hero of each part
    std::string TiesName;     // the parts' names, with commas
    DESCRIBED
};

// The price of a part's next step from Level.
struct TiesCondition {
    int ID = 0, Part = 0;
    int Condition = 0;  // quality that the tied hero needs
    int Level = 0;
    int Price = 0, TiesStone = 0;  // goods 2032 and 28
    DESCRIBED
};

// What a part gives at Level, in percent of the tied hero's two attributes.
struct TiesPlues {
    int Id = 0, Level = 0;
    int Plues1 = 0, Plues2 = 0;
    DESCRIBED
};
