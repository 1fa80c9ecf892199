#include "engine/screen/text_layout.h"

#include <gtest/gtest.h>

#include "engine/base/text.h"

static TextStyle plain(float size = 20) {
    TextStyle style;
    style.size = size;
    return style;
}

// What is drawn, with '|' where a line ends.
static std::string shown(const TextLayout& layout) {
    std::u32string text;
    for (size_t i = 0; i < layout.quads.size(); i++) {
        if (i > 0 && std::count(layout.lines.begin(), layout.lines.end(), int(i))) text += U'|';
        if (layout.quads[i].character && !layout.quads[i].empty()) text += layout.quads[i].character;
    }
    return toUtf8(text);
}

TEST(TextLayout, MakesOneQuadForEveryCharacterAndShowsFaultyMarkupAsItStands) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},
        {"等级 28", "等级 28"},
        {"<color=red>红</color>字", "红字"},
        {"<Color=#FF0000><SIZE=30><b>大</b></size></color>!", "大!"},
        {"一\n二\n", "一|二|"},
        {"<b>never closed", "<b>never closed"},
        {"closed</b> only", "closed</b> only"},
        {"<color=#GG0000>x</color>", "<color=#GG0000>x</color>"},
        {"<size=nan>x</size> <size=inf>y</size>", "<size=nan>x</size> <size=inf>y</size>"},
        {"<b><i>crossed</b></i>", "<i>crossed</i>"},
        {"1 < 2 > 0 <> <", "1 < 2 > 0 <> <"},
        {"a\u0336b\u0336", "ab"},
        {"broken \xE4\xBD utf", "broken \uFFFD utf"},
    };
    for (auto& [source, expected] : cases) {
        auto layout = layoutText(source, plain(), {1000, 100});
        EXPECT_EQ(layout.quads.size(), characterCount(source) + 1) << source;
        EXPECT_EQ(shown(layout), expected) << source;
    }
    TextStyle literal = plain();
    literal.markup = false;
    EXPECT_EQ(shown(layoutText("<b>x</b>", literal, {500, 50})), "<b>x</b>");
}

TEST(TextLayout, MarkupChangesTheLettersInsideIt) {
    auto quads = layoutText("a<color=#00FF0080>b<size=30><b>c</b></size></color>d\u0336", plain(), {500, 50}).quads;
    auto find = [&](char32_t c) { return *std::ranges::find(quads, c, &TextQuad::character); };
    EXPECT_EQ(find('b').top.a, 128 / 255.f);
    EXPECT_EQ(find('c').top, find('b').top);
    EXPECT_EQ(find('c').size, 30);
    EXPECT_TRUE(find('c').bold);
    EXPECT_TRUE(find('d').struck);
    EXPECT_EQ(find('d').size, 20);
    EXPECT_FALSE(find('d').bold || find('a').struck);
    EXPECT_EQ(find('d').top, Colour{});
}

TEST(TextLayout, AQuadTagIsOneEmptyBoxAtItsFirstCharacter) {
    for (std::string tag : {"<quad Size=20 Width=1.5>", "<quad Size=20, Width=1.5>"}) {
        auto layout = layoutText("ab" + tag + "c", plain(), {500, 50});
        const TextQuad& box = layout.quads[2];
        EXPECT_FLOAT_EQ(box.box.size().x, 30);
        EXPECT_FLOAT_EQ(box.box.size().y, 20);
        EXPECT_EQ(box.character, 0u);
        EXPECT_TRUE(layout.quads[3].empty());
        EXPECT_FLOAT_EQ(layout.quads[2 + tag.size()].box.low.x, box.box.high.x);
    }
    // Other players choose their texts too.
    Vec2 size = preferredSize("<quad size=9e9 width=9e9><size=99999>x</size>", plain());
    EXPECT_LT(size.x, 2000);
    EXPECT_LT(size.y, 200);
    layoutText(std::string(20000, '<') + "<b>" + std::string(20000, 'x'), plain(), {100, 100});
}

TEST(TextLayout, BreaksLinesWhereReadersExpectIt) {
    const std::tuple<std::string, float, std::string> cases[] = {
        {"升级需要更多材料", 81, "升级需要|更多材料"},
        {"升级需要，更多", 81, "升级需|要，更多"},  // no line starts with a comma
        {"升级需（更多）", 81, "升级需|（更多）"},  // nor ends with an opening bracket
        {"one two three", 85, "one two |three"},
        {"one <b>two</b> three", 55, "one |two |three"},
        {"incomprehensible", 60, "incom|prehe|nsible"},  // a word that fits in no line
        {"攻击+1,284", 75, "攻击|+1,284"},
        {"x", 0, "x"},
    };
    for (auto& [source, width, expected] : cases)
        EXPECT_EQ(shown(layoutText(source, plain(), {width, 500})), expected) << source;
    TextStyle oneLine = plain();
    oneLine.wrap = false;
    EXPECT_EQ(layoutText("升级需要更多材料", oneLine, {40, 500}).lines.size(), 1u);
}

TEST(TextLayout, LinesInTheMiddleAreAboutAsLongAsEachOtherAndEndWhereTheSentencePauses) {
    TextStyle middle = plain();
    middle.across = Across::Middle;
    EXPECT_EQ(shown(layoutText("深呼吸慢慢来一点也不着急", middle, {221, 500})), "深呼吸慢慢来|一点也不着急");
    EXPECT_EQ(shown(layoutText("镜子里的她在笑，可是声音晚了一点。", middle, {241, 500})),
              "镜子里的她在笑，|可是声音晚了一点。");
    EXPECT_EQ(shown(layoutText("镜子里只有空铠甲。外面的是谁？", middle, {261, 500})),
              "镜子里只有空铠甲。|外面的是谁？");
}

TEST(TextLayout, ATextFitsTheSizeItPrefers) {
    for (std::string text : {"生命 8,420", "<size=30>大</size>小\n第二行 with words", "🎁 礼物"}) {
        Vec2 size = preferredSize(text, plain(21));
        TextStyle style = plain(21);
        style.overflow = Overflow::Clip;
        auto layout = layoutText(text, style, size);
        EXPECT_EQ(layout.lines.size(), 1u + std::count(text.begin(), text.end(), '\n')) << text;
        EXPECT_EQ(layout.size, size) << text;
    }
    EXPECT_GT(preferredSize("升级需要更多材料", plain(), 80).y, preferredSize("升级需要更多材料", plain()).y * 1.9f);
}

TEST(TextLayout, AlignsTheWholeTextAndEachLine) {
    TextStyle style = plain();
    style.across = Across::Right;
    style.upright = Upright::Bottom;
    auto quads = layoutText("一二三\n四", style, {200, 100}).quads;
    EXPECT_FLOAT_EQ(quads[2].box.high.x, 200);
    EXPECT_FLOAT_EQ(quads[4].box.high.x, 200);
    EXPECT_LT(quads[4].box.low.y, 5);
    EXPECT_LT(quads[4].box.high.y, quads[0].box.low.y);  // lines never touch
    style.across = Across::Middle;
    style.upright = Upright::Top;
    quads = layoutText("一二三\n四", style, {200, 100}).quads;
    EXPECT_FLOAT_EQ(quads[4].box.middle().x, 100);
    EXPECT_GT(quads[0].box.high.y, 95);
}

TEST(TextLayout, LeavesOutOrShrinksWhatIsTooLarge) {
    TextStyle style = plain();
    style.overflow = Overflow::Clip;
    auto layout = layoutText("一二三四五六", style, {40, 50});
    EXPECT_EQ(shown(layout), "一二|三四");
    EXPECT_EQ(layout.quads.size(), 7u);
    EXPECT_EQ(shown(layoutText("一二三四", style, {40, 5})), "一二");  // the first line stays
    style.wrap = false;
    EXPECT_EQ(shown(layoutText("一二三四", style, {65, 50})), "一二三");

    style.overflow = Overflow::Shrink;
    layout = layoutText("一二<size=10>三</size>四", style, {50, 50});
    EXPECT_EQ(layout.letterSize, 14);
    EXPECT_LE(layout.size.x, 50.05f);
    EXPECT_FLOAT_EQ(layout.quads[11].size, 7);
    EXPECT_EQ(layoutText("一二三四", style, {10, 50}).letterSize, style.smallest);
    EXPECT_EQ(layoutText("一二", style, {50, 50}).letterSize, 20);
}
