/*
 * Checks the small helpers behind the game's screens by driving them with markup and simulated
 * time and comparing the visible outcome with literal values. The text formatters are called
 * directly, while pagers, digit images, input fields and fitted bubbles are built from markup and
 * given frames to settle. The fixture holds what the pager tests share: a recording cell, a ready
 * pager and a reader that turns live cells into one string. The later tests change process-wide
 * state such as the clock scale, the device and the quality, so settings that would disturb other
 * tests are put back within the test.
 */
#include "engine/base/device.h"
#include "engine/base/options.h"
#include "engine/base/settings_store.h"
#include "engine/core/template.h"
#include "engine/world/particles.h"
#include "game/battle/resource_pool.h"
#include "game/flow/game_manager.h"
#include "game/flow/game_options.h"
#include "game/ui/effect_lifetime.h"
#include "game/ui/scroll_pager.h"
#include "game/ui/text_format.h"
#include "game/ui/text_widgets.h"
#include "tests/game/game_fixture.h"

namespace {
// Records what the pager hands over: the position arrives through one overload, the datum through
// the other. The any_cast demands exactly a std::string and throws on another type, so data for
// this cell must be strings like those from letters().
struct Cell : ItemMgr {
    int index = -1;
    std::string data;
    void UpdateInfo(int i) override { index = i; }
    void UpdateInfo(const std::any& of) override { data = std::any_cast<std::string>(of); }
    DESCRIBE(Cell)
};
struct ScreenHelpers : GameTest {
    // A list 400 high with cells of 100 and two buttons
    Ref<ScrollPagerView> makePager() {
        // A view 400 high shows four cells of 100, and one more is kept for the partly scrolled
        // state, which is why the tests expect five live cells. The pattern is inactive, so it
        // isn't itself seen as a cell.
        ObjectRef screen = makeFromText(R"xml(<Screen>
            <Object name="Pattern" is="Cell" size="100" active="false"/>
            <Object name="List" is="ScrollArea, ScrollPagerView" size="300 400" lastBtn="Back" nextBtn="Next">
              <Object name="Content" anchor="top left" size="300 100"/>
            </Object>
            <Button name="Back" text="back"/><Button name="Next" text="next"/></Screen>)xml");
        game.frames(2);
        return screen->below<ScrollPagerView>();
    }
    // The live cells as the player sees them: "3c 4d 5e"
    static std::string cells(const ScrollPagerView& pager) {
        // Besides building the text it checks the rule that ties a cell to its index: cell 3 is
        // named "3", is active and stands at -3 times itemLength. A cell reused for another index
        // must have all three updated.
        std::string text;
        for (ObjectRef cell : pager.itemList) {
            auto item = cell->get<Cell>();
            EXPECT_EQ(cell->name(), std::to_string(item->index));
            EXPECT_EQ(cell->offset().y, -pager.itemLength * item->index);
            EXPECT_TRUE(cell->active());
            text += std::to_string(item->index) + item->data + " ";
        }
        return text;
    }
    // Gives one letter per index, so a cell that shows the wrong datum is recognised at once; up
    // to 26 the entries stay within a to z.
    static std::vector<std::string> letters(int count) {
        std::vector<std::string> all;
        for (int i = 0; i < count; i++) all.push_back(std::string(1, char('a' + i)));
        return all;
    }
};
}

TEST(TextFormat, NumbersAsScreensShowThem) {
    using T = TextFormatUtil;
    const Colour red{1, 0, 0, 1};
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds, and 90000 seconds stay 25 hours because
    // hours don't roll over into days. An amount below its price turns red, an equal one stays
    // plain. A highlighted index past the end, here 2 of two texts, colours nothing.
    const std::pair<std::string, const char*> cases[] = {
        {T("3").TextSalshFormat(10), "3/10"},
        {T("攻击", "点").TextColonFormat(1.5f), "攻击:1.5点"},
        {T::SetTimeText(59), "0:00:59"},
        {T::SetTimeText(3725), "1:02:05"},
        {T::SetTimeText(90000), "25:00:00"},
        {T::SetLikeGoldText(5, 10), "<color=#FF0000>5</color>/10"},
        {T::SetLikeGoldText(10, 10), "10/10"},
        {T::SetPercentText(.25f), "25%"},
        {T::SetPercentText(-12345.6f), "-1,234,560%"},
        {T::SetPercentText(-1), "-100%"},
        {T::SetTextsWithColor({"a", "b"}, red, 1), "a<color=#FF0000>b</color>"},
        {T::SetTextsWithColor({"a", "b"}, red, 2), "ab"},
    };
    for (auto& [text, expected] : cases) EXPECT_EQ(text, expected);
    const std::pair<const char*, bool> ids[] = {{"007", true}, {"", false}, {"12a", false}, {"一", false}};
    for (auto& [text, isId] : ids) EXPECT_EQ(StringUtil::IsNumberId(text), isId) << text;
    // Length is counted in half widths: two letters and one Chinese character make 1 + 1 + 2. The
    // question mark counts as two as well, so "a?b" also gives 4.
    EXPECT_EQ(StringUtil::StrLength("ab星"), 4);
    EXPECT_EQ(StringUtil::StrLength("a?b"), 4);
    // A whole character goes, not just the last byte of its UTF-8 form.
    EXPECT_EQ(StringUtil::DelLastChar("", "星尘"), "星");
}

TEST_F(ScreenHelpers, DigitsStandInTheirPlaces) {
    auto number = makeFromText(R"xml(<Screen><Label is="NumberToImage" image="A,B,C" UseSameImageArray="true">
        <Image name="A"/><Image name="B"/><Image name="C"/></Label></Screen>)xml")
                      ->below<NumberToImage>();
    // One sprite list serves the three places because UseSameImageArray is set. The sprites are
    // added in the order 0 to 9, so a digit is also its index in the list.
    number->imageArray.resize(1);
    for (const char* digit : {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9"})
        number->imageArray[0].sprite.push_back(addSprite("digit" + std::string(digit), {1, 1, {0, 0, 0, 0}}));
    auto show = [&](const char* text, bool zeros) {
        number->get<Label>()->text = text, number->SetBlankToZero = zeros;
        number->SetNum2Image();
        std::string seen;
        // Cutting five characters removes "digit" and leaves the number; a hidden image is written
        // as an underscore, so blanks can be told from zeros.
        for (auto& image : number->image) seen += image->active() ? image->sprite.name().substr(5) : "_";
        return seen;
    };
    EXPECT_EQ(show("7", true), "007");
    EXPECT_EQ(show("7", false), "__7");
    // Empty text counts as zero and not as three blanks.
    EXPECT_EQ(show("", false), "__0");
    // A number with more digits than places shows the highest value that fits, here 999 for 1234.
    EXPECT_EQ(show("1234", true), "999");
    // A character that isn't a digit blanks its own place even when leading zeros are asked for.
    EXPECT_EQ(show("1x2", true), "1_2");
}

TEST_F(ScreenHelpers, NamesStayShort) {
    auto field = makeFromText("<Screen><Input is=\"InputFieldCharacterLitmit\"/></Screen>")->below<InputField>();
    game.frames(2);
    // The limit is twelve half widths: twelve letters or six Chinese characters. Eleven letters
    // and a Chinese character would make thirteen, so that character is dropped whole instead of
    // being split.
    const std::pair<const char*, const char*> cases[] = {{"abcdefghijklm", "abcdefghijkl"},
                                                         {"星尘旅人向前走", "星尘旅人向前"},
                                                         {"abcdefghijk星", "abcdefghijk"},
                                                         {"星尘旅人a😀", "星尘旅人a"}};
    for (auto& [typed, kept] : cases) {
        field->set(typed);
        EXPECT_EQ(field->text, kept);
    }
}

TEST_F(ScreenHelpers, ABubbleFitsItsTextFromTheFirstFrameOn) {
    ObjectRef bubble = makeFromText(R"xml(<Screen><Object name="Bubble" size="10">
        <Label size="100 40" text="你好" is="TextParentFitter"/></Object></Screen>)xml")
                           ->child("Bubble");
    Vec2 told;
    ContentSizeFitterExtensions::CallBack(bubble, [&](Vec2 size) { told = size; });
    game.frames(2);
    // Both expected sizes agree with a margin of 60 by 30 and a minimum of 200 by 100: the label
    // of 100 by 40 stays under the minimum, while 400 by 90 gives 460 by 120.
    EXPECT_EQ(bubble->size(), (Vec2{200, 100}));
    bubble->child(0)->setSize({400, 90});
    game.frames(2);
    EXPECT_EQ(bubble->size(), (Vec2{460, 120}));
    EXPECT_EQ(told, bubble->size());
}

TEST_F(ScreenHelpers, AListOfAnyLengthHasFewCells) {
    auto pager = makePager();
    ObjectRef pattern = Object::find("Pattern");
    auto buttons = [&] { return std::pair(pager->lastBtn->on, pager->nextBtn->on); };
    int last = -1;
    // The callback hears the index of the last cell filled, so five cells for ten entries leave it
    // at 4.
    pager->SetScroller(pattern, letters(10), [&](int index) { last = index; });
    EXPECT_EQ(cells(*pager), "0a 1b 2c 3d 4e ");
    EXPECT_EQ(buttons(), std::pair(false, true));
    EXPECT_EQ(last, 4);
    pager->FlopPage(true);
    game.wait(.3f);
    pager->FlopPage(true);
    game.wait(.3f);
    EXPECT_EQ(pager->LastShowIndex(), 2);
    EXPECT_EQ(buttons(), std::pair(true, true));
    // The bound of eight presses ends the loop even if the next button never switches off; the
    // checks after it then fail instead of hanging.
    for (int press = 0; press < 8 && pager->nextBtn->on; press++) {
        pager->FlopPage(true);
        game.wait(1);
    }
    EXPECT_EQ(buttons(), std::pair(true, false));
    EXPECT_EQ(last, 9);
    // An index past the end is held at the last full view, so 99 in a list of ten shows entries 5
    // to 9.
    pager->JumpToIndex(99);
    EXPECT_EQ(cells(*pager), "5f 6g 7h 8i 9j ");
    EXPECT_EQ(last, 9);
    game.frames(3);
    EXPECT_EQ(buttons(), std::pair(true, false));
    pager->JumpToIndex(0);
    EXPECT_EQ(cells(*pager), "0a 1b 2c 3d 4e ");
    for (int count : {2, 0, 5}) {
        // An empty pattern keeps the one given before. The content still has its five children for
        // lists of 2 and 0 entries, so spare cells are kept for reuse and merely leave itemList.
        pager->SetScroller({}, letters(count));
        EXPECT_EQ(int(pager->itemList.size()), count);
        EXPECT_EQ(pager->mContentRect->childCount(), 5);
    }
    EXPECT_EQ(cells(*pager), "0a 1b 2c 3d 4e ");
}

TEST_F(ScreenHelpers, EffectsEndInGameTimeOrInRealTime) {
    // The extra attribute text has to begin with a space, as it is joined directly to the markup.
    // The effect sits below a parent, hence child(0).
    auto make = [](const char* field) {
        return makeFromText("<Object><Object is=\"autoDestroy\" t=\"1\"" + std::string(field) + "/></Object>")
            ->child(0);
    };
    ObjectRef scaled = make(""), real = make(" unTimescale=\"true\"");
    // At scale 0 game time stands still, so after 1.2 seconds just the effect with unTimescale has
    // outlived its one second.
    Clock::setScale(0);
    game.wait(1.2f);
    EXPECT_TRUE(scaled->active());
    EXPECT_FALSE(real->active());
    Clock::setScale(1);
    game.wait(.5f);
    // Showing again restarts the count: 0.5 + 0.8 seconds would be past the lifetime, yet the
    // effect is still there and ends only 1.2 seconds after the restart.
    scaled->hide();
    scaled->show();  // from the beginning
    game.wait(.8f);
    EXPECT_TRUE(scaled->active());
    game.wait(.4f);
    EXPECT_FALSE(scaled->active());

    for (auto quality : {GameQuilty::Low, GameQuilty::Middle}) {
        GameManager::Instance()->Quilty = quality;
        ObjectRef costly = Object::make("costly");
        costly->add<DestroyEffect>();
        game.frames(1);
        // The reference turns false once its object is destroyed, which happens at low quality
        // alone of the two tried.
        EXPECT_EQ(bool(costly), quality != GameQuilty::Low);
    }
}

TEST_F(ScreenHelpers, TheFirstQualityFollowsFromTheDevice) {
    struct {
        const char* memory;
        bool hasCard;
        GameQuilty quality;
    } const cases[]{{"1000", true, GameQuilty::Low},
                    {"2000", true, GameQuilty::Middle},
                    {"9000", true, GameQuilty::High},
                    {"9000", false, GameQuilty::Low}};
    for (auto& device : cases) {
        setOption("memory", device.memory);
        Device::hasGraphicsCard = device.hasCard;
        // A stored choice outranks the device, so it must be gone before each case or the device
        // wouldn't be asked.
        settings().remove("GameQualityInt");
        GameOptions::ChangeGameQuality();
        EXPECT_EQ(GameManager::Instance()->Quilty, device.quality) << device.memory;
    }
    settings().set("GameQualityInt", int(GameQuilty::High));  // the player's own choice
    // The last case left the device without a graphics card, which by itself would give Low; High
    // therefore proves that the stored choice wins.
    GameOptions::ChangeGameQuality();
    EXPECT_EQ(GameManager::Instance()->Quilty, GameQuilty::High);
    Device::hasGraphicsCard = true;
    clearOption("memory");
}

TEST_F(ScreenHelpers, WeakDevicesDrawFewerSparksButEveryRing) {
    auto draw = [](GameQuilty quality) {
        GameManager::Instance()->QualitySet(quality);
        // Resetting the pool between the change of quality and the spawn keeps an effect made for
        // the previous quality from being handed out again.
        ResourcePool::Instance()->restPool();
        auto effect = ResourcePool::Instance()->Spawn("quakeRing", {}, {})->get<Particles>();
        for (int i = 0; i < 2; i++) effect->advance(.11f);
        Picture picture;
        effect->show(picture);
        // The rings carry the meaning of the effect, so their number must be two at every quality
        // tried, while the puffs returned below may shrink.
        EXPECT_EQ(std::ranges::count(picture.marks, Mark::Ring, &MarkBatch::mark), 2);
        return picture.puffs.size();
    };
    const size_t fine = draw(GameQuilty::High), usual = draw(GameQuilty::Middle);
    EXPECT_LT(usual, fine);
    EXPECT_LT(draw(GameQuilty::Low), usual);
}
