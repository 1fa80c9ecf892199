#pragma once
// What must hold in and between the tables, so that the game can count on it.
#include <string>
#include <vector>

class Tables;

std::vector<std::string> checkTables(Tables& tables);  // what is wrong, one line each
