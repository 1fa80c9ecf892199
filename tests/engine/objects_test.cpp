#include "tests/engine/world_fixture.h"

namespace {
std::string diary;  // what the hooks below wrote, "A+" for A's enabled hook and so on

struct Witness : Component {
    std::string sign = "?";
    std::function<void(Witness&, char)> also;
    void write(char what) {
        diary += sign + what + " ";
        if (also) also(*this, what);
    }
    void onCreated() override { write('c'); }
    void onEnabled() override { write('+'); }
    void onStarted() override { write('s'); }
    void onFrame() override { write('f'); }
    void onLateFrame() override { write('l'); }
    void onDisabled() override { write('-'); }
    void onDestroyed() override { write('x'); }
    DESCRIBE(Witness, fields(sign))
};
struct EarlyWitness : Witness {
    DESCRIBE(EarlyWitness, order(-1))
};

struct ObjectsTest : WorldTest {
    ObjectsTest() { diary.clear(); }
    static Ref<Witness> witness(ObjectRef on, std::string sign) {
        auto w = on->add<Witness>();
        w->sign = sign;
        return w;
    }
    static std::string read() { return std::exchange(diary, ""); }
};
}

TEST_F(ObjectsTest, HooksFollowTheEffectiveStateInsideTheCall) {
    auto parent = Object::makeHidden("parent"), child = Object::make("child", parent);
    witness(parent, "P");
    witness(child, "C");
    EXPECT_EQ(read(), "");
    parent->show();
    EXPECT_EQ(read(), "Pc P+ Cc C+ ");
    parent->show();
    child->show();
    EXPECT_EQ(read(), "");
    frames(2);
    EXPECT_EQ(read(), "Ps Cs Pf Cf Pl Cl Pf Cf Pl Cl ");
    parent->hide();
    child->hide();
    parent->show();
    EXPECT_EQ(read(), "P- C- P+ ");
    child->get<Witness>()->disable();
    child->show();
    EXPECT_EQ(read(), "");
    child->get<Witness>()->enable();
    parent->destroyNow();
    EXPECT_EQ(read(), "C+ P- C- Px Cx ");
    EXPECT_FALSE(parent);
    EXPECT_EQ(child, nullptr);
    EXPECT_THROW(child->hide(), NoneError);
}

TEST_F(ObjectsTest, StartedHooksRunBeforeAnyFrameHookByTypeNumber) {
    auto a = Object::make("a");
    witness(a, "A");
    auto early = a->add<EarlyWitness>();
    early->sign = "E";
    read();
    early->also = [&](Witness&, char what) {
        if (what == 's') witness(a, "N");  // made while starting: still starts before the frame hooks
    };
    frames(1);
    EXPECT_EQ(read(), "Es ?c ?+ As Ns Ef Af Nf El Al Nl ");
}

TEST_F(ObjectsTest, HooksMayHideDestroyAndOpenWhileTheyRun) {
    auto host = Object::makeHidden("host"), other = Object::makeHidden("other");
    witness(other, "O");
    auto w = witness(host, "H");
    w->also = [&](Witness& self, char what) {
        if (what != '+') return;
        other->show();
        self.object()->hide();
        diary += "on ";
    };
    host->show();
    EXPECT_EQ(read(), "Hc H+ Oc O+ H- on ");
    EXPECT_FALSE(host->active());
    w->also = [&](Witness& self, char what) {
        if (what == 'f') self.object()->destroyNow(), diary += self.sign;  // its code runs on
    };
    host->show();
    frames(1);
    EXPECT_EQ(read(), "H+ Os Hs Of Hf H- Hx HOl ");
}

TEST_F(ObjectsTest, AllHearOfItWhenAHookShowsAgainWhatIsBeingHidden) {
    auto parent = Object::make("parent"), child = Object::make("child", parent);
    auto w = witness(parent, "P");
    witness(child, "C");
    read();
    w->also = [parent](Witness&, char what) {
        if (what == '-') parent->show();
    };
    parent->hide();
    EXPECT_EQ(read(), "P- C- P+ C+ ");
}

TEST_F(ObjectsTest, DestroyedThingsLeaveSearchesAtOnceAndGoAtTheEndOfTheFrame) {
    auto list = Object::make("list");
    for (int i = 0; i < 3; i++) Object::make("cell" + std::to_string(i), list);
    auto cell = list->child(1);
    witness(cell, "C");
    read();
    for (auto& child : list->children()) child->destroy();
    EXPECT_EQ(list->childCount(), 0);
    EXPECT_FALSE(list->child("cell1"));
    EXPECT_FALSE(Object::find("cell1"));
    EXPECT_FALSE(findFirst<Witness>());
    EXPECT_TRUE(cell);
    EXPECT_EQ(cell->name(), "cell1");
    Object::make("new", list);
    EXPECT_EQ(list->child(0)->name(), "new");
    frames(1);
    EXPECT_EQ(read(), "Cs Cf Cl C- Cx ");
    EXPECT_FALSE(cell);

    auto late = Object::make("late");
    late->destroyAfter(.05f);
    frames(2);
    EXPECT_TRUE(late);
    frames(2);
    EXPECT_FALSE(late);
}

TEST_F(ObjectsTest, PreparedObjectsAreCreatedButNotEnabled) {
    auto panel = Object::makeHidden("panel");
    witness(Object::make("part", panel), "P");
    witness(Object::makeHidden("closed", panel), "Q");
    panel->prepare();
    EXPECT_EQ(read(), "Pc ");
    panel->show();
    EXPECT_EQ(read(), "P+ ");
}

TEST_F(ObjectsTest, ASearchRunsTheCreatedHookOfWhatItFinds) {
    auto root = Object::makeHidden("root");
    auto first = witness(Object::make("first", root), "1");
    witness(Object::make("second", root), "2");
    first->also = [&](Witness& self, char what) {
        if (what == 'c') diary += self.object()->parent()->child("second")->get<Witness>()->sign + "found ";
    };
    root->show();
    EXPECT_EQ(read(), "1c 2c 2found 1+ 2+ ");
    EXPECT_EQ(root->below<Witness>(), first);
    EXPECT_EQ(root->child(1)->above<Witness>()->sign, "2");
    root->child(0)->hide();
    EXPECT_EQ(root->allBelow<Witness>().size(), 1u);
    EXPECT_EQ(root->allBelow<Witness>(Hidden::With).size(), 2u);
}

TEST_F(ObjectsTest, AFailingHookIsLoggedWithItsOriginAndTheOthersRun) {
    auto a = Object::make("a"), b = Object::make("b");
    witness(a, "A")->also = [](Witness&, char what) {
        if (what == 'f') throw std::runtime_error("broken");
    };
    witness(b, "B");
    read();
    frames(1);
    EXPECT_EQ(read(), "As Bs Af Bf Al Bl ");
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("Witness on \"a\""), std::string::npos) << errors[0];
    EXPECT_NE(errors[0].find("broken"), std::string::npos) << errors[0];
}

TEST_F(ObjectsTest, PlacementsAndRectanglesAreRightAtAnyMoment) {
    auto turntable = Object::make("turntable"), arm = Object::make("arm", turntable);
    turntable->setPosition({10, 0, 0});
    turntable->setAngles({0, 90, 0});  // clockwise from above: forward now points right
    turntable->setScale(2);
    arm->setPosition({0, 0, 1});
    Vec3 p = arm->worldPosition();
    EXPECT_NEAR(p.x, 12, 1e-5);
    EXPECT_NEAR(p.z, 0, 1e-5);
    arm->moveUnder(nullptr);
    EXPECT_NEAR(distance(arm->worldPosition(), p), 0, 1e-5);
    EXPECT_NEAR(arm->scale().x, 2, 1e-5);

    auto screen = Object::make("screen");
    screen->giveRect();
    screen->setSize({1280, 720});
    auto card = Object::make("card", screen);
    card->giveRect();
    card->stretch(20, 10, 40, 30);
    EXPECT_EQ(card->size(), (Vec2{1220, 680}));
    EXPECT_EQ(card->worldBox().low, (Vec2{-620, -350}));
    card->setPivot({0, 0});
    card->setAnchors({1, 1}, {1, 1});
    card->setSize({100, 50});
    card->setOffset({-100, -50});
    EXPECT_EQ(card->worldPosition(), (Vec3{540, 310, 0}));
    screen->setSize({1000, 720});
    EXPECT_EQ(card->worldPosition(), (Vec3{400, 310, 0}));
    card->setPosition({0, 0, 0});
    EXPECT_EQ(card->worldPosition(), (Vec3{}));
}
