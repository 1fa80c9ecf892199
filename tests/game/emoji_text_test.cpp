/*
 * Checks how tags and bracketed names in a text become pictures, links and colours, and how a list
 * pool treats what is given back to it. Most of the tests set a text, lay it out and read the
 * quads, where a tag can take up many quads and show one picture. What moves or can be pressed is
 * found as child objects over the line instead, and frames have to run after a change before these
 * are right. InlineTextTest shares the fixture but lays out a line of its own directly.
 */
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "game/core/mdebug.h"
#include "game/ui/text/inline_text.h"
#include "game/ui/text/m_emoji_text.h"
#include "game/ui/text/new_emoji_text.h"
#include "game/ui/text/set_font_color.h"
#include "tests/game/game_fixture.h"

struct EmojiTextTest : GameTest {
    // The size is set before the text, and two frames run so that the objects over the text are
    // there. Letters are 20 high, so a width of 1.5 letters is 30.
    Ref<NewEmojiText> make(const std::string& text, Vec2 size = {300, 100}) {
        auto line = makeFromText("<Screen><NewEmojiText letters=\"20\" size=\"100\"/></Screen>")->below<NewEmojiText>();
        line->object()->setSize(size);
        line->text = text;
        game.frames(2);
        return line;
    }
    static std::vector<ObjectRef> over(NewEmojiText& line) { return line.object()->children(); }
};

TEST_F(EmojiTextTest, TagsBecomeRoomForTheirPictures) {
    // Widths count in letters: kinds 1 and 2 get 1.5 and kind 3 gets 2, while kind 4 becomes a
    // coloured piece of text and needs no quad.
    const char* cases[][2] = {
        {"ab<t=1,5>c", "ab<quad Size=20 Width=1.5>c"},
        {"<t=3,2>", "<quad Size=20, Width=2>"},
        {"<t=2,1><t=2,2>", "<quad Size=20 Width=1.5><quad Size=20 Width=1.5>"},
        {"去<t=4,Go,ff0000>", "去<color=#ff0000>Go</color>"},
        {"3 < 5, 5 > 3", "3 < 5, 5 > 3"},
        // Plain text: nothing of it is known, or too little is said
        {"<t=1,99999><t=1,x><t=1><t=9,1><t=><t=1,5", "<t=1,99999><t=1,x><t=1><t=9,1><t=><t=1,5"},
        {"<t=4,Go,red><t=2,-1><t=1,5,5>", "<t=4,Go,red><t=2,-1><t=1,5,5>"},
        {"<t=<t=1,5>", "<t=<quad Size=20 Width=1.5>"},
    };
    auto line = make("");
    for (auto [text, shown] : cases) EXPECT_EQ(line->Parse(text), shown);
}

TEST_F(EmojiTextTest, AnIconStandsInItsLineAndGrowsWithTheLetters) {
    auto line = make("去年<t=1,5>c");
    for (float letters : {20.f, 30.f}) {
        line->letters = letters;
        const TextLayout& layout = line->layout({300, 100});
        const TagData& tag = line->tags().at(0);
        // The tag put in place of the icon is 24 characters long, also with letters of 30, and the
        // layout holds a quad for each character. So the icon is quad 2, behind 去年, and c is quad
        // 2 + 24 = 26.
        EXPECT_EQ(tag.startIndex, 2);
        EXPECT_EQ(tag.Length, 24);
        const TextQuad &icon = layout.quads[2], &after = layout.quads[2 + 24];
        EXPECT_EQ(icon.picture.name(), "Emoji/Currency/5");
        EXPECT_EQ(icon.box.size(), (Vec2{1.5f, 1.5f} * letters));
        EXPECT_EQ(after.character, U'c');
        EXPECT_FLOAT_EQ(after.box.low.x, icon.box.high.x);
    }
    game.frames(2);
    EXPECT_TRUE(over(*line).empty());
}

TEST_F(EmojiTextTest, WhatMovesOrIsPressedStandsOverTheText) {
    MDebug::AllowLogError = true;
    auto line = make("ab<t=2,1><t=3,2>");
    ASSERT_EQ(over(*line).size(), 2u);
    const ObjectRef face = over(*line)[0], button = over(*line)[1];
    EXPECT_TRUE(face->active() && face->below<Image>()->sprite);
    EXPECT_EQ(face->size(), Vec2(30, 30));
    EXPECT_EQ(button->size(), Vec2(40, 20));
    EXPECT_EQ(button->below<Image>()->sprite.name(), "Emoji/Button/2");
    EXPECT_FLOAT_EQ(button->offset().x, face->offset().x + 30);
    button->get<Button>()->onClick();
    EXPECT_EQ(game.errors.back(), "OnClick:2");

    line->text = "a<t=2,1>";  // it goes on moving
    game.frames(2);
    EXPECT_EQ(over(*line), std::vector{face});
    // The button was given back when the text dropped its tag, so it outlives the line and serves
    // the next one. The face still hung below the line and went with it, and a later text must get
    // another.
    line->object()->destroyNow();
    EXPECT_EQ(over(*make("<t=3,1>")), std::vector{button}) << "used again";
    EXPECT_EQ(over(*make("<t=2,1>")).size(), 1u) << "its first one went with its text";
}

TEST_F(EmojiTextTest, ALinkIsPressedOnEachOfItsLines) {
    // The link's seven letters are 7 * 20 = 140 wide and the line has 100, so the link is split
    // into pieces of 60 and 80. The icon at the end is drawn in the text and adds no third object.
    auto line = make("去<t=4,一二三四五六七,ff0000>八<t=1,1>", {100, 100});
    ASSERT_EQ(over(*line).size(), 2u);
    EXPECT_EQ(over(*line)[0]->size(), Vec2(60, 20));
    EXPECT_EQ(over(*line)[1]->size(), Vec2(80, 20));
    EXPECT_EQ(line->tags()[1].Valid, true);
    // A copy, as lists make them, has its own
    ObjectRef copy = copyOf(line->object(), {.parent = line->object()->parent()});
    game.frames(2);
    // Two, not four: the pieces copied along with the line mustn't stay beside its own.
    EXPECT_EQ(copy->childCount(), 2);
    // What is cut off has no picture
    line->overflow = Overflow::Clip;
    // A height of 25 has room for one line of 20, which leaves one piece of the link; the icon
    // lies further down, so its tag is no longer valid.
    line->object()->setSize({100, 25});
    game.frames(2);
    EXPECT_EQ(over(*line).size(), 1u);
    EXPECT_FALSE(line->tags()[1].Valid);
}

// What stands in the lines: letters, pictures as *, and / where a line begins that isn't the first
static std::string seen(const TextLayout& layout) {
    std::string text;
    float line = layout.quads[0].box.low.y;
    for (const TextQuad& quad : layout.quads) {
        if (quad.empty()) continue;
        // Heights grow upwards: a quad whose top is below the bottom of the one before it begins a
        // new line.
        if (quad.box.high.y < line) text += "/";
        line = quad.box.low.y;
        text += quad.picture ? "*" : toUtf8(std::u32string(1, quad.character));
    }
    return text;
}

TEST_F(EmojiTextTest, NamesInBracketsCloseUpToSquares) {
    auto screen = makeFromText("<Screen><MEmojiText name=\"Line\" letters=\"20\"/></Screen>");
    auto line = screen->below<MEmojiText>();
    const char* cases[][2] = {
        {"去[love][hi]吧", "去**吧"}, {"[nobody] [love", "[nobody] [love"}, {"[[hi]]", "[*]"}, {"[hi]\n[hi]", "*/*"}};
    for (auto [text, shown] : cases) {
        line->text = text;
        EXPECT_EQ(seen(line->layout({500, 100})), shown);
    }
    line->text = "去[love][hi]吧";
    std::vector<TextQuad> quads = line->layout({500, 100}).quads;
    // A name keeps a quad for each of its characters, of which one holds the picture. Without the
    // empty ones, four squares are left at 0, 20, 40 and 60.
    std::erase_if(quads, &TextQuad::empty);
    for (int i = 0; i < 4; i++) EXPECT_FLOAT_EQ(quads[i].box.low.x, i * 20.f) << "each is as wide as high";
    line->markup = false;
    EXPECT_EQ(seen(line->layout({500, 100})), "去[love][hi]吧");

    // A name that runs over the end of its line
    line->markup = true;
    line->text = "[thanks]一二";
    // The name is eight characters long, so quad 8 is 一, which starts the second line at the left
    // edge.
    const TextLayout& narrow = line->layout({60, 100});
    EXPECT_EQ(seen(narrow), "*/一二");
    EXPECT_FLOAT_EQ(narrow.quads[8].box.low.x, 0);
}

TEST_F(EmojiTextTest, FontColoursPaintLinesAndLayCopiesBehind) {
    auto screen = makeFromText(R"xml(<Screen><Label is="SetFontColor" letters="20" text="一&#10;二二&#10;"
        isGradient="true" topColor="#FFFFFF" bottomColor="#000000" outLineColor="#FF0000" shadowColor="#0000FF"/></Screen>)xml");
    auto label = screen->below<Label>();
    auto colours = screen->below<SetFontColor>();
    const TextLayout plain = label->layout({200, 200});
    // Quads 1 and 4 are the line breaks. The letters of both lines run from full white to full
    // black, so the gradient starts anew with each line.
    for (int i : {0, 2, 3}) {
        EXPECT_EQ(plain.quads[i].top, Colour(1, 1, 1, 1));
        EXPECT_EQ(plain.quads[i].bottom, Colour(0, 0, 0, 1));
    }
    colours->isOutLine = colours->isShadow = true;
    label->arrangeAnew();
    const TextLayout& all = label->layout({200, 200});
    // Plain has 5 quads, so there are now 50: the blue shadow comes first, red outline is met at
    // quad 25, and from 45 on the letters stand in their old places, behind their copies in the
    // list and so over them on the screen.
    ASSERT_EQ(all.quads.size(), 10 * plain.quads.size());
    EXPECT_EQ(all.quads.front().top, Colour(0, 0, 1, 1));
    EXPECT_EQ(all.quads[5 * plain.quads.size()].top, Colour(1, 0, 0, 1));
    EXPECT_EQ(all.quads[9 * plain.quads.size()].box, plain.quads[0].box);
    colours->disable();
    EXPECT_EQ(label->layout({200, 200}).quads.size(), plain.quads.size());
}

struct InlineTextTest : EmojiTextTest {
    ObjectRef screen = makeFromText(R"xml(<Screen is="InlineManager" PreparedAtlas="Emoji/Atlas/Signs">
        <InlineText name="Line" letters="20" size="300 40"/></Screen>)xml");
    Ref<InlineText> line = screen->below<InlineText>();
    const TextLayout& layout(const std::string& text) {
        line->text = text;
        return line->layout(line->object()->size());
    }
};

TEST_F(InlineTextTest, PicturesTakeRoomAndUnknownOnesVanish) {
    // An unknown name or number leaves nothing behind, while brackets without both a # and a name
    // stay as written. 99999999999 is more than a 32-bit int holds and has to vanish like other
    // unknown numbers.
    const char* cases[][2] = {{"没有", "没有"},
                              {"去[#coin]吧", "去*吧"},
                              {"去[0#coin][#heart]", "去**"},
                              {"去[5#coin]吧", "去吧"},
                              {"去[#nothing]吧", "去吧"},
                              {"去[-#coin]吧", "去吧"},
                              {"[coin] [#]", "[coin] [#]"},
                              {"去[99999999999#coin]", "去"}};
    for (auto [text, shown] : cases) {
        std::string there = seen(layout(text));
        std::erase(there, '\0');
        EXPECT_EQ(there, shown) << text;
    }
    const TextLayout& after = layout("去[#coin]吧");
    EXPECT_EQ(after.quads[1].box.size(), Vec2(20, 20)) << "no larger than the letters";
    EXPECT_GE(after.quads.end()[-2].box.low.x, after.quads[1].box.high.x);
    // 去 takes 20 of the 30, so a picture of 20 no longer fits and, without wrapping, is to be
    // ignored.
    line->object()->setSize({30, 40});
    line->wrap = false;
    layout("去[#coin]吧");
    EXPECT_TRUE(line->pictures()[0].ignore);
}

TEST_F(InlineTextTest, FramesFollowEachOther) {
    Paint paint;
    auto picture = [&] {
        paint.begin({1280, 720});
        line->draw(paint, {{}, line->object()->size()}, {});
        return line->layout(line->object()->size()).quads[0].picture.name();
    };
    line->text = "[#heart]";
    std::string seen;
    // A round lasts two frames of .1 s and moves the heart on by one picture; after the fourth
    // comes the first again.
    for (int i = 0; i < 6; i++) {
        seen += picture().back();
        game.frames(2, .1f);
    }
    EXPECT_EQ(seen, "123412");
}

TEST(ObjectPools, GiveBackWhatWasReleasedOnce) {
    int errors = 0;
    quietLog(true);
    LogListener listener([&](LogLevel level, const std::string&) { errors += level == LogLevel::Error; });
    auto list = ListPool<int>::Get();
    list->assign(5, 1);
    ListPool<int>::Release(list);
    // The second release must be refused with one error. If the list went into the pool twice, the
    // two Gets below would hand the same list to two owners.
    ListPool<int>::Release(list);
    EXPECT_EQ(errors, 1);
    EXPECT_TRUE(ListPool<int>::Get() == list);
    EXPECT_TRUE(list->empty());
    EXPECT_FALSE(ListPool<int>::Get() == list);
    quietLog(false);
}
