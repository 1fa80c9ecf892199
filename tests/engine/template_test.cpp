#include "engine/core/template.h"

#include "engine/base/xml.h"
#include "engine/core/animator.h"
#include "engine/core/tween.h"
#include "tests/engine/world_fixture.h"

namespace {
struct Award {
    int id = 0;
    std::vector<int> counts;
    DESCRIBE(Award, fields(id, counts))
};
struct Lamp : Component {
    float power = 0;
    Colour glow;
    Event<> lit;
    Event<int> dimmed;
    DESCRIBE(Lamp, fields(power, glow, lit, dimmed))
};
struct Board : Component {
    Ref<Lamp> Red;
    ObjectRef Nail;
    std::vector<Ref<Lamp>> Lamps;
    std::vector<Award> awards;
    std::string heard;
    void Ring() { heard += "ring "; }
    void Count(int n) { heard += std::to_string(n) + " "; }
    void Point(Ref<Object> at) { heard += at->name() + " "; }
    DESCRIBE(Board, fields(Red, Lamps, awards), optional(Nail), calls(Ring, Count, Point))
};
struct TemplateTest : WorldTest {};
const char* board = R"xml(
<Object is="Board" name="board">
  <set field="awards"><item id="3" counts="1,2"/><item id="4"/></set>
  <Object name="Lamps">
    <Lamp name="Red" power="2.5" lit="Ring; Count(7)" dimmed="Count"/>
    <Object><Lamp name="Blue" glow="#FF000080" lit="Point(Blue)"/></Object>
    <Lamp name="Green" active="false" lit="board.Ring"/>
  </Object>
</Object>)xml";
}

TEST_F(TemplateTest, FillsFieldsListsAndEventsAndAimsThemInsideEachCopy) {
    auto first = makeFromText(board)->get<Board>(), second = copyOf(first->object(), {.name = "other"})->get<Board>();
    EXPECT_EQ(second->object()->name(), "other");
    EXPECT_EQ(second->Red->object()->parent()->parent(), second->object());
    EXPECT_NE(second->Red, first->Red);
    EXPECT_EQ(second->Lamps.size(), 2u);  // the lamps that hang directly below "Lamps"
    EXPECT_FALSE(second->Nail);
    EXPECT_EQ(second->Red->power, 2.5f);
    EXPECT_EQ(second->awards[0].counts, (std::vector{1, 2}));
    second->Red->lit();
    second->Red->dimmed(9);
    second->object()->below("Blue")->get<Lamp>()->lit();
    EXPECT_EQ(second->heard, "ring 7 9 Blue ");
    EXPECT_EQ(first->heard, "");
    second->Red->lit.removeAll();  // only what code has added
    second->Red->lit();
    EXPECT_EQ(second->heard, "ring 7 9 Blue ring 7 ");
}

TEST_F(TemplateTest, MistakesNameFileAndLine) {
    struct {
        const char *text, *complaint;
    } cases[] = {
        {"<Object>\n <Lantern/></Object>", "text:2: there is no component or element \"Lantern\""},
        {"<Object>\n\n <Lamp colour=\"1\"/></Object>", "text:3: unknown attribute \"colour\""},
        {"<Lamp power=\"much\"/>", "text:1: power=\"much\": a number expected"},
        {"<Lamp lit=\"Explode\"/>", "text:1: nothing here can do \"Explode\""},
        {"<Object is=\"Board\"><Lamp name=\"Red\" lit=\"Count\"/><Object name=\"Lamps\"/></Object>",
         "text:1: \"Count\" needs a value"},
        {"<Object is=\"Board\"><Object name=\"Lamps\"/></Object>", "text: Board needs an object \"Red\""},
        {"<Object is=\"Board\"><Object is=\"Board\" Lamps=\"Red\"><Lamp name=\"Red\"/></Object></Object>",
         "text: Board needs an object \"Red\" of its own"},
        {"<Object>\n<Lamp></Object>", "text:2: "},
    };
    for (auto& c : cases) try {
            makeFromText(c.text);
            ADD_FAILURE() << c.text;
        } catch (const AuthoringError& e) {
            EXPECT_NE(std::string(e.what()).find(c.complaint), std::string::npos) << e.what();
        }
}

TEST_F(TemplateTest, PlaceAndFieldsAreSetBeforeAnyHookRuns) {
    static std::string seen;
    struct Looker : Component {
        void onCreated() override { seen = object()->parent()->name() + "/" + object()->name() + object()->tag; }
    };
    auto original = Object::makeHidden("pattern"), parent = Object::make("parent");
    original->add<Looker>();
    auto copy = copyOf(original, {.parent = parent, .name = "copy", .before = [](Object& o) { o.tag = "!"; }});
    EXPECT_EQ(seen, "");
    copy->show();
    EXPECT_EQ(seen, "parent/copy!");
}

TEST_F(TemplateTest, TweensLastExactlyAndNewerOnesTakeOver) {
    auto o = Object::make("o");
    std::string done;
    moveTo(o, {10, 0, 0}, .5f).ease(Ease::Linear).onDone(Action<>([&] { done += "a"; }));
    frames(25, .01f);
    EXPECT_NEAR(o->position().x, 5, .01);
    moveTo(o, {0, 0, 0}, .1f).onDone(Action<>([&] { done += "b"; }));
    frames(10, .01f);
    EXPECT_EQ(o->position(), Vec3{});
    EXPECT_EQ(done, "b");
    frames(15, .01f);
    EXPECT_EQ(o->position(), Vec3{});  // the older one only keeps its appointment
    EXPECT_EQ(done, "ba");

    auto pulse = scaleTo(o, {2, 2, 2}, .1f).ease(Ease::Linear).loops(-1, Loop::ThereAndBack);
    frames(15, .01f);
    EXPECT_NEAR(o->scale().x, 1.5f, .01);
    o->hide();
    scaleTo(o, {5, 5, 5}, .1f);
    frames(10, .01f);
    EXPECT_EQ(o->scale().x, 5);
    frames(2, .01f);
    EXPECT_LT(o->scale().x, 2.1f);  // the endless one has it again
    Clock::setScale(0);
    moveTo(o, {1, 1, 1}, .1f).unscaled();
    frames(11, .01f);
    EXPECT_EQ(o->position(), (Vec3{1, 1, 1}));
    o->destroy();
    frames(2);
    EXPECT_FALSE(pulse.running());
    EXPECT_TRUE(errors.empty());
}

TEST_F(TemplateTest, ShakesAddUpAndLeaveNoTrace) {
    auto o = Object::make("camera");
    for (int i = 0; i < 12; i++) {
        shake(o, .25f, {.5f, .5f, 0}, 10);
        frames(5);
        EXPECT_EQ(o->position(), Vec3{});  // only pictures show it
    }
    EXPECT_GT(o->shift.length(), 0);
    stopTweens(o);
    frames(1);
    EXPECT_LT(o->shift.length(), 1e-5f);
}
