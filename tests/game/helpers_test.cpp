/*
 * Checks small helpers for lists, rounding, picture sizes, cells and clocks, mostly by comparing
 * results with fixed values. The tests that build cells or read the clock create a Game first,
 * while the others call the helpers directly.
 */
#include "game/core/time_utility.h"
#include "game/ui/my_extend_script.h"
#include "tests/game/game_fixture.h"

using My = MyExtendScript;

TEST(Helpers, ListsAsText) {
    EXPECT_EQ(My::ToIntArray("3_-1_20", "_"), (std::vector{3, -1, 20}));
    // An empty text is an empty list of ints, but an error for floats, as is a gap between
    // separators for ints.
    EXPECT_EQ(My::ToIntArray("", "_"), std::vector<int>());
    EXPECT_ANY_THROW(My::ToIntArray("1__2", "_"));
    EXPECT_ANY_THROW(My::ToFloatArray("", "_"));
    EXPECT_EQ(My::ArrayToString({1, 20, 3}, "_"), "1_20_3");
    EXPECT_EQ(My::ArrayToString<float>(
                  {.5f, 2}, [](float f) { return textOf(f); }, ", "),
              "0.5, 2");
    EXPECT_EQ(My::SetDeletLine("5元"), "5̶元̶");
}

TEST(Helpers, FloatToInt) {
    float values[]{2.5f, -2.5f, 2};
    // Rows are ways, columns are values. Way 1 adds one even to a whole number, so 2 becomes 3;
    // way 2 rounds up; way 4 gives 0.
    int expected[][3]{{2, -2, 2}, {3, -1, 3}, {3, -2, 2}, {2, -2, 2}, {0, 0, 0}};
    for (int way = 0; way < 5; way++)
        for (int i = 0; i < 3; i++)
            EXPECT_EQ(My::FloatToInt(values[i], way), expected[way][i]) << values[i] << " by " << way;
}

TEST(Helpers, PicturesFitTheirBox) {
    struct {
        Vec2 size;
        bool forceTo;
        Vec2 expected;
    } cases[] = {{{200, 100}, false, {100, 50}},
                 {{50, 20}, true, {100, 40}},
                 {{50, 20}, false, {50, 20}},
                 {{100, 20}, true, {100, 20}},
                 {{50, 400}, true, {12.5f, 100}}};
    for (auto& c : cases) EXPECT_EQ(My::Fit(c.size, {100, 100}, c.forceTo), c.expected) << c.size.x;
}

TEST(Helpers, CellsAreReusedAndAdded) {
    Game game;
    ObjectRef list = makeFromText("<Row><Label text='a'/><Box/><Label text='b'/></Row>");
    std::vector<Ref<Label>> cells;
    // Both labels are reused, the Box is skipped and a third cell is added.
    UITools::AutoGenerateCell(list->child(0)->get<Label>(), list, cells, 3);
    ASSERT_EQ(cells.size(), 3u);
    EXPECT_EQ(cells[1]->text, "b");
    for (ObjectRef child : list->children()) EXPECT_FALSE(child->shown());
    // Asking for fewer cells doesn't shrink the list.
    UITools::AutoGenerateCell(cells[0], list, cells, 1);
    EXPECT_EQ(cells.size(), 3u);
}

TEST(Helpers, ClocksAsTextAndNumbers) {
    Game game;
    game.date = DateTime(2024, 12, 31, 13, 5, 9);
    EXPECT_EQ(TimeManager::getCurrentTime(CurrentTime::Date), "24.12.31");
    EXPECT_EQ(TimeManager::getCurrentTime(CurrentTime::Time), "01.05.09");
    EXPECT_EQ(TimeManager::getCurrentTime(CurrentTime(9)), "");
    EXPECT_EQ(TimeManager::getTodayOfYear(), 366);
    EXPECT_EQ(TimeManager::ConvertToString(3725), "01.02.05");
    // Two parts are minutes and seconds, 2 * 60 + 5 = 125; four parts give 0.
    for (auto [text, seconds] : {std::pair("100.00.00", 360000), {"2.5", 125}, {"90", 90}, {"1.2.3.4", 0}})
        EXPECT_EQ(TimeManager::ConvertToSceond(text), seconds) << text;
    EXPECT_ANY_THROW(TimeManager::ConvertToSceond("a.1"));
    EXPECT_EQ(TimeManager::getDifftime("1.0", "0.30"), 30);

    TimeDataManager::SetNowTime({2001, 9, 9, 1, 46, 40});
    int64_t start = TimeUtility::TimeStamp();
    // The date is read as UTC.
    EXPECT_EQ(start, 1000000000);
    game.wait(5);
    EXPECT_NEAR(TimeUtility::TimePassUntilNow(start), 5, 1);
}
