/*
 * Checks both ends of a table's way: the packed bytes that the game reads, and the authored XML
 * from which Tables makes rows. The first test builds the expected bytes by hand and then damages
 * them. The second registers formulas, writes small XML files and compares the finished table as
 * text.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "game/core/table_file.h"
#include "tests/temporary_folder.h"
#include "tools/tables/table.h"

TEST(TableFile, WrapsOneTextAndNoticesDamage) {
    // The spaces bring the text to 142 bytes, so that its length takes two bytes in the stream.
    std::string text = "<Heroes><Hero RoleName=\"晨锋\"/></Heroes>" + std::string(100, ' ');
    std::string bytes = packTable(text), inner = encipherText(text);
    // Stream header, then text number 1 with its length in groups of seven bits, lowest first.
    std::string head("\0\1\0\0\0\xff\xff\xff\xff\1\0\0\0\0\0\0\0\6\1\0\0\0", 22);
    // The low seven bits go first, with 128 added to say that more follow: a length of 200 would
    // give the bytes 200 and 1. Two bytes suffice up to 16383.
    head += char((inner.size() & 127) | 128);
    head += char(inner.size() >> 7);
    EXPECT_EQ(bytes, head + inner + '\x0b');
    EXPECT_EQ(unpackTable(bytes), text);

    // Cuts inside the header, right after it, between the two bytes of the length, and inside the
    // text.
    for (size_t length : {0, 21, 22, 23, 30})
        EXPECT_THROW(unpackTable(bytes.substr(0, length)), std::runtime_error) << length;
    EXPECT_THROW(unpackTable(bytes.substr(0, bytes.size() - 1)), std::runtime_error);
    EXPECT_THROW(decipherText(inner.substr(4)), std::runtime_error);
}

TEST(Tables, GroupsNotesFormulasAndTextsMakeRows) {
    Formula swords("TestSword", [](Table& table, Tables& others) {
        // Taking smith removes it from the row, so it is missing in the result. Sword 2 gets 5 * 4
        // = 20, while sword 3 keeps its own Attack of 1, because preset leaves a value that is
        // there.
        for (Row& row : table.rows)
            row.preset("Attack",
                       others("TestSmith").at("ID", row.take("smith")).integer("skill") * row.integer("Level"));
        table.add().set("ID", 9);
    });
    // These two ask for each other, so neither table can be finished first.
    Formula left("TestLeft", [](Table&, Tables& others) { others("TestRight"); });
    Formula right("TestRight", [](Table&, Tables& others) { others("TestLeft"); });

    TemporaryFolder folder;
    std::filesystem::create_directories(folder / "");
    std::ofstream(folder / "TestSmith.xml") << "<Smiths><TestSmith ID='3' skill='5'/></Smiths>";
    std::ofstream(folder / "TestSword.xml") << R"(<Swords Level="1">
        <Old smith="3"><TestSword ID="1" Describe="{Attack} of {0}"/><TestSword ID="2" Level="4"/></Old>
        <TestSword ID="3" smith="3" Attack="1"><TestSword ID="4"/></TestSword></Swords>)";
    Tables tables(folder / "");
    // Rows inherit attributes from the elements around them: sword 4 has its Attack from sword 3
    // and its Level from the root. The row added by the formula inherits nothing. {Attack} is
    // filled with the computed 5, and {0} stays as it is.
    EXPECT_EQ(tableText(tables("TestSword")), R"(<TestSword>
<TestSword ID="1" Describe="5 of {0}" Level="1" Attack="5"/>
<TestSword ID="2" Level="4" Attack="20"/>
<TestSword ID="3" Attack="1" Level="1"/>
<TestSword ID="4" Attack="1" Level="1"/>
<TestSword ID="9"/>
</TestSword>
)");
    EXPECT_THROW(tables("TestLeft"), AuthoringError);
    std::ofstream(folder / "TestText.xml") << "<Texts><TestText Describe='{Price}'/></Texts>";
    // The row has no Price to fill in, and unlike {0} such a name isn't left standing.
    EXPECT_THROW(tables("TestText"), AuthoringError);
}
