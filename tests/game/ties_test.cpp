// Ties: what they cost, what they give, and the window that raises them.
#include "engine/app/script.h"
#include "engine/core/template.h"
#include "game/core/panel_name.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/ties_upgrade_window.h"
#include "game/heroes/ties_view.h"
#include "game/items/items_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

struct TiesTest : LoadedGame {
    The<RoleDataManager> heroes;
    Shared<HeroData> hero;
    TiesTest() {
        // The third number is the hero's stars, which is what the conditions of a tie look at in a
        // friend.
        heroes->RoleActivation(5003, 30, 3);
        hero = heroes->FindRoleInRolelist(5003);
    }
};

TEST_F(TiesTest, EachOpenedPartGivesAShareOfAFriendsAttributes) {
    // Works the bonus out anew at each call and counts the attributes in it that aren't zero.
    auto nonzero = [&] {
        FightAttribute bonus = TiesDataManager::GetFightAttribute(*hero);
        return std::count_if(kFightAttributes.begin(), kFightAttributes.end(),
                             [&](auto value) { return bonus.*value; });
    };
    EXPECT_EQ(nonzero(), 0);
    for (int part : {0, 1, 2}) {
        TiesDataManager::OpenHeroTies(*hero, part);
        EXPECT_EQ(TiesDataManager::opened(*hero), part + 1);
        // Every part gives two attributes, so the count goes 2, 4, 6.
        EXPECT_EQ(nonzero(), (part + 1) * 2);
    }
    // The percentage is not simply the level: the checks below expect 10 percent for level 10, 3
    // for level 4 and 1 for level 1.
    hero->tiesLevel = {10, 4, 1};
    auto friends = TiesDataManager::GetTiesInfo(5003)->TiesID;
    auto of = [&](int part) {
        return DataManager::getFightAttribute(*heroes->FindRoleInRolelistForTies(friends[part]), false, false);
    };
    // 5103 is another record of hero 5003, and the levels set on one must count for the other.
    FightAttribute bonus = TiesDataManager::GetFightAttribute(*heroes->FindRole(5103));
    EXPECT_EQ(bonus.HP, of(0).HP * 10 / 100) << "any record of the hero gets what he has himself";
    EXPECT_EQ(bonus.PhysicsDefense, of(1).PhysicsDefense * 3 / 100);
    EXPECT_EQ(bonus.Attack, of(2).Attack * 1 / 100);

    EXPECT_EQ(TiesDataManager::GetTiesCondition(*hero)[0]->Level, 9) << "the last step there is";
    // Part 0 is at its highest level and must stay at 10, while part 1 goes from 4 to 5. The
    // restart shows that both were saved, so the hero is looked up again instead of using the old
    // pointer.
    TiesDataManager::UpgradeHeroTies(*hero, 0);
    TiesDataManager::UpgradeHeroTies(*hero, 1);
    restart();
    EXPECT_EQ(heroes->FindRoleInRolelist(5003)->tiesLevel, (std::array{10, 5, 1}));
}

TEST_F(TiesTest, TheWindowRaisesWhatIsPaid) {
    auto items = ItemsManager::Instances();
    auto text = [](const char* path) { return findShown(path)->get<Label>()->text; };
    hero->tiesLevel = {8, 0, 0};
    const int best = TiesDataManager::GetTiesInfo(5003)->TiesID[0];
    heroes->RoleActivation(best, 1, 5);
    // The condition of level 8 holds the cost of the step from 8 to 9, that of level 9 the cost of
    // the last step to 10.
    auto eighth = TiesDataManager::GetTiesConditionByLevel(0, 8),
         ninth = TiesDataManager::GetTiesConditionByLevel(0, 9);
    // Money for both steps but cores for the first only, so that the second can be refused for
    // lack of cores.
    items->AddItems(AllItems::等离子, eighth->Price + ninth->Price);
    items->AddItems(AllItems::羁绊之核, eighth->TiesStone);
    // The window gets the hero, the part and the action that raises the tie before it is opened.
    TiesUpgrade_Window::OnShow(hero, 0, [&] { TiesDataManager::UpgradeHeroTies(*hero, 0); });
    UIManagerBase::Instances()->OpenPanel(PanelName::TiesUpgrade_Window);
    auto window = TiesUpgrade_Window::Instance();
    game.wait(.5f);
    EXPECT_EQ(text("matrial2Num"), textOf(eighth->TiesStone) + "/" + textOf(eighth->TiesStone));

    window->BtnOfUpgrade();
    EXPECT_EQ(hero->tiesLevel[0], 9);
    EXPECT_EQ(text("matrial1Num"), textOf(ninth->Price) + "/" + textOf(ninth->Price));
    // Now only the friend's five stars stand in the way. Further down the cores are taken back and
    // he gets six, so that each refusal has a single cause.
    items->AddItems(AllItems::羁绊之核, ninth->TiesStone);
    window->BtnOfUpgrade();
    EXPECT_EQ(hero->tiesLevel[0], 9) << "the friend has too few stars for another step";
    items->AddItems(AllItems::羁绊之核, -ninth->TiesStone);
    heroes->RoleActivation(best, 1, 6);
    window->BtnOfUpgrade();
    EXPECT_EQ(hero->tiesLevel[0], 9) << "the cores are used up";
    // The refused attempts have cost nothing: the whole price of the last step is still there.
    EXPECT_EQ(text("matrial1Num"), textOf(ninth->Price) + "/" + textOf(ninth->Price));
    items->AddItems(AllItems::羁绊之核, ninth->TiesStone);
    window->BtnOfUpgrade();
    EXPECT_EQ(hero->tiesLevel[0], 10);
    EXPECT_EQ(text("matrial1Num"), "0/0");
    // At level 10 there is nothing left to buy, and the button answers with a tip.
    window->BtnOfUpgrade();
    EXPECT_TRUE(findShown("tip"));
}

TEST_F(TiesTest, TheHeroPageOpensOnePartAfterTheOther) {
    auto ties = makeFrom("HeroTies", {.parent = UIManagerBase::Instances()->PopUpParent})->get<TiesUI>();
    // One letter for each part: o is open, ? can be opened now, x has to wait for the part before
    // it. Open is asked first and wins.
    auto state = [&] {
        std::string state;
        for (auto& part : ties->roleUI) state += part->unLock->shown() ? 'o' : part->canUnLock->shown() ? '?' : 'x';
        return state;
    };
    ties->show(hero);
    EXPECT_EQ(state(), "?xx");
    ties->BtnOfOpenLock(0);
    EXPECT_EQ(state(), "?xx") << "nothing to pay with";
    auto first = TiesDataManager::GetTiesConditionByLevel(0, 0), next = TiesDataManager::GetTiesConditionByLevel(0, 1);
    // Pays for opening the part, which brings it to level 1, and for the step from 1 to 2.
    ItemsManager::Instances()->AddItems(AllItems::等离子, first->Price + next->Price);
    ItemsManager::Instances()->AddItems(AllItems::羁绊之核, first->TiesStone + next->TiesStone);
    ties->BtnOfOpenLock(0);
    EXPECT_EQ(state(), "o?x");
    EXPECT_NE(ties->lifeValue->text, "0.00");

    auto card = ties->roleUI[0];
    EXPECT_TRUE(card->btnOpenMask->shown()) << "the friend has one star only";
    // Gives the friend just the stars that the next step asks for. The card only learns of it when
    // the page is shown again.
    heroes->RoleActivation(TiesDataManager::GetTiesInfo(5003)->TiesID[0], 1, next->Condition);
    ties->show(hero);
    EXPECT_FALSE(card->btnOpenMask->shown());
    ties->BtnOfUpgradeLock(0);
    TiesUpgrade_Window::Instance()->BtnOfUpgrade();
    // The page wasn't shown again here, so the window's success must have refreshed the card.
    EXPECT_EQ(card->tiesLevel->text, "等级.2");
    // At the highest level the card no longer offers its button.
    hero->tiesLevel[0] = 10;
    ties->show(hero);
    EXPECT_FALSE(card->btnOpenTies->shown());
}
