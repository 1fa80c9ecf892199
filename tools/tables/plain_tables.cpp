/*
 * Reads small tables from JSON or comma-separated lines into ordered maps, and turns a folder of
 * JSON tables into C++ constants. Both table readers build one row at a time and hand it to add,
 * which refuses a key that is already there. creatEnum runs the JSON reader on each table and
 * passes the names it finds to constants. Nothing is kept between calls, and the mistakes checked
 * for here are thrown as runtime_error.
 */
#include "tools/tables/plain_tables.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/text.h"

namespace {
std::vector<std::string> linesOf(const std::string& file) {
    std::vector<std::string> lines = split(replace(readFile(file), "\r", ""), "\n");
    // A file that ends in a line break leaves one empty piece: "a\nb\n" splits into a, b and "".
    // Only that piece goes; blank lines before it stay.
    if (lines.back().empty()) lines.pop_back();
    return lines;
}

void add(PlainTable& table, const std::string& key, PlainRow row, const std::string& file) {
    if (table.contains(key)) throw std::runtime_error(file + " has '" + key + "' twice");
    table[key] = std::move(row);
}

std::string constants(const std::string& name, const std::vector<std::string>& values) {
    std::string code = "struct " + name + " {\n";
    for (const std::string& value : values) {
        // The value becomes both an identifier and a string literal, so "2nd" and "a-b" are
        // refused. Bytes above 127 pass, which lets through letters that UTF-8 writes in several
        // bytes.
        bool isName = !value.empty() && !std::isdigit(static_cast<unsigned char>(value[0])) &&
                      std::all_of(value.begin(), value.end(),
                                  [](unsigned char c) { return std::isalnum(c) || c == '_' || c > 127; });
        if (!isName) throw std::runtime_error(name + ": '" + value + "' can't be the name of a constant");
        code += "    static constexpr const char* " + value + " = \"" + value + "\";\n";
    }
    return code + "};\n";
}
}

std::string AnalyJson::ReadJson(const std::string& file) {
    // Blanks go first, so that " " also ends up as "null". They go inside texts and column names
    // too: "Iron Sword" is read as "IronSword".
    return replace(replace(join(linesOf(file), ""), " ", ""), "\"\"", "\"null\"");
}

PlainTable AnalyJson::JsonToDictionary(const std::string& file, const std::string& indexName) {
    std::string mistake;
    Json json = Json::parse(ReadJson(file), &mistake);
    if (!json.exists()) throw std::runtime_error(file + ": " + mistake);
    PlainTable table;
    // A file with a lone object counts as a list of one row.
    for (const Json& item : json.is(Json::List) ? json.items() : std::vector{json}) {
        PlainRow row;
        for (auto [column, value] : item.members()) row[column] = value.text("null");
        if (!row.contains(indexName)) throw std::runtime_error(file + " has a row without " + indexName);
        add(table, std::string(row[indexName]), row, file);
    }
    return table;
}

PlainTable AnalyTXT::txtToDictionary(const std::string& file, int indexColumn) {
    PlainTable table;
    std::vector<std::string> columns;
    for (const std::string& line : linesOf(file)) {
        std::vector<std::string> values = split(line, ",");
        if (columns.empty()) {
            columns = values;
            continue;
        }
        // Equal counts keep values[i] in range below. There is no quoting, so a comma inside a
        // value splits it and the line fails here.
        if (values.size() != columns.size())
            throw std::runtime_error(file + ": '" + line + "' doesn't fit its columns");
        PlainRow row;
        for (size_t i = 0; i < columns.size(); i++) row[columns[i]] = values[i];
        // Column 1 is values[0]. An index of 0 or one past the last column makes at() throw.
        add(table, values.at(indexColumn - 1), row, file);
    }
    return table;
}

std::vector<std::string> AnalyTXT::txtToList(const std::string& file) {
    std::vector<std::string> lines = linesOf(file);
    // Without an empty line, find gives end() and nothing is erased.
    lines.erase(std::find(lines.begin(), lines.end(), ""), lines.end());
    if (!lines.empty()) lines[0] = replace(lines[0], " ", "");
    return lines;
}

std::string creatEnum(const std::string& folder, const std::string& indexNameInJson) {
    std::vector<std::string> tables;
    for (auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".json") tables.push_back(entry.path().stem());
    // A directory is listed in no fixed order; sorting keeps the generated code the same from run
    // to run.
    std::sort(tables.begin(), tables.end());

    std::string code = "#pragma once\n// Written by name_constants.\n\n";
    for (const std::string& name : tables) {
        std::vector<std::string> rows, columns;
        for (auto& [key, row] : AnalyJson::JsonToDictionary(folder + "/" + name + ".json", indexNameInJson)) {
            // The columns are taken from the first row alone.
            if (rows.empty())
                for (auto& [column, value] : row) columns.push_back(column);
            rows.push_back(key);
        }
        code += constants("ItemOf" + name, rows) + "\n" + constants("AttributeOf" + name, columns) + "\n";
    }
    return code + constants("NameOfJson", tables);
}
