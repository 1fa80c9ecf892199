// The roster, growth and attributes of heroes.
#include <numeric>

#include "game/core/developer_page.h"
#include "game/gear/power_gem_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/items/items_manager.h"
#include "tests/game/game_fixture.h"

// Checks the roster, levels, breaks, attributes and power of heroes. The tests take a hero through
// own, change his record or call the data manager, and read the same record again. Expected values
// are worked out from the table rows, or from small tables that a test puts in their place. Steps
// inside a test build on each other, so their order matters.
struct HeroesTest : LoadedGame {
    The<RoleDataManager> heroes;
    // Dereferences what the roster finds, so the id must be known there. A call for a hero already
    // owned activates him once more, with the defaults 1 and 1.
    HeroData& own(int id, int level = 1, int quality = 1) {
        heroes->RoleActivation(id, level, quality);
        return *heroes->FindRoleInRolelist(id);
    }
    std::vector<int> firstOfRoster(size_t count) {
        std::vector<int> ids;
        for (size_t i = 0; i < count; i++) ids.push_back(heroes->RoleList[i]->heroID());
        return ids;
    }
};

TEST_F(HeroesTest, TheRosterHasTheNewestFirstAndThoseToComposeBeforeHim) {
    EXPECT_EQ(heroes->RoleList.size(), 48u);
    own(5010, 30, 2), own(5003, 20, 3), own(5007);
    EXPECT_EQ(firstOfRoster(3), (std::vector{5007, 5003, 5010}));
    // 5003 falls behind although his quality 3 is the highest, as being new counts first. Among
    // the two still new, quality 2 comes before 1.
    heroes->SetHeroNew(own(5003), false);
    EXPECT_EQ(firstOfRoster(3), (std::vector{5010, 5007, 5003})) << "new ones, by quality";
    auto items = ItemsManager::Instances();
    int need = RoleDataManager::getRoleQualityData(1)->Need;
    // Exactly enough pieces for one hero each, so both move ahead of the new ones, and composing
    // 5001 leaves 0 of his.
    for (int id : {5001, 5002}) items->AddItems(heroes->FindRole(id)->DebrisID, need);
    heroes->SortRoleList();
    EXPECT_EQ(firstOfRoster(3), (std::vector{5002, 5001, 5010}));

    heroes->RoleCompound(*heroes->FindRoleNotClone(5001));
    EXPECT_TRUE(heroes->IsOwnRole(5001));
    EXPECT_EQ(heroes->getNumofDebris(own(5001)), 0);
    EXPECT_FALSE(heroes->CanBeCompound(own(5001)));
}

TEST_F(HeroesTest, NewHeroesHaveTheSkillsOfTheirQuality) {
    // Writes the slots as text from the left, so one comparison covers filled and empty ones:
    // 1100001000 means slots 0, 1 and 6.
    auto skills = [](const Shared<HeroData>& hero) {
        std::string slots;
        for (auto& skill : hero->OwnSkills) slots += skill ? '1' : '0';
        return slots;
    };
    EXPECT_EQ(skills(heroes->CreateRole(5003)), "1100001000");
    EXPECT_EQ(skills(heroes->CreateRole(5003, 4, 30)), "1111001000");
    EXPECT_EQ(skills(heroes->CreateHelpRole(5003, 30)), "1111110000");
    EXPECT_EQ(skills(heroes->getBossData(5003, 7, 61)), "1111111000");
    EXPECT_FALSE(heroes->getBossData(5003, 0, 10));
    EXPECT_FALSE(heroes->CreateRole(5099));

    HeroData& hero = own(5003, 10, 2);
    // The reference was taken before this second activation, so the owned record has to change in
    // place.
    heroes->RoleActivation(5003, 1, 3);
    EXPECT_EQ(hero.Quality, 3) << "given again, he only grows better";
    EXPECT_EQ(hero.Level, 10);
    EXPECT_EQ(heroes->FindRoleNotClone(5003)->Quality, 1) << "the table's row stays as it is";
}

TEST_F(HeroesTest, ExperienceBuysLevelsUpToTheLastOfTheQuality) {
    // Small tables make the sums easy: levels 1 to 4 cost 100, 200, 300 and 400, and quality 1,
    // which own gives, ends at level 5.
    DataManager::Instance()->RoleLevelUpExp = {{1, 100}, {2, 200}, {3, 300}, {4, 400}};
    DataManager::Instance()->RoleQualityDatas[0]->MaxLevel = 5;
    HeroData& hero = own(5003);
    // 350 pays 100 and 200 and leaves 50 at level 3. The preview changes nothing; AddExp stores
    // the experience, and LevelUp spends it.
    EXPECT_EQ(heroes->PreGetLevel(hero, 350), (std::array{3, 50}));
    heroes->AddExp(hero, 350, true);
    EXPECT_EQ(hero.Level, 1);
    heroes->LevelUp(hero, true);
    EXPECT_EQ(hero.Level, 3);
    EXPECT_EQ(hero.RoleExp, 50);
    // Up to the last level: 300 - 50 for level 3 and 400 for level 4.
    EXPECT_EQ(heroes->getNeedExp(hero), 650);
    EXPECT_EQ(heroes->PreGetLevel(hero, 1000), (std::array{5, 350}));
    heroes->AddExp(hero, 1000, true);
    // The preview still reports 1050 - 300 - 400 = 350 left over, but LevelUp drops what the last
    // level can't use.
    heroes->LevelUp(hero, true);
    EXPECT_EQ(hero.Level, 5);
    EXPECT_EQ(hero.RoleExp, 0);
    heroes->AddExp(hero, 10, true);
    EXPECT_EQ(hero.RoleExp, 0);
    hero.Level = 62;
    heroes->LevelUpTo(hero, 10);
    EXPECT_EQ(hero.Level, 62) << "what breaks gave isn't lost";
}

TEST_F(HeroesTest, BreaksLeadFromLevel60To80) {
    HeroData& hero = own(5003, 59, 6);
    EXPECT_FALSE(heroes->HeroBreak(5003, 1000000));
    hero.Level = 60;
    int need = heroes->GetBreakNeedExp(60);
    // A payment that falls short returns false yet is kept in breakExp, so a single point
    // completes it.
    EXPECT_FALSE(heroes->HeroBreak(5003, need - 1));
    EXPECT_EQ(hero.breakExp, need - 1);
    EXPECT_TRUE(heroes->HeroBreak(5003, 1));
    EXPECT_EQ(hero.Level, 61);
    EXPECT_EQ(hero.breakExp, 0);
    // Ends when a break is refused. A payment below the need would stop the loop as well, and the
    // level would then not be 80.
    while (heroes->HeroBreak(5003, 1000000)) {}
    EXPECT_EQ(hero.Level, 80);
    EXPECT_EQ(heroes->GetBreakNeedExp(80), 0);
}

TEST_F(HeroesTest, AttributesGrowWithLevelAndQuality) {
    auto row = heroes->FindRoleNotClone(5003);
    auto quality = RoleDataManager::getRoleQualityData(3);
    auto at60 = heroes->getRoleAttribute(*row, 60, 3), at61 = heroes->getRoleAttribute(*row, 61, 3);
    // Growth counts from level 1, so level 60 raises 59 to its exponent, and level 61 uses another
    // exponent. The comparison is exact, so the float operations must keep their order.
    EXPECT_EQ(at60.HP, (row->HP + row->HPInc * std::pow(59.f, row->HPWeighing)) * quality->HPRatio);
    EXPECT_EQ(at61.HP, (row->HP + row->HPInc * std::pow(60.f, row->HPWeighingsuper)) * quality->HPRatio);
    EXPECT_EQ(at60.MagicDefense, (row->MagicDefense + row->MagicDefenseInc * 59) * quality->MDRatio);
    EXPECT_EQ(at60.Dodge, row->Dodge);
    EXPECT_EQ(heroes->getRoleAttribute(*row, 60, 9).HP, heroes->getRoleAttribute(*row, 60, 6).HP);
    EXPECT_EQ(heroes->getRoleAttribute(*row, 0, 3).HP, 0);
}

TEST_F(HeroesTest, GemsCountOnlyInThePower) {
    HeroData& hero = own(5003, 30, 3);
    FightAttribute shown = DataManager::getFightAttribute(hero, false, true);
    EXPECT_EQ(shown.HP, hero.HP) << "a hero without anything shows what fights count with";
    EXPECT_EQ(shown.ColdDown, hero.ColdDown / 30);
    FightAttribute copy = DataManager::getFightAttribute(hero, true, true);
    EXPECT_EQ(copy.Attack, heroes->getRoleAttribute(hero, 30, 3).Attack / 2);
    EXPECT_EQ(copy.Speed, hero.Speed);

    hero.SkinEquipmentDic[0][1] = Shared{SkinPowerGemData{.Attribute = {{2, .05f}, {9, 4}}}};
    hero.SkinEquipmentDic[0][4] = Shared{SkinPowerGemData{.Attribute = {{2, .03f}}}};
    FightAttribute rated = DataManager::getFightAttributeForpower(hero, false, true);
    // Gem shares are added before they multiply: 1 + .05 + .03 = 1.08, where 1.05 * 1.03 would
    // give 1.0815.
    EXPECT_FLOAT_EQ(rated.HP, shown.HP * 1.08f);
    EXPECT_EQ(rated.Attack, shown.Attack);
    EXPECT_EQ(hero.CalculatePower(), combatPower(rated));
}

TEST(Heroes, PowerWeighsTheAttributes) {
    FightAttribute of;
    of.Speed = 500;
    EXPECT_EQ(combatPower(of), 0);
    of.HP = 1000, of.Attack = 100;
    EXPECT_EQ(combatPower(of), 140);
    of.ColdDown = 1;
    EXPECT_EQ(combatPower(of), 590);
    // Fractions are cut towards zero; a floor would give -4.
    of = {}, of.Attack = -3.7f;
    EXPECT_EQ(combatPower(of), -3);
}

// What players compare heroes by: growth weighs most, then rarity, then style.
TEST_F(HeroesTest, PowerTellsMastersFromBeginnersAndRareHeroesFromCommonOnes) {
    std::map<int, std::vector<int>> masters;  // by rarity
    for (auto& known : heroes->RoleList) {
        HeroData hero = *known;
        int beginner = hero.CalculatePower();
        hero.Level = 60, hero.Quality = 6;
        masters[hero.Rarity].push_back(hero.CalculatePower());
        EXPECT_LT(beginner, 3000) << hero.RoleName;
        EXPECT_GT(masters[hero.Rarity].back(), 8 * beginner) << hero.RoleName;
    }
    ASSERT_EQ(masters.size(), 5u);
    double before = 0;
    // The map goes by rising rarity, so each mean is compared with the one before it, the first
    // with 0. Single heroes of neighbouring rarities may overlap.
    for (auto& [rarity, powers] : masters) {
        auto [least, most] = std::minmax_element(powers.begin(), powers.end());
        EXPECT_LT(*most, 1.14 * *least) << rarity;
        double mean = std::accumulate(powers.begin(), powers.end(), 0.) / double(powers.size());
        EXPECT_GT(mean, 1.04 * before) << rarity;
        before = mean;
    }
}

TEST_F(HeroesTest, ThePowerThatThePlayerHasSeenStaysUntilItIsShownAgain) {
    HeroData& hero = own(5003);
    int before = hero.CurrentPower();
    hero.SetLastPower();
    heroes->AddLevelUp(hero, 5);
    EXPECT_EQ(hero.lastPower(), before);
    EXPECT_GT(hero.CurrentPower(), before);
    hero.SetLastPower();
    EXPECT_EQ(heroes->FindRole(5003)->lastPower(), hero.currentPower) << "all records of a hero share it";
}

TEST_F(HeroesTest, DevelopersRaiseHeroesOnTheirPage) {
    auto page = *std::find_if(DeveloperPage::all().begin(), DeveloperPage::all().end(),
                              [](auto* page) { return page->title == "Heroes"; });
    // Runs whatever actions the page has with the same two ids, so a new action can change the
    // level and quality expected below.
    for (auto& action : page->actions) action.run("5003 5010");
    HeroData& hero = *heroes->FindRoleInRolelist(5010);
    EXPECT_TRUE(hero.isOwn && hero.Level == 12 && hero.Quality == 6) << hero.Level << " " << hero.Quality;
    EXPECT_NE(page->text("").find("Team: power"), std::string::npos);
    EXPECT_NE(page->text("").find(hero.RoleName), std::string::npos);
}
