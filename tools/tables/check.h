#pragma once
// What must hold in and between the tables, so that the game can count on it.
#include <string>
#include <vector>

class Row;
class Table;
class Tables;

std::vector<std::string> checkTables(Tables& tables);  // what is wrong, one line each

// What the checks below write into.
struct Mistakes {
    std::vector<std::string> lines;
    void add(const std::string& place, const std::string& message);
    void add(const Row& row, const std::string& message);
    void add(const Table& table, const std::string& message);
};
// Every table is there, with columns that the game knows and can read.
void checkColumns(Tables& tables, Mistakes& mistakes);
void checkGoods(Tables& tables, Mistakes& mistakes);
void checkFights(Tables& tables, Mistakes& mistakes);  // heroes, skills, stages, great bosses and legends

bool isGoods(int id, Tables& tables);
