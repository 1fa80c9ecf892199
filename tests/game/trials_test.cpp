// The sheet that developers try small components on.
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "game/core/player_data_manager.h"
#include "game/flow/developer_commands.h"
#include "game/flow/game_options.h"
#include "game/flow/test_scripts.h"
#include "game/sdk/ios_archive_manager.h"
#include "tests/game/page_fixture.h"

TEST_F(PageTest, ARewardMessageIsGrantedAsAWholeOrNotAtAll) {
    auto trials = makeFrom("Trials")->get<MTest>();
    const int gold = held(AllItems::金币);
    // All but the first begin with a good gift of 500, so granting piece by piece would show in
    // the gold. 3_0_0, which raises the scene, stands before a broken gift for the same reason.
    for (const char* broken : {"x", R"({"data":["1_2_500","1_2"]})", R"({"data":["1_2_500","3_0_0","1_2_many"]})",
                               R"({"data":["1_2_500","1_424242_1"]})", R"({"data":["1_2_500","1_2_-500"]})"})
        trials->OnGotServerItemReward(broken);
    EXPECT_EQ(held(AllItems::金币), gold);
    EXPECT_EQ(PlayerDataManager::Instance()->Player.Scene, 1);
    trials->OnGotServerItemReward(R"({"data":["1_2_500","3_0_0"]})");
    EXPECT_EQ(held(AllItems::金币), gold + 500);
    EXPECT_EQ(PlayerDataManager::Instance()->Player.Scene, PlayerData::MaxScene);
}

TEST_F(GameTest, FilesOfTestsGoIntoOneAndComeBackWhole) {
    const std::string file = userPath("mine.bin"), archive = userPath("Archive/alldic.bin"), saved = R"({"hp":5})";
    MTest::SaveDataS("../mine", Json::parse(saved));  // never outside
    // Half a JSON text, which must be left out of the archive instead of spoiling it.
    replaceFile(userPath("torn.bin"), R"({"hp":)");
    IOSArchiveManager::ReadAllBin();
    EXPECT_EQ(readFile(archive), R"({"mine":{"hp":5}})");
    // Damages the file itself, and the archive brings it back. A torn archive, further down, must
    // leave the file as it is.
    replaceFile(file, "7");
    IOSArchiveManager::WriteAllBin();
    EXPECT_EQ(readFile(file), saved);
    replaceFile(archive, R"({"mine":)");
    IOSArchiveManager::WriteAllBin();
    EXPECT_EQ(readFile(file), saved);
}

TEST_F(PageTest, TheSheetShowsItsComponents) {
    ObjectRef sheet = makeFrom("Trials");
    // The button is hidden from the start, so the search has to be told to include hidden objects.
    ObjectRef button = sheet->below<TestButton>(Hidden::With)->object();
    game.frames(2);
    EXPECT_FALSE(button->active());
    GameOptions::Instance()->AllowTestButton = true;
    button->show();
    EXPECT_TRUE(button->active());
    // Five bytes of UTF-8: three for the character and two for the stroke U+0336 that goes through
    // it.
    EXPECT_EQ(sheet->below("Struck")->get<Label>()->text.substr(0, 5), "原\u0336");

    ObjectRef rocket = sheet->below<Test_scale>()->object();
    for (int i = 0; i < 30; i++) pressKey("a"), game.frames(2);
    EXPECT_NEAR(rocket->scale().x, 2.5f, .25f);
    // The way down starts from the upper end, near 2.5, and so gets twice the presses.
    for (int i = 0; i < 60; i++) pressKey("d"), game.frames(2);
    EXPECT_NEAR(rocket->scale().x, .5f, .06f);

    ObjectRef coin = sheet->below<Flip>()->object();
    const Vec2 ground = coin->offset();
    tapAt({640, 20});
    game.wait(.2f);
    EXPECT_GT(coin->offset().y, ground.y + 20);
    game.wait(1);
    EXPECT_EQ(coin->offset(), ground);
}

TEST_F(PageTest, PagesShowTheirTestButtonsToTestersAlone) {
    // Each call opens the page again, so that its button decides again whether it shows.
    auto isShown = [this](PanelName page) {
        open(page);
        return ui()->Panel.at(page)->below<TestButton>(Hidden::With)->object()->active();
    };
    EXPECT_FALSE(isShown(TollgatePanel));
    EXPECT_FALSE(isShown(VictoryLevelChoosePanel));
    runDeveloperCommand("测试");
    EXPECT_TRUE(isShown(VictoryLevelChoosePanel));
    EXPECT_TRUE(isShown(TollgatePanel));
}
