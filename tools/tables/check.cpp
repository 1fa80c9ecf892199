#include "tools/tables/check.h"

#include "tools/tables/table.h"

std::vector<std::string> checkTables(Tables& tables) {
    for (const std::string& name : tables.names()) tables(name);
    return {};
}
