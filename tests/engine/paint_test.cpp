#include "engine/screen/paint.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <set>
#include <thread>

#include "engine/base/files.h"
#include "engine/base/helpers.h"
#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "engine/screen/atlas.h"
#include "engine/screen/glyphs.h"
#include "engine/screen/text_layout.h"
#include "engine/world/still.h"

TEST(Atlas, GrowsByPagesAndStartsAgainWhenItIsTooLarge) {
    Atlas& atlas = Atlas::shared();
    const size_t before = atlas.pages().size();
    const std::vector<uint32_t> red(500 * 500, 0xFF0000FF);
    const auto draw = [&] { return red; };
    const AtlasPlace first = atlas.add(500, 500, draw);
    while (atlas.pages().size() < before + 2) atlas.add(500, 500, draw);
    Helpers::finish();
    auto corner = [&](AtlasPlace p) { return atlas.pages()[p.page].pixels[size_t(p.y) * Atlas::kSide + p.x]; };
    EXPECT_EQ(corner(first), 0xFF0000FF);
    EXPECT_EQ(atlas.add(Atlas::kSide, 10, draw).width, 0);  // larger than a page
    atlas.giveAway();
    atlas.replace(first, draw);  // on a page that only the renderer has now
    Helpers::finish();
    ASSERT_EQ(atlas.patches.size(), 1u);
    EXPECT_EQ(atlas.patches[0].pixels, red);

    const GlyphLook look{.size = 30};
    findGlyph(U'龘', look);
    finishGlyphs();
    while (int(atlas.pages().size()) <= Atlas::kMostPages)
        atlas.add(1000, 1000, [] { return std::vector<uint32_t>(1000000); });
    const int generation = atlas.generation();
    Paint paint;
    paint.begin({1280, 720});
    EXPECT_EQ(atlas.pages().size(), 1u);
    EXPECT_NE(atlas.generation(), generation);
    const Glyph& again = findGlyph(U'龘', look);
    finishGlyphs();
    EXPECT_GT(again.place.width, 0);
    EXPECT_LT(again.place.page, atlas.pages().size());
    EXPECT_EQ(corner(atlas.white()), ~0u);
}

TEST(Glyphs, KnowAllOfChineseAndEmoji) {
    for (char32_t c : U"永龘䶮𠮷€Я⚔💎")
        if (c) EXPECT_TRUE(hasGlyph(c)) << toUtf8(std::u32string(1, c));
    EXPECT_TRUE(isEmoji(U'💎'));
    EXPECT_FALSE(isEmoji(U'1'));
}

TEST(Emoji, AreOnlyForWhatPlayersWriteToEachOther) {
    for (auto& file : std::filesystem::recursive_directory_iterator(contentPath(""))) {
        if (file.path().extension() != ".xml" || file.path().filename() == "emoji.xml") continue;
        const std::u32string text = toCharacters(readFile(file.path()));
        for (char32_t c : std::set(text.begin(), text.end()))
            EXPECT_FALSE(isEmoji(c)) << toUtf8(std::u32string(1, c)) << " in " << file.path()
                                     << ": draw a sign or a thing";
    }
}

TEST(Paint, AScreenWhosePicturesTakeLongFollowsAsAWhole) {
    Paint paint;
    auto show = [&](const char* text, float patience) {
        paint.begin({1280, 720});
        paint.text(layoutText(text, {}, {400, 30}), {10, 10});
        paint.finish(patience);
        return paint.painted().vertices.size();
    };
    const size_t before = show("旧页", INFINITY);
    std::atomic<bool> isDrawn = false;
    Atlas::shared().add(1, 1, [&] {
        while (!isDrawn) std::this_thread::yield();
        return std::vector<uint32_t>(1);
    });
    EXPECT_EQ(show("新的一页", 0), before);
    EXPECT_TRUE(paint.isRepeated());
    isDrawn = true;
    EXPECT_EQ(show("新的一页", INFINITY), 2 * before);
    EXPECT_FALSE(paint.isRepeated());
    for (const PaintedVertex& corner : paint.painted().vertices) EXPECT_NE(corner.colour, 0u);  // each letter is there
}

TEST(Paint, AListInAClipIsOneBatchAndLeavesOutHiddenRows) {
    Paint paint;
    paint.begin({1280, 720});
    const TextLayout text = layoutText("第一行", {}, {200, 30});
    auto drawRows = [&](int from, int count) {
        for (int i = from; i < from + count; i++) {
            paint.box({{100, i * 40.f}, {400, i * 40.f + 36}}, {Colour{}, 10});
            paint.text(text, {110, i * 40.f});
        }
    };
    {
        Paint::Scope scope(paint);
        paint.clip({{100, 80}, {400, 400}});
        drawRows(3, 6);
        EXPECT_EQ(paint.painted().batches.size(), 1u);
        const size_t vertices = paint.painted().vertices.size();
        drawRows(11, 100);
        EXPECT_EQ(paint.painted().vertices.size(), vertices);
        EXPECT_FALSE(paint.visible({{100, 0}, {400, 70}}));
        drawRows(1, 1);  // half visible
        EXPECT_EQ(paint.painted().batches.back().clip, (Box2{{100, 80}, {400, 400}}));
    }
    EXPECT_TRUE(paint.visible({{100, 0}, {400, 70}}));
}

TEST(Paint, TransformsNestAndTurnCardsFlat) {
    const Affine card = Affine::place({100, 50}, Quat::euler({0, 180, 0}), {2, 1});
    EXPECT_NEAR((card * Vec2{10, 5}).x, 80, 1e-3f);
    EXPECT_NEAR((card * Vec2{10, 5}).y, 55, 1e-3f);
    const Vec2 back = card.inverse() * (card * Vec2{3, 4});
    EXPECT_NEAR(back.x, 3, 1e-4f);
    EXPECT_NEAR(back.y, 4, 1e-4f);
    EXPECT_EQ(Affine::place({1, 2}, {}, {0, 1}).inverse() * Vec2(5, 5), Vec2());
}

TEST(Sprites, EveryAuthoredOneCanBeFound) {
    std::set<std::string> names;
    for (auto& file : std::filesystem::directory_iterator(contentPath("sprites"))) {
        XmlDocument document = XmlDocument::load(file.path());
        for (XmlNode node : document.root()) {
            EXPECT_TRUE(names.insert(lowerCase(node.attribute("name"))).second) << node.place() << " exists already";
            EXPECT_TRUE(findSprite(node.attribute("name"))) << node.place() << " is faulty: see the log";
        }
    }
    EXPECT_GT(names.size(), 30u);
}

TEST(Sprites, AreFoundByAnyCaseAndMissedOnce) {
    EXPECT_EQ(findSprite("QUALITY5"), findSprite("quality5"));
    EXPECT_EQ(findSprite("quality5:fire").size(), findSprite("quality5").size()) << "a sign on a tile";
    for (const char* name : {"noTile:fire", "quality5:nothing", "quality5:💎", "💎"})
        EXPECT_FALSE(findSprite(name)) << name;
    int lines = 0;
    LogListener listener([&](LogLevel, const std::string& line) { lines += line.find("nowhere") != line.npos; });
    EXPECT_FALSE(findSprite("nowhere"));
    EXPECT_FALSE(findSprite("nowhere"));
    EXPECT_EQ(lines, 1);

    const Sprite portrait = addSprite("Hero7", {2, 1, {255, 0, 0, 255, 0, 0, 0, 0}});
    EXPECT_EQ(findSprite("hero7"), portrait);
    EXPECT_EQ(addSprite("hero7", {4, 4, std::vector<uint8_t>(64)}), portrait);
    EXPECT_EQ(portrait.size(), Vec2(4, 4));
    EXPECT_FALSE(addSprite("broken", {100, 100, {}}));
}

static uint32_t colourOf(Sprite sprite, float side, Vec2 at = {.5f, .5f}) {  // as it is shown, in parts of its sides
    Paint paint;
    paint.begin({1280, 720});
    paint.image(sprite, {{0, 0}, {side, side}});
    paint.finish();
    const PaintedVertex &a = paint.painted().vertices[0], &b = paint.painted().vertices[2];
    const size_t x = size_t(mix(a.u, b.u, at.x) * Atlas::kSide), y = size_t(mix(a.v, b.v, at.y) * Atlas::kSide);
    return Atlas::shared().pages()[a.page].pixels[y * Atlas::kSide + x];
}

TEST(Sprites, ThingsAreRenderedWhenTheyAreSeenAndLieOnTheirTile) {
    const std::string file = std::filesystem::temp_directory_path() / ("sprites" + textOf(getpid()) + ".xml");
    std::ofstream(file) << "<s><Sprite name='t_thing' tile='quality1' thing='coin' tint='#FF0000'/>"
                           "<Sprite name='t_later' tile='quality1' thing='coin' tint='#00FF00'/>"
                           "<Sprite name='t_broken' thing='nobody'/></s>";
    findSprite("quality1");  // reads the others first
    loadSprites(file);
    std::filesystem::remove(file);
    EXPECT_FALSE(hasSprite("t_broken"));
    int drawn = 0;
    drawStill = [&](const Picture& still, int width, int height) {
        drawn++;
        EXPECT_FALSE(still.items.empty());
        return Pixels{width, height, std::vector<uint8_t>(size_t(width) * height * 4, 255)};
    };
    const Sprite thing = findSprite("t_thing");
    EXPECT_FALSE(thing.isPortrait()) << "it keeps its distance from the edge";
    EXPECT_EQ(drawn, 0);
    EXPECT_EQ(colourOf(thing, 60), 0xFF0000FFu);
    EXPECT_EQ(colourOf(thing, 60, {.5f, .1f}), colourOf(findSprite("quality1"), 60, {.5f, .1f}));
    colourOf(thing, 40);
    EXPECT_EQ(drawn, 1) << "once for all sizes";

    stillsLeft = 0;
    EXPECT_EQ(colourOf(findSprite("t_later"), 60), colourOf(findSprite("quality1"), 60)) << "only its tile";
    stillsLeft = 1 << 30;
    EXPECT_EQ(colourOf(findSprite("t_later"), 60), 0xFF00FF00u) << "it follows in the next frame";
    drawStill = nullptr;
}

TEST(Sprites, OnesThatGaveTheirPicturesBackAreDrawnAgain) {
    static int drawn = 0;
    const auto add = [](int number) {
        return addSprite("face" + textOf(number), {10, 10}, [] {
            drawn++;
            return Pixels{4, 4, std::vector<uint8_t>(64, 255)};
        });
    };
    constexpr int kMany = 300;
    constexpr uint32_t kWhite = ~0u;
    const Sprite first = add(0);
    for (int i = 0; i < kMany; i++) EXPECT_EQ(colourOf(i ? add(i) : first, 10), kWhite);
    EXPECT_EQ(colourOf(first, 10), kWhite);
    EXPECT_EQ(drawn, kMany);
    EXPECT_EQ(colourOf(first, 20), kWhite);
    EXPECT_EQ(drawn, kMany + 1);
}
