#include "engine/core/animator.h"

#include "engine/core/template.h"
#include "tests/engine/world_fixture.h"

struct AnimatorTest : WorldTest {
    ObjectRef figure = makeFromText(
        "<Object is=\"Animator\" animations=\"hero\"><Object name=\"body\" position=\"0 1 0\"><Object name=\"armR\"/></Object></Object>");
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
    animator->play("NoSuchState");
    EXPECT_EQ(animator->state(), "Idle");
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
