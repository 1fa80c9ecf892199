#pragma once
// Tables that people keep beside the game while they try things out: a list of objects in JSON, or lines with commas.
// A missing file and a row that comes twice are errors.
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"

using PlainRow = OrderedMap<std::string, std::string>;  // values by column
using PlainTable = OrderedMap<std::string, PlainRow>;   // rows by the value of one of their columns

struct AnalyJson {
    static std::string ReadJson(const std::string& file);  // on one line, without blanks; empty texts say "null"
    static PlainTable JsonToDictionary(const std::string& file, const std::string& indexName);
};

struct AnalyTXT {
    static PlainTable txtToDictionary(const std::string& file, int indexColumn);  // columns count from 1
    static std::vector<std::string> txtToList(const std::string& file);  // the lines before the first empty one
};

// C++ with the names in a folder's JSON tables as constants: ItemOf... has those of a table's rows, AttributeOf...
// those of its columns, NameOfJson those of the tables.
std::string creatEnum(const std::string& folder, const std::string& indexNameInJson = "Name");
