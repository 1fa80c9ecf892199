#include "engine/base/numbers.h"

#include <gtest/gtest.h>

#include <climits>
#include <limits>

constexpr float kInfinity = std::numeric_limits<float>::infinity();

TEST(Numbers, TextShowsSevenDigitsWithoutTrailingZeros) {
    struct Case {
        float number;
        const char* text;
    } cases[] = {{0, "0"},
                 {-0.f, "0"},
                 {1, "1"},
                 {-100, "-100"},
                 {0.1f, "0.1"},
                 {0.75f, "0.75"},
                 {120.5f, "120.5"},
                 {1.f / 3, "0.3333333"},
                 {100000, "100000"},
                 {9999999, "9999999"},
                 {12345678, "12345680"},
                 {0.00001f, "0.00001"},
                 {9.9999996f, "10"},
                 {0.1f + 0.2f, "0.3"},
                 {1e20f, "1E+20"},
                 {-1.5e-10f, "-1.5E-10"},
                 {kInfinity, "Infinity"}};
    for (auto& [number, text] : cases) EXPECT_EQ(textOf(number), text);
    EXPECT_EQ(textOf(0.1 + 0.2), "0.3");
    EXPECT_EQ(textOf(true) + textOf(-5) + textOf(size_t(7)) + textOf(INT64_MIN), "True-57-9223372036854775808");
}

TEST(Numbers, FixedDecimalsRoundTheShownDigits) {
    struct Case {
        float number;
        int decimals;
        const char* text;
    } cases[] = {{0.1235f, 3, "0.124"},
                 {-0.1235f, 3, "-0.124"},
                 {2.5f, 0, "3"},
                 {-2.5f, 0, "-3"},
                 {0.5f, 0, "1"},
                 {0.49f, 0, "0"},
                 {0.05f, 1, "0.1"},
                 {0.04f, 1, "0.0"},
                 {-0.04f, 1, "0.0"},
                 {12, 1, "12.0"},
                 {8.5f, 1, "8.5"},
                 {9.996f, 2, "10.00"},
                 {99.95f, 1, "100.0"},
                 {1234567.9f, 2, "1234568.00"},
                 {12345678, 0, "12345680"},
                 {0.0001f, 2, "0.00"},
                 {0.007f, 2, "0.01"},
                 {1e-9f, 0, "0"},
                 {0, 2, "0.00"}};
    for (auto& [number, decimals, text] : cases) EXPECT_EQ(fixedText(number, decimals), text) << number;
    EXPECT_EQ(roundTo(0.1235f, 3), 0.124f);
    EXPECT_EQ(padded(5) + padded(-5, 3) + padded(123), "05-05123");
}

TEST(Numbers, RoundingAndCuttingStopAtTheEnds) {
    struct Case {
        double number;
        int cut, even;
    } cases[] = {{2.5, 2, 2},
                 {3.5, 3, 4},
                 {-2.5, -2, -2},
                 {-1.6, -1, -2},
                 {3e9, INT_MAX, INT_MAX},
                 {-3e9, INT_MIN, INT_MIN},
                 {kInfinity, INT_MAX, INT_MAX},
                 {std::numeric_limits<double>::quiet_NaN(), 0, 0}};
    for (auto& c : cases) {
        EXPECT_EQ(cut(c.number), c.cut) << c.number;
        EXPECT_EQ(roundToEven(c.number), c.even) << c.number;
    }
}

TEST(Numbers, ReadsWholeTexts) {
    EXPECT_EQ(readInt(" +12\n"), 12);
    EXPECT_EQ(readInt("-007"), -7);
    EXPECT_EQ(readInt64("9007199254740993"), 9007199254740993);
    EXPECT_EQ(readFloat("1.234568E+07"), 12345680.f);
    EXPECT_EQ(readFloat(".5"), 0.5f);
    for (const char* wrong : {"", " ", "12a", "1.5", "1 2", "+-1", "--1", "2147483648", "0x10"})
        EXPECT_EQ(readInt(wrong), std::nullopt) << wrong;
    for (const char* wrong : {"", "nan", "inf", "1e99", "1.5f", "1,5"})
        EXPECT_EQ(readFloat(wrong), std::nullopt) << wrong;
    EXPECT_EQ(readInt("x", -1), -1);

    EXPECT_EQ(readBool("TRUE"), true);
    EXPECT_EQ(readBool("false "), false);
    EXPECT_EQ(readBool("2"), true);
    EXPECT_EQ(readBool("0"), false);
    EXPECT_EQ(readBool("yes"), std::nullopt);

    try {
        parseInt("1x");
        FAIL();
    } catch (const std::invalid_argument& error) { EXPECT_STREQ(error.what(), "'1x' is no whole number"); }
}
