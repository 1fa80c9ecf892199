/*
 * Drives the hub's windows through their managers and checks what they leave behind: which panels
 * are open, what the player data holds and what a restart brings back. The fixture opens the main
 * panel on loaded tables before each test. The tests mostly call the button methods directly
 * instead of tapping, and let game time pass where an animation or an answer has to run its
 * course. After a restart the tables are loaded again before saved data is read.
 */
#include "engine/base/bridge.h"
#include "engine/screen/controls.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/flow/player_head.h"
#include "game/flow/rename.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/improve_power.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/select_default_role.h"
#include "game/items/items_manager.h"
#include "game/sdk/sensitivity_check_data_manager.h"
#include "game/ui/text_format.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

struct HubWindows : GameTest {
    Ref<UIManagerBase> ui;
    void SetUp() override {
        game.loadTables();
        ui = UIManagerBase::Instances();
        ui->OpenPanel(MainPanel);
        game.wait(1);
    }
};

TEST_F(HubWindows, TheFirstHeroJoinsTheTeamAndIsPresented) {
    ui->OpenPanel(SelectDefaultRole);
    SelectDRoleManager::Instance()->BtnOfSelectRole(1);
    SelectDRoleManager::Instance()->BtnOfSureSelect();
    game.wait(1.5f);
    auto chosen = RoleDataManager::Instance()->FindRoleInRolelist(5017);
    EXPECT_TRUE(chosen->isOwn);
    // The hero takes the first of three places; -1 marks a place that is still empty.
    EXPECT_EQ(FightTeam::Instance()->ToPlayRoleID, (std::vector{5017, -1, -1}));
    EXPECT_EQ(MainPanelManager::GetTutorial("FirstCG"), 2);
    EXPECT_EQ(ui->GetCurrentOpenPanel(), GetHero);
    EXPECT_FALSE(SelectDRoleManager::Instance());
    // The gain in power has to wait until GetHero is closed. It then shows over the main panel
    // without becoming the current panel, so MainPanel and ImprovePower_Window are both expected
    // after BtnExit.
    EXPECT_FALSE(ui->PanelOpen(ImprovePower_Window)) << "while he is welcomed";
    GetHeroWindowManager::Instance()->BtnExit();
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel);
    EXPECT_TRUE(ui->PanelOpen(ImprovePower_Window));
    game.restart();
    game.loadTables();
    EXPECT_TRUE(RoleDataManager::Instance()->IsOwnRole(5017));
    // Player.icon holds the bare head name, while RoleIcon carries the same name with "_1" at its
    // end.
    EXPECT_EQ(PlayerDataManager::Instance()->Player.icon + "_1", chosen->RoleIcon);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(HubWindows, NamesFollowTheRules) {
    // problemOf answers with the objection, so an empty text means the name is accepted. Its
    // second argument is the present name, which is why "星尘旅人" is refused below although its
    // length and characters are fine.
    auto isFine = [](const char* name) { return ReNamePanelManager::problemOf(name, "星尘旅人").empty(); };
    // These sit on both edges of the length rule, 6 to 18 counted in UTF-8 bytes: "星尘" is 2 x 3 =
    // 6, "星尘旅人一二" is 6 x 3 = 18. A comma is allowed.
    for (const char* name : {"abc123", "a,b123", "星尘", "星尘旅人一二", "abcdefghijklmnopqr"})
        EXPECT_TRUE(isFine(name)) << name;
    // Five letters are too short; seven Chinese characters (21 bytes) and nineteen letters are too
    // long. An underscore, a space and an empty name are refused as well.
    for (const char* name : {"abc12", "一二三四五六七", "a_b123", "星尘旅人", "", "星尘 旅人", "abcdefghijklmnopqrs"})
        EXPECT_FALSE(isFine(name)) << name;

    // A reference into the live player data: CheckName takes no argument and corrects the name in
    // place.
    auto& name = PlayerDataManager::Instance()->Player.PlayerName;
    for (auto [before, after] : {std::pair{"星尘_旅人", "星尘旅人"}, {"abc", "abc"}}) {
        name = before;
        ReNamePanelManager::CheckName();
        EXPECT_EQ(name, after);
    }
    // Nothing usable is left of this name, so a number from 100 to 998 has to stand in for it.
    name = "@@@";
    ReNamePanelManager::CheckName();
    EXPECT_TRUE(readInt(name, 0) >= 100 && readInt(name, 0) <= 998) << name;

    // The underscore is gone once the name has been saved and loaded again, so a name can't bring
    // it back through the save.
    PlayerDataManager::Instance()->SavePlayerName("星尘_旅人");
    game.restart();
    UIGameManager::Instance();
    game.loadTables();
    EXPECT_EQ(PlayerDataManager::Instance()->Player.PlayerName, "星尘旅人");
}

TEST_F(HubWindows, ANameUnderReviewCanNotBeChanged) {
    // A reference to the live list, so that pushing an entry starts the block and clear() lifts it
    // for the second BtnOfRename.
    auto& reviews = SensitivityCheckDataManager::Instance()->sensitivityCheckResultItems;
    reviews.push_back({.type = SensitivityCheckType::用户昵称});
    ui->OpenPanel(PlayerHeadPanel_Window);
    PlayerHeadManager::Instance()->BtnOfRename();
    EXPECT_FALSE(ui->PanelOpen(ReName_Window));
    EXPECT_TRUE(ui->PanelOpen(PlayerHeadPanel_Window)) << "it would go without a word";
    reviews.clear();
    PlayerHeadManager::Instance()->BtnOfRename();
    EXPECT_TRUE(ui->PanelOpen(ReName_Window));
}

TEST_F(HubWindows, ARefusedRenameGivesBackWhatItCost) {
    ItemsManager::Instances()->SetItems(1, 250);
    // With the flag at 1 this rename costs 200 of item 1, which leaves 50 of the 250.
    MPlayerPrefs::SetInt("changNameNum", 1);
    ui->OpenPanel(ReName_Window);
    auto window = ReNamePanelManager::Instance();
    window->object()->below("input")->get<InputField>()->set("新来的骑士");
    window->BtnOfSure();
    EXPECT_EQ(ItemsManager::Instances()->GetItems(1), 50);
    window->BtnOfSure();  // the first is still under way
    EXPECT_EQ(ItemsManager::Instances()->GetItems(1), 50);
    MPlayerPrefs::SetInt("changNameNum", 0);  // whatever the flag says meanwhile
    // The refusal arrives through the platform's script class, with status 0. The 200 that were
    // taken come back, 50 + 200 = 250, although the flag now says 0: the refund follows what was
    // paid, not the flag.
    AndroidClass("com.vantorix.publisher.Script").call("answer", "modifyNickName", R"({"status":0})");
    game.wait(1);
    EXPECT_EQ(ItemsManager::Instances()->GetItems(1), 250);
}

TEST_F(HubWindows, HeadsAreThoseOfOwnedHeroes) {
    auto heroes = RoleDataManager::Instance();
    for (int id = 5001; id <= 5009; id++) heroes->RoleActivation(id, 1, 1);
    ui->OpenPanel(PlayerHeadPanel_Window);
    auto window = PlayerHeadManager::Instance();
    std::string head = heroes->FindRole(5003)->RoleIcon;
    // Cuts the icon's name before "_1", the form in which both the head list and Player.icon name
    // a head.
    head = head.substr(0, head.find("_1"));
    int index = window->GetHeadIndex(head);
    // An unknown head gives -1, and the index is clicked below, so the test must stop here if the
    // head is missing.
    ASSERT_GE(index, 0);
    EXPECT_EQ(window->GetHeadIndex("nobody"), -1);
    window->ClickChoiceHead(index);
    window->BntChoice();
    EXPECT_EQ(PlayerDataManager::Instance()->Player.icon, head);
    EXPECT_FALSE(ui->PanelOpen(PlayerHeadPanel_Window));
}

TEST_F(HubWindows, ARiseInPowerIsCountedUpAndGoesByItself) {
    auto heroes = RoleDataManager::Instance();
    heroes->RoleActivation(5001, 1, 1);
    FightTeam::Instance()->ChangeToPlayList(0, heroes->FindRoleInRolelist(5001), true);
    EXPECT_TRUE(ui->PanelOpen(ImprovePower_Window));
    // Going back doesn't close this window; only time does, and four seconds are enough.
    ui->MyReturn();
    EXPECT_TRUE(ui->PanelOpen(ImprovePower_Window));
    game.wait(4);
    EXPECT_FALSE(ui->PanelOpen(ImprovePower_Window));
    EXPECT_FALSE(ImprovePowerManager::OnShow({}));  // the same team again
}

TEST_F(HubWindows, APowerThatRisesAgainIsCountedOn) {
    auto flow = UIGameManager::Instance();
    auto heroes = RoleDataManager::Instance();
    heroes->RoleActivation(5001, 1, 6);
    flow->ChangeToPlayList(0, heroes->FindRoleInRolelist(5001), false);
    // Each call asks for five more levels for the hero in the first place and then shows the new
    // power, so the three rounds ask for thirty levels in all.
    auto rise = [&] {
        heroes->AddLevelUp(*flow->ToPlayRole[0], 5);
        flow->ShowPower({});
    };
    for (int after : {10, 50, 90}) {  // frames: while it counts, while the gain fades, while the window closes
        rise();
        game.frames(after);
        // Taken after the first rise and before the second, so "Added" must show the second gain
        // alone while "Total" ends at the full power.
        int before = flow->GetTotalPower();
        rise();
        game.frames(40);
        EXPECT_EQ(findShown("Total")->get<Label>()->text, withCommas(flow->GetTotalPower())) << after;
        EXPECT_EQ(findShown("Added")->get<Label>()->text, "+" + withCommas(flow->GetTotalPower() - before)) << after;
        // Lets the window close, so that the next round starts without one.
        game.wait(4);
        EXPECT_FALSE(ui->PanelOpen(ImprovePower_Window));
    }
}

TEST_F(HubWindows, TwoNewHeroesArePresentedOneAfterTheOther) {
    // The hero to present is a static field and has to be set before the window opens. Only 5045
    // is named here; 5046 follows him.
    GetHeroWindowManager::role = RoleDataManager::Instance()->FindRoleInRolelist(5045);
    ui->OpenPanel<GetHeroWindowManager>(MainPanel, true);
    // A return during the arrival must not skip him. If it did, the name read below would already
    // be that of 5046.
    ui->MyReturn();  // he is still arriving
    game.wait(1.2f);
    auto name = [] { return findShown("Nature/Name")->get<Label>()->text; };
    std::string first = name();
    ui->MyReturn();  // goes on as the button does
    EXPECT_FALSE(findShown("Nature"));
    EXPECT_FALSE(findShown("Arrival")) << "his arrival is still to come";
    game.wait(1.2f);
    EXPECT_NE(name(), first);
    EXPECT_EQ(name(), RoleDataManager::Instance()->FindRoleInRolelist(5046)->RoleName);
    GetHeroWindowManager::Instance()->BtnExit();
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel);
}
