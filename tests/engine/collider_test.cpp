#include "engine/world/mover.h"
#include "tests/engine/world_fixture.h"

namespace {

std::vector<std::string> contacts;

struct Listener : Component {
    void onStarted() override { started = true; }
    void onContact(ObjectRef other) override {
        contacts.push_back(object()->name() + " met " + other->name());
        EXPECT_TRUE(started) << "contacts come after the started hook";
    }
    void onContactEnd(ObjectRef other) override { contacts.push_back(object()->name() + " left " + other->name()); }
    bool started = false;
};

struct Bomb : Component {  // hides itself on contact, like anything pooled
    void onContact(ObjectRef other) override {
        contacts.push_back("hit " + other->name());
        object()->hide();
        throw std::runtime_error("boom");
    }
};

struct Bodies : WorldTest {
    Bodies() { contacts.clear(); }
    ObjectRef make(const char* name, Vec3 at, int layer = 0) {
        auto o = Object::makeHidden(name);
        o->setPosition(at);
        o->layer = layer;
        return o;
    }
    ObjectRef fighter(const char* name, Vec3 at, int layer) {
        auto o = make(name, at, layer);
        o->add<Mover>()->radius = 1;
        o->show();
        return o;
    }
    ObjectRef volume(const char* name, Vec3 at, ObjectRef parent = {}) {
        auto o = make(name, at);
        if (parent) o->setParent(parent);
        o->add<Collider>()->trigger = true;
        return o;
    }
    std::string listen(int count = 2) {  // what is heard in so many frames, sorted
        contacts.clear();
        frames(count);
        std::sort(contacts.begin(), contacts.end());
        std::string all;
        for (auto& one : contacts) all += (all.empty() ? "" : ", ") + one;
        return all;
    }
};

}  // namespace

TEST_F(Bodies, BothSidesHearOfAContactOnce) {
    auto hero = fighter("hero", {}, kGhostLayer);
    hero->add<Listener>();
    auto area = volume("area", {0, 1, 0});
    area->add<Listener>();
    auto shield = volume("shield", {0, 1, 0}, hero);  // one's own volumes don't count
    shield->add<Listener>();
    shield->show();
    EXPECT_EQ(listen(3), "");
    area->show();
    EXPECT_EQ(listen(4), "area met hero, area met shield, hero met area, shield met area");
    hero->setPosition({50, 0, 0});
    EXPECT_EQ(listen(), "area left hero, area left shield, hero left area, shield left area");
    hero->setPosition({});
    listen();
    hero->destroy();
    EXPECT_EQ(listen(), "") << "nobody hears of the destroyed";
    EXPECT_TRUE(errors.empty());
}

TEST_F(Bodies, PooledVolumesHitAnewAtEachShowingAndStopWhenHidden) {
    fighter("one", {0, 0, 3}, kEnemyLayer);
    fighter("two", {0, 0, 8}, kEnemyLayer);
    auto bullet = volume("bullet", {0, 1, 0});
    bullet->add<Bomb>();
    for (int flight = 0; flight < 3; flight++) {
        bullet->setPosition({0, 1, -5});
        bullet->show();
        frames(1);
        bullet->setPosition({0, 1, 15});  // past both in one frame
        EXPECT_EQ(listen(), "hit one");
        EXPECT_FALSE(bullet->active());
    }
    EXPECT_EQ(errors.size(), 3) << "failing handlers are logged";
}

TEST_F(Bodies, MoversShareTheirPlaceWithDirectWrites) {
    auto floor = make("floor", {0, -1, 0}, kFloorLayer);
    floor->add<Collider>()->size = {100, 2, 100};
    floor->show();
    auto hero = fighter("hero", {0, .08f, 0}, kPlayerLayer), enemy = fighter("enemy", {0, .08f, 5}, kEnemyLayer);
    auto mover = hero->get<Mover>();
    mover->move({0, 0, 9});
    EXPECT_NEAR(hero->position().z, 3, .01f);
    ASSERT_EQ(mover->met().size(), 1);
    EXPECT_EQ(mover->met()[0], enemy);
    hero->setPosition({0, .08f, 20});
    mover->move({0, 0, 1});
    EXPECT_NEAR(hero->position().z, 21, .01f);
    EXPECT_TRUE(mover->grounded());
    enemy->setPosition({30, 0, 30});
    EXPECT_EQ(physics().ray({30, 50, 30}, {0, -1, 0}, 100, onLayer(kEnemyLayer))->owner, enemy);
    mover->disable();
    mover->move({0, 0, 1});
    EXPECT_NEAR(hero->position().z, 21, .01f);
}

TEST_F(Bodies, WhoWalksIntoAPostGoesPastIt) {
    auto wall = make("wall", {10, 0, 5}, kWallLayer);
    wall->add<Collider>()->size = {20, 8, 2};
    wall->show();
    struct {
        float x, farthest;
        const char* what;
    } cases[] = {{-3, 18, "free"},
                 {.3f, 15, "at the post"},
                 {2.2f, 15, "beside it"},
                 {6, 3, "at the wall"},
                 {19.6f, 15, "its end"}};
    for (auto& c : cases) {
        auto hero = fighter("hero", {c.x, 0, 0}, kPlayerLayer);
        for (int i = 0; i < 60; i++) hero->get<Mover>()->walk({0, 0, .3f});
        if (c.farthest > 3) EXPECT_GT(hero->position().z, c.farthest - .5f) << c.what;
        else EXPECT_NEAR(hero->position().x, c.x, .01f) << c.what;
        hero->destroyNow();
    }
}

TEST_F(Bodies, WhatIsBriefOrFastIsNoticed) {
    fighter("foe", {}, kGhostLayer);
    frames(1);
    auto blast = volume("blast", {0, 1, 0});
    blast->add<Listener>();
    blast->show();
    EXPECT_EQ(listen(1), "blast met foe") << "it is there for one frame only";
    blast->hide();

    auto shot = volume("shot", {0, 1, 0});
    shot->add<Listener>();
    shot->show();
    shot->translate({0, 0, 3});  // it has left again before anybody looked
    EXPECT_EQ(listen(2), "shot left foe, shot met foe");
}
