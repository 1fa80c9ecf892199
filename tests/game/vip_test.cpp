// The VIP levels: how they grow, what they bring, and what is given once.
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "game/core/data_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/player_data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/sdk/heart_beat_manager.h"
#include "game/shop_events/charging_panel.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/top_ups.h"
#include "game/shop_events/vip_awards.h"
#include "game/shop_events/vip_tower_sys.h"
#include "tests/game/page_fixture.h"

namespace {

// Lives as long as the test program and grows with each top-up reported, whichever test causes it.
// Who reads it has to set it to 0 first.
int vipTopUps = 0;
const TopUpCounter vipTopUpCounter([](int amount) { vipTopUps += amount; });

struct Vip : PageTest {
    // Sets the total to exactly the sum that the level asks for, so it also checks that a level
    // begins at its sum and not just above it.
    void reach(int level) {
        PlayerDataManager::Instance()->SaveTotalPay(textOf(VipTowerSys::GetVipInfo(level).totalMoney), true);
        ASSERT_EQ(VipTowerSys::VipLevel(), level);
    }
    // Opens the window if it isn't there and turns back until the title fits. It only goes
    // backwards, so callers with several levels must start from the highest.
    void turnTo(int level) {
        if (!opened(VipPrivilegeShow_Window)) open(VipPrivilegeShow_Window);
        const std::string title = VipTowerSys::GetVipInfo(level).vipName + "特权";
        for (int i = 0; i < 12 && text("VipPrivilegeShow_Window", "PrivilegeTitle") != title; i++)
            press("VipPrivilegeShow_Window/Previous");
    }
    std::map<int, int> heldOf(const std::vector<VipAward>& awards) {
        std::map<int, int> all;
        for (auto& award : awards) all[award.itemId] = held(award.itemId);
        return all;
    }
    // Needs the counts that heldOf took from the same list before the gift. Awards of other kinds,
    // such as a hero, are passed over, because they don't show as a number held.
    void expectGiven(const std::vector<VipAward>& awards, const std::map<int, int>& before) {
        for (auto& award : awards) {
            const GoodsKind kind = kindOf(award.itemId);
            if (kind != GoodsKind::Item && kind != GoodsKind::Fragment) continue;
            EXPECT_EQ(held(award.itemId), before.at(award.itemId) + award.itemCount) << award.itemId;
        }
    }
};
}

TEST_F(Vip, ALevelGivesItsAwardOnceAndItsGiftForDiamonds) {
    give({{1, 5000}});
    EXPECT_FALSE(VipAwards::HaveNotGot());
    open(VipPrivilegeShow_Window);  // without a level the first one is shown, and closed
    EXPECT_FALSE(findShown("VipPrivilegeShow_Window/GetFree"));
    EXPECT_FALSE(findShown("VipPrivilegeShow_Window/BuyGift"));
    press("VipPrivilegeShow_Window/Close");

    reach(6);  // its award holds a hero
    EXPECT_TRUE(VipAwards::HaveNotGot());
    // Goes down from 6 because turnTo only turns back. Each page is opened again after its reward,
    // to see that the button is gone.
    for (int level = 6; level >= 1; level--) {
        const VipInfo info = VipTowerSys::GetVipInfo(level);
        auto before = heldOf(info.freeAwardList);
        turnTo(level);
        press("VipPrivilegeShow_Window/GetFree");
        expectGiven(info.freeAwardList, before);
        closeRewards();
        turnTo(level);
        EXPECT_FALSE(findShown("VipPrivilegeShow_Window/GetFree")) << level;
    }
    EXPECT_TRUE(heroes->IsOwnRole(5019));
    EXPECT_EQ(hero(5019)->Level, 15);
    EXPECT_FALSE(VipAwards::HaveNotGot());

    const VipInfo first = VipTowerSys::GetVipInfo(1);  // the page that is open
    auto before = heldOf(first.vipGiftList);
    const int diamonds = held(1);
    // The purchase asks for confirmation in a second window, so both buttons are pressed. Only
    // then may the goods be there and the price be gone.
    press({"VipPrivilegeShow_Window/BuyGift", "GameWindow/Right"});
    expectGiven(first.vipGiftList, before);
    EXPECT_EQ(held(1), diamonds - first.giftPrice);
    closeRewards();
    EXPECT_FALSE(findShown("VipPrivilegeShow_Window/BuyGift"));

    restart();
    // After a restart the level is 0 until a total is known again. Without this step nothing could
    // be waiting, and the next check would prove little.
    reach(6);
    EXPECT_FALSE(VipAwards::HaveNotGot());
    EXPECT_TRUE(VipAwards::IsBuyPrivilegeGift(1));
    EXPECT_FALSE(VipAwards::IsBuyPrivilegeGift(2));
    // Twelve flags for the free awards, a comma, and twelve for the gifts bought. The six awards
    // taken fill the first six places, and the one gift bought fills the first place after the
    // comma.
    EXPECT_EQ(settings().text("8"), "1_1_1_1_1_1_0_0_0_0_0_0,1_0_0_0_0_0_0_0_0_0_0_0");
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Vip, AHeroWhoIsThereAlreadyBringsTheFragmentsOfANewOne) {
    heroes->RoleActivation(5025, 60, 6);
    const int fragments = held(hero(5025)->DebrisID);
    reach(1);
    open(VipPrivilegeShow_Window);
    press("VipPrivilegeShow_Window/GetFree");
    EXPECT_EQ(held(hero(5025)->DebrisID), fragments + 10);
}

TEST_F(Vip, OldAndDamagedFlagsAreRead) {
    // The older form keeps one entry for each level. It must count as taken, so with level 3
    // reached the first award still waiting is that of level 1.
    settings().set("gotFreeAward3", std::string("GotIt"));
    reach(3);
    EXPECT_TRUE(VipAwards::IsGotFreeAward(3));
    EXPECT_EQ(VipAwards::firstWaiting(), 1);
    // The middle flag can't be read and counts as not taken, while its neighbours keep their 1. So
    // level 2 is the first to wait, and the text as it was is kept under another key.
    SaveDataManager::SaveData("8", "1_x_1,0");
    EXPECT_EQ(VipAwards::firstWaiting(), 2);
    EXPECT_EQ(settings().text("damaged/8/1"), "1_x_1,0");
    VipAwards::SaveGotFreeAward(2);
    // 0 stands for none: with 2 taken as well, all three levels reached have given their awards.
    EXPECT_EQ(VipAwards::firstWaiting(), 0);
}

TEST_F(Vip, PacksWaitForMoreHonourTheSmallestLeast) {
    open(ChargePanel_Window);
    EXPECT_TRUE(findShown("ChargePanel_Window/Diamond5/Get"));
    EXPECT_TRUE(findShown("ChargePanel_Window/Diamond4/TooLow"));
    std::vector<int> had;
    // The total rises by 60 a day, from 0 to 7140, and every pack is tried each day. Only days
    // that bring diamonds are noted, so the list shows both the order of the packs and that none
    // comes twice.
    for (int day = 0; day < 120; day++) {
        constexpr int kADay = 60;
        PlayerDataManager::Instance()->SaveTotalPay(textOf(day * kADay), true);
        const int before = held(1);
        for (int i = 0; i < 6; i++) ChargingPanel::Instance()->BtnBuyDiamond(i);
        if (held(1) > before) had.push_back(held(1) - before);
    }
    EXPECT_EQ(had, (std::vector{96, 416, 1200, 3682, 6232, 13440}));
}

TEST_F(Vip, WhoLacksGoldSeesGold) {
    items->JudgePanel(AllItems::金币);
    game.wait(.5f);
    EXPECT_TRUE(findShown("ChargePanel_Window/Coin0"));
    // Closing the page must make it forget the wish for gold, so that the next opening starts with
    // diamonds again.
    ui()->HidePanel(ChargePanel_Window);
    open(ChargePanel_Window);
    EXPECT_TRUE(findShown("ChargePanel_Window/Diamond0")) << "for everybody else";
}

TEST_F(Vip, PacksThatMoneyBoughtAreGivenOnceForEver) {
    open(VipTwo_Window);
    press("VipTwo_Window/buyVIPButton");
    EXPECT_EQ(held(1), 1408);
    open(VipThree_Window);
    EXPECT_FALSE(findShown("VipThree_Window/buyVIPButton")) << "not before the second level";
    reach(12);
    const int diamonds = held(1), gold = held(2);
    open(ChargePanel_Window);
    for (size_t i = 0; i < ChargingPanel::diamondCount.size(); i++) {
        press("ChargePanel_Window/Diamond" + textOf(i) + "/Get");
        closeRewards();
    }
    // The six packs together: 96, 416, 1200, 3682, 6232 and 13440 make 25066.
    EXPECT_EQ(held(1), diamonds + 25066);
    press("ChargePanel_Window/CoinTab");
    for (size_t i = 0; i < ChargingPanel::coinCount.size(); i++) {
        press("ChargePanel_Window/Coin" + textOf(i) + "/Get");
        closeRewards();
    }
    EXPECT_EQ(held(2), gold + 2741800);
    restart();
    open(ChargePanel_Window);
    EXPECT_FALSE(findShown("ChargePanel_Window/Get"));
    EXPECT_TRUE(findShown("ChargePanel_Window/NothingLeft"));
    open(VipTwo_Window);
    EXPECT_FALSE(findShown("VipTwo_Window/buyVIPButton"));
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Vip, GoldIsExchangedAsOftenADayAsTheLevelAllows) {
    give({{1, 1000}});
    auto exchange = [this] {
        const int gold = held(2);
        press("ChargePanel_Window/Exchange");
        closeRewards();
        return held(2) - gold;
    };
    open(ChargePanel_Window);
    press("ChargePanel_Window/CoinTab");
    // Off as long as there is no level. Reaching the second one must switch it on without the page
    // being opened anew, which the press below relies on.
    EXPECT_FALSE(Object::find("OpenExchange")->get<Button>()->on);
    reach(2);  // with the page open
    press("ChargePanel_Window/OpenExchange");
    for (int i = 0; i < 2; i++) {
        const int got = exchange();
        EXPECT_GE(got, 120000);
        EXPECT_LE(got, 300000);
    }
    // The second level allows two exchanges a day, so the third brings nothing. It costs nothing
    // either: 1000 diamonds less two times 100 leave 800.
    EXPECT_EQ(exchange(), 0);
    EXPECT_EQ(held(1), 800);
    ChargingPanel::ClearData();
    EXPECT_EQ(text("ChargePanel_Window", "remainTimesTxt"), "今日可兑换2次");

    // The rolls lie on both sides of each step: up to 50 the most is 180000, from 51 to 80 it is
    // 240000, and from 81 on 300000.
    struct {
        int roll, most;
    } cases[]{{0, 180000}, {50, 180000}, {51, 240000}, {80, 240000}, {81, 300000}, {99, 300000}};
    for (auto& c : cases) {
        // Scripts the factor that leads to the largest amount, so the result depends on the roll
        // alone and can be compared exactly.
        Random::script({}, {float(c.most) / ChargingPanel::BASE_COIN_NUM});
        EXPECT_EQ(ChargingPanel::CalculateCoinNum(c.roll), c.most) << c.roll;
    }
}

// From the purse over the server back to the level, and to the player who is told of it.
TEST_F(Vip, DiamondsSpentRaiseTheLevel) {
    QKalvora::doInit(0, {});
    game.wait(1);
    PlayerDataManager::Instance()->Player.Scene = 20;  // guests' saves are kept from stage 9 on
    vipTopUps = 0;
    give({{1, 1000}});
    items->UseItem(1, 300);
    ui()->OpenPanel(MainPanel);
    game.wait(25);           // an upload
    press("MainPanel/Vip");  // asks the server
    game.wait(1);
    MainPanelManager::SetTutorial("teach22", 2);
    TutorialStepAnaly::noTutorial = false;  // who has no guides gets no invitations
    // 300 diamonds spent count as 60, one for every five, and that is enough for the first level.
    // The counter must have been told the same 60.
    EXPECT_EQ(VipTowerSys::TotalPay(), 60);
    EXPECT_EQ(VipTowerSys::VipLevel(), 1);
    EXPECT_EQ(vipTopUps, 60);
    EXPECT_TRUE(findShown("VipPrivilegeShow_Window/GetFree"));

    restart();  // the server's answer comes when the player looks already
    ui()->OpenPanel(MainPanel);
    press("MainPanel/Vip");
    // Nothing has come from the server yet, so the level is still 0 although the page has been
    // asked for. The window must open by itself once the answer is there.
    EXPECT_EQ(VipTowerSys::VipLevel(), 0);
    QKalvora::doInit(0, {});
    game.wait(1);
    HeartBeatManager::CheckHeartOnStart();
    game.wait(1);
    EXPECT_EQ(text("MainPanel", "vipLevel"), "至尊 1");
    EXPECT_TRUE(findShown("VipPrivilegeShow_Window/GetFree"));
}

TEST_F(Vip, EveryOfferBeforeAStageHasItsWindow) {
    // Each number is taken as a panel, and its name must have a template, or the offer could not
    // be shown. A failure names the stage and the number.
    for (auto& [point, offers] : DataManager::Instance()->Chargings())
        for (int window : offers->ChargingID)
            EXPECT_TRUE(hasTemplate(enumName(PanelName(window)))) << point << ": " << window;
}
