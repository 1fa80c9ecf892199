// Heroes who come for nothing, and the diamonds on the way to one of them.
#include "game/shop_events/hero_offers.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/shop_events/stage_packs.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/vip_data.h"
#include "tests/game/page_fixture.h"

// Each test opens a window, presses its button by path and then looks at heroes and goods, often
// again after a restart, when they come from the save.
struct HeroOffers : PageTest {
    using enum PanelName;
    // Puts the raw saved texts under 22 and 25, the ids of the owned heroes and the amount of item
    // 1 into one string, so that one comparison shows whether a second visit has brought anything.
    std::string all() {  // heroes and goods
        std::string text = settings().text("22") + settings().text("25");
        for (auto& one : heroes->RoleList) text += one->isOwn ? textOf(one->heroID()) + "," : "";
        return text + textOf(held(1));
    }
};

TEST_F(HeroOffers, BringEachHeroOnce) {
    // The last two columns belong to the second visit: the two activities still show Take, which
    // now leads to the hero's own panel, while the three gifts show Taken and end on MainPanel.
    struct {
        PanelName window;
        int hero, level, stars;
        const char* button;
        PanelName then;
    } offers[] = {{ActivitySunzhuohong_Window, 5036, 1, 1, "Take", SunzhuohongMainPanel},
                  {ActivityJihan_Window, 5050, 1, 1, "Take", JihanMainPanel},
                  {QlhGift_Window, 5010, 1, 2, "Taken", MainPanel},
                  {YuntingGift_Window, 5006, 15, 2, "Taken", MainPanel},
                  {YidisTeamGift_Window, 5016, 1, 4, "Taken", MainPanel}};
    for (auto& offer : offers) {
        const std::string name = enumName(offer.window);
        open(offer.window);
        game.wait(1.5f);  // he comes first, then what he says
        press(name + "/Take");
        EXPECT_EQ(std::pair(hero(offer.hero)->Level, hero(offer.hero)->Quality), std::pair(offer.level, offer.stars));
        EXPECT_TRUE(hero(offer.hero)->isOwn && opened(GetHero)) << name;
        restart();
        // Read after the restart, so that both texts describe the loaded state and differ only by
        // what the second press does.
        const std::string before = all();
        open(offer.window);
        game.wait(1.5f);
        press(name + "/" + offer.button);
        EXPECT_TRUE(opened(offer.then)) << name;
        EXPECT_EQ(all(), before) << name;
    }
}

TEST_F(HeroOffers, PacksBringNewHeroesOrFragmentsOfThoseWhoAreThere) {
    struct {
        PanelName window;
        std::vector<int> heroes;
        int there, fragments, stars;
    } packs[] = {{FirstChargeGift_Window, {5010}, 5010, 10, 1},
                 {BigMonsterGift_Window, {5022, 5023, 5021}, 5023, 70, 3},
                 {VantorixBrotherGift_Window, {5002, 5003, 5001}, 5001, 70, 3}};
    // The hero in there is owned at level 7 with 2 stars and must stay so; others come at level 1
    // with the stars of the pack. From BigMonsterGift_Window 5023 brings 70 fragments, while 5022
    // and 5021 arrive at level 1 with 3 stars.
    for (auto& pack : packs) {
        const std::string name = enumName(pack.window);
        heroes->RoleActivation(pack.there, 7, 2);
        const int fragment = hero(pack.there)->DebrisID, before = held(fragment);
        open(pack.window);
        // The game stands still while the pack is open, and closing the rewards has to set it
        // going again.
        EXPECT_EQ(Clock::scale(), 0) << name;
        press(name + "/Take");
        closeRewards();
        EXPECT_EQ(Clock::scale(), 1) << name;
        restart();
        for (int id : pack.heroes) {
            const auto expected = id == pack.there ? std::pair(7, 2) : std::pair(1, pack.stars);
            EXPECT_EQ(std::pair(hero(id)->Level, hero(id)->Quality), expected) << id;
            EXPECT_TRUE(hero(id)->isOwn) << id;
        }
        EXPECT_EQ(held(fragment), before + pack.fragments) << name;
        open(pack.window);
        EXPECT_FALSE(findShown(name + "/Take"));
        ui()->HidePanel(pack.window);
    }
    EXPECT_EQ((std::vector{held(1), held(5), held(18)}), (std::vector{100, 20, 20}));
}

TEST_F(HeroOffers, WhoHasTheHeroAlreadyGetsHisFragments) {
    struct {
        PanelName window;
        std::string button;
        int hero, fragments;
    } offers[] = {{YuntingGift_Window, "YuntingGift_Window/Take", 5006, 30},
                  {HerosJourneyPanel, "HerosJourneyPanel/Choose", 5004, 10}};
    for (auto& offer : offers) {
        // Owning him beforehand is what turns the offer into fragments, so ReceiveReward_Window
        // must appear in place of GetHero.
        heroes->RoleActivation(offer.hero, 33, 3);
        const int before = held(hero(offer.hero)->DebrisID);
        open(offer.window);
        game.wait(1.5f);
        press(offer.button);
        EXPECT_TRUE(opened(ReceiveReward_Window) && !opened(GetHero)) << offer.button;
        EXPECT_EQ(held(hero(offer.hero)->DebrisID), before + offer.fragments) << offer.button;
        closeRewards();
    }
}

TEST_F(HeroOffers, TheCapeIsThatOfTheShopAndTheBackKeyDoesNotCloseIt) {
    int closed = 0;
    // Counts how often the window reports its end: the escape key must not add to it, and taking
    // the gift adds one.
    XieyuedaiGiftWindow::OnShow(Action<>([&] { closed++; }));
    open(XieyuedaiGift_Window);
    pressKey("escape");
    game.wait(.3f);
    EXPECT_TRUE(opened(XieyuedaiGift_Window));
    press("XieyuedaiGift_Window/Take");
    closeRewards();
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(heroes->FindSkin(5120)->isOwn && AllValuePromotionManager::Instance()->isBuyXydGift());
    open(XieyuedaiGift_Window);
    EXPECT_FALSE(findShown("XieyuedaiGift_Window/Take"));
}

TEST_F(HeroOffers, TheWayToTheMountainKnightFollowsVip) {
    open(ActivityZhenglu_Window);
    press("BuyZLuButton");
    EXPECT_EQ(held(1), 96);
    EXPECT_FALSE(findShown("BuyZLuButton"));
    // The sum comes from the first row of the VIP table, so the test follows that table. The page
    // stays open meanwhile and must change its button by itself.
    PlayerDataManager::Instance()->SaveTotalPay(textOf(DataManager::Instance()->vipXmlInfo[0]->totalMoney), true);
    game.wait(.3f);
    EXPECT_TRUE(findShown("GetZLuButton"));
    press("GetZLuButton");
    EXPECT_TRUE(opened(VipPrivilegeShow_Window));
}
