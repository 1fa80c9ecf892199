/*
 * Runs checkTables over the packed tables and expects silence, then spoils one cell at a time and
 * expects the matching complaint. packedTables supplies the right set once, and every case works
 * on its own copy of it. A new rule in the check is covered by adding a line to the list of cases.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "game/core/table_file.h"
#include "tools/tables/check.h"
#include "tools/tables/table.h"

// The tables as the game will read them.
static Tables packedTables() {
    // Starts from the source tables and puts what the .bin files hold over them, by file name. The
    // path of Hero only serves to find the folder where those files lie.
    Tables tables(SOURCE_FOLDER "/content/tables");
    for (auto& file : std::filesystem::directory_iterator(std::filesystem::path(tablePath("Hero")).parent_path()))
        if (std::string name = file.path().stem(); file.path().extension() == ".bin")
            tables.put(parseTable(name, XmlDocument::parse(readTable(name), name + ".bin")));
    return tables;
}

// The game's own tables are right; with one value changed, or one row gone, the check says what is wrong.
TEST(TableCheck, TellsWhatIsWrongWithOneChange) {
    Tables right = packedTables();
    // Has to hold before the cases mean anything: a complaint about the unchanged tables could
    // pass for the one that a case expects.
    EXPECT_EQ(join(checkTables(right), "\n"), "");

    struct Case {
        const char *table, *column, *value, *mistake;
        // Left empty, the first row of the table is changed. The key may be the changed column
        // itself: the Boss case finds the row by 5215 and then writes 5218 there.
        const char* key = "";  // and the row's id, if it isn't the first row
        int id = 0;
    };
    // Misspelt names such as Attakc and crad0 are the mistakes under test. No row is really
    // removed: giving the first hero the RoleID 5099 makes 5001 disappear, and giving a row the ID
    // 102 makes it collide with the one that has it already.
    const Case cases[] = {
        {"Hero", "Attakc", "5", "Hero has no column Attakc"},
        {"Hero", "HP", "", "HP can't be ''"},
        {"Hero", "SkillBox", "1011,1012,1013,1014,1015", "a hero has 6 skills"},
        {"Hero", "SkillBox", "1011,1012,1013,1014,1015,1999", "doesn't have this hero's skills"},
        {"Hero", "RoleName", "赤岩&青禾", "RoleName can't be"},
        {"Hero", "RoleID", "5099", "code needs the row 5001"},
        {"Skill", "BuffID", "99", "BuffID names 99"},
        {"Skill", "BuffRound", "0", "a state lasts some seconds"},
        {"TiesInfo", "RoleID", "5002", "doesn't say who is close to this hero"},
        {"sceneInfo", "Waves", "2", "wave 2 follows wave 0"},
        {"sceneInfo", "Deley", "1.5", "Deley can't be '1.5'"},
        {"Map", "DropThingsProbability", "100", "DropThingsProbability isn't as long as DropThingsID"},
        {"Map", "Firstdrop", "599", "Firstdrop names 599"},
        {"Map", "Scene1", "Nowhere", "there is no place content/scenes/Nowhere.xml"},
        {"Skill", "Name", "立正", "戬銮 has no skill '齐步走'", "ID", 3152},
        {"Buffer", "Name", "怒气", "there is no state '怒火'", "ID", 32},
        {"sceneInfo", "Boss", "5218", "戬銮 isn't in stage 51", "Boss", 5215},
        {"Star", "Level", "2", "Star: has to have Level 1-6"},
        {"Card", "Dodge", "1", "a card raises two stats"},
        {"SevenDay", "Item", "12", "Item doesn't say how many: 12"},
        {"SevenDayTask", "Target", "0", "Target has to be more than 0"},
        {"SevenDayTask", "ID", "102", "there is another row with ID 102"},
        {"BuildReward", "Prob", "30,25,0,12,10,8", "Prob has to be more than 0"},
        {"BuildLevel", "TagLv", "31", "never gets to TagLv"},
        {"BuildEffect", "Num", "60,500,0", "its ability 3 can't be 0"},
        {"Legend", "Count", "0", "an errand asks for something"},
        {"LegendExchange", "ItemCount", "-40,40", "ItemCount has to be more than 0"},
        {"Capsule", "Capsule2", "24,12,18,24,33", "each of six stars costs both"},
        {"Box", "Good", "2008,2008,7", "gives this hero's fragments", "ID", 7004},
        {"Shop", "ShopID", "3", "the glory mall shows 6 rows"},
        {"Shop", "Order", "7", "the first shop shows 6 slots"},
        {"GroupShop", "type", "2", "has 0 rows of type 0"},
        {"GroupShop", "itemid", "5", "the gift has to be a box"},
        {"GroupTask", "gold", "-40", "only the two donations cost something"},
        {"PackTurn", "Pack", "crad0", "code needs the row card0"},
        {"PackTurn", "Pack", "gold3", "there is another row with Pack gold3"},
        {"PackTurn", "Honour", "390", "a pack can't open before the one above it"},
        {"Charging", "MapID", "6", "there is another row with MapID 6 Point 1"},
    };
    for (const Case& one : cases) {
        // A fresh copy for each case, so that changes don't pile up.
        Tables tables = right;
        Table table = tables(one.table);
        auto row = std::ranges::find_if(table.rows, [&](auto& r) { return !*one.key || r.integer(one.key) == one.id; });
        // An assertion that ends the test, because the next line would write through the end
        // iterator.
        ASSERT_NE(row, table.rows.end()) << one.mistake;
        row->set(one.column, one.value);
        // The row was changed in a copy of the table; without this the check would still see the
        // old value.
        tables.put(table);
        // Looks for a part of the joined text, since one change may break several rules and the
        // other complaints don't matter here.
        EXPECT_NE(join(checkTables(tables), "\n").find(one.mistake), std::string::npos) << one.mistake;
    }
}
