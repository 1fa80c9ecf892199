#include "tools/tables/check.h"

#include "tools/tables/table.h"

void Mistakes::add(const Row& row, const std::string& message) { lines.push_back(row.place + ": " + message); }
void Mistakes::add(const Table& table, const std::string& message) { lines.push_back(table.name + ": " + message); }

std::vector<std::string> checkTables(Tables& tables) {
    Mistakes mistakes;
    checkColumns(tables, mistakes);
    if (!mistakes.lines.empty()) return mistakes.lines;  // the others count on the right kinds of values
    checkGoods(tables, mistakes);
    checkFights(tables, mistakes);
    return mistakes.lines;
}
