/*
 * Checks the readers that turn JSON and comma-separated text into rows of strings, found by the
 * value of a chosen column, and the generator that turns such files into a header of name
 * constants. Each test writes small files into its own temporary folder and compares the whole
 * result. Files that can't give a clear answer have to throw.
 */
#include "tools/tables/plain_tables.h"

#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "tests/temporary_folder.h"

TEST(PlainTables, RowsAreFoundByOneOfTheirColumns) {
    TemporaryFolder folder;
    std::filesystem::create_directories(folder / "");
    replaceFile(folder / "a.json",
                "[{\"Name\": \"Iron Sword\", \"Price\": 1.5,\n \"Note\": \"\"}, {\"Name\": \"Bow\"}]");
    PlainTable goods = AnalyJson::JsonToDictionary(folder / "a.json", "Name");
    EXPECT_EQ(goods.size(), 2);
    // Spaces vanish from values and so from keys too, and an empty text becomes the word null.
    EXPECT_EQ(goods["IronSword"], (PlainRow{{"Name", "IronSword"}, {"Price", "1.5"}, {"Note", "null"}}));
    replaceFile(folder / "one.json", "{\"Name\":\"Bow\",\"Price\":-3}");
    EXPECT_EQ(AnalyJson::JsonToDictionary(folder / "one.json", "Price")["-3"]["Name"], "Bow");

    // The heading loses its space but Sling shot keeps its own, the carriage return is dropped,
    // and the blank line ends the reading, so the row after it is missing.
    replaceFile(folder / "a.txt", "N ame,Price\nBow,3\r\nSling shot,4\n\nlast,5\n");
    EXPECT_EQ(AnalyTXT::txtToList(folder / "a.txt"), (std::vector<std::string>{"Name,Price", "Bow,3", "Sling shot,4"}));
    replaceFile(folder / "a.txt", "Name,Price\nBow,3\r\nSling,4\n");
    // Columns count from 1 here: 2 is Price, so Sling is found under 4.
    EXPECT_EQ(AnalyTXT::txtToDictionary(folder / "a.txt", 2)["4"]["Name"], "Sling");

    replaceFile(folder / "a.txt", "Name,Price\nBow,3\nSling,3\n");
    replaceFile(folder / "twice.json", "[{\"Name\":\"Bow\"},{\"Name\":\"Bow\"}]");
    replaceFile(folder / "cut.json", "[{\"Name\":");
    // Both rows have 3 in the second column, and a key may occur only once.
    EXPECT_THROW(AnalyTXT::txtToDictionary(folder / "a.txt", 2), std::runtime_error);
    for (const char* name : {"twice.json", "cut.json", "none.json"})
        EXPECT_THROW(AnalyJson::JsonToDictionary(folder / name, "Name"), std::runtime_error) << name;
}

TEST(PlainTables, NamesBecomeConstants) {
    TemporaryFolder folder;
    std::filesystem::create_directories(folder / "");
    replaceFile(folder / "equip.json", "[{\"Name\":\"剑\",\"Price\":1},{\"Name\":\"Bow\"}]");
    // Only JSON files give constants: notes appears nowhere in the expected header.
    replaceFile(folder / "notes.txt", "");
    EXPECT_EQ(creatEnum(folder / ""), R"(#pragma once
// Written by name_constants.

struct ItemOfequip {
    static constexpr const char* 剑 = "剑";
    static constexpr const char* Bow = "Bow";
};

struct AttributeOfequip {
    static constexpr const char* Name = "Name";
    static constexpr const char* Price = "Price";
};

struct NameOfJson {
    static constexpr const char* equip = "equip";
};
)");
    EXPECT_THROW(creatEnum(folder / "", "Price"), std::runtime_error);  // 1 is no name
}
