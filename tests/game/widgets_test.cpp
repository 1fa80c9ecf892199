#include "engine/app/script.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/screen/layout.h"
#include "engine/world/particles.h"
#include "game/ui/base_panel.h"
#include "game/ui/button_effects.h"
#include "game/ui/panel_layer.h"
#include "game/ui/screen_adaptation.h"
#include "game/ui/ui_tweens.h"
#include "tests/game/game_fixture.h"

namespace {
struct Tally : AnyPanel {
    std::string heard;
    void Write(std::string what) { heard += what + " "; }
    DESCRIBE(Tally, calls(Write))
};
struct WidgetsTest : GameTest {
    WidgetsTest() { game.wait(1); }
    Ref<Tally> make(std::string inside, std::string name = "HerosPanel") {
        auto made = makeFromText("<Screen is=\"Tally\" NotNeedReturn=\"true\">" + inside + "</Screen>", {.name = name})
                        ->get<Tally>();
        game.frames(2);
        return made;
    }
    std::string play(Ref<Tally> tally, std::string commands) {
        tally->heard.clear();
        game.play(commands);
        return tally->heard;
    }
};
}

TEST_F(WidgetsTest, ADoubleTapCountsOnceWhicheverButtonsItHits) {
    auto t = make(R"xml(<Row><Button name="A" text="甲" click="Write(a)" clickInterval="0"/>
        <Button name="B" text="乙" click="Write(b)" needOpenObject="true" SomeObject="Lamp, A" OpenOfSomeObject="1,0"
                needChangeScale="true" EndVec="1.1 .9"/></Row>
        <Box name="Lamp" active="false" size="9" anchor="top"/>)xml");
    EXPECT_EQ(play(t, "tap A; wait .04; tap A; wait .04; tap B; wait .25; tap A; wait .25"), "a a ");
    Vec2 b = middleOf(findShown("B"));
    EXPECT_EQ(play(t, fillIn("press {0} {1}; wait .1", b.x, b.y)), "");
    EXPECT_EQ(findShown("B")->scale(), (Vec3{1.1f, .9f, 0}));
    EXPECT_EQ(play(t, fillIn("release {0} {1}; wait .1", b.x, b.y)), "b ");
    EXPECT_TRUE(findShown("Lamp"));
    EXPECT_FALSE(findShown("A"));
    EXPECT_EQ(findShown("B")->scale(), (Vec3{1, 1, 0}));
}

TEST_F(WidgetsTest, ListenersHearWhatHappensBesideTheButton) {
    auto t = make(
        R"xml(<Box name="Area" size="200"/><Box name="Held" size="100" anchor="left" is="ButtonLongClikc" LongClickEvent="Write(held)"/>)xml");
    std::string heard;
    auto say = [&](std::string what) {
        return EventTrgListen::VoidDelegate([&heard, what](ObjectRef o) { heard += what + ":" + o->name() + " "; });
    };
    auto area = EventTrgListen::Get(findShown("Area"));
    EXPECT_EQ(EventTrgListen::Get(area->object()), area);
    EXPECT_FALSE(EventTrgListen::Get({}));
    area->onDown = say("down"), area->onUp = say("up"), area->onClick = say("click"), area->onSelect = say("select"),
    area->onDragOut = say("out");
    Vec2 moved;
    area->onDrag = [&](ObjectRef, Vec2 way) { moved += way; };
    play(t, "press 640 360; move 700 360; move 710 365; release 710 365");
    EXPECT_EQ(heard, "select:Area down:Area out:Area up:Area click:Area ");
    EXPECT_EQ(moved, (Vec2{70, 5}));
    EXPECT_EQ(play(t, "press 50 360; wait 1.1; release 50 360; wait 1"), "held held held held ");
}

TEST_F(WidgetsTest, MotionsBeginAnewWithEachShowing) {
    auto t = make(
        R"xml(<Box name="Star" size="50" is="DoSth" IgnoreTime="true" doScale="true" startScale="0" endScale="2" Slife=".2"
          ScaleEaseType="Linear" ScaleCompleteFuntion="Write(done)" doAlpha="true" startAlpha=".5" ALife="1" doRotate="true"
          EndRotate="0 0 90" Rlife=".2" RotateMode="LocalAxisAdd" RotateLoop="true"/>)xml");
    auto star = findShown("Star");
    int once = 0;
    star->get<DoSth>()->ScaleCompleteFuntion.add([&] { once++; });
    Clock::setScale(0);
    game.frames(4);
    EXPECT_NEAR(star->scale().x, 1, .01);  // two frames have passed before
    EXPECT_NEAR(star->angles().z, 45, .5);
    star->hide();
    game.wait(1);
    EXPECT_EQ(t->heard, "");
    for (int i = 0; i < 2; i++) {
        star->hide();
        star->show();
        EXPECT_EQ(star->scale(), Vec3());
        EXPECT_EQ(star->get<Group>()->alpha, .5f);
        game.wait(1.2f);
    }
    EXPECT_EQ(star->scale(), (Vec3{2, 2, 2}));
    EXPECT_EQ(t->heard, "done done ");
    EXPECT_EQ(once, 1);
}

TEST_F(WidgetsTest, PicturesAndNeighboursFollowWhatAButtonCanDo) {
    auto t = make(R"xml(<Box name="Open" size="9"/><Box name="Closed" size="9"/>
        <Image name="Go" sprite="gift" is="MButton, ButtonCandy, SetTrueOrNot" size="50" click="Write(go)" ButtonCandy.disable="lock">
          <set field="sthToTrueOrNot"><item Sth="Open" isSynchronous="true"/><item Sth="Closed"/></set></Image>)xml");
    auto go = findShown("Go");
    EXPECT_TRUE(findShown("Open"));
    EXPECT_FALSE(findShown("Closed"));
    go->get<ButtonCandy>()->SetEnable(false);
    EXPECT_EQ(go->get<Image>()->overrideSprite, findSprite("lock"));
    EXPECT_EQ(play(t, "tap Go; wait .1"), "");
    go->get<ButtonCandy>()->SetEnable(true);
    EXPECT_EQ(go->get<Image>()->overrideSprite, findSprite("gift"));
    EXPECT_EQ(play(t, "tap Go; wait .1"), "go ");
    go->hide();
    EXPECT_TRUE(findShown("Closed"));
    EXPECT_FALSE(findShown("Open"));
}

TEST_F(WidgetsTest, CellsFillWholeRowsAndSurplusOnesGo) {
    auto t = make(
        R"xml(<Grid name="Bag" size="10" cellSize="80 90" gap="20 10"/><Box name="Cell" size="80" active="false"/>)xml");
    auto bag = t->child("Bag"), cell = t->child("Cell");
    std::string made;
    t->CreatBackpackCell(
        cell, bag, 0, 5, 4, [&](ObjectRef o) { made += o->name() + " "; }, "item");
    EXPECT_EQ(made, "item0 item1 item2 item3 item4 item5 item6 item7 ");
    EXPECT_EQ(bag->size(), (Vec2{400, 200}));
    for (auto& c : bag->children()) c->destroyNow();
    t->CreatBackpackCell(cell, bag, 3, 2, 4);
    EXPECT_EQ(bag->childCount(), 5);
    t->CreatBackpackCell(cell, bag, 0, 25, 1);
    std::vector<int> records(30);
    t->CheckCellnum(bag, 7, 6, 3, &records);
    EXPECT_EQ(bag->childCount(), 18);
    EXPECT_EQ(records.size(), 18u);
    EXPECT_EQ(bag->size(), (Vec2{600, 300}));
    t->SetShowStar(bag, 3);
    EXPECT_TRUE(bag->child(2)->shown());
    EXPECT_FALSE(bag->child(3)->shown());
}

TEST_F(WidgetsTest, ModelsAreReplacedAndDelaysEndWithThePanel) {
    auto t = make("<Object name=\"Stand\" size=\"9\"/>");
    auto stand = t->child("Stand"), knight = Object::makeHidden("knight"), witch = Object::makeHidden("witch");
    t->SetModel(stand, knight);
    ObjectRef first = stand->child(0);
    first->hide();
    t->SetModel(stand, knight);
    EXPECT_EQ(stand->child(0), first);
    EXPECT_TRUE(first->shown());
    t->SetModelNotImmediate(stand, witch);
    EXPECT_TRUE(first);
    game.frames();
    EXPECT_FALSE(first);
    EXPECT_EQ(stand->child(0)->name(), "witch");
    int runs = 0;
    t->DelayAction(.5f, [&] { runs++; });
    game.wait(.6f);
    t->DelayAction(.5f, [&] { runs++; });
    t->object()->hide();
    game.wait(.6f);
    EXPECT_EQ(runs, 1);
}

TEST_F(WidgetsTest, MarkedPartsLieOverTheirPanel) {
    auto t = make(R"xml(<Object size="9" name="Window" is="ResetPanelLayer" Layer="201">
        <Object size="9" name="Badge" is="ResetPanelChilrenLayer" ThisLayer="5"/>
        <Particles name="Sparks" is="ResetPanelChilrenLayer" ThisLayer="2"/>
        <Object size="9" name="Other" is="ResetPanelChilrenLayerForSpeacial" ThisLayer="9"/></Object>)xml");
    auto window = t->child("Window");
    EXPECT_EQ(window->get<Canvas>()->order, 201);
    EXPECT_EQ(window->child("Badge")->get<Canvas>()->order, 206);
    EXPECT_EQ(window->child("Sparks")->get<Particles>()->order, 203);
    EXPECT_FALSE(window->child("Other")->get<Canvas>());
    window->hide();
    window->get<ResetPanelLayer>()->Layer = 301;
    window->get<ResetPanelLayer>()->SetLayer();
    EXPECT_EQ(window->get<Canvas>()->order, 201);
    window->show();
    EXPECT_EQ(window->child("Badge")->get<Canvas>()->order, 306);
}

TEST_F(WidgetsTest, PlacesAreToldInPixels) {
    Screen::setPixels({1920, 1080});
    auto t = make("<Box name=\"Advert\" size=\"100 50\" anchor=\"bottom left\" offset=\"20 10\"/>");
    auto tool = ScreenCoordinateConvertTool::Instance();
    ScreenInfo whole = tool->GetScreenInfo(t->object()), advert = tool->GetScreenInfo(t->child("Advert"));
    EXPECT_EQ(whole.TopLeftPos, (Vec2{0, 1080}));
    EXPECT_EQ(whole.Width, 1920);
    EXPECT_EQ(advert.Left, 30);
    EXPECT_EQ(advert.Width, 150);
    EXPECT_EQ(advert.Top, 1080 - 90);
}
