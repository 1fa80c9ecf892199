// The arena: opponents, fights against them, and what becomes of their results.
#include "engine/base/bridge.h"
#include "game/battle/enemies/level_manger.h"
#include "game/core/player_prefs.h"
#include "game/flow/fight_team.h"
#include "game/flow/levels.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/pvp_manager.h"
#include "tests/game/fight_fixture.h"
#include "tests/game/online_game.h"
#include "tests/game/page_fixture.h"

struct Arena : PageTest {
    std::vector<std::string> told;  // results, as the service hears them
    AndroidClass service{"com.vantorix.publisher.Script"};

    Arena() {
        logIn(true);
        TutorialStepAnaly::noTutorial = true;
        game.loadTables();
        for (int id : {5003, 5010, 5012}) heroes->RoleActivation(id, 60, 6);
        enterHub();
    }
    void enterHub() {
        auto team = std::array{5003, 5010, 5012};
        for (int i = 0; i < 3; i++) FightTeam::Instance()->ChangeToPlayList(i, hero(team[size_t(i)]), false);
        loadScene("0-0");
        ui()->OpenPanel(PanelName::MainPanel);
        game.wait(1);
    }
    void waitFor(std::function<bool()> done, float most) {
        for (float t = 0; t < most && !done(); t += .05f) game.wait(.05f);
        EXPECT_TRUE(done());
    }
    static GameState state() { return GameManager::Instance()->gamestate; }
    void beginFight() {
        open(PanelName::PVPReadyFightPanel);
        game.play("gone Waitting_Window");
        press("PVPReadyFightPanel/Fight");
        waitFor([] { return *PvPManager::Instance && state() == GameState::GameRun; }, 30);
        PlayerManager::Instance->ChangeAutoMod(true);
    }
};

TEST_F(Arena, AFightIsWonAgainstAllThree) {
    const int honour = held(AllItems::荣誉币);
    beginFight();
    EXPECT_EQ(held(AllItems::荣誉币), honour + 20);
    EXPECT_EQ(PVPDataManager::ReadChallengeNum(), 9);
    EXPECT_EQ(PvPManager::Instance->roleList.size(), 3u);
    EXPECT_EQ(LevelManger::Instance()->LevelEnemys.size(), 1u) << "one against one";
    game.play("until PVPEndPanel; wait .5");
    EXPECT_EQ(PVPDataManager::GetNotUpload(), "") << "the service has taken it";
    EXPECT_EQ(text("PVPEndPanel", "Title"), "胜利");
    press("PVPEndPanel/Leave");
    game.play("until MainPanel; gone LoadingPanel");
}
