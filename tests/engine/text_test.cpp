#include "engine/base/text.h"

#include <gtest/gtest.h>

#include <list>

TEST(Text, EncodingsGoThereAndBack) {
    std::string text = "aé剧😀";
    EXPECT_EQ(toCharacters(text), U"aé剧😀");
    EXPECT_EQ(toUtf8(U"aé剧😀"), text);
    EXPECT_EQ(characterCount(text), 4u);
    EXPECT_EQ(toUtf16(text), u"aé剧😀");
    EXPECT_EQ(toUtf8(u"aé剧😀"), text);
    EXPECT_EQ(toUtf16Bytes("a剧"), std::string("a\0\x67\x52", 4));
    EXPECT_EQ(fromUtf16Bytes(toUtf16Bytes(text)), text);
}

TEST(Text, BrokenEncodingsNeverReachTheOtherSide) {
    struct Case {
        std::string broken;
        std::u32string read;
    } cases[] = {{"\x80z", U"\uFFFDz"},    // no lead
                 {"\xE5\x89", U"\uFFFD"},  // cut off
                 {"\xE5z", U"\uFFFDz"},
                 {"\xC0\xAF", U"\uFFFD\uFFFD"},  // longer than needed
                 {"\xE0\x80\xAF", U"\uFFFD"},
                 {"\xED\xA0\x80", U"\uFFFD"},      // a surrogate
                 {"\xF4\x90\x80\x80", U"\uFFFD"},  // beyond the last character
                 {"\xFF", U"\uFFFD"}};
    for (auto& [broken, read] : cases) EXPECT_EQ(toCharacters(broken), read) << testing::PrintToString(broken);
    char16_t lone[] = {0xD83D, 'x', 0xDE00};
    EXPECT_EQ(toUtf8(std::u16string_view(lone, 3)), "\uFFFDx\uFFFD");
    EXPECT_EQ(fromUtf16Bytes("a"), "\uFFFD");
}

TEST(Text, SplitsAndJoins) {
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(split("1,,2,", ","), (Pieces{"1", "", "2", ""}));
    EXPECT_EQ(split("", ","), Pieces{""});
    EXPECT_EQ(split("a|||b|c", "|||"), (Pieces{"a", "b|c"}));
    EXPECT_EQ(splitNonEmpty("_1__2_", "_"), (Pieces{"1", "2"}));
    EXPECT_EQ(splitNonEmpty("", "_"), Pieces{});
    EXPECT_EQ(
        join(std::vector{1, 2}, "_") + join(std::list{0.5f}, "_") + join(Pieces{}, "_") + join(Pieces{"", "a"}, "_"),
        "1_20.5_a");
    EXPECT_EQ(trim("  a b \n") + trim(" ") + trim("--a--", "-") + trimEnd(" a;;", ";"), "a ba a");
    EXPECT_EQ(replace("2024-1-2", "-", "/"), "2024/1/2");
    EXPECT_EQ(replace("aaa", "aa", "a"), "aa");
    EXPECT_TRUE(equalIgnoringCase("Sprites/Hero剧", "sprites/hERO剧"));
    EXPECT_FALSE(equalIgnoringCase("a", "ab"));
}

TEST(Text, Escapes) {
    EXPECT_EQ(escapeUrl("a b/剧~+%"), "a%20b%2F%E5%89%A7~%2B%25");
    EXPECT_EQ(unescapeUrl("a%20b%2f%E5%89%A7+%%4%zz%"), "a b/剧+%%4%zz%");
    EXPECT_EQ(escapeXml("<a b=\"1\">&'\n"), "&lt;a b=&quot;1&quot;&gt;&amp;'&#10;");
}

TEST(Text, FillsInTemplates) {
    EXPECT_EQ(fillIn("{1}级{0} {0}", "剑", 12), "12级剑 剑");
    EXPECT_EQ(fillIn("{0}_{1}_{2}", true, 0.1f, std::string("{0}")), "True_0.1_{0}");
    EXPECT_EQ(fillIn("{2} {x} {} { {0", 1), "{2} {x} {} { {0");
}
