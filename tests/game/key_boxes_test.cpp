// Presents that are opened with tools.
#include "game/events/key_boxes.h"
#include "engine/base/settings_store.h"
#include "engine/core/template.h"
#include "game/core/panel_name.h"
#include "game/events/festival_center.h"
#include "tests/game/page_fixture.h"

// Builds a page inside the festival window. The event and the window have to be opened first,
// since the page's parent is looked up by name.
struct KeyBoxes : PageTest {
    ObjectRef makePage(const char* name) {
        EventWindow::openNow("FestivalSpring", 14);
        open(PanelName::FestivalCenter_Window);
        return makeFrom(name, {.parent = Object::find("FestivalCenter_Window")});
    }
};

TEST_F(KeyBoxes, TenOpeningsTakeTenKeysAndCountOnlyTheLuckyOnes) {
    auto page = makePage("festival/FestivalActivity_OpenBox")->get<KeyBoxPage>();
    auto& count = FestivalActivity_CenterManager::Record().openBox_tenTime;
    // Every ordinary prize is a single gold, and the 1000 can be drawn by luck alone, so the gold
    // gained tells how many openings were lucky.
    for (auto& prize : page->prizes) prize = {.PrizeID = 2, .PrizeNum = 1, .PrizeRate = 1, .LuckyRate = 0};
    page->prizes[3] = {.PrizeID = 2, .PrizeNum = 1000, .PrizeRate = 0, .LuckyRate = 1};
    give({{32, 9}});
    // With nine keys, ten openings are refused as a whole and no key is taken.
    page->ButtonOfLottery(10);
    EXPECT_EQ(held(32), 9);
    EXPECT_TRUE(opened(PanelName::NoEnoughXJD_Window));

    give({{32, 1}});
    count = 5;
    const int gold = held(2);
    page->ButtonOfLottery(10);
    EXPECT_EQ(held(32), 0);
    // Six lucky openings and four ordinary ones. The count grows by the six, from 5 to 11, not by
    // ten.
    EXPECT_EQ(held(2), gold + 6 * 1000 + 4);
    EXPECT_EQ(count, 11);
    game.wait(1);
    EXPECT_TRUE(opened(PanelName::ReceiveReward_Window));
}

TEST_F(KeyBoxes, LuckyBagsAreCutOpen) {
    auto page = makePage("festival/NewYearLuckyBag")->get<KeyBoxPage>();
    give({{31, 1}});
    page->ButtonOfLottery(1);
    EXPECT_EQ(held(31), 0);
    // A single bag takes one tool and adds one to the count, which is kept in the settings.
    EXPECT_EQ(settings().integer(FuPackageActivity::TENTIMES), 1);
}
