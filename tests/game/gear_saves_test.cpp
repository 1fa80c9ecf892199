/*
 * Checks the texts in which gear, goods and achievements are kept in the settings store. The tests
 * fill the managers or write a slot's text by hand, restart the game so that it reads the store
 * again, and compare values or texts. Slots 22, 23, 24 and 35 hold the bags of equipment, runes,
 * devices and gems, and what a hero wears is under his own ID. The last test kills running copies
 * of the game and looks at the files they leave behind.
 */
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <random>

#include "engine/base/files.h"
#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/core/table_file.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_save_data.h"
#include "game/items/items_manager.h"
#include "game/tasks/achievement_data.h"
#include "tests/game/game_fixture.h"

struct GearSaves : LoadedGame {
    The<EquipmentDataManager> gear;
    The<RuneDataManager> runes;
    The<KyvexDataManager> devices;
    The<PowerGemDataManager> gems;
    // Looks the manager up at each call, so after a restart it gives the hero of the new game. It
    // also activates him, which is why the checks of what was read from a save use
    // FindRoleInRolelist directly.
    Shared<HeroData> hero() {
        auto heroes = RoleDataManager::Instance();
        heroes->RoleActivation(5001, 10, 1);
        return heroes->FindRoleInRolelist(5001);
    }
    std::string slot(const char* key) { return settings().text(key); }

    // All that anything gives, to the last bit
    static std::string bits(const FightAttribute& values) {
        std::string text;
        // Compares the bit patterns of the floats, so that a difference in the last digit can't
        // vanish in rounded text.
        for (auto value : kFightAttributes) text += textOf(std::bit_cast<int>(values.*value)) + " ";
        return text;
    }
    // Bags are written in their order, so a reordered list counts as a change too. Hero 5001 must
    // be active already, because his entry is dereferenced for what he wears.
    std::string allBits() {
        std::string text;
        for (auto& piece : gear->EquipmentList) text += textOf(piece->ID) + ": " + bits(*piece) + "\n";
        for (auto& rune : runes->RuneList) text += textOf(rune->ID) + ": " + bits(*rune) + "\n";
        for (auto& device : devices->KyvexList) text += textOf(device->ID) + ": " + bits(*device) + "\n";
        for (auto& gem : gems->SkinPowerGemList) text += gem->ToString() + "\n";
        auto& own = *RoleDataManager::Instance()->FindRoleInRolelist(5001);
        return text + bits(gear->getAttribute(own)) + bits(runes->getRuneAttribute(own)) +
               bits(devices->getAttribute(own));
    }
};

TEST_F(GearSaves, TextsOfValues) {
    for (auto [value, text] : {std::pair(0.f, "57_0"),
                               {2.5f, "57_2.5"},
                               {-3.f, "57_-3"},
                               {1e7f, "57_1E+07"},
                               {1e-5f, "57_1E-05"},
                               {.1f, "57_0.1"}}) {
        EXPECT_EQ((AttributeSaveData{57, value}.ToString()), text);
        EXPECT_EQ(AttributeSaveData::Parse(text).Value, value) << text;
    }
    // An empty text gives ID -1 instead of an error, and a third part is ignored. A missing or
    // empty part, letters, or an ID of eleven digits throw.
    EXPECT_EQ(AttributeSaveData::Parse("").ID, -1);
    EXPECT_EQ(AttributeSaveData::Parse("3_4_5").Value, 4);
    for (const char* wrong : {"5", "x_1", "5_", "99999999999_1"}) EXPECT_ANY_THROW(AttributeSaveData::Parse(wrong));
    // The fixed seed gives the same thousand values between 0 and 100 in each run. Every one must
    // survive the way through text exactly.
    std::mt19937 random(1);
    for (int i = 0; i < 1000; i++) {
        float value = std::generate_canonical<float, 24>(random) * 100;
        EXPECT_EQ(AttributeSaveData::Parse(AttributeSaveData{1, value}.ToString()).Value, value);
    }
}

TEST_F(GearSaves, AllComesBackToTheLastDigit) {
    auto own = hero();
    for (int id : {6001, 6002, 6065, 6066, 6067, 6068}) gear->AddToPackage(gear->CreateEquipment(id, 1, false));
    // The ID spreads the levels: 6001 % 7 is 2, so that piece gets 13 level-ups, while 6068 % 7 is
    // 6 and gives 17.
    for (auto& piece : Rows<EquipmentData>(gear->EquipmentList))
        for (int level = 1; level < 12 + piece->ID % 7; level++) gear->EquipmentLevleUp(piece, true);
    for (int id = 1004; id < 1036; id += 3) runes->AddToPackage(runes->CreateRune(id, 1 + id % 8));
    for (int id = 6501; id < 6510; id++) devices->Add(devices->CreateKyvexSpecified(id, 1 + id % 5, false));
    for (int id : {15001, 15009, 15012}) gems->AddPowerGemToPackage(gems->CreateNewPowerGem(id));
    auto best = runes->RuneList[3];
    runes->SelectUpgradeRune(best);
    runes->OnKeySelectRune();
    runes->SureUpgrade({});
    EXPECT_GT(best->TotalExp, 0);
    int exp = best->TotalExp;
    // Things are put on before the bits are taken, so the comparison covers both the bags and what
    // is worn. One of the six pieces leaves the bag here, hence the five at the end.
    gear->PutOnEquipment(*own, gear->EquipmentList[0], gear->EquipmentList[0]->Part - 1);
    runes->InlayRune(*own, best, 2);
    devices->PutOn(*own, devices->KyvexList[0]);

    std::string before = allBits();
    restart();
    EXPECT_EQ(allBits(), before);
    // The pointer from before the restart belongs to the old game and would only show the old
    // values.
    own = RoleDataManager::Instance()->FindRoleInRolelist(5001);
    EXPECT_EQ(own->Rune[2]->TotalExp, exp) << "worn runes keep what they have gathered";
    // The third attribute of a worn device holds the ID of a skill, and the hero's eighth skill
    // must follow it after loading.
    EXPECT_EQ(own->OwnSkills[7]->ID, int(own->Kyvex->Attribute[2].Value));
    EXPECT_EQ(gear->EquipmentList.size(), 5u);
}

TEST_F(GearSaves, TheTextsOfTheLists) {
    // Question marks part the entries, a colon ends the fixed numbers, and equals signs part the
    // attributes behind it. The third number is the level of a piece or rune, the fourth the
    // quality of a device, and a 1 at the end of a rune's numbers locks it.
    std::string equipment = "6002_0_10_0_0_0:17_0?6001_0_1_0_0_0:", locked = "1004_0_3_0_40_1:";
    std::string device = "6501_0_0_3_120_0:1_6=4_3=10_185", gem = "15001_1_1_1:1_4.5=16_2.3";
    settings().set("22", equipment), settings().set("23", locked), settings().set("24", device),
        settings().set("35", gem);
    restart();
    EXPECT_EQ(gear->EquipmentList[0]->changeAttributeID, std::vector{17});
    EXPECT_TRUE(runes->RuneList[0]->isLocked);
    auto& attributes = devices->KyvexList[0]->Attribute;
    EXPECT_EQ(attributes[0].Value, 2 + 2 * 2) << "what it began with, and more with each quality";
    EXPECT_EQ(attributes[2].Value, 185);
    SaveDatas::SaveEquipmentList(), SaveDatas::SaveRuneList(), SaveDatas::SaveKyvexList();
    SaveDatas::SaveSkinPowerGemList();
    EXPECT_EQ(slot("22"), equipment);
    EXPECT_EQ(slot("23"), locked);
    EXPECT_EQ(slot("24"), device);
    EXPECT_EQ(slot("35").substr(slot("35").find(':')), gem.substr(gem.find(':')));
    // With saving off, adding a piece leaves the slot as it was. Passing false as the second
    // argument writes it all the same.
    SaveDataManager::canSave = false;
    gear->AddToPackage(gear->CreateEquipment(6003, 1, false));
    EXPECT_EQ(slot("22"), equipment);
    gear->AddToPackage(gear->CreateEquipment(6004, 1, false), false);
    EXPECT_NE(slot("22"), equipment);
}

// From a newer game, damaged, or made up: it is neither used nor lost.
TEST_F(GearSaves, WhatIsNotKnownStays) {
    const std::pair<const char*, std::vector<std::string>> unknown[] = {
        {"22",
         {"6499_0_3_0_0_0:", "6001_0_0_0_0_0:", "6001_0_99_0_0_0:", "6001_0_5_0_0_0:97_0", "6001_0_5_0_0_0:0_0",
          "sword"}},
        {"23", {"1999_0_1_0_0_0:", "1004_0_-2_0_0_0:", "1004_0_10_0_0_0:", "1004_0_1_0_-5_0:"}},
        {"24",
         {"6999_0_0_1_0_0:1_2", "6501_0_0_6_0_0:", "6501_0_0_1_0_0:1_2=2_3", "6501_0_0_3_0_0:1_2=2_3=10_301",
          "6501_0_0_2_0_0:1_2=77_3"}},
        {"35", {"15199_1_1_1:1_2", "15001_1"}}};
    // Of these keys just 35 begins with a 3, and its entries are parted by semicolons instead of
    // question marks.
    for (auto& [key, entries] : unknown) settings().set(key, join(entries, *key == '3' ? ";" : "?"));
    restart();
    EXPECT_TRUE(gear->EquipmentList.empty() && runes->RuneList.empty());
    EXPECT_TRUE(devices->KyvexList.empty() && gems->SkinPowerGemList.empty());
    // One good item of each sort makes the game write its lists anew. Without that the slots would
    // merely be untouched, and the check below would prove nothing.
    gear->AddToPackage(gear->CreateEquipment(6001, 1, true));
    runes->AddToPackage(runes->CreateRune(1004, 1));
    devices->Add(devices->CreateKyvexSpecified(6501, 1, true));
    gems->AddPowerGemToPackage(gems->CreateNewPowerGem(15001));
    for (auto& [key, entries] : unknown)
        for (auto& entry : entries) EXPECT_NE(slot(key).find(entry), std::string::npos) << slot(key);
}

TEST_F(GearSaves, OlderGamesKeptThemElsewhere) {
    auto old = [](const char* key, const char* json) { settings().set(key, encipherText(json)); };
    // Two old keys hold equipment here. The one piece expected afterwards is 6002 from this key;
    // 6001 from the other is not added, yet both keys are gone in the end.
    old("EquipmentSaving", R"([{"ID":6002,"Level":4,"Attribute":[{"ID":17,"Value":0}]}])");
    old("njsjksadf3da234", R"([{"bD":"6001_9","aS":""}])");
    old("sdfs2f7189njysjh", R"([{"bD":"1004_2_True_30","aS":""},{"bD":"1005_1_False","aS":""}])");
    old("dfs5a4fa1f2ds1a", R"([{"bD":"6503_2_10","aS":"3_4;1_3"}])");
    old("AchievementSaving", R"({"2":{"ID":2,"isReached":true,"passedTimes":3}})");
    restart();
    SaveDatas::ReadAchievementList();
    EXPECT_EQ(std::tuple(gear->EquipmentList.size(), runes->RuneList.size(), devices->KyvexList.size()),
              std::tuple(1u, 2u, 1u));
    EXPECT_EQ(slot("22"), "6002_0_4_0_0_0:17_0");
    EXPECT_EQ(slot("23"), "1004_0_2_0_30_1:?1005_0_1_0_0_0:");
    EXPECT_EQ(slot("24"), "6503_0_0_2_10_0:3_4=1_3");
    EXPECT_EQ(slot("28"), "2_True_False_False_False_3_0");
    EXPECT_FALSE(settings().has("EquipmentSaving") || settings().has("njsjksadf3da234"));
}

TEST_F(GearSaves, AchievementsAreSavedOnceBegun) {
    settings().set(
        "28", "2_True_False_False_False_3_0;99999_True_False_False_False_0_0;3_maybe;5_false_false_false_true_0_1");
    auto& rows = SaveDatas::ReadAchievementList();
    // Rows are found by ID less one, so rows[1] is achievement 2. Small letters are read as well,
    // and capitals are written back.
    EXPECT_TRUE(rows[1]->isReached && rows[4]->isShow && !rows[0]->hasBegun());
    EXPECT_EQ(rows[1]->passedTimes, 3);
    rows[0]->intensifyTimes = 2;
    SaveDatas::SaveAchievementList(true);
    // Achievements not begun are left out, so 4 is missing. The two entries that can't be used are
    // kept word for word behind the others.
    EXPECT_EQ(slot("28"),
              "1_False_False_False_False_0_2;2_True_False_False_False_3_0;5_False_False_False_True_0_1;"
              "99999_True_False_False_False_0_0;3_maybe");
    settings().set("28", "");
    EXPECT_FALSE(SaveDatas::ReadAchievementList()[0]->hasBegun()) << "another player's save";
}

// Gear wanders between bag and hero, and dust is sold, while the game is killed again and again.
TEST_F(GearSaves, KillsNeitherLoseNorDoubleAnything) {
    auto own = hero();
    auto sword = gear->CreateEquipment(6001, 1, false), other = gear->CreateEquipment(6005, 1, false);
    auto rune = runes->CreateRune(1004, 1);
    auto device = devices->CreateKyvexSpecified(6501, 3, false);
    gear->AddToPackage(sword), gear->AddToPackage(other), runes->AddToPackage(rune), devices->Add(device);
    // Pushed straight into the list and saved once, instead of one save for each of the 300.
    for (int i = 0; i < 300; i++) runes->RuneList.push_back(runes->CreateRune(1001, 1));
    SaveDatas::SaveRuneList();
    ItemsManager::Instances()->AddItems(AllItems::金币, 5);
    std::string file = settings().file();
    // Counts gold plus 50 for each rune 1001 in the bag. A sale turns one into the other: 5 gold
    // and 300 runes make 15005, and so do 55 gold and 299 runes. Splitting at the ID gives one
    // part more than there are runes.
    auto wealth = [](const SettingsStore& store) {
        int gold =
            readInt(split(split(store.text("30").substr(store.text("30").find("curr=")), ";")[0], "_").at(1), -1);
        return gold + 50 * int(split(store.text("23"), "1001_").size() - 1);
    };
    int before = wealth(settings());
    ASSERT_TRUE(settings().open(""));  // its writer doesn't live on in a fork

    auto change = [&] {
        gear->PutOnEquipment(*own, sword, 0), gear->PutOnEquipment(*own, other, 0);
        runes->InlayRune(*own, rune, 1), devices->PutOn(*own, device);
        // The good rune was put on just before, so the last rune in the bag is dust. Selling
        // before that step could sell the good one.
        if (!runes->RuneList.empty()) runes->RefreshSellList(runes->RuneList.back());
        runes->SellRune();
        runes->TakeOffRune(*own, 1), devices->TakeOff(*own), gear->TakeOffEquipment(*own, 0);
    };
    std::string beginning = readFile(file);
    std::map<std::string, pid_t> players;
    // Each child plays on its own copy of the file, so the kills don't disturb each other. It
    // leaves through _exit if the copy can't be opened, which the check for a signal below then
    // reports.
    for (int i = 0; i < 24; i++) {
        std::string copy = file + textOf(i);
        std::filesystem::copy_file(file, copy);
        pid_t child = players[copy] = fork();
        ASSERT_GE(child, 0);
        if (!child) {
            if (!settings().open(copy)) _exit(1);
            while (true) change();
        }
    }
    for (auto& [copy, child] : players) {
        // Waits up to 120 seconds for the first change in the file. The children are stopped one
        // after another, so the later ones have played longer and are hit at other moments.
        for (int wait = 0; wait < 12000 && readFile(copy) == beginning; wait++) usleep(10000);
        kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status));
        EXPECT_NE(readFile(copy), beginning);

        SettingsStore store;
        ASSERT_TRUE(store.open(copy));
        std::string all = store.text("22") + "?" + store.text("23") + "?" + store.text("24") + "?" + store.text("5001");
        // Bags and hero are searched together, as a thing may be in either when the kill comes.
        // Two parts mean that it is there once; one part would mean lost, three doubled.
        for (const char* piece : {"6001_0_1_", "6005_0_1_", "1004_0_1_", "6501_0_0_3_"})
            EXPECT_EQ(split(all, piece).size(), 2u) << piece;
        EXPECT_EQ(wealth(store), before);
    }
}
