/*
 * Checks how heroes, their team and their devices pass through the save. A hero is one text under
 * his id, while own lists who belongs to the player and playList who is in the team. The tests
 * write such texts directly or let the managers write them, restart, and compare the loaded
 * objects and the texts that result. Other tests cover heroes of other players, older forms of the
 * save that are converted on loading, and the team as it is uploaded.
 */
#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/core/table_file.h"
#include "game/flow/play.h"
#include "game/flow/ui_game_manager.h"
#include "game/gear/equipment_data.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/heroes/line_up.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/role_save_data.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/sdk/server_save_manager.h"
#include "tests/game/full_save.h"
#include "tests/game/game_fixture.h"

struct HeroSaves : LoadedGame {
    The<RoleDataManager> heroes;
    The<UIGameManager> flow;
    // The raw text of one hero, for checks that must see the save itself and not the loaded
    // object.
    std::string slot(int id) { return settings().text(textOf(id)); }

    // Gear, runes, device, skills, ties and cards that hold nothing
    std::string bare(const std::string& header) {
        // Sections are parted by semicolons and entries by commas: the header, 4 pieces of gear, 8
        // runes, 1 device, 10 skills, the ties and two empty sections. An id of -1 marks a vacant
        // place.
        auto times = [](int count, const char* entry) { return join(std::vector<std::string>(count, entry), ","); };
        const char* none = "-1_0_0_0_0_0:";
        return join(std::vector<std::string>{header, times(4, none), times(8, none), std::string(none),
                                             times(10, "-1_0"), std::string("0_0_0"), std::string(), std::string()},
                    ";");
    }
};

TEST_F(HeroSaves, AHeroIsOneText) {
    HeroData hero;
    // He wears a skin, so RoleID is 5103, while the text still begins with 5003, his own id; the
    // skin stands eighth.
    hero.skins = {5003, 5103}, hero.RoleID = 5103;
    hero.Level = 25, hero.Quality = 3, hero.RoleExp = 120, hero.isOwn = true;
    EXPECT_EQ(RoleSaveData::of(hero).ToString(), bare("5003_25_3_120_0_1_0_5103_0"));
    // The second place is filled and the first left vacant, to show that entries keep their
    // places. The level comes third in the text, and the attribute 17 follows the colon.
    hero.Equipments[1] = Shared{EquipmentData{.ID = 6001, .Level = 10, .changeAttributeID = {17}}};
    hero.OwnSkills[0] = Shared{SkillData{.ID = 1031, .Level = 4}};
    hero.tiesLevel = {1, 0, 2};
    RoleSaveData saved = RoleSaveData::Parse(RoleSaveData::of(hero).ToString());
    EXPECT_EQ(saved.Equipments[1].ToString(), "6001_0_10_0_0_0:17_0");
    EXPECT_EQ(saved.Skills[0].ToString(), "1031_4");
    EXPECT_EQ(saved.tiesLevel, (std::vector{1, 0, 2}));
    EXPECT_EQ(saved.useSkinId, 5103);

    // Eight numbers in the header are enough, True and false pass for 1 and 0, and sections that
    // aren't there leave the device at -1.
    saved = RoleSaveData::Parse("5003_25_3_120_0_True_false_5003;");
    EXPECT_TRUE(saved.isOwn && !saved.isNew);
    EXPECT_EQ(saved.SkinLevel, 1);
    EXPECT_EQ(saved.Kyvex.ID, -1);
    // Seven numbers in the header are too few, and a level of 2x or ten must throw instead of
    // being read as far as it goes.
    for (const char* wrong : {"", "no hero", "5003_25_3_120_0_1_0;", "5003_2x_3_120_0_1_0_5003_0;",
                              "5003_25_3_120_0_1_0_5003_0;6001_0_ten_0_0_0:;"})
        EXPECT_THROW(RoleSaveData::Parse(wrong), std::invalid_argument) << wrong;
}

TEST_F(HeroSaves, WhatThisGameDoesNotKnowSurvives) {
    // Almost every section has something the game can't use: the skin 5999, the gear 6499 and
    // so_broken, a ninth rune, the skill 99999, a tie of 2x. Saving the hero unchanged must give
    // back the same text to the letter.
    std::string strange =
        "5003_25_3_120_0_1_0_5999_0;"
        "6001_0_1_0_0_0:,6499_0_3_0_0_0:,-1_0_0_0_0_0:,so_broken;"
        "-1_0_0_0_0_0:,1999_0_1_0_0_0:,-1_0_0_0_0_0:,-1_0_0_0_0_0:,-1_0_0_0_0_0:,-1_0_0_0_0_0:,-1_0_0_0_0_0:,"
        "-1_0_0_0_0_0:,1001_0_1_0_0_0:;"
        "6599_0_0_2_0_0:1_2;"
        "1031_3,99999_5,1033_2,-1_0,-1_0,-1_0,1037_1,-1_0,-1_0,-1_0;"
        "1_2x_0;;";
    SaveDataManager::SaveData("5003", strange);
    SaveDataManager::SaveData("5007", "damaged");
    SaveDataManager::SaveData("5098", bare("5098_1_1_0_0_1_0_5098_0"));
    MPlayerPrefs::SetString("own", "5003_5098_50x7_5007_");
    restart();

    auto hero = heroes->FindRoleInRolelist(5003);
    EXPECT_TRUE(hero->isOwn);
    EXPECT_EQ(hero->RoleID, 5003) << "the skin is from a later game";
    // In play a usable skill stands in for 99999, while the save keeps the old entry until
    // something has to be written in its place.
    EXPECT_EQ(hero->OwnSkills[1]->ID, 1032) << "he can fight all the same";
    EXPECT_FALSE(heroes->IsOwnRole(5007));
    SaveDatas::SaveRole(*hero, true);
    EXPECT_EQ(slot(5003), strange);
    EXPECT_EQ(slot(5098), bare("5098_1_1_0_0_1_0_5098_0"));
    // Ids keep their order, even that of the damaged 5007, and the unreadable word moves to the
    // end.
    EXPECT_EQ(MPlayerPrefs::GetString("own"), "5003_5098_5007_50x7");

    // Now the place is needed for a real change, so the old entry is put aside under damaged. The
    // same happens to the whole text of 5007 when he is given anew.
    hero->OwnSkills[1]->Level = 2;
    SaveDatas::SaveRole(*hero, true);
    EXPECT_EQ(settings().text("damaged/5003/skills/1"), "99999_5");
    heroes->RoleActivation(5007, 1, 1);
    EXPECT_EQ(settings().text("damaged/5007/1"), "damaged");
    restart();
    EXPECT_TRUE(heroes->IsOwnRole(5007));
}

TEST_F(HeroSaves, ADamagedListCostsNobody) {
    for (int id : {5003, 5010}) heroes->RoleActivation(id, 10, 1);
    // The sixth number, isOwn, is 0 here. With the list damaged, the heroes are found again by
    // their own texts, and this flag keeps him out.
    SaveDataManager::SaveData("5012", bare("5012_9_1_0_0_0_0_5012_0"));
    for (const char* list : {"5003_5x10", "\1\1\1", ""}) {
        MPlayerPrefs::SetString("own", list);
        restart();
        EXPECT_TRUE(heroes->IsOwnRole(5003) && heroes->IsOwnRole(5010)) << list;
        EXPECT_FALSE(heroes->IsOwnRole(5012)) << "he never was";
    }
}

TEST_F(HeroSaves, OtherPlayersHeroesStayOutOfTheSave) {
    heroes->RoleActivation(5003, 10, 1);
    std::string before = slot(5003);
    // He shares the id 5003 with a hero of the player, so saving him or marking him as new would
    // overwrite that slot if it weren't refused.
    auto foe = heroes->CreatRoleFromRoleSave(
        "5003_61_7_0_0_1_0_5103_0;6001_0_1_0_0_0:,-1_0_0_0_0_0:,-1_0_0_0_0_0:,-1_0_0_0_0_0:,6002_0_1_0_0_0:;;;1031_6,-"
        "1_0;1;"
        "3001_0_0_2_0_0:;");
    ASSERT_TRUE(foe);
    // The text says 7 stars and 6 are kept, with the health that belongs to 6. A level of 99 or 0
    // stars, as below, refuses the hero altogether.
    EXPECT_EQ(foe->Quality, 6);
    EXPECT_EQ(foe->HP, heroes->getRoleAttribute(*foe, 61, 6).HP);
    EXPECT_EQ(foe->OwnSkills[0]->Level, 6);
    EXPECT_FALSE(foe->OwnSkills[1]);
    EXPECT_EQ(foe->Cards.size(), 1u);
    SaveDatas::SaveRole(*foe, true);
    heroes->SetHeroNew(*foe, true);
    EXPECT_EQ(slot(5003), before);
    EXPECT_TRUE(game.logged("isn't the player's own"));

    for (auto text :
         {"", "{}", "5003_99_3_0_0_1_0_5003_0;", "5003_9_0_0_0_1_0_5003_0;", "5003_9_3_0_0_1_0_5003_0;x;"}) {
        // Cleared for each text, so that the count shows one error for every refusal.
        game.errors.clear();
        EXPECT_FALSE(heroes->CreatRoleFromRoleSave(text)) << text;
        EXPECT_EQ(game.errors.size(), 1u) << text;
    }
}

TEST_F(HeroSaves, ALoadedPlayerIsTheSameToTheLastDigit) {
    giveEverything(40);
    // Collects for each hero every fighting value twice, as computed for his power and as it
    // stands in him. The vectors are compared exactly, without tolerance, so a different rounding
    // after loading would show.
    auto numbers = [&] {
        std::map<int, std::vector<float>> all;
        for (auto& hero : heroes->RoleList) {
            FightAttribute fight = DataManager::getFightAttributeForpower(*hero, false, true);
            for (auto value : kFightAttributes)
                all[hero->heroID()].insert(all[hero->heroID()].end(), {fight.*value, (*hero).*value});
        }
        return all;
    };
    auto before = numbers();
    std::string text = slot(5003);
    restart();
    auto after = numbers();
    for (auto& [id, values] : before) EXPECT_EQ(after[id], values) << id;
    // Writing the loaded heroes again must not change the text either.
    for (auto& hero : heroes->RoleList) SaveDatas::SaveRole(*hero, true);
    EXPECT_EQ(slot(5003), text);
    EXPECT_EQ(EquipmentDataManager::Instance()->EquipmentList.size(), 40u);
    // The message is built only when the check fails, and then there is a first error to read.
    EXPECT_TRUE(game.errors.empty()) << game.errors[0];
}

TEST_F(HeroSaves, TheFormsOfAHeroKeepTheirOwnQuality) {
    // The hero's text says 3 stars and the entry under 38 ends in 4: the 4 must win, and skills
    // and health follow it.
    SaveDataManager::SaveData("5040", bare("5040_9_3_0_0_1_0_5040_0"));
    SaveDataManager::SaveData("38", "5040_9_0_0_4");
    MPlayerPrefs::SetString("own", "5040");
    restart();
    auto hero = heroes->FindRoleInRolelist(5040);
    EXPECT_EQ(hero->Quality, 4);
    EXPECT_TRUE(hero->OwnSkills[3]);
    EXPECT_EQ(hero->HP, heroes->getRoleAttribute(*hero, 9, 4).HP);

    // Without the old entry, the 3 stars he is given must outlast a restart.
    settings().clear();
    restart();
    heroes->RoleActivation(5040, 20, 3);
    restart();
    hero = heroes->FindRoleInRolelist(5040);
    EXPECT_EQ(std::pair(hero->Level, hero->Quality), std::pair(20, 3)) << "as he was given";
}

TEST_F(HeroSaves, TheHeroesOfAnotherSaveAreAsStrongAsTheyAre) {
    heroes->RoleActivation(5003, 30, 3);
    heroes->FindRoleInRolelist(5003)->CurrentPower();
    // Leaves a remembered power from the first save. After the change of file it must be that of
    // the hero loaded now, who is looked up again for this reason.
    heroes->FindRoleInRolelist(5003)->SetLastPower();
    ASSERT_TRUE(settings().open(settings().file() + ".another"));
    ServerSaveManager::ResetData();
    auto hero = heroes->FindRoleInRolelist(5003);
    EXPECT_EQ(hero->lastPower(), hero->CalculatePower());
}

TEST_F(HeroSaves, AHeroGrantedAgainKeepsHisNewQuality) {
    heroes->RoleActivation(5003, 10, 2);
    float before = heroes->FindRoleInRolelist(5003)->HP;
    // Neither grant may lower anything: level 1 leaves him at 10, quality 4 raises him from 2, and
    // quality 1 afterwards changes nothing.
    for (int quality : {4, 1}) heroes->RoleActivation(5003, 1, quality);
    EXPECT_GT(heroes->FindRoleInRolelist(5003)->HP, before);
    restart();
    auto hero = heroes->FindRoleInRolelist(5003);
    EXPECT_EQ(std::pair(hero->Level, hero->Quality), std::pair(10, 4));
}

TEST_F(HeroSaves, ADeviceLeftOnAHeroJoinsTheBagThatIsSaved) {
    auto bag = [] { return KyvexDataManager::Instance()->KyvexList.size(); };
    flow->AddAllData(6502, 2);
    // The search text takes in the start of the skills, so that it fits the device section alone
    // and not the vacant gear or runes.
    std::string lost = replace(bare("5003_9_1_0_0_0_0_5003_0"), ";-1_0_0_0_0_0:;-1_0,", ";6503_0_0_1_0_0:;-1_0,");
    SaveDataManager::SaveData("5003", lost);
    MPlayerPrefs::SetString("own", "5003");
    game.restart();
    // The heroes are read before the tables, so the device on 5003 has to wait: the bag is empty
    // until loadTables and then holds 2 + 1 = 3. A further restart must not add it again.
    RoleDataManager::Instance();  // reads first
    EXPECT_EQ(bag(), 0u);
    game.loadTables();
    EXPECT_EQ(bag(), 3u);
    restart();
    EXPECT_EQ(bag(), 3u);
}

TEST_F(HeroSaves, WhoIsOnTrialIsNotSavedButWhoComesMeanwhileIs) {
    auto lent = heroes->CreateRole(5025, 6, 4);
    Play::now->isOnLoan = true;
    // A change to the lent hero would normally be saved; here it must leave no trace and log no
    // error, while 5003, who comes during the trial, is kept.
    heroes->AddLevelUp(*lent, 5);
    heroes->RoleActivation(5003, 10, 1);
    restart();
    EXPECT_FALSE(heroes->IsOwnRole(5025));
    EXPECT_TRUE(heroes->IsOwnRole(5003));
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(HeroSaves, HeroesOfAnOlderGameAreAdopted) {
    settings().clear();
    settings().set("RoleSaving", encipherText(R"([{"ID":5003,"useSkinId":5103,"Level":12,"Quality":2,"isOwn":true,)"
                                              R"("Skills":[{"ID":1031,"Value":3}]},{"ID":5001,"useSkinId":5001}])"));
    restart();
    // The first round sees the conversion, the second the converted save alone, since the old key
    // is gone by then. 5001 has no isOwn in the old text and is listed all the same.
    for (int run = 0; run < 2; run++, restart()) {
        auto hero = heroes->FindRoleInRolelist(5003);
        EXPECT_EQ(hero->RoleID, 5103);
        EXPECT_EQ(hero->Level, 12);
        EXPECT_EQ(hero->OwnSkills[0]->Level, 3);
        EXPECT_EQ(MPlayerPrefs::GetString("own"), "5003_5001");
        EXPECT_FALSE(settings().has("RoleSaving"));
    }
}

TEST_F(HeroSaves, HeroesOfTheOldestGamesAreAdopted) {
    settings().clear();
    settings().set("f2d1h45f2d", 2);
    settings().set("f2d1h45f2d0fg56d", encipherText(R"({"ID":5003,"Level":12,"Quality":2,"isOwn":true,"Kyvex":null})"));
    settings().set("f2d1h45f2d1fg56d",
                   encipherText(R"({"ID":5001,"isOwn":true,"Equipments":[{"ID":6001,"Level":4}]})"));
    // Again two rounds, the second without the old key. A device of null and missing fields must
    // not stop a hero from being adopted.
    for (int run = 0; run < 2; run++) {
        restart();
        EXPECT_EQ(MPlayerPrefs::GetString("own"), "5003_5001");
        EXPECT_EQ(heroes->FindRoleInRolelist(5003)->Level, 12);
        ASSERT_TRUE(heroes->FindRoleInRolelist(5001)->Equipments[0]);
        EXPECT_EQ(heroes->FindRoleInRolelist(5001)->Equipments[0]->Level, 4);
        EXPECT_FALSE(SaveDataManager::HasKey("f2d1h45f2d"));
    }
}

TEST_F(HeroSaves, TheTeamIsKept) {
    for (int id : {5003, 5010}) heroes->RoleActivation(id, 10, 1);
    flow->ChangeToPlayList(0, heroes->FindRoleInRolelist(5003), false);
    flow->ChangeToPlayList(2, heroes->FindRoleInRolelist(5010), false);
    // Places count from 0 and the list holds three, so putting 5010 at 3 leaves it as it was; -1
    // stands for the vacant one.
    flow->ChangeToPlayList(3, heroes->FindRoleInRolelist(5010), false);
    EXPECT_EQ(MPlayerPrefs::GetString("playList"), "5003_-1_5010");
    int power = flow->GetTotalPower();
    EXPECT_GT(power, 0);
    restart();
    EXPECT_EQ(flow->ToPlayRole[2], heroes->FindRoleInRolelist(5010));
    EXPECT_FALSE(flow->ToPlayRole[1]);
    EXPECT_EQ(flow->GetTotalPower(), power);

    flow->ChangeToPlayList(0, {}, false);
    restart();
    EXPECT_EQ(flow->ToPlayRole[0], heroes->FindRoleInRolelist(5003)) << "somebody has to lead";
    // With playList gone the older key is read, and its team is written back in the new form.
    MPlayerPrefs::DeleteKey("playList");
    settings().set("TeamPanelToPlayList", encipherText("[5010,-1,5003]"));
    restart();
    EXPECT_EQ(flow->ToPlayRole[0], heroes->FindRoleInRolelist(5010));
    EXPECT_EQ(MPlayerPrefs::GetString("playList"), "5010_-1_5003");
}

TEST_F(HeroSaves, UploadsHoldTheTeamsWithTheirHeroes) {
    for (int id : {5003, 5010}) heroes->RoleActivation(id, 10, 2);
    flow->ChangeToPlayList(1, heroes->FindRoleInRolelist(5003), false);
    Json upload;
    addLineUp(upload, SAVE_KEY_ENUM::pvp1);
    // Only the middle place is set, yet the upload names three: the others are filled with heroes
    // at level 20 and 3 stars. The power put in for {0} is that of the team as it stands in the
    // game.
    EXPECT_EQ(upload["2"].write(), fillIn(R"({"ids":[5012,5003,5016],"tids":[5012,5003,5016],"lvs":[20,10,20],)"
                                          R"("sts":[3,2,3],"p":{0},"gV":1,"skl":""})",
                                          flow->GetTotalPower()));
    EXPECT_EQ(upload["5003"].text(), slot(5003));
    // The card is equipped after the first upload, so the second has to carry the hero's text as
    // it is now.
    CardDataManager::Instance()->CardEquipList[0] = CardDataManager::CreateCard(3001, 3, false);
    SaveDatas::SaveEquipCardList();
    SaveDatas::ClearHeroCardList();
    addLineUp(upload, SAVE_KEY_ENUM::pvp1);
    EXPECT_NE(upload["5003"].text().find("3001_"), std::string::npos) << "the card that he has since";
    EXPECT_EQ(upload["5012"].text("absent"), "");
    addLineUp(upload, SAVE_KEY_ENUM::pvp3);
    EXPECT_EQ(upload["3"]["lvs"].write(), "[40,10,40]") << "there is no 3v3 team yet";
    // The vacant middle place is filled with 5014 in the upload, while the two chosen heroes keep
    // theirs.
    MultiPVPManager::SavePlayRoleList({5010, -1, 5003});
    addLineUp(upload, SAVE_KEY_ENUM::pvp3);
    EXPECT_EQ(upload["3"]["ids"].write(), "[5010,5014,5003]");
}
