// What the skin shop sells, draws and gives, over days and restarts.
#include "game/cards_skins/skin_shop.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/cards_skins/skin_draw.h"
#include "game/cards_skins/skin_month_card.h"
#include "game/cards_skins/skin_offers.h"
#include "game/cards_skins/skin_shop_pages.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/shop_events/shop_data_manager.h"
#include "game/shop_events/summon_show.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/tips_window.h"
#include "tests/game/page_fixture.h"

namespace {
// Fixture for the shop tests. It sets the clock to noon of a fixed day and lets the game run on
// for a moment, so that offers and draws belong to a known date. The tests work the panel through
// its buttons and compare what is held before and after.
struct SkinShop : PageTest {
    SkinShop() {
        TimeDataManager::Instance();  // begins the days
        goTo({2024, 3, 7, 12});
        game.wait(6);
    }
    template <class Page>
    Ref<Page> openPage(int tab) {
        SkinShopManager::OnShow(tab);
        open(PanelName::SkinShopPanel);
        return findFirst<Page>();
    }
    // Clears away what a purchase or a draw has put on the screen, so that the next press reaches
    // the shop panel. The summon show is optional; reward windows may follow one another, and the
    // limit of five keeps one that won't close from hanging the test.
    void closePrizes() {
        if (auto show = findFirst<SummonShow>()) {
            show->Skip();
            game.wait(3);
            show->Close();
            game.wait(2);
        }
        for (int i = 0; i < 5 && opened(PanelName::ReceiveReward_Window); i++) {
            game.wait(3);
            tap("ReceiveReward_Window/Close");
        }
    }
    // Adds up the fragments over their whole range of IDs. A gain or a loss changes the sum, but
    // one fragment exchanged for another doesn't.
    int fragments() {
        int all = 0;
        for (int id = 2001; id <= 3000; id++) all += held(id);
        return all;
    }
    // Puts what must outlive a restart into one text, so that a single comparison covers the
    // settings, the draw, the month card, the legendary offer and the goods held.
    std::string state() {
        std::string all = settings().text("36") + settings().text("20") + textOf(SkinDraw::draw.remainNum()) +
                          textOf(SkinDraw::draw.isFree()) + textOf(SkinMonthCard::isPickTaken()) +
                          textOf(SkinOffers::legendPrice()) + textOf(SkinOffers::isLegendBought());
        for (int goods : {1, 60}) all += " " + textOf(held(goods));
        return all + " " + textOf(fragments());
    }
};
}

TEST_F(SkinShop, EverythingCostsAndGivesWhatTheTablesSay) {
    // The 11 stones are just enough for the paid draws below, one and then ten, which leaves none
    // for the last try.
    give({{1, 20000}, {60, 11}});
    // A skin
    auto skins = openPage<SkinShopPucharseSkin>(SkinShopManager::Skins);
    int before = 0;
    for (auto [i, skin] : {std::pair(0, 5101), {3, 5104}}) {
        auto row =
            rowOf(static_cast<const Rows<ShopData>&>(DataManager::Instance()->ShopSellDatas), skin, &ShopData::GoodsID);
        before = held(1);
        // The hero has to be owned first: for a skin of a missing hero the shop asks before it
        // sells, and the press alone would buy nothing.
        heroes->RoleActivation(heroes->FindRoleInRolelist(skin)->heroID(), 1, 1);
        skins->OnClickSkinItem(i);
        press("SkinShopPanel/PurchaseBtn");
        EXPECT_TRUE(heroes->FindSkin(row->GoodsID)->isOwn);
        EXPECT_EQ(before - held(1), row->Price);
    }
    EXPECT_FALSE(findShown("SkinShopPanel/PurchaseBtn"));

    // Fragments, until they are sold out
    auto offers = openPage<SkinShopPurchaseDebris>(SkinShopManager::Fragments);
    // A copy from before the first purchase, because BuyMaxDaily in the daily list goes down with
    // what is bought and the loop needs the number it began with.
    const ShopData offer = SkinOffers::GetDailyGoodsData().at(0);
    EXPECT_EQ(SkinOffers::GetDailyGoodsData().size(), 12u);
    for (int i = 0; i < offer.BuyMaxDaily; i++) {
        before = held(1);
        offers->OnClickSkinItem(0);
        press("PurchaseConfirm_Window/godPrice");
        closePrizes();
        EXPECT_EQ(before - held(1), offer.Price);
        EXPECT_EQ(held(offer.GoodsID), offer.Num * (i + 1));
    }
    offers->OnClickSkinItem(0);
    EXPECT_FALSE(opened(PanelName::PurchaseConfirm_Window)) << "sold out";

    // The legendary offer: a discount of half the price, on the second fragment
    Random::script({90, 30});
    // Both scripted numbers must be in place before this press, since the expected fragment 2120
    // and the halved price depend on them.
    press("SkinShopPanel/DiscountGo/Button");
    press("SkinShopPanel/DrawnDiscount/Button");
    auto legend = SkinOffers::CurrentLegendDebris();
    EXPECT_EQ(legend->GoodsID, 2120);
    before = held(1);
    press({"SkinShopPanel/purchaseGo", "PurchaseConfirm_Window/godPrice"});
    EXPECT_EQ(before - held(1), legend->Price / 2);
    EXPECT_EQ(held(legend->GoodsID), legend->Num);
    EXPECT_FALSE(findShown("SkinShopPanel/purchaseGo"));
    EXPECT_FALSE(SkinOffers::ResetDebrisDiscount()) << "this takes a VIP level";

    // The draw: a free one, one, ten
    openPage<SkinShopCall>(SkinShopManager::Draw);
    auto ten = GiftDataManager::Instance()->getGiftData(4017);
    EXPECT_EQ(ten->GoodNum_1 + ten->GoodNum_2 + ten->GoodNum_3, 10);
    for (auto [button, stones] : {std::pair("Free", 0), {"One", 1}, {"Ten", 10}}) {
        before = held(60);
        press(std::string("SkinShopPanel/") + button);
        EXPECT_EQ(before - held(60), stones) << button;
        closePrizes();
    }
    // A day begins with 50 and each press takes one away, the ten as well: 50 - 3 = 47.
    EXPECT_EQ(SkinDraw::draw.remainNum(), 47);
    press("SkinShopPanel/One");
    press("NoEnoughStone_Window/Close");
    EXPECT_EQ(SkinDraw::draw.remainNum(), 47);

    // The month card, and its first pick
    EXPECT_FALSE(SkinShopManager::hasGift(SkinShopManager::MonthCard)) << "not before it is open";
    earnHonour();
    openPage<SkinShopMonthCard>(SkinShopManager::MonthCard);
    before = held(1);
    press("SkinShopPanel/buyButton");
    closePrizes();
    EXPECT_EQ(held(1) - before, 300);
    press("SkinShopPanel/getButton");
    auto picked = SkinMonthCard::rows().at(0);
    before = held(picked->ItemID);
    // Leaving the window must neither give the goods nor use up the day's pick, or the second
    // round couldn't give its 40.
    press("SkinShopMonthCardSelect_Window/Button");
    EXPECT_EQ(held(picked->ItemID), before) << "thinks it over";
    press("SkinShopPanel/getButton");
    findFirst<SkinShopMonthCardSelect>()->BtnOfSure();
    closePrizes();
    EXPECT_EQ(held(picked->ItemID) - before, 40);
    EXPECT_FALSE(SkinMonthCard::Pick(*picked)) << "one a day";

    const std::string kept = state();
    restart();
    EXPECT_EQ(state(), kept);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(SkinShop, MidnightWithAPageOpenBringsTheNextDay) {
    // A discount, a draw and the day's pick are used up first. Otherwise the checks after midnight
    // would pass without anything having been renewed.
    openPage<SkinShopPurchaseDebris>(SkinShopManager::Fragments);
    press("SkinShopPanel/DiscountGo/Button");
    const std::string yesterday = settings().text("36");
    SkinDraw::draw.CallOne({});
    SkinMonthCard::PaySuccess();
    SkinMonthCard::Pick(*SkinMonthCard::rows().at(0));
    // One second past midnight is enough: the date decides, not 24 hours passed since noon.
    goTo({2024, 3, 8, 0, 0, 1});
    game.wait(6);  // the day is looked at now and then
    EXPECT_NE(settings().text("36"), yesterday);
    EXPECT_TRUE(findShown("SkinShopPanel/DiscountGo"));
    EXPECT_FALSE(findShown("SkinShopPanel/DrawnDiscount"));
    EXPECT_TRUE(SkinDraw::draw.isFree());
    EXPECT_EQ(SkinDraw::draw.remainNum(), 50);
    EXPECT_TRUE(SkinMonthCard::canPick());
}

TEST_F(SkinShop, ASkinOfSomebodyWhoIsntThereIsAskedFor) {
    give({{1, 20000}});
    auto skins = openPage<SkinShopPucharseSkin>(SkinShopManager::Skins);
    const auto rows = ShopDataManager::getShopList(ShopData::Skins);
    // The place in this list is also the place to click, so the page has to show the skins in the
    // order of getShopList.
    const auto other = std::ranges::find_if(rows, [&](auto& row) { return !heroes->IsOwnRole(row->GoodsID); });
    ASSERT_NE(other, rows.end());
    skins->OnClickSkinItem(int(other - rows.begin()));
    // The question is declined first, which must leave the skin unsold, and then accepted. In both
    // rounds nothing is paid while it is open.
    for (bool isSure : {false, true}) {
        press("SkinShopPanel/PurchaseBtn");
        EXPECT_TRUE(*TipsWindow::isHaveWindow);
        EXPECT_EQ(held(1), 20000);
        TipsWindow::Instance()->BtnSure(isSure);
        EXPECT_EQ(heroes->FindSkin((*other)->GoodsID)->isOwn, isSure);
    }
    EXPECT_EQ(held(1), 20000 - (*other)->Price);
}

TEST_F(SkinShop, TheMonthCardRunsForThirtyDays) {
    const DateTime start(2024, 3, 7);
    goTo(start + TimeSpan::ofHours(10));
    SkinMonthCard::PaySuccess();
    // The 30 days count from the midnight before the purchase, not from 10 o'clock. At hour 10
    // that leaves 29 days and 14 hours, and the seconds waited below make it 29 13 59. Hour 719
    // leaves one hour, hence 0 0 59; from hour 720 on there is nothing left.
    struct {
        double hours;
        const char* left;
    } cases[]{{10, "29 13 59"}, {0, "29 23 59"}, {29 * 24 + 23, "0 0 59"}, {30 * 24, ""}, {32 * 24, ""}};
    for (auto& c : cases) {
        goTo(start + TimeSpan::ofHours(c.hours));
        game.wait(6);
        auto left = SkinMonthCard::timeLeft();
        EXPECT_EQ(left ? fillIn("{0} {1} {2}", left->days(), left->hours(), left->minutes()) : "", c.left) << c.hours;
    }
    EXPECT_EQ(MPlayerPrefs::GetString("bsd"), "") << "forgotten";
}

TEST_F(SkinShop, HigherLevelsDrawTheDiscountAgainForARisingPrice) {
    PlayerDataManager::Instance()->SaveTotalPay("100000000", false);
    const int allowed = VipTowerSys::GetCurrentVipInfo().addSkinRefreshTimes;
    ASSERT_GE(allowed, 3);
    // Twelve draws cost 9000 in all and thirteen 10400, so this lasts while the VIP table allows
    // no more than twelve.
    give({{1, 10000}});
    SkinOffers::ExtractDiscount();
    for (int i = 0; i < allowed; i++) {
        // Marks the offer as bought, so that the new draw has something to bring back.
        SkinOffers::RecordLegendBuyNum();
        const int before = held(1);
        EXPECT_TRUE(SkinOffers::ResetDebrisDiscount());
        EXPECT_EQ(before - held(1), 200 + 100 * i);
        EXPECT_FALSE(SkinOffers::isLegendBought()) << "it is there again";
    }
    EXPECT_FALSE(SkinOffers::ResetDebrisDiscount());
}

TEST_F(SkinShop, ADamagedOfferCostsOnlyItself) {
    const auto offers = SkinOffers::GetDailyGoodsData();
    auto damaged = split(settings().text(SaveKey::LimitPurchaseData), ";");
    damaged[3] = "7_0_";                                 // torn off
    damaged[5].replace(damaged[5].find("_2"), 2, "_9");  // what nobody sells
    const std::string text = join(damaged, ";");
    SaveDataManager::SaveData(SaveKey::LimitPurchaseData, text);
    EXPECT_EQ(SkinOffers::GetDailyGoodsData().size(), offers.size() - 2);
    EXPECT_EQ(settings().text(std::string("damaged/") + SaveKey::LimitPurchaseData + "/1"), text);
    const auto told = game.errors.size();
    SkinOffers::RecordYeyBuyNum(offers[4]);
    // The old offer 4 now stands at place 3, since the torn entry before it is gone.
    EXPECT_EQ(SkinOffers::GetDailyGoodsData()[3].BuyMaxDaily, offers[4].BuyMaxDaily - 1);
    EXPECT_EQ(game.errors.size(), told) << "told once";
    // Nothing in this text can be read, so a full list is expected again.
    SaveDataManager::SaveData(SaveKey::LimitPurchaseData, "x");
    EXPECT_EQ(SkinOffers::GetDailyGoodsData().size(), offers.size());
}
