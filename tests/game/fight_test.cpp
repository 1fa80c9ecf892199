// Whole fights, from the way in to the result, fought by the team itself.
#include "engine/core/scene.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/config_data.h"
#include "game/battle/fighters.h"
#include "game/flow/current_play.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

struct FightTest : GameTest {
    FightTest() {
        game.loadTables();
        loadScene("0-0");
        UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
        game.wait(1);
    }
    void begin(int stage, std::vector<int> ids, int level) {
        Rows<HeroData> heroes;
        for (int id : ids) heroes.push_back(RoleDataManager::Instance()->CreateRole(id, HeroData::kTopQuality, level));
        Levels::Instance()->EnterChallengeTowerLevel(stage, heroes, GameType::Normal);
        waitFor([] { return PlayerManager::Instance->get() && state() == GameState::GameRun; }, 20);
    }
    void waitFor(std::function<bool()> done, float most) {
        for (float t = 0; t < most && !done(); t += .05f) game.wait(.05f);
        EXPECT_TRUE(done());
    }
    void goHome(const std::string& result) {
        game.play("until " + result + "; wait .5; tap " + result + "/Leave; until MainPanel; gone LoadingPanel");
        EXPECT_EQ(sceneName(), "0-0");
    }
    static GameState state() { return GameManager::Instance()->gamestate; }
};

TEST_F(FightTest, StrongHeroesWinAndAreLedHome) {
    for (auto& [stage, scene] :
         std::vector<std::pair<int, std::string>>{{1, "Meadow"}, {9, "MeadowBoss"}, {18, "CanyonBoss"}}) {
        SCOPED_TRACE(stage);
        begin(stage, {5001, 5012, 5003}, 60);
        waitFor(
            [] {
                auto team = PlayerManager::Instance->get();
                if (team && state() == GameState::GameRun && !PlayerManager::isAutomod) team->ChangeAutoMod(true);
                return state() == GameState::Win;
            },
            200);
        EXPECT_EQ(sceneName(), scene);
        goHome("SuccessPanel");
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(FightTest, WeakHeroesLoseAndAreLedHome) {
    begin(18, {5001, 5012, 5003}, 1);
    waitFor([] { return state() == GameState::Fail; }, 100);
    goHome("NormalFailPanel");
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(FightTest, EverybodyInTheTablesCanFight) {
    std::vector<ObjectRef> all;
    for (auto& hero : *DataManager::Roles) all.push_back(Fighters::hero(hero->RoleModel));
    std::set<std::string> foes, bosses;
    for (auto& [place, waves] : ConfigData::Instance()->SceneInfoData)
        for (auto& wave : waves)
            for (auto& group : wave.waves) (group.isBoss ? bosses : foes).insert(group.enemy);
    for (auto& name : foes) all.push_back(Fighters::enemy(name));
    for (auto& name : bosses) all.push_back(Fighters::hero(name));
    EXPECT_GT(foes.size(), 10u);
    EXPECT_GT(bosses.size(), 5u);
    for (ObjectRef body : all) {
        ASSERT_TRUE(body);
        ObjectRef alive = copyOf(body, {.name = body->name()});
        alive->show();
        EXPECT_EQ(Fighters::problems(alive), std::vector<std::string>());
        alive->destroyNow();
    }
}
