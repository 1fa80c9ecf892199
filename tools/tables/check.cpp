#include "tools/tables/check.h"

#include "tools/tables/table.h"

void Mistakes::add(const Row& row, const std::string& message) { lines.push_back(row.place + ": " + message); }
void Mistakes::add(const Table& table, const std::string& message) { lines.push_back(table.name + ": " + message); }

std::vector<std::string> checkTables(Tables& tables) {
    for (const std::string& name : tables.names()) tables(name);
    Mistakes mistakes;
    checkGoods(tables, mistakes);
    return mistakes.lines;
}
