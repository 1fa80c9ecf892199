#pragma once
// Authored tables, and the formulas that finish them. A formula reads the author's notes, fills in columns, adds rows:
//     const Formula potions("Potions", [](Table& table, Tables& others) {
//         for (Row& row : table.rows) row.preset("Price", 20 * row.take("size", 1));
//     });
#include <functional>
#include <list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/text.h"
#include "engine/base/xml.h"

class Row {
public:
    std::string tag;
    std::string place;  // "content/tables/Hero.xml:12"

    bool has(std::string_view column) const { return find(column); }
    std::string text(std::string_view column, std::string_view fallback = "") const;
    double number(std::string_view column, double fallback = 0) const;
    int integer(std::string_view column, int fallback = 0) const { return int(number(column, fallback)); }
    std::vector<double> list(std::string_view column) const;  // of numbers; none for a column that isn't there

    void set(std::string_view column, const auto& value) { write(column, textOf(value)); }
    void setList(std::string_view column, const auto& values) { write(column, join(values, ",")); }
    // The author's own value wins.
    void preset(std::string_view column, const auto& value) {
        if (!has(column)) set(column, value);
    }
    void presetList(std::string_view column, const auto& values) {
        if (!has(column)) setList(column, values);
    }

    // A note is for formulas and for {texts}; it doesn't get into the packed table. Taking a column makes it one.
    std::string takeText(std::string_view column, std::string_view fallback = "");
    double take(std::string_view column, double fallback = 0);
    void note(std::string_view column, const auto& value) {
        set(column, value);
        takeText(column);
    }

    struct Column {
        std::string name, value;
        bool isNote = false;
    };
    std::vector<Column> columns;                             // in the order in which they are packed
    [[noreturn]] void fail(std::string_view message) const;  // throws an AuthoringError with the place

private:
    const Column* find(std::string_view column) const;
    void write(std::string_view column, std::string value);
};

class Table {
public:
    std::string name;
    std::list<Row> rows;  // a list, so that rows stay where they are while others are added

    std::string rowTag() const;  // the tag that the game looks for; "" if it takes any
    Row& add();
    const Row* find(std::string_view column, double value) const;  // the first such row
    const Row& at(std::string_view column, double value) const;    // the same, and it must be there
};

// All tables of a folder, finished when they are asked for.
class Tables {
public:
    explicit Tables(std::string folder) : itsFolder(std::move(folder)) {}
    const std::string& folder() const { return itsFolder; }
    const Table& operator()(const std::string& name);
    std::vector<std::string> names() const;  // of the authored files and of those that formulas make alone
    void put(Table table);                   // in place of the authored one
    bool has(const std::string& name) const;

private:
    std::string itsFolder;
    std::map<std::string, Table> finished;
    std::vector<std::string> underway;
};

class Formula {  // holds as long as it lives
public:
    using Function = std::function<void(Table& table, Tables& others)>;
    Formula(std::string table, Function function);
    Formula(const Formula&) = delete;
    ~Formula();
    static const std::multimap<std::string, Function>& all();

private:
    std::multimap<std::string, Function>::iterator place;
};

Table parseTable(const std::string& name, const XmlDocument& document);
std::string tableText(const Table& table);  // the XML that the game reads
