#include <algorithm>

#include "tools/tables/check.h"
#include "tools/tables/columns.h"
#include "tools/tables/table.h"

static bool fits(const std::string& value, Column kind) {
    auto all = [&](auto read) {
        std::vector<std::string> pieces = split(value, ",");
        return std::all_of(pieces.begin(), pieces.end(), read);
    };
    auto isInt = [](const std::string& text) {
        return readInt(text).has_value() && text.find('.') == std::string::npos;
    };
    auto isFloat = [](const std::string& text) { return readFloat(text).has_value(); };
    switch (kind) {
        case Column::Int: return isInt(value);
        case Column::Float: return isFloat(value);
        case Column::Bool: return value == "true" || value == "false" || isInt(value);
        case Column::Ints: return all(isInt);
        case Column::Floats: return all(isFloat);
        case Column::Text: return value.find_first_of("<>&\"'") == std::string::npos;  // the game would show entities
    }
    return false;
}

static void checkRow(const Row& row, const Table& table, const std::map<std::string, ColumnRule>& known,
                     Mistakes& mistakes) {
    if (!table.rowTag().empty() && row.tag != table.rowTag())
        mistakes.add(row, "a row of " + table.name + " is a " + table.rowTag() + ", not a " + row.tag);
    for (const Row::Column& one : row.columns) {
        if (one.isNote) continue;
        auto rule = known.find(one.name);
        if (rule == known.end()) mistakes.add(row, table.name + " has no column " + one.name);
        else if (!fits(one.value, rule->second.kind)) mistakes.add(row, one.name + " can't be '" + one.value + "'");
    }
    for (auto& [name, rule] : known)
        if (rule.isNeeded && std::none_of(row.columns.begin(), row.columns.end(),
                                          [&](auto& one) { return one.name == name && !one.isNote; }))
            mistakes.add(row, "a row of " + table.name + " needs " + name);
}

void checkColumns(Tables& tables, Mistakes& mistakes) {
    for (auto& [name, columns] : tableColumns())
        if (!tables.has(name)) mistakes.lines.push_back("there is no table " + name);
    for (const std::string& name : tables.names()) {
        const Table& table = tables(name);
        auto known = tableColumns().find(name);
        if (known == tableColumns().end()) mistakes.add(table, "the game knows no such table");
        else
            for (const Row& row : table.rows) checkRow(row, table, known->second, mistakes);
    }
}
