#include "game/core/single_mono.h"
#include "game/core/single_mono_once.h"
#include "game/ui/event_center.h"
#include "tests/engine/world_fixture.h"

namespace {
struct Clerk : SingleMono<Clerk> {
    int calls = 0, made = 0;
    void onCreated() override { made = Instance()->made + 1; }  // asked for while it is being made
    void Ring() { calls++; }
    void Count(int n) { calls += n; }
    DESCRIBE(Clerk)
};
struct ManagersTest : WorldTest {};
std::string complaint(const std::function<void()>& call) {
    try {
        call();
    } catch (const EventError& e) { return e.what(); }
    return "";
}
}

TEST_F(ManagersTest, OneInstanceFoundInTheSceneOrMadeToStay) {
    auto placed = Object::make("desk")->add<Clerk>();
    EXPECT_EQ(Clerk::Instance(), placed);
    placed->object()->destroyNow();
    auto made = Clerk::Instance();
    EXPECT_EQ(made->object()->name(), "(singleton) Clerk");
    EXPECT_EQ(Clerk::Instance(), made);
    EXPECT_EQ(made->made, 1);
}

TEST_F(ManagersTest, TheBusKeepsOneKindOfListenerAKey) {
    Clerk* clerk = Clerk::Instance().get();
    EventCenter::Broadcast("Card");
    EventCenter::AddListener("Card", clerk, &Clerk::Ring);
    EventCenter::AddListener("Card", clerk, &Clerk::Ring);
    EXPECT_EQ(complaint([&] { EventCenter::AddListener("Card", clerk, &Clerk::Count); }),
              "尝试为时间Card添加不同类型的委托，当前事件所对应的委托是CallBack,要添加的委托的类型为CallBack<int>");
    EXPECT_EQ(complaint([] { EventCenter::Broadcast("Card", 5); }), "广播事件错误：事件Card对应委托具有不同的类型");
    EventCenter::Broadcast("Card");
    EXPECT_EQ(clerk->calls, 2);
    EventCenter::RemoveListener("Card", clerk, &Clerk::Ring);
    EventCenter::Broadcast("Card");
    EXPECT_EQ(clerk->calls, 3);
    EventCenter::RemoveListener("Card", clerk, &Clerk::Ring);
    EXPECT_FALSE(EventCenter::HasEventKey("Card"));
    EXPECT_EQ(complaint([&] { EventCenter::RemoveListener("Card", clerk, &Clerk::Ring); }),
              "移除监听错误：没有时间码Card");
}
