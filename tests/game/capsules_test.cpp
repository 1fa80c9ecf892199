// Capsules: where they come from, who is fused from them, and that nobody pays for nothing.
#include "engine/base/text.h"
#include "game/core/player_data_manager.h"
#include "game/flow/screen_parts.h"
#include "game/items/gift_data_manager.h"
#include "game/legends/capsule_form.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/legend_data.h"
#include "game/legends/yingche_call_manager.h"
#include "game/stages/team_panel_manager.h"
#include "tests/game/odds.h"
#include "tests/game/page_fixture.h"

namespace {
// Draws capsules for gems, fuses and raises forms with them, and checks the payment against what
// was received. Most tests press the buttons of the panels and then read the counts of items; some
// call the managers directly where the screen doesn't matter. The fixture's state() puts all that
// must survive a restart into one text, so saving is tested by comparing two texts. This reference
// shows the live draw counter, not a copy.
const StoneDraw& hotel = YingcheCallManager::draw;
constexpr int kGem = int(AllItems::寄宿宝石);

struct Capsules : PageTest {
    int all() {
        int count = 0;
        for (int id = 401; id <= 415; id++) count += held(id);
        return count;
    }
    void giveAll(int count) {
        for (int id = 401; id <= 415; id++)
            if (DataManager::Instance()->Items[id]) items->AddItems(id, count);
    }
    // The sky is tapped first, then the exit, with time for the show before each. It is also
    // called after a refused draw, when there is no show to close.
    void closeShow() {
        for (const char* path : {"SummonShow/Sky", "SummonShow/Exit"}) {
            game.wait(3);
            tap(path);
            game.frames(2);
        }
    }
    // Capsules are counted together, not by kind, so a random draw that is repeated gives the same
    // text. With ten gems and nothing drawn it begins "0 10 50 free", and the stars of the forms
    // follow.
    std::string state() {
        std::string text = textOf(all()) + " " + textOf(held(kGem)) + " " + textOf(hotel.remainNum()) +
                           (hotel.isFree() ? " free" : "");
        for (auto& row : DataManager::Instance()->capsuleInfo) text += " " + textOf(CapsuleForm(row->HeroID).stars());
        return text;
    }
};
}

TEST_F(Capsules, TheOddsAreThoseOfTheTable) {
    auto gift = [](int id) { return GiftDataManager::Instance()->getGiftData(id); };
    // Only the kinds of goods are compared with the table; their counts are dropped here.
    auto ids = [](const std::vector<GoodsInfo>& goods) { return mapped(goods, [](auto& one) { return one.Type; }); };
    expectOdds(*gift(4018), 5000, [&] { return ids(hotel.drawSingle()); });
    expectOdds(*gift(4019), 2000, [&] { return ids(hotel.drawTen()); });
}

TEST_F(Capsules, FiftyDrawsADayAndTheFirstIsFree) {
    give({{kGem, 10}});
    open(YingcheCallPanel);
    // The free draw leaves the 10 gems alone, the next one costs a gem, and ten draws can't be
    // paid with the 9 that remain, so the last row repeats the numbers of the second.
    struct {
        const char* button;
        int gems, capsules, left;
    } presses[]{{"Free", 10, 1, 49}, {"One", 9, 2, 48}, {"Ten", 9, 2, 48}};
    for (auto& [button, gems, capsules, left] : presses) {
        press(std::string("YingcheCallPanel/") + button);
        EXPECT_EQ(opened(NoEnoughStone_Window), std::string(button) == "Ten");
        closeShow();
        EXPECT_FALSE(findShown("SummonShow")) << button;
        EXPECT_EQ(std::tuple(held(kGem), all(), hotel.remainNum()), std::tuple(gems, capsules, left)) << button;
    }
    press("NoEnoughStone_Window/Close");
    give({{kGem, 1000}});
    press("YingcheCallPanel/Ten");
    closeShow();
    // 9 + 1000 - 10 gems and 2 + 10 capsules. Ten at once use up one of the day's draws, not ten:
    // 48 becomes 47.
    EXPECT_EQ(std::tuple(held(kGem), all(), hotel.remainNum()), std::tuple(999, 12, 47));
    // CallTen returns nothing once the day's draws are gone. The 47 that are left take 470 gems
    // and bring as many capsules.
    while (!hotel.CallTen({}).empty()) {}
    EXPECT_EQ(std::tuple(held(kGem), all(), hotel.remainNum()), std::tuple(999 - 470, 12 + 470, 0));
    // There are still 529 gems, so it is the daily limit that refuses this one.
    press("YingcheCallPanel/One");
    EXPECT_EQ(all(), 12 + 470);

    const std::string kept = state();
    restart();
    EXPECT_EQ(state(), kept);
    // One second past midnight: the new day brings back both the free draw and all fifty.
    game.date = {2024, 3, 8, 0, 0, 1};
    TimeDataManager::SetNowTime(game.date);
    game.wait(6);
    EXPECT_TRUE(hotel.isFree());
    EXPECT_EQ(hotel.remainNum(), 50);
}

TEST_F(Capsules, FormsAreFusedAndRaisedToSixStars) {
    giveAll(1000);
    open(YingcheFusePanel);
    EXPECT_FALSE(CapsuleForm(5136).Fuse()) << "a form without its hero";
    // The order matters: 5136 was refused above for want of its hero, and 5040 is fused here just
    // before it.
    for (auto [id, tile] : {std::pair(5040, "Form0"), {5136, "Form1"}, {5038, "Form5"}}) {
        const CapsuleForm form(id);
        auto row = DataManager::Instance()->capsuleInfo[heroes->FindRoleNotClone(id)->DebrisID];
        press(std::string("YingcheFusePanel/") + tile);
        EXPECT_FALSE(findShown("YingcheFusePanel/upgradeButton"));
        int paid = 0;
        for (int stars = 1; stars <= HeroData::kTopQuality; stars++) {
            // Counted before the press and subtracted after the shows, so paid sums up what all
            // the stars cost.
            const int before = all();
            press(stars == 1 ? "YingcheFusePanel/fuseButton" : "YingcheFusePanel/upgradeButton");
            EXPECT_EQ(form.stars(), stars) << id << ": it is his before the show begins";
            // Odd stars watch the show to its end and even ones skip it, so both ways must lead to
            // the same closing window and give back the right to return.
            if (stars % 2) game.wait(4);  // the whole show; the next star is raised on the same page
            else if (tap("YingcheFusePanel/Skip")) game.wait(.5f);
            EXPECT_TRUE(ScreenParts::Instance()->isCanReturn);
            game.wait(4);
            press(stars == 1 ? "GetHero/Exit" : "CompleteAdvance/Exit");
            game.wait(4);  // what it adds to his power is told
            paid += before - all();
        }
        // The row's two lists together hold the price of the whole way from nothing to the top,
        // which is why they are compared with the sum and not star by star.
        int price = 0;
        for (auto costs : {&row->Capsule1, &row->Capsule2})
            for (int cost : *costs) price += cost;
        EXPECT_EQ(paid, price) << id;
        EXPECT_FALSE(findShown("YingcheFusePanel/upgradeButton"));
        EXPECT_TRUE(findShown("YingcheFusePanel/maxLevelTip"));
        EXPECT_FALSE(form.Raise());
    }
    EXPECT_TRUE(heroes->IsOwnRole(5040) && heroes->IsOwnRole(5038));
    const std::string kept = state();
    restart();
    EXPECT_EQ(state(), kept);
    EXPECT_EQ(hero(5040)->Quality, 6);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Capsules, WhoLeavesInTheMiddleOfTheShowCanGoBack) {
    giveAll(1000);
    open(YingcheFusePanel);
    press("YingcheFusePanel/Form5");
    press("YingcheFusePanel/fuseButton");
    // Escape is refused during the show, but opening another panel from code is not. That must end
    // the show at once, free the way back and keep the hero, and the window of the new hero must
    // not pop up later over the main panel.
    pressKey("escape");
    game.wait(.3f);
    EXPECT_TRUE(opened(YingcheFusePanel)) << "the show goes on";
    ui()->OpenPanel(MainPanel);
    game.frames(2);
    EXPECT_TRUE(ScreenParts::Instance()->isCanReturn);
    EXPECT_TRUE(heroes->IsOwnRole(5038));
    game.wait(5);
    EXPECT_FALSE(opened(GetHero));
    open(YingcheFusePanel);
    EXPECT_TRUE(canPress("YingcheFusePanel", "upgradeButton"));
}

// The game dies whenever goods change: what the next start finds was before the press, or after it.
TEST_F(Capsules, AKillLeavesNoPaymentWithoutItsGoods) {
    giveAll(100);
    give({{kGem, 10}});
    // Each deed starts from what the ones before it left. The ten draws spend all ten gems, so the
    // next can only be the free one; the form needs the hero fused before it, and the star needs
    // 5038.
    const std::pair<const char*, std::function<void()>> deeds[]{
        {"a draw", [] { hotel.CallTen({}); }},          {"a free one", [] { hotel.CallOne({}); }},
        {"a fusion", [] { CapsuleForm(5038).Fuse(); }}, {"their hero", [] { CapsuleForm(5040).Fuse(); }},
        {"a form", [] { CapsuleForm(5136).Fuse(); }},   {"a star", [] { CapsuleForm(5038).Raise(); }},
    };
    for (auto& [name, deed] : deeds) {
        const std::string before = state();
        std::vector<std::string> copies;
        bool isWatched = true;
        // Called during the deed when goods change: what is saved at that moment is written out
        // and copied, as if the game had died there. A deed that changes goods in several steps
        // leaves several copies.
        ItemsManager::onAddItems->add(ItemsManager::Instances().get(), [&] {
            if (!isWatched) return;
            settings().flush();
            copies.push_back(userPath("killed" + textOf(copies.size())));
            std::filesystem::copy_file(settings().file(), copies.back());
        });
        deed();
        isWatched = false;
        const std::string after = state();
        EXPECT_NE(before, after) << name;
        EXPECT_FALSE(copies.empty()) << name;
        // Each copy takes the place of the settings file and the game starts from it. Renaming
        // also frees names such as "killed0" for the next deed, as copy_file fails when its target
        // exists.
        for (auto& copy : copies) {
            settings().freeze();
            std::filesystem::rename(copy, settings().file());
            ASSERT_TRUE(settings().reload());
            restart();
            EXPECT_TRUE(state() == before || state() == after) << name << ": " << state() << ", and not " << after;
            // A start from before the deed does it again, so that the next deed finds what it
            // builds on.
            if (state() == before) deed();
        }
    }
}

TEST_F(Capsules, YesterdaysCrystalsBuyFragmentsInARing) {
    auto& offers = *DataManager::LegendExchangeDatas;
    const LegendExchange& last = *offers.back();
    open(LegendExchangePanel);
    // The offers form a ring: one step left of the first is the last.
    press("LegendExchangePanel/Left");
    // Enough for two exchanges, but for one piece of the first item. At a price of 10 it gets 19:
    // the first exchange leaves 9, and the second is refused and changes neither the 9 nor the
    // reward.
    for (size_t i = 0; i < last.ItemId.size(); i++) items->AddItems(last.ItemId[i], last.ItemCount[i] * 2 - (i == 0));
    const int first = last.ItemId[0];
    for (int left : {last.ItemCount[0] - 1, last.ItemCount[0] - 1}) {  // the second time one is missing
        press("LegendExchangePanel/Exchange");
        game.wait(3);
        tap("ReceiveReward_Window/Close");
        game.wait(1);
        EXPECT_EQ(held(first), left);
        EXPECT_EQ(held(last.RewardItem), last.RewardItemCount);
    }
}

TEST_F(Capsules, LegendsOpenWhenTheirTimeHasCome) {
    for (auto [level, isOpen] : {std::pair(14, false), {15, true}}) {
        PlayerDataManager::Instance()->Player.Level = level;
        open(ActivityYingche_Window);
        EXPECT_EQ(bool(findShown("ActivityYingche_Window/unlockShow")), isOpen);
        press(std::string("ActivityYingche_Window/") + (isOpen ? "unlockShow" : "lockShow"));
        EXPECT_EQ(opened(YingcheMainPanel), isOpen);
        // Only the locked window is still there to be closed; the open one has led on to the main
        // panel.
        if (!isOpen) press("ActivityYingche_Window/Close");
    }
    for (auto [mission, isOpen] : {std::pair(78, false), {79, true}}) {
        // The mission is stored as a distance from kFirstMission, so 78 and 79 are converted
        // before they are set.
        JihanLegendDataManager::mission().ID = mission - JihanLegendDataManager::kFirstMission;
        open(JihanMainPanel);
        press("JihanMainPanel/Final");
        EXPECT_EQ(opened(WSweepPanel), isOpen);
    }
}

TEST_F(Capsules, ACardOfTheTeamLeadsToWhereItsHeroIsMade) {
    for (bool hasYingche : {false, true}) {
        if (hasYingche) heroes->RoleActivation(5040, 1, 1);
        open(TeamPanel);
        // The button wants a place in RoleList, not an id. It is looked up in each round, as
        // activating a hero may change the list.
        const auto card = std::ranges::find(heroes->RoleList, 5042, &HeroData::RoleID) - heroes->RoleList.begin();
        TeamPanelManager::Instance()->BtnOfRolesInfoCard(int(card));
        EXPECT_TRUE(opened(hasYingche ? YingcheFusePanel : ActivityYingche_Window));
    }
}
