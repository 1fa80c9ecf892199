#include "engine/screen/signs.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/screen/paint.h"
#include "engine/screen/sprites.h"

static int cover(const Sign& sign, int x, int y) { return int(sign.draw(64)[size_t(y) * 64 + x] >> 24); }

TEST(Signs, AreLinesAndSolidShapesAndTheirCopies) {
    const Sign mirrored{.paths = parseSign("M8 8 H20 v12 H8 Z | M32 40 V56")};
    for (auto [x, y] : {std::pair{14, 14}, {50, 14}, {32, 48}}) EXPECT_EQ(cover(mirrored, x, y), 255) << x << " " << y;
    for (auto [x, y] : {std::pair{32, 14}, {14, 30}, {39, 48}}) EXPECT_EQ(cover(mirrored, x, y), 0) << x << " " << y;

    Sign around{.paths = parseSign("R32 8 4 0 360 Z *3")};
    EXPECT_EQ(cover(around, 32, 8), 255);
    EXPECT_EQ(cover(around, 52, 44), 255);
    EXPECT_EQ(cover(around, 32, 56), 0);
    around.turn(180);
    EXPECT_EQ(cover(around, 32, 56), 255);
}

TEST(Signs, KeepTheSecondToneApartAndCutBoth) {
    const Sign sign{.paths = parseSign("M4 4 H28 V60 H4 Z"),
                    .soft = parseSign("M10 10 H60 V54 H10 Z"),
                    .cut = parseSign("M0 32 H64")};
    EXPECT_EQ(cover(sign, 16, 20), 255);
    EXPECT_EQ(cover(sign, 31, 20), 0) << "between the tones";
    EXPECT_NEAR(cover(sign, 50, 20), 128, 1);
    EXPECT_EQ(cover(sign, 16, 31), 0);
    EXPECT_EQ(cover(sign, 50, 31), 0);
}

TEST(Signs, RefuseWhatIsNoPath) {
    for (const char* text : {"10 10", "M10", "M1 1 X5", "Z", "M1 1 H5 Z 7"})
        EXPECT_THROW(parseSign(text), std::invalid_argument) << text;
}

TEST(Signs, AreWhiteOnColoursAndHaveTheirOwnColourOnLightGround) {
    const Colour card{.97f, .98f, 1, 1}, button{1, .66f, .22f, 1}, shade{.1f, .1f, .3f, .7f}, red{1, 0, 0, 1};
    auto colourOn = [](std::vector<Colour> grounds, Colour tint = {}) {
        Paint paint;
        paint.begin({100, 100});
        for (Colour ground : grounds) paint.box({{0, 0}, {100, 100}}, BoxStyle(ground));
        paint.box({{0, 0}, {20, 100}}, BoxStyle(Colour()));  // beside it
        paint.image(findSprite("lock"), {{40, 40}, {60, 60}}, {.tint = tint});
        return paint.painted().vertices.back().colour;
    };
    const uint32_t white = colourOn({}), own = colourOn({card});
    EXPECT_NE(own, white);
    EXPECT_EQ(colourOn({card, button}), white);
    EXPECT_EQ(colourOn({card, shade}), white);
    EXPECT_EQ(colourOn({button, card}), own);
    EXPECT_EQ(colourOn({card}, red), colourOn({button}, red)) << "the author's colour wins";
}
