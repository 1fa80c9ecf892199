#include "tools/tables/check.h"

#include "engine/base/lists.h"
#include "tools/tables/table.h"

// A row can make others, which have the same mistake.
void Mistakes::add(const std::string& place, const std::string& message) {
    const std::string line = place + ": " + message;
    if (!contains(lines, line)) lines.push_back(line);
}
void Mistakes::add(const Row& row, const std::string& message) { add(row.place, message); }
void Mistakes::add(const Table& table, const std::string& message) { add(table.name, message); }

std::vector<std::string> checkTables(Tables& tables) {
    Mistakes mistakes;
    checkColumns(tables, mistakes);
    if (!mistakes.lines.empty()) return mistakes.lines;  // the others count on the right kinds of values
    checkGoods(tables, mistakes);
    checkFights(tables, mistakes);
    return mistakes.lines;
}
