/*
 * Turns goods as authors note them into lists of ids and numbers in a row's columns. Entries with
 * colons are taken apart by place; names are looked up, each giving one id or many, joined in the
 * order written. Lookups read the gear, rune and hero tables, which need their ids and qualities
 * by then. An entry that can't be read or that names nothing ends in row.fail, with the entry in
 * the message.
 */
#include "tools/balance/goods.h"

#include "tools/tables/table.h"

void spreadGoods(Row& row, std::string_view note, std::initializer_list<std::string_view> columns) {
    std::vector<std::vector<int>> lists(columns.size());
    for (const std::string& entry : splitNonEmpty(row.takeText(note), ",")) {
        std::vector<std::string> numbers = split(entry, ":");
        // Has to come before the loop, where i indexes lists as well as numbers: a value too many
        // would write past the last list.
        if (numbers.size() != columns.size())
            row.fail(std::string(note) + " has another number of values in '" + entry + "'");
        for (size_t i = 0; i < numbers.size(); i++) {
            auto number = readInt(numbers[i]);
            // The next line reads through number, so this relies on fail not returning.
            if (!number) row.fail(std::string(note) + " is no list of goods: '" + entry + "'");
            lists[i].push_back(*number);
        }
    }
    size_t place = 0;
    for (std::string_view column : columns) row.presetList(column, lists[place++]);
}

static std::vector<int> idsOf(const Table& table, std::string_view qualityColumn, int quality) {
    std::vector<int> ids;
    for (const Row& row : table.rows)
        if (row.integer(qualityColumn) == quality) ids.push_back(row.integer("ID"));
    return ids;
}

static std::vector<int> fragmentsOf(const Table& heroes, bool areSkins, int rarity) {
    std::vector<int> ids;
    for (const Row& row : heroes.rows) {
        int id = row.integer("RoleID");
        bool isEarned = id == 5006 || id == 5014 || id == 5018 || id == 5025;  // in a story or an offer
        if (!areSkins && id < 5036 && !isEarned && row.integer("Rarity") == rarity)
            ids.push_back(row.integer("DebrisID"));
        if (areSkins && id > 5100 && id < 5127 && row.integer("SkinRarity") == rarity)
            ids.push_back(row.integer("SkinDebris"));
    }
    return ids;
}

static std::vector<int> idsCalled(const std::string& name, Tables& tables) {
    if (auto id = readInt(name)) return {*id};
    std::vector<int> ids;
    // An upper end that can't be read counts as 0, so "3001-x" gives no ids, and nameGoods then
    // fails. A range written backwards ends the same way.
    if (std::vector<std::string> span = split(name, "-"); span.size() == 2)
        for (int id = readInt(span[0], 1); id <= readInt(span[1], 0); id++) ids.push_back(id);
    std::vector<std::string> words = split(name, " ");
    if (words.size() != 2) return ids;
    int quality = readInt(words[1], 0);
    if (words[0] == "gear") return idsOf(tables("Equipments"), "Quality", quality);
    if (words[0] == "runes") return idsOf(tables("Rune"), "Quality", quality);
    if (words[0] == "heroes" || words[0] == "skins") return fragmentsOf(tables("Hero"), words[0] == "skins", quality);
    return ids;
}

void nameGoods(Row& row, std::string_view column, Tables& tables) {
    if (!row.has(column)) return;
    std::vector<int> all;
    for (const std::string& name : split(row.text(column), ",")) {
        std::vector<int> ids = idsCalled(trim(name), tables);
        if (ids.empty()) row.fail(std::string(column) + ": nothing is called '" + name + "'");
        all.insert(all.end(), ids.begin(), ids.end());
    }
    row.setList(column, all);
}
