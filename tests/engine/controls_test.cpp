#include "engine/app/script.h"

#include <unistd.h>

#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/screen/layout.h"
#include "engine/screen/scroll.h"
#include "tests/engine/world_fixture.h"

namespace {
struct Diary : Component {
    std::string heard;
    void Write(std::string what) { heard += what + " "; }
    void Sound(bool on) { heard += on ? "on " : "off "; }
    void Moved(Vec2 way) { heard += way.x > 0 ? "> " : "< "; }
    DESCRIBE(Diary, calls(Write, Sound, Moved))
};
struct ControlsTest : WorldTest {
    ControlsTest() { Screen::setPixels({1280, 720}); }
    Ref<Diary> open(std::string inside) {
        auto d = makeFromText("<Screen is=\"Diary\">" + inside + "</Screen>")->get<Diary>();
        frames(1);
        return d;
    }
    std::string after(Ref<Diary> d, const std::string& commands) {
        d->heard.clear();
        Script script(commands);
        while (!script.over()) {
            script.step();
            frames(1);
        }
        frames(2);
        EXPECT_EQ(script.failure, "");
        return d->heard;
    }
};
}

TEST_F(ControlsTest, PressesReachTheTopmostPictureAndTheButtonAboveIt) {
    auto d = open(R"xml(
      <Box is="Button" name="Under" size="200" click="Write(under)"/>
      <Box is="Button" name="Over" size="100" click="Write(over)">
        <Image name="Icon" sprite="quality1" size="40" anchor="left"/><Box name="Lid" size="40" anchor="right" cover="true"/></Box>
      <Box is="Button" name="Closed" anchor="left" size="50" on="false" click="Write(closed)"/>
      <Group anchor="bottom" size="60" clickThrough="true"><Box stretch="0"/></Group>
      <Box is="Button" name="Low" anchor="bottom" size="60" click="Write(low)"/>)xml");
    EXPECT_EQ(after(d, "tap 640 305"), "under ");
    EXPECT_EQ(after(d, "tap Icon"), "over ");
    EXPECT_EQ(after(d, "tap Lid"), "");  // a cover swallows the press
    EXPECT_EQ(after(d, "tap Closed"), "");
    EXPECT_EQ(after(d, "tap Low"), "low ");
    EXPECT_EQ(after(d, "press 640 305; move 640 309; release 640 309"), "under ");
    EXPECT_EQ(after(d, "press 640 305; move 900 305; release 900 305"), "");
    findShown("Over")->setScale({1, 1, 0});  // a flat picture is pressed as before
    EXPECT_EQ(after(d, "tap Icon"), "over ");
    findShown("Over")->hide();
    EXPECT_EQ(after(d, "tap 640 360"), "under ");
}

TEST_F(ControlsTest, PanelsAndCanvasesOrderWhatIsHit) {
    auto d = open(R"xml(
      <Object size="10"><Canvas name="Second" panel="true" order="200" size="100"><Box is="Button" size="100" click="Write(second)"/></Canvas></Object>
      <Canvas name="First" panel="true" order="100" size="100">
        <Canvas order="900" size="50"><Box is="Button" name="High" size="50" click="Write(high)"/></Canvas>
        <Box is="Button" size="100" click="Write(first)"/></Canvas>)xml");
    EXPECT_EQ(after(d, "tap 640 360"), "second ");
    findShown("Second")->hide();
    EXPECT_EQ(after(d, "tap 640 360"), "high ");
    EXPECT_EQ(after(d, "tap 600 360"), "first ");
}

TEST_F(ControlsTest, DragsGoToTheNearestThatTakesThem) {
    auto d = open(R"xml(
      <Scroll name="List" size="200"><Box size="200 300" is="Button" name="Row" click="Write(row)"/><Box size="200 300"/></Scroll>
      <Box anchor="left" size="100" name="Knob" is="Touch" drag="Moved" click="Write(knob)" dragEnd="Write(end)"/>)xml");
    auto list = findShown("List")->get<ScrollArea>();
    EXPECT_EQ(after(d, "tap Row"), "row ");
    EXPECT_EQ(after(d, "drag 640 300 640 400"), "");
    EXPECT_GT(list->offset().y, 50);
    after(d, "press 640 400; move 640 380");
    list->on = false;  // while it is dragged
    const Vec2 there = list->offset();
    after(d, "move 640 300; release 640 300");
    EXPECT_EQ(list->offset(), there);
    list->on = true;
    EXPECT_EQ(after(d, "press 50 360; move 70 360; release 70 360"), "> end knob ");
    list->setPosition({0, 5});
    EXPECT_GT(list->position().y, 4);  // clamped before drawing, not at once
    frames(120);
    EXPECT_NEAR(list->position().y, 1, .01);
}

TEST_F(ControlsTest, TogglesReportRealChangesOffBeforeOn) {
    auto d = open(R"xml(<ToggleGroup>
      <Box is="Toggle" size="76 40" name="A" changed="Sound" click="Write(a)"/><Box is="Toggle" size="76 40" name="B" changed="Sound" click="Write(b)"/></ToggleGroup>)xml");
    auto a = findShown("A")->get<Toggle>(), b = findShown("B")->get<Toggle>();
    a->set(false);
    EXPECT_EQ(d->heard, "");
    a->set(true);
    EXPECT_EQ(d->heard, "on ");
    EXPECT_EQ(after(d, "tap B"), "off on b ");
    EXPECT_EQ(after(d, "tap B"), "b ");  // a tap can't switch the last one off
    EXPECT_TRUE(b->isOn());
    b->set(false);
    EXPECT_EQ(d->heard, "b off ");
    a->changed.add(a.get(), [&](bool on) {
        if (on) b->set(true);
    });  // changed again while it changes
    a->set(true);
    EXPECT_TRUE(b->isOn());
    EXPECT_FALSE(a->isOn());
}

TEST_F(ControlsTest, WritingCountsCharactersAndSlidersMoveTheirHandle) {
    auto d = open(
        R"xml(<Column><Input name="Name" limit="4" changed="Write"/><Slider name="Volume" high="10" whole="true"/></Column>)xml");
    EXPECT_EQ(after(d, "tap Name; type 星尘a; type 旅人; key backspace; key return; type x"), "星尘a 星尘a旅 星尘a ");
    auto volume = findShown("Volume")->get<Slider>();
    float before = volume->Handle->worldPosition().x;
    volume->set(99);
    EXPECT_EQ(volume->value, 10);
    EXPECT_NEAR(volume->Handle->worldPosition().x - before, 260 - 34, .1);
    Vec2 middle = middleOf(volume->object());
    tapAt({middle.x + 27, middle.y});
    frames(3);
    EXPECT_EQ(volume->value, 6);
}

TEST_F(ControlsTest, RowsShareTheirRoomAndListsKeepOnlyWhatShows) {
    open(R"xml(<Row size="400 100" spacing="10" padding="5">
        <Box name="A" size="50 fill"/><Label name="B" text="文字" letters="20"/><Box name="C" size="fill 20"/>
        <Box name="D" size="30" anchor="top right"/></Row>
      <Row size="400 100" anchor="middle" align="Level"><Box name="Low" size="50 20"/><Box name="High" size="50 60"/></Row>
      <Row size="200 40" anchor="bottom"><Label name="Long" text="WWWWmmmmWWWWmmmmWW" wrap="false" overflow="Shrink"/><Box name="Beside" size="50 20"/></Row>
      <RecyclingList name="List" anchor="left" size="200 310" rowHeight="90" gap="10"><Object name="Content"><Box/></Object></RecyclingList>)xml");
    Box2 a = findShown("A")->worldBox(), b = findShown("B")->worldBox(), c = findShown("C")->worldBox();
    EXPECT_EQ(a.low, (Vec2{-195, -45}));
    EXPECT_EQ(a.size(), (Vec2{50, 90}));
    EXPECT_EQ(b.low.x, a.high.x + 10);
    EXPECT_NEAR(c.high.x, 195, .01);
    EXPECT_NEAR(c.low.x, b.high.x + 10, .01);
    EXPECT_EQ(findShown("Low")->worldBox().high.y, 30);
    EXPECT_EQ(findShown("High")->worldBox().high.y, 30);
    EXPECT_NEAR(findShown("Beside")->worldBox().high.x, 100, .01) << "a text that shrinks gives way";

    auto list = findShown("List")->get<RecyclingList>();
    frames(1);
    EXPECT_FALSE(list->Content->child(0)->active()) << "the pattern, while the rows are still on their way";
    std::map<int, int> filled;
    list->setRows(1000, [&](int index, ObjectRef) { filled[index]++; });
    EXPECT_EQ(filled.size(), 4u);
    list->jumpTo(500);
    frames(1);
    EXPECT_TRUE(list->row(500));
    EXPECT_FALSE(list->row(0));
    EXPECT_EQ(list->Content->childCount(), 5);  // the pattern and four rows
    list->refresh();
    EXPECT_EQ(filled[501], 2);

    filled.clear();
    list->jumpTo(0);
    list->setRows(2, [&](int index, ObjectRef) { filled[index]++; });  // of a shorter list; the old one's are gone
    frames(1);
    EXPECT_EQ(filled, (std::map<int, int>{{0, 1}, {1, 1}}));
}

TEST_F(ControlsTest, CellsOfAListStandBesideEachOther) {
    open(
        R"xml(<RecyclingList name="List" anchor="left" size="430 200" rowHeight="90" gap="10" columns="0"><Object name="Content"><Box size="100 90"/></Object></RecyclingList>)xml");
    auto list = findShown("List")->get<RecyclingList>();
    std::set<int> filled;
    list->setRows(50, [&](int index, ObjectRef) { filled.insert(index); });
    frames(1);
    EXPECT_EQ(list->perLine(), 4);  // one more would need 440
    EXPECT_EQ(std::pair(*filled.begin(), *filled.rbegin()), std::pair(0, 7));
    EXPECT_EQ(list->row(5)->offset(), (Vec2{110, -100}));
    EXPECT_EQ(list->row(7)->offset().x + 100, 430);
    list->jumpTo(49);
    EXPECT_EQ(std::pair(list->firstVisible(), list->lastVisible()), std::pair(40, 49));
    list->object()->setSize({210, 200});
    frames(1);
    EXPECT_EQ(list->perLine(), 2);
    EXPECT_EQ(list->Content->size().y, 25 * 100 - 10);
}

TEST_F(ControlsTest, RowsOfDifferentHeightsScrollWithoutAJump) {
    open(
        R"xml(<RecyclingList name="List" anchor="left" size="300 400" rowHeight="60" gap="10" ownHeights="true"><Object name="Content"><Column size="fill auto"><Box name="Part" size="fill 50"/></Column></Object></RecyclingList>)xml");
    auto list = findShown("List")->get<RecyclingList>();
    auto height = [](int i) { return float(20 + i * 37 % 150); };
    list->setRows(200, [&](int i, ObjectRef row) { row->child("Part")->setGrow({0, height(i)}); });
    auto top = [&](int i) { return list->row(i)->worldBox().high.y; };
    auto expectNoHoles = [&] {
        const int first = list->firstVisible(), last = list->lastVisible();
        EXPECT_GE(top(first), 200 - 10);
        EXPECT_TRUE(last == 199 || top(last) - height(last) - 10 <= -200);
        for (int i = first; i < last; i++) ASSERT_FLOAT_EQ(top(i) - height(i) - 10, top(i + 1)) << i;
    };
    list->jumpTo(199);
    frames(1);
    EXPECT_NEAR(top(199) - height(199), -200, .01) << "the last one at the lower edge";
    expectNoHoles();
    list->jumpTo(100);
    frames(1);
    EXPECT_NEAR(top(100), 200, .01);
    for (int i = 0; i < 150; i++) {  // up into rows that nobody has seen, and down again
        const int seen = list->firstVisible() + 1;
        const float before = top(seen), step = i < 100 ? -30 : 30;
        list->setOffset({0, list->offset().y + step});
        frames(1);
        ASSERT_NEAR(top(seen), before + step, .01) << i;
        expectNoHoles();
    }
    EXPECT_LT(list->Content->childCount(), 25);
}

TEST_F(ControlsTest, PickingFindsWidgetsModelsAndBodies) {
    open(R"xml(
      <Box name="Slot" is="Pickable" anchor="left" size="100"><Box name="Icon" size="40" anchor="middle"/></Box>
      <Object anchor="right" size="10"><Figure name="Hero" is="Pickable" scale="100"/></Object>
      <Box name="Lid" anchor="bottom" size="100" cover="true"/>)xml");
    makeFromText(
        R"xml(<Object><Camera position="0 0 -10"/><Block name="Crate" is="Collider, Pickable" scale="30 30 1"/></Object>)xml");
    frames(2);
    auto picked = [](Vec2 point, ObjectRef dragged = {}) {
        ObjectRef found = pick(point, dragged);
        return found ? found->name() : "";
    };
    EXPECT_EQ(picked({50, 360}), "Slot");
    EXPECT_EQ(picked({50, 360}, findShown("Slot")), "Crate");  // what is dragged doesn't hide the place under it
    EXPECT_EQ(picked({1275, 430}), "Hero");
    EXPECT_EQ(picked({640, 50}), "");  // under a cover
    EXPECT_EQ(picked({640, 360}), "Crate");
}

// ---- Scripts ------------------------------------------------------------------------------------------------------

TEST_F(ControlsTest, WaitingGoesOnWhenTheGameBeginsAnew) {
    frames(600);
    Script script("wait 1");
    script.step();
    restartWorld();
    for (int i = 0; i < 70; i++) frames(1), script.step();
    EXPECT_TRUE(script.over());
}

TEST_F(ControlsTest, WhoIsHeardIsToldWhatCantBeDoneAndHeardOn) {
    auto d = open("<Box is=\"Button\" name=\"There\" size=\"100\" click=\"Write(there)\"/>");
    int pipe[2];
    const int input = dup(STDIN_FILENO);
    ASSERT_EQ(::pipe(pipe), 0);
    dup2(pipe[0], STDIN_FILENO);
    const std::string words = "tap Nowhere; dance\ntap There\n";
    ASSERT_EQ(write(pipe[1], words.data(), words.size()), ssize_t(words.size()));
    close(pipe[1]);
    testing::internal::CaptureStderr();
    EXPECT_EQ(after(d, "-"), "there ");
    const std::string told = testing::internal::GetCapturedStderr();
    EXPECT_NE(told.find("Nowhere: nothing"), std::string::npos);
    EXPECT_NE(told.find("dance"), std::string::npos);
    dup2(input, STDIN_FILENO);
    for (int used : {input, pipe[0]}) close(used);
}
