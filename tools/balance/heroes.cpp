#include "tools/tables/table.h"

const Formula heroes("Hero", [](Table& table, Tables&) {
    for (Row& row : table.rows) row.tag = "Hero";
});
