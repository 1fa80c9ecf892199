/*
 * Makes finished tables out of XML files and formulas, and writes them as XML again. Asking Tables
 * for a name parses its file, runs the formulas registered under that name, fills the {Column}
 * texts and keeps the result. A formula may ask for further tables through the same object, so
 * these calls nest. Columns that formulas take stay readable as notes, but tableText leaves them
 * out. The formulas sit in one registry for the whole program, so a formula must exist before its
 * table is first asked for.
 */
#include "tools/tables/table.h"

#include <algorithm>
#include <filesystem>

std::string Row::text(std::string_view column, std::string_view fallback) const {
    const Column* found = find(column);
    return found ? found->value : std::string(fallback);
}

double Row::number(std::string_view column, double fallback) const {
    const Column* found = find(column);
    if (!found) return fallback;
    // The fallback is for a missing column only. A value that can't be read as a number throws.
    if (auto value = readDouble(found->value)) return *value;
    fail(std::string(column) + " is no number: '" + found->value + "'");
}

std::vector<double> Row::list(std::string_view column) const {
    std::vector<double> numbers;
    if (!has(column)) return numbers;
    for (const std::string& piece : split(text(column), ",")) {
        auto value = readDouble(piece);
        if (!value) fail(std::string(column) + " is no list of numbers: '" + text(column) + "'");
        numbers.push_back(*value);
    }
    return numbers;
}

std::string Row::takeText(std::string_view column, std::string_view fallback) {
    for (Column& one : columns)
        if (one.name == column) {
            // Marked and not erased, so later formulas and fillTexts can still read it.
            one.isNote = true;
            return one.value;
        }
    return std::string(fallback);
}

double Row::take(std::string_view column, double fallback) {
    double value = number(column, fallback);
    // Called only for the mark; a missing column gives the fallback and leaves nothing to mark.
    takeText(column);
    return value;
}

void Row::fail(std::string_view message) const { throw AuthoringError(place + ": " + std::string(message)); }

const Row::Column* Row::find(std::string_view column) const {
    auto found = std::find_if(columns.begin(), columns.end(), [&](const Column& one) { return one.name == column; });
    // The pointer leads into the vector, so it holds only until a column is added.
    return found == columns.end() ? nullptr : &*found;
}

void Row::write(std::string_view column, std::string value) {
    for (Column& one : columns)
        if (one.name == column) {
            one.value = std::move(value);
            // Setting a taken column gets it packed again, in its old position. That is why note()
            // sets first and takes afterwards.
            one.isNote = false;
            return;
        }
    columns.push_back({std::string(column), std::move(value)});
}

std::string Table::rowTag() const {
    static const std::map<std::string, std::string> others = {{"Items", "Item"},     {"Equipments", "Equipment"},
                                                              {"Gift", "GiftBag"},   {"SceneBox", "Box"},
                                                              {"LotteryBox", "Box"}, {"sceneInfo", ""}};
    auto found = others.find(name);
    return found == others.end() ? name : found->second;
}

Row& Table::add() {
    // The row's number is counted before it goes in: the third row of Gift gets the tag GiftBag
    // and the place "Gift, row 3".
    rows.push_back({rowTag().empty() ? "Row" : rowTag(), name + ", row " + textOf(rows.size() + 1)});
    return rows.back();
}

const Row* Table::find(std::string_view column, double value) const {
    for (const Row& row : rows)
        if (row.has(column) && row.number(column) == value) return &row;
    return nullptr;
}

const Row& Table::at(std::string_view column, double value) const {
    if (const Row* row = find(column, value)) return *row;
    throw AuthoringError(name + " has no row with " + std::string(column) + " " + textOf(value));
}

// Hands the columns of outer elements down to inner ones. In the table Hero, a Group with
// Level="3" around two Hero elements, the second with Level="5", gives rows with Level 3 and 5 and
// none for the Group.
static void readRows(Table& table, const XmlNode& node, const Row& around) {
    Row row{node.name(), node.place(), {}};
    for (auto [column, value] : node.attributes()) {
        // Has to come before the outer columns are added, or an inner value that overrides an
        // outer one would look like a repeat.
        if (row.has(column)) row.fail(std::string(column) + " is given twice");
        row.set(column, value);
    }
    for (const Row::Column& one : around.columns) row.preset(one.name, one.value);
    // An element with others inside is a group, unless it is a row in its own right.
    if (!node.child() || node.name() == table.rowTag()) table.rows.push_back(row);
    // The elements inside get the columns of this one even when it has become a row itself.
    for (XmlNode inner : node) readRows(table, inner, row);
}

Table parseTable(const std::string& name, const XmlDocument& document) {
    Table table{name, {}};
    Row all;
    // Attributes of the root are defaults for every row.
    for (auto [column, value] : document.root().attributes()) all.set(column, value);
    for (XmlNode node : document.root()) readRows(table, node, all);
    return table;
}

// Puts the row's own values in place of {Column}. {0} and the like are places that the game fills.
static void fillTexts(Row& row) {
    for (Row::Column& one : row.columns) {
        size_t end = 0;
        for (size_t at; (at = one.value.find('{', end)) != std::string::npos;) {
            end = one.value.find('}', at);
            if (end == std::string::npos) row.fail(one.name + " has a { without }");
            std::string column = one.value.substr(at + 1, end - at - 1);
            // end is at the closing brace here, so the search goes on behind a number that stays.
            if (readInt(column)) continue;
            if (!row.has(column)) row.fail(one.name + " speaks of {" + column + "}, which the row hasn't got");
            std::string value = row.text(column);
            one.value.replace(at, end + 1 - at, value);
            // The search goes on after the inserted text, so braces in it aren't filled and a
            // column that names itself can't loop. With Power 40, "Heals {Power}!" has at 6 and
            // end 12; seven characters become "40" and end is 8.
            end = at + value.size();
        }
    }
}

const Table& Tables::operator()(const std::string& name) {
    // Formulas registered after this point no longer reach the table. The reference stays good
    // while other tables are added, as a map doesn't move its entries.
    if (auto found = finished.find(name); found != finished.end()) return found->second;
    // If a formula of A asks for B and one of B asks for A, underway holds A and B when A comes
    // round again.
    if (std::count(underway.begin(), underway.end(), name))
        throw AuthoringError("the formulas of " + join(underway, ", ") + " wait for each other");
    underway.push_back(name);

    std::string file = itsFolder + "/" + name + ".xml";
    Table table{name, {}};
    // Without a file the table starts empty, and formulas can supply all its rows.
    if (std::filesystem::exists(file)) table = parseTable(name, XmlDocument::load(file));
    // Formulas under the same name run in the order in which they were registered, each on what
    // the ones before it left.
    auto [first, last] = Formula::all().equal_range(name);
    for (; first != last; ++first) first->second(table, *this);
    // Comes after all the formulas, so that the texts see final values, notes and added rows.
    for (Row& row : table.rows) fillTexts(row);

    underway.pop_back();
    return finished[name] = std::move(table);
}

// The table is taken as it is: neither formulas nor fillTexts run on it.
void Tables::put(Table table) { finished[table.name] = std::move(table); }

bool Tables::has(const std::string& name) const {
    return finished.contains(name) || Formula::all().contains(name) ||
           std::filesystem::exists(itsFolder + "/" + name + ".xml");
}

std::vector<std::string> Tables::names() const {
    std::vector<std::string> names;
    for (auto& [name, function] : Formula::all()) names.push_back(name);
    for (auto& [name, table] : finished) names.push_back(name);
    for (auto& entry : std::filesystem::directory_iterator(itsFolder))
        if (entry.path().extension() == ".xml") names.push_back(entry.path().stem());
    // A name can come from several sources, and once for each of its formulas. unique drops only
    // neighbours, so sorting comes first.
    std::sort(names.begin(), names.end());
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

static std::multimap<std::string, Formula::Function>& formulas() {
    // Made on first use, so that global Formula objects in any source file can register before
    // main, whatever order they are built in.
    static std::multimap<std::string, Formula::Function> all;
    return all;
}
Formula::Formula(std::string table, Function function)
    : place(formulas().emplace(std::move(table), std::move(function))) {}
// The iterator stays valid while other formulas come and go. A copy would erase the same entry
// twice, hence the deleted copy constructor.
Formula::~Formula() { formulas().erase(place); }
const std::multimap<std::string, Formula::Function>& Formula::all() { return formulas(); }

// Writes one flat element for each row; the groups of the authored file are gone, and what they
// handed down stands in each row.
std::string tableText(const Table& table) {
    std::string text = "<" + table.name + ">\n";
    for (const Row& row : table.rows) {
        text += "<" + row.tag;
        for (const Row::Column& one : row.columns)
            if (!one.isNote) text += " " + one.name + "=\"" + escapeXml(one.value) + "\"";
        text += "/>\n";
    }
    return text + "</" + table.name + ">\n";
}
