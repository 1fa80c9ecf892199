#include "engine/base/bridge.h"
#include "engine/base/json.h"
#include "engine/core/values.h"
#include "tests/engine/world_fixture.h"

namespace {
struct Worker : Component {
    std::string done;
    bool open = false;
    RoutineRef self;
    int calls = 0;

    Routine inner() {
        done += "i";
        co_await seconds(1);
        done += "I";
    }
    Routine outer() {
        done += "a";
        co_await nextFrame();
        done += "b";
        co_await seconds(0);
        co_await inner();
        done += "c";
        co_await until([this] { return open; });
        done += "d";
    }
    Routine hides() {
        co_await nextFrame();
        object()->hide();
        done += "still";
        co_await nextFrame();
        done += "never";
    }
    Routine stopsItself() {
        co_await nextFrame();
        self.stop();
        done += "on";
        co_await nextFrame();
        done += "never";
    }
    Routine fails() {
        co_await nextFrame();
        throw std::runtime_error("lost");
    }
    Routine survives() {
        try {
            co_await fails();
        } catch (const std::runtime_error&) { done += "caught"; }
    }
    void tick() { calls++; }
    void onceOnly() { calls += 100, cancelCall(&Worker::tick); }
    void OnResult(std::string text) { done += text; }
    DESCRIBE(Worker, calls(OnResult))
};
struct RoutinesTest : WorldTest {
    Ref<Worker> w = Object::make("worker")->add<Worker>();
};
}

TEST_F(RoutinesTest, RunAtOnceUpToTheFirstWaitAndCountGameTime) {
    auto run = w->start(w->outer());
    EXPECT_EQ(w->done, "a");
    frames(1);
    EXPECT_EQ(w->done, "ab");
    frames(1);
    EXPECT_EQ(w->done, "abi");
    Clock::setScale(0);
    frames(100, .1f);
    EXPECT_EQ(w->done, "abi");
    Clock::halt(true);
    Clock::setScale(1);
    frames(100, .1f);
    EXPECT_EQ(w->done, "abi");
    Clock::halt(false);
    frames(9, .1f);
    EXPECT_EQ(w->done, "abi");
    frames(1, 5);  // a frame counts as at most 0.1 s
    EXPECT_EQ(w->done, "abiIc");
    w->open = true;
    frames(1);
    EXPECT_EQ(w->done, "abiIcd");
    frames(1);
    EXPECT_TRUE(run.done());
}

TEST_F(RoutinesTest, EndWhenTheirObjectIsHiddenButRunOnToTheNextWait) {
    w->start(w->hides());
    auto other = w->start(w->outer());
    frames(1);
    EXPECT_EQ(w->done, "astill");
    w->object()->show();
    frames(3);
    EXPECT_EQ(w->done, "astill");
    EXPECT_TRUE(other.done());
    w->object()->hide();
    w->start(w->outer());
    EXPECT_EQ(w->done, "astill");
    w->object()->show();
    w->disable();  // only the object's state counts
    w->self = w->start(w->stopsItself());
    frames(3);
    EXPECT_EQ(w->done, "astillon");
}

TEST_F(RoutinesTest, FailuresReachTheOuterRoutineOrTheLog) {
    w->start(w->survives());
    w->start(w->fails());
    frames(2);
    EXPECT_EQ(w->done, "caught");
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("lost"), std::string::npos);
}

TEST_F(RoutinesTest, DelayedCallsGoOnWhileHiddenUntilCancelled) {
    w->callEvery(.5f, .25f, &Worker::tick);
    w->callLater(1.1f, &Worker::onceOnly);
    w->object()->hide();
    frames(10, .1f);
    EXPECT_EQ(w->calls, 3);  // at 0.5, 0.75 and 1.0
    frames(20, .1f);
    EXPECT_EQ(w->calls, 103);
    w->callEvery(0, 0, &Worker::tick);
    frames(2);
    EXPECT_EQ(w->calls, 105);
    w->object()->destroy();
    frames(3);
}

TEST_F(RoutinesTest, MessagesReachTheNamedObjectInALaterFrame) {
    sendReply({"worker", "OnResult", "late"}, 1);
    sendReply({"worker", "OnResult", "now"});
    sendReply({"worker", "NoSuch", "x"});
    sendReply({"nobody", "OnResult", "x"});
    EXPECT_EQ(w->done, "");
    Clock::setScale(0);
    frames(1);
    EXPECT_EQ(w->done, "now");
    frames(60, 1 / 59.f);
    EXPECT_EQ(w->done, "nowlate");
    EXPECT_EQ(errors.size(), 0u);

    sendReply({"worker", "OnResult", "old"});
    restartWorld();
    w = Object::make("worker")->add<Worker>();
    frames(2);
    EXPECT_EQ(w->done, "");
}

TEST_F(RoutinesTest, EventsKeepOrderIdentityAndForgetDestroyedOwners) {
    Event<int> changed;
    std::string heard;
    struct Ear : Component {
        std::string* heard = nullptr;
        void hear(int n) { *heard += std::to_string(n); }
        void ring() { *heard += "!"; }
    };
    auto ear = Object::make("ear")->add<Ear>();
    ear->heard = &heard;
    changed.add(ear.get(), &Ear::hear);
    changed.add(ear.get(), &Ear::ring);  // may take less than the event offers
    changed.add(ear.get(), &Ear::hear);
    changed(1);
    EXPECT_EQ(heard, "1!1");
    changed.remove(ear.get(), &Ear::hear);
    changed.remove(w.get(), &Worker::tick);  // absent: harmless
    changed.add(w.get(), [&](int) { changed.removeAll(); });
    changed.add([&](int) { heard += "."; });  // removed while the event runs: it runs over a copy
    heard.clear();
    changed(2);
    changed(3);
    EXPECT_EQ(heard, "2!.");
    changed.add(ear.get(), &Ear::hear);
    ear->object()->destroyNow();
    changed(4);
    EXPECT_EQ(heard, "2!.");
}

TEST_F(RoutinesTest, WhoListensHearsOnceAndOnlyWhileHeIsShown) {
    static Global<Event<int>> bell;
    struct Ear : Component {
        std::string heard;
        void onEnabled() override { listen(bell, &Ear::hear); }
        void onDisabled() override { bell.get()(0); }
        void hear(int n) { heard += std::to_string(n); }
    };
    auto ear = Object::make("ear")->add<Ear>();
    bell.get()(1);
    ear->object()->hide();
    bell.get()(2);
    ear->object()->show();
    bell.get()(3);
    ear->disable();
    bell.get()(4);
    EXPECT_EQ(ear->heard, "13");
}

namespace {
ENUM(Weather, Sunny, Rain = 5, 雪)
struct Sail {
    int size = 1;
    std::vector<std::string> colours;
    DESCRIBE(Sail, fields(size, colours))
};
struct Ship : Sail {
    Weather weather{};
    float speed = 0;
    DESCRIBE(Ship, fields(weather, speed))
};
}

TEST(Describe, NamesFieldsOwnFirstAndEnumsInAnyLanguage) {
    std::string names;
    for (const Field& f : typeOf<Ship>().fields()) names += std::string(f.name) + ":" + f.type->name + " ";
    EXPECT_EQ(names, "weather:Weather speed:float size:int colours:list of text ");
    Ship ship;
    typeOf<Ship>().field("size")->type->assign(typeOf<Ship>().field("size")->of(&ship), std::array{7}.data());
    EXPECT_EQ(ship.size, 7);
    EXPECT_EQ(enumName(Weather::雪), "雪");
    EXPECT_EQ(int(*enumValue<Weather>("雪")), 6);
    EXPECT_FALSE(enumValue<Weather>("Hail"));
}

TEST(Describe, RecordsGoToJsonAndBack) {
    Ship ship;
    ship.colours = {"red", "白"};
    ship.weather = Weather::雪;
    ship.speed = 1.5f;
    std::string text = writeRecord(typeOf<Ship>(), &ship).write();
    EXPECT_EQ(text, R"({"weather":"雪","speed":1.5,"size":1,"colours":["red","白"]})");
    Ship back;
    back.size = 9;
    readRecord(typeOf<Ship>(), &back, Json::parse(R"({"weather":"Rain","colours":["a"],"unknown":3})"));
    EXPECT_EQ(back.weather, Weather::Rain);
    EXPECT_EQ(back.size, 9);
    EXPECT_EQ(back.colours, std::vector<std::string>{"a"});
}
