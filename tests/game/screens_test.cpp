// What is written once about all screens, and who may know whom.
#include <filesystem>
#include <fstream>

#include "engine/base/bridge.h"
#include "engine/base/paths.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/ui/screens.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

TEST(Screens, EachHasARowThatCanTellWhyItIsClosed) {
    for (PanelName id : enumValues<PanelName>()) {
        // A missing row makes screenRow throw. The ASSERT leaves the test with the screen's name
        // before the next line asks for the same row unguarded.
        ASSERT_NO_THROW(screenRow(id)) << enumName(id) << " is missing in content/texts/screens.xml";
        auto& row = screenRow(id);
        EXPECT_FALSE(row.name.empty()) << enumName(id);
        // A negative notice means there is none. A screen that opens later needs a notice or a
        // toast; unless its jumps are free, a toast alone isn't enough and the notice must be
        // there.
        if (row.opensAt)
            EXPECT_TRUE(row.notice >= 0 || !row.toast.empty()) << enumName(id) << " doesn't say when it opens";
        if (row.opensAt && !row.freeJumps) EXPECT_GE(row.notice, 0) << enumName(id);
    }
}

TEST_F(GameTest, EveryButtonOfTheHubLeadsSomewhere) {
    game.loadTables();
    auto ui = UIManagerBase::Instances();
    // 24 lies between two thresholds: the home opens at 24 and the union at 28, so one lock must
    // be gone and the other still shown.
    PlayerDataManager::Instance()->Player.Scene = 24;
    ui->OpenPanel(PanelName::MainPanel);
    ObjectRef hub = ui->Panel[PanelName::MainPanel];
    // Hidden buttons are included, since they may appear later. Either a handler added in code or
    // one authored in the layout is enough.
    for (auto& button : hub->allBelow<Button>(Hidden::With))
        EXPECT_TRUE(button->click.size() || !button->click.authored.empty()) << button->object()->name();
    EXPECT_FALSE(hub->below("Home")->below("Lock")->shown());
    EXPECT_TRUE(hub->below("Union")->below("Lock")->shown());
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(GameTest, TheHubsOwnWaysOpenWithTheStory) {
    game.loadTables();
    auto ui = UIManagerBase::Instances();
    struct {
        void (MainPanelManager::*press)();
        PanelName target;
        int opensAt;
    } ways[] = {{&MainPanelManager::BtnOfShowRankList, PanelName::RankManagerPanel_Window, 18},
                {&MainPanelManager::BtnOfHomeEnter, PanelName::HomeDisplayPanel, 24},
                {&MainPanelManager::ShowChatwindow, PanelName::Chat_Window, 28},
                {&MainPanelManager::BtnOfOpenUnionScene, PanelName::SearchGameUnionPanel, 28}};
    for (int asked = 0; asked < 2; asked++)  // by the chat, too
        AndroidClass("com.vantorix.publisher.Script")
            .call("answer", "queryUserAllianceId", R"({"status":1,"data":{"id":0}})");  // he is in none yet
    // Each way is tried just before its stage and then on it: with 18 the rank list must stay shut
    // at 17 and open at 18.
    for (auto& way : ways)
        for (int early : {1, 0}) {
            ui->OpenPanel(PanelName::MainPanel);
            // The stage changes after the hub has opened, so the lock has to be decided when the
            // button is pressed and not when the panel was built.
            PlayerDataManager::Instance()->Player.Scene = way.opensAt - early;
            (*MainPanelManager::Instance().*way.press)();
            game.wait(1);  // the hometown is another place
            EXPECT_EQ(ui->Panel.contains(way.target), !early) << enumName(way.target);
        }
    EXPECT_TRUE(game.logged("通关2-8开启排行榜!"));
    EXPECT_TRUE(game.logged("通关3-9关后可开启"));
}

// Nearly every source includes them: a feature's header among theirs would make all wait for each of its changes.
TEST(Headers, OfCoreAndUiKnowNoFeature) {
    std::filesystem::path game = std::filesystem::path(contentPath("templates")).parent_path().parent_path() / "game";
    int seen = 0;
    // Only lines that begin with a quoted game path count. The core and ui folders may include
    // each other, and engine headers pass as well.
    auto isOfFeature = [](const std::string& line) {
        return line.starts_with("#include \"game/") && !line.starts_with("#include \"game/core/") &&
               !line.starts_with("#include \"game/ui/");
    };
    for (const char* folder : {"core", "ui"})
        for (auto& file : std::filesystem::recursive_directory_iterator(game / folder)) {
            // Source files may know features; the rule concerns headers, because what they include
            // spreads to whoever includes them.
            if (file.path().extension() != ".h") continue;
            seen++;
            std::ifstream text(file.path());
            for (std::string line; std::getline(text, line);)
                EXPECT_FALSE(isOfFeature(line)) << file.path() << ": " << line;
        }
    // Guards against a wrong path or empty folders, with which the loop would check nothing and
    // still succeed.
    EXPECT_GT(seen, 0);
}
