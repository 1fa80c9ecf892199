#pragma once
// Which columns a table has, and of what kind.
#include <map>
#include <string>

enum class Column { Int, Float, Text, Bool, Ints, Floats };
struct ColumnRule {
    Column kind;
    bool isNeeded = false;  // in every row
};

// By table; every table of the game is here.
const std::map<std::string, std::map<std::string, ColumnRule>>& tableColumns();
