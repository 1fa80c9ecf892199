// What fights ask of figures, labels and effects in the world.
#include "engine/base/xml.h"
#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/screen/screen.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"
#include "engine/world/nav_agent.h"
#include "engine/world/particles.h"
#include "engine/world/path.h"
#include "engine/world/strokes.h"
#include "tests/engine/world_fixture.h"

struct Fighters : WorldTest {
    static Vec3 drawn(Ref<Figure> figure, const char* joint) {
        return figure->pose()[size_t(figure->model().joint(joint))].at;
    }
};

TEST_F(Fighters, ThingsHangWhereTheFigureIsDrawn) {
    struct Case {
        const char *name, *text;
    } cases[] = {
        {"a hero", "<Figure figure='hero'><Object name='T' joint='handR'/></Figure>"},
        {"one that is authored large",
         "<Figure figure='golem' position='3 0 0' scale='2'><Object name='T' joint='handR'/></Figure>"},
    };
    for (auto& c : cases) {
        auto figure = makeFromText(c.text)->get<Figure>();
        EXPECT_LT(distance(figure->object()->below("T")->worldPosition(), drawn(figure, "handR")), .001f) << c.name;
        auto copy = copyOf(figure->object())->get<Figure>();
        EXPECT_LT(distance(copy->object()->below("T")->worldPosition(), drawn(copy, "handR")), .001f) << c.name;
    }
    auto small = Object::make("small")->add<Figure>();
    small->wear(FigureLook{.figure = "beetle", .scale = .5f});
    float height = small->joint("head")->worldPosition().y;
    small->wear(FigureLook{.figure = "beetle"});
    EXPECT_NEAR(small->joint("head")->worldPosition().y, height * 2, .01f);
    EXPECT_THROW(makeFromText("<Figure><Object joint='tailfin'/></Figure>"), AuthoringError);
}

TEST_F(Fighters, AnAttributeOfTwoComponentsNeedsItsOwner) {
    EXPECT_THROW(makeFromText("<Object is='Animator, NavAgent' speed='2'/>"), AuthoringError);
    EXPECT_EQ(makeFromText("<Object is='Animator, NavAgent' NavAgent.speed='2'/>")->get<NavAgent>()->speed, 2);
}

struct Rig : Component {  // a camera that follows when all has moved
    ObjectRef target;
    void onLateFrame() override { object()->setWorldPosition(target->worldPosition() + Vec3{0, 5, -10}); }
};
struct Runner : Component {
    void onFrame() override { object()->translate({.2f, 0, 0}); }
};

TEST_F(Fighters, LabelsStayOverTheirsWhateverTheCamerasDo) {
    auto hero = Object::make("hero");
    hero->add<Runner>();
    auto label = makeFromText("<Screen><Label name='L' text='1'/></Screen>")->child("L");
    label->add<Follow>()->target = hero;
    auto camera = Object::make("rig")->add<Camera>();
    camera->leads = true;
    camera->order = 1;
    camera->object()->add<Rig>()->target = hero;
    auto off = [&] {
        Vec2 should = Screen::toWorld(camera->toScreen(hero->worldPosition()).xy());
        return std::fabs(label->worldPosition().x - should.x);
    };
    frames(20);
    EXPECT_LT(off(), .01f) << "the rig was made later";
    auto scene = Object::make("skill scene");
    scene->setPosition({30, 0, 0});
    scene->add<Camera>();
    frames(2);
    EXPECT_LT(off(), .01f) << "another camera is drawn first";
    hero->get<Runner>()->disable();
    camera->object()->get<Rig>()->disable();
    frames(1);
    Vec3 before = label->worldPosition();
    hero->destroy();
    frames(2);
    EXPECT_LT(distance(label->worldPosition(), before), .01f) << "who is gone keeps his last place";
}

TEST_F(Fighters, PausesOfATrailLeaveNoBand) {
    auto o = makeFromText("<Trail lasts='9' edge='0 -1 0'/>");
    auto step = [&](Vec3 way) {
        o->translate(way);
        frames(1);
    };
    for (int i = 0; i < 4; i++) step({.5f, 0, 0});
    Picture seen;
    o->get<Trail>()->show(seen);
    ASSERT_FALSE(seen.puffs.empty());
    EXPECT_NEAR(seen.puffs[0].stretch.y, -.5f, .01f) << "it is as wide as the blade";
    o->get<Trail>()->disable();
    step({50, 0, 0});
    o->get<Trail>()->enable();
    for (int i = 0; i < 3; i++) step({.5f, 0, 0});
    seen.clear();
    o->get<Trail>()->show(seen);
    for (const Puff& puff : seen.puffs) EXPECT_GT(puff.at.x, 45);
}

TEST_F(Fighters, RoadsAreTravelledEvenly) {
    auto road =
        makeFromText("<Path><Object/><Object position='1 0 0'/><Object position='10 0 0'/></Path>")->get<Path>();
    EXPECT_NEAR(road->at(.5f).x, road->length() / 2, .2f);
    EXPECT_NEAR(road->direction(.3f).x, 1, .01f);
    road->closed = true;
    EXPECT_EQ(road->at(1), road->at(0));
}

TEST_F(Fighters, AGoalCountsAtOnce) {
    auto agent = Object::make("a")->add<NavAgent>();
    agent->walkTo({10, 0, 0});
    EXPECT_EQ(agent->remaining(), 10);
}
