#pragma once
// Reads the packed tables into records. Columns go into the described fields of the same name; a field without a column
// keeps its default. What can't be read throws, with the place: nothing half-read ever gets out.
//     Rows<CardData> cards = LoadDatas::LoadData<CardData>("ConfigData/Card", "Card");
// Nothing is kept here: see DataManager for the tables that all share. A feature keeps its own like this:
//     LateTable<Rows<Draw>> DrawDatas{"Draw"};
//     for (auto& prize : DrawDatas) ...
#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/lists.h"
#include "engine/base/xml.h"
#include "engine/core/describe.h"
#include "engine/core/global.h"
#include "engine/core/shared.h"

template <class T>
using Rows = std::vector<Shared<T>>;

template <class T>
Shared<T> rowOf(const Rows<T>& rows, int id, int T::*key = &T::ID) {  // none if there is no such row
    for (auto& row : rows)
        if (row.get()->*key == id) return row;
    return nullptr;
}

// Rows that are found by a number. They are walked in the table's order.
template <class T>
class KeyedRows {
public:
    Shared<T> operator[](int key) const {  // none if there is no such row
        auto found = places.find(key);
        return found == places.end() ? nullptr : rows[found->second];
    }
    bool contains(int key) const { return places.contains(key); }
    size_t size() const { return rows.size(); }
    bool empty() const { return rows.empty(); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }
    void put(int key, Shared<T> row) {  // in place of the one that has the key
        auto [place, isNew] = places.emplace(key, rows.size());
        if (isNew) rows.push_back(std::move(row));
        else rows[place->second] = std::move(row);
    }

private:
    Rows<T> rows;
    std::unordered_map<int, size_t> places;
};

class LoadDatas {
public:
    // Names are those of the files, with "ConfigData/" before them; the tag is that of the rows.
    template <class T>
    static Rows<T> LoadData(const std::string& xmlName, const std::string& tag);
    // The key is the type's first field if that is an id by name, else the row's number, from 1.
    template <class T>
    static KeyedRows<T> LoadDataToDic(const std::string& xmlName, const std::string& tag);
    static std::map<int, int> LoadSingleData(const std::string& xml, const std::string& tag, const char* key,
                                             const char* value);
    static XmlDocument ReadData(const std::string& xmlName);
    static std::string ReadBinData(const std::string& xmlName);
    static Global<std::vector<std::string>> TablesRead;  // since the game began, in their order

    // A file whose rows have its name, or the tag.
    template <class T>
    static void Load(Rows<T>& rows, const std::string& name, const char* tag = nullptr) {
        rows = LoadData<T>(name, tag ? tag : name);
    }
    template <class T>
    static void Load(KeyedRows<T>& rows, const std::string& name, const char* tag = nullptr) {
        rows = LoadDataToDic<T>(name, tag ? tag : name);
    }
    static void Load(std::map<int, int>& byLevel, const std::string& name, const char* column) {
        byLevel = LoadSingleData(name, name, "level", column);
    }

private:
    // The loop that all tables share. `add` puts a new record behind the rows, and says where it is.
    static void readRows(const std::string& xmlName, const std::string& tag, const TypeInfo& type,
                         void* (*add)(void* rows), void* rows, std::vector<int>* keys = nullptr);
    template <class T>
    static void* addRow(void* rows) {
        return static_cast<Rows<T>*>(rows)->emplace_back(Shared<T>::blank()).get();
    }
    class Filler {  // fills records of a type from the columns of rows
    public:
        explicit Filler(const TypeInfo& type);
        void operator()(const XmlNode& row, void* record);
        const char* key = nullptr;  // the column with the row's key

    private:
        const std::vector<Field>& fields;
        std::unordered_map<std::string_view, size_t> places;
        size_t next = 0;  // rows tend to have the same columns in the same order
    };
    static bool isRow(const XmlNode& node, const std::string& tag);  // logs what is none
    static int keyOf(const XmlNode& row, const char* column);
};

template <class T>
Rows<T> LoadDatas::LoadData(const std::string& xmlName, const std::string& tag) {
    Rows<T> rows;
    readRows(xmlName, tag, typeOf<T>(), addRow<T>, &rows);
    return rows;
}

template <class T>
KeyedRows<T> LoadDatas::LoadDataToDic(const std::string& xmlName, const std::string& tag) {
    Rows<T> rows;
    std::vector<int> keys;
    readRows(xmlName, tag, typeOf<T>(), addRow<T>, &rows, &keys);
    KeyedRows<T> byKey;
    for (size_t i = 0; i < rows.size(); i++) byKey.put(keys[i], std::move(rows[i]));
    return byKey;
}

// What DataManager reads while the game starts, each in its step: whoever declares one needs no other list.
class TableAtStart {
public:
    TableAtStart(const TableAtStart&) = delete;
    static std::vector<TableAtStart*>& all();  // that there are now, in their order
    void load() { read(*this); }
    const int step;
    const char* const name;

protected:
    using Read = void (*)(TableAtStart&);
    TableAtStart(int step, const char* name, Read read);
    ~TableAtStart();

private:
    Read read;
};
// It is used like its rows, which are there when the game has started. Only DataManager's source knows how it is made:
// that takes the whole record.
template <class Table>
class StartTable final : public Table, public TableAtStart {
public:
    StartTable(int step, const char* name, const char* tag = nullptr);
    using Table::operator=;

private:
    const char* tag;
};
// Fills a table of another kind: a class-wide one, or one that comes earlier if it is asked for.
template <class Table>
class AtStart final : public TableAtStart {
public:
    AtStart(Table& table, int step, const char* name);

private:
    Table& table;
};

// A table that is read when it is first asked for. One that can't be read throws, each time.
template <class Table>
class LateTable {
public:
    LateTable(const char* name, const char* tag = nullptr) : name(name), tag(tag) {}
    const Table& operator*() const {
        if (!table) readAgain();
        return *static_cast<const Table*>(table.get());
    }
    const Table* operator->() const { return &**this; }
    operator const Table&() const { return **this; }
    auto operator[](int place) const { return (**this)[place]; }
    auto begin() const { return (**this).begin(); }
    auto end() const { return (**this).end(); }
    size_t size() const { return (**this).size(); }
    void readAgain() const {
        auto read = std::make_shared<Table>();
        LoadDatas::Load(*read, name, tag);
        table = std::move(read);
    }

private:
    const char *name, *tag;
    mutable std::shared_ptr<const void> table;  // a Table; without its type, declaring one compiles faster
};
