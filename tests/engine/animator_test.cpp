#include "engine/core/animator.h"

#include "engine/core/animation_set.h"
#include "engine/core/template.h"
#include "engine/world/figure.h"
#include "tests/engine/world_fixture.h"

struct AnimatorTest : WorldTest {
    ObjectRef figure = makeFromText(
        "<Object is=\"Animator\" animations=\"hero\"><Object name=\"body\" position=\"0 1 0\"><Object "
        "name=\"armR\"/></Object></Object>");
    Ref<Animator> animator = figure->get<Animator>();
};

TEST_F(AnimatorTest, StateAndTimeAreRightAtOnceAndGoOnGrowing) {
    EXPECT_EQ(animator->state(), "Idle");
    frames(100, .05f);
    EXPECT_NEAR(animator->normalizedTime(), 5 / 2.4f, .01f);  // a looping one counts its rounds
    animator->play("Dead", .5f);
    EXPECT_EQ(animator->state(), "Dead");
    EXPECT_EQ(animator->normalizedTime(), .5f);
    frames(100, .05f);
    EXPECT_EQ(animator->state(), "Dead");  // nothing follows it
    EXPECT_GT(animator->normalizedTime(), 4);
    animator->play("Wave");
    frames(40, .05f);
    EXPECT_EQ(animator->state(), "Idle");  // its follower
    animator->speed = 0;
    float held = animator->normalizedTime();
    frames(5);
    EXPECT_EQ(animator->normalizedTime(), held);
}

TEST_F(AnimatorTest, HarmlessWhenHiddenOrAbsentAndStartsAfreshWhenShown) {
    EXPECT_EQ(animator->length("NoSuchState"), animator->length("Idle"));  // its stand-in
    figure->hide();
    animator->play("Run");
    frames(2);
    EXPECT_EQ(animator->state(), "Idle");
    figure->show();
    animator->play("Run");
    frames(10);
    figure->hide();
    figure->show();
    EXPECT_EQ(animator->state(), "Idle");
    EXPECT_EQ(animator->normalizedTime(), 0);
    animator->disable();
    animator->play("Run");
    EXPECT_EQ(animator->state(), "Idle");
    EXPECT_TRUE(errors.empty());
}

TEST_F(AnimatorTest, MovesJointsFromTheirRestAndReturnsThem) {
    auto body = figure->child("body"), arm = body->child("armR");
    animator->play("Win");
    frames(27);  // .45 s: high in the air, an arm up
    EXPECT_NEAR(body->position().y, 1.3f, .01f);
    EXPECT_GT((arm->rotation() * -Vec3::up()).y, .9f);
    animator->play("NormalHurt", 1);
    frames(1);
    EXPECT_NEAR(body->position().y, 1, .001f);
}

struct StepCounter : Component {
    int steps = 0;
    void Step() { steps++; }
    DESCRIBE(StepCounter, calls(Step))
};

TEST_F(AnimatorTest, StatesShowOtherClipsUnderTheirOwnName) {
    AnimationSet::add("t_moves", R"(<animations missing="Idle">
        <state name="Idle" length="1" loops="true"><track both="arm" turn="0: 0 0 30"/></state>
        <state name="Skill0" length="1" next="Idle" by="variant" choices="A,B"/>
        <state name="A" length="1"><track of="armR" turn="0: 0 0 0"/></state>
        <state name="B" length="2"><event at=".5" call="Step"/><track of="armR" turn="0: 0 0 90"/></state>
        <grip name="pole" under="Idle"><hold of="armR" turn="0 0 70"/></grip>
      </animations>)");
    auto o = makeFromText(
        "<Object is='Animator, StepCounter' animations='t_moves'><Object name='armR'/><Object name='armL'/></Object>");
    auto a = o->get<Animator>();
    auto roll = [&](const char* arm) {
        float angle = o->child(arm)->angles().z;
        return std::lround(angle > 180 ? angle - 360 : angle);
    };
    EXPECT_EQ(roll("armR"), 30);
    EXPECT_EQ(roll("armL"), -30) << "the other side is mirrored";

    a->setNumber("variant", 1);
    a->play("Skill0");
    frames(60);
    EXPECT_NEAR(a->normalizedTime(), .5f, .02f) << "the chosen clip lasts two seconds";
    EXPECT_EQ(o->get<StepCounter>()->steps, 1);
    EXPECT_EQ(roll("armR"), 90);
    frames(62);
    EXPECT_EQ(a->state(), "Idle");

    a->setMove("Skill1", {"B", 2, true});
    a->play("Skill1");
    frames(30);
    EXPECT_EQ(a->state(), "Skill1");
    EXPECT_NEAR(a->normalizedTime(), .5f, .02f);
    EXPECT_EQ(roll("armL"), -90);
    EXPECT_EQ(roll("armR"), 0);

    a->hold = "pole";
    a->play("Idle");
    EXPECT_EQ(roll("armR"), 70);
    EXPECT_EQ(roll("armL"), -30);
    a->play("NoSuchState");
    EXPECT_EQ(a->state(), "NoSuchState");
    EXPECT_FALSE(a->has("NoSuchState"));
    frames(70);
    EXPECT_GT(a->normalizedTime(), 1) << "who waits for its end gets on";
}

TEST_F(AnimatorTest, LoopsTellEachEventOnceARound) {
    AnimationSet::add("t_loop", R"(<animations><state name="Run" length="1" loops="true">
        <event at="0" call="Step"/><event at=".5" call="Step"/></state></animations>)");
    auto o = makeFromText("<Object is='Animator, StepCounter' animations='t_loop'/>");
    for (float pace : {.0625f, 1 / 60.f, .09f}) {  // the first one meets the events exactly
        o->get<Animator>()->play("Run");
        o->get<StepCounter>()->steps = 0;
        frames(int(std::lround(3 / pace)), pace);
        EXPECT_EQ(o->get<StepCounter>()->steps, 6) << pace;
    }
}

TEST_F(AnimatorTest, RaisedHandsAreOverTheVisor) {
    auto f = Object::make("f")->add<Figure>();
    f->wear(FigureLook{});
    auto a = f->object()->add<Animator>();
    a->use("hero");
    a->play("Wave", .5f);
    constexpr float kVisor = .1f;  // half its height
    EXPECT_GT(f->joint("handR")->worldPosition().y, f->joint("head")->worldPosition().y + kVisor);
}

TEST_F(AnimatorTest, AnotherFormRestsOnItsOwnJoints) {
    auto f = Object::make("f")->add<Figure>();
    f->wear(FigureLook{});
    auto a = f->object()->add<Animator>();
    a->use("hero");
    Quat rest = f->joint("armR")->rest()->turn;
    a->play("Attack2");
    frames(14);
    a->use("foe");  // in the middle of a blow
    a->play("Idle");
    EXPECT_LT(angleBetween(rest, f->joint("armR")->rotation()), 10);
    f->wear(FigureLook{.figure = "drone"});
    a->play("Idle");
    auto still = Object::make("g")->add<Figure>();
    still->wear(FigureLook{.figure = "drone"});
    EXPECT_NEAR(f->joint("body")->position().y, still->joint("body")->position().y, .06f);
}
