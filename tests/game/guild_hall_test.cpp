// The guild's place: who is there, and where the player's hero can go.
#include "engine/base/bridge.h"
#include "engine/base/text.h"
#include "engine/world/camera.h"
#include "game/core/panel_name.h"
#include "game/guild/union_chat_panel.h"
#include "game/guild/union_hall.h"
#include "game/sdk/i_vyr.h"
#include "tests/game/page_fixture.h"

namespace {
// The hall asks over the bridge who is online; visitors replies to that call, and the wait in the
// constructor lets the guests come in before a test begins.
struct GuildHall : PageTest {
    // Two of them can't be shown: one has no hero, and one a hero that this game doesn't know.
    static constexpr int kVisitors = 30;
    const BridgeClass visitors{
        "com.kalv.gamecenter.sdk.offline.api.AllianceAPI",
        {{"getAllianceOnlineInfo", [](int, std::string asks) {
              std::string all;
              for (int i = 0; i < kVisitors + 2; i++) {
                  // Guest 3 gets hero 0 and guest 7 the unknown 99999; guest 8, for example, gets
                  // 5009.
                  int hero = i == 3 ? 0 : i == 7 ? 99999 : 5001 + i;
                  all += fillIn(R"(,{"uid":"{0}","role_name":"客人{0}","role_id":{1}})", i, hero);
              }
              // Each entry begins with a comma, so substr(1) drops the first to keep the JSON
              // valid.
              sendReply({asks, IVyr::METHOD_CALLBACK, R"({"status":1,"data":[)" + all.substr(1) + "]}"});
          }}}};

    GuildHall() {
        ui()->OpenPanel(MainPanel);
        heroes->FightRoleList = {nullptr, heroes->CreateRole(5001, 6, 60), nullptr};
        ui()->OpenPanel(PanelName::UnionChatPanel);
        game.wait(4);
    }
    static UnionRoleManager& hall() { return *UnionRoleManager::Instance(); }
    static Vec2 onScreen(Vec3 place) { return hall().UionCamera->toScreen(place).xy(); }
    // Aims 2.6 above the house's own position, to hit its wall and not the ground before it.
    static Vec2 wallOf(const char* house) { return onScreen(Object::find(house)->worldPosition() + Vec3{0, 2.6f, 0}); }
};
}

TEST_F(GuildHall, EverybodyIsThereOnceHoweverOftenOneComes) {
    EXPECT_EQ(hall().unioners.size(), size_t(kVisitors));
    EXPECT_EQ(text("Name_8", "Text"), "客人8");
    game.wait(1);
    std::vector<Box2> names;
    for (ObjectRef tag : Object::find("Names")->children())
        if (tag->shown()) names.push_back(tag->child("Line")->worldBox());
    for (const Box2& one : names)
        for (const Box2& other : names) {
            // Boxes meet when they overlap both ways; an overlap of up to 1 in height is let pass.
            // Each box also meets itself, which the address comparison allows.
            const bool meet = one.low.x < other.high.x && other.low.x < one.high.x && one.low.y + 1 < other.high.y &&
                              other.low.y + 1 < one.high.y;
            EXPECT_TRUE(!meet || &one == &other) << "one name hides another";
        }
    ui()->OpenPanel(UnionPanel);
    for (int i = 0; i < 2; i++) {  // also while the last ones are still coming in
        ui()->OpenPanel(PanelName::UnionChatPanel);
        game.frames(3);
        ui()->OpenPanel(UnionPanel);
    }
    ui()->OpenPanel(PanelName::UnionChatPanel);
    game.wait(3);
    // Coming and going must neither double the guests nor bring in late ones from an earlier
    // visit.
    EXPECT_EQ(hall().unioners.size(), size_t(kVisitors));
    EXPECT_EQ(Object::find("Names")->childCount(), kVisitors + 1) << "and the pattern";
    EXPECT_EQ(hall().object()->allBelow<UnionPlayerController>().size(), 1u);

    std::vector<Vec3> before;
    for (auto& one : hall().unioners) before.push_back(one->position());
    game.wait(60);
    int moved = 0;
    for (size_t i = 0; i < before.size(); i++) moved += distance(before[i], hall().unioners[i]->position()) > 1;
    EXPECT_GT(moved, 1);

    ui()->OpenPanel(TeamPanel);  // a screen of the town
    game.wait(.5f);
    // The hall is gone with this, so hall() must not be called any more.
    EXPECT_FALSE(UnionRoleManager::Instance());
}

TEST_F(GuildHall, TheHeroGoesWhereOneTapsAndIntoBothHouses) {
    constexpr Vec3 kMiddle{0, 0, 2};
    for (Vec2 window : {Vec2{1280, 720}, {960, 720}, {2400, 1080}}) {
        SCOPED_TRACE(textOf(window.x));
        Screen::setPixels(window);
        // The camera gets frames to follow the new window, as all tap points are computed from it.
        game.frames(2);
        for (auto [house, opens] :
             {std::pair{"Kejita", UnionDailyTaskManager_Window}, {"shangcheng", UnionShop_Window}}) {
            tapAt(onScreen(kMiddle));
            game.wait(6);
            tapAt(wallOf(house));
            game.frames(9);
            // After nine frames the hero is still on his way; the tap on the middle must cancel
            // the visit, not only delay it.
            tapAt(onScreen(kMiddle));
            game.wait(6);
            EXPECT_FALSE(opened(opens)) << "he has turned around";
            EXPECT_LT(distance(hall().Role->position().flat(), kMiddle.flat()), 1);

            tapAt(wallOf(house));
            game.wait(6);
            EXPECT_TRUE(opened(opens)) << house;
            ui()->HidePanel(opens);
            game.wait(1);
            // He still stands at the house after the window is closed, and that alone must not
            // open it again.
            EXPECT_FALSE(opened(opens)) << "once for each way there";
        }
    }
}
