// Two games on one machine whose players fight each other's teams.
#include "engine/base/files.h"
#include "engine/base/paths.h"
#include "game/core/player_data_manager.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/sdk/qkalvora.h"
#include "tests/game/contender.h"

namespace {
struct TwoGames : Contender {
    const std::string home = userPath("");

    TwoGames() { setOption("publisher", home + "together"); }
    ~TwoGames() override {
        clearOption("publisher");
        setOption("data", home);
    }
    void play(const std::string& name, std::array<int, 3> heroes) {
        team = heroes;
        setOption("data", home + name);
        std::filesystem::create_directories(home + name);
        replaceFile(userPath("device-id"), name);
        game.restart();
        game.loadTables();
        enter();
        PlayerDataManager::Instance()->Player.PlayerName = name;
        MultiPVPManager::SavePlayRoleList({team.begin(), team.end()});
    }
    void fightInArena(const std::string& uid) {
        PVPDataManager::SaveEnemyUID(uid);
        open(PVPMainPanel);
        game.play(
            "gone Waitting_Window; tap PVPMainPanel/Ready; until PVPReadyFightPanel; wait .5; gone Waitting_Window");
        press("PVPReadyFightPanel/Fight");
        finishFight();
    }
    void fightInHonourBattle(const std::string& name) {  // "": against anybody
        open(MultiPvp);
        auto look = [&] { game.play("gone Waitting_Window; tap MultiPvp/Ready; until MultiPvpHeroPanel; wait .5"); };
        look();
        for (int looks = 1; looks < 99 && !name.empty() && MultiPVPManager::Instance()->EnemyName != name; looks++) {
            open(MultiPvp);
            look();
        }
        press("MultiPvpHeroPanel/Start");
        finishFight();
    }
    void finishFight() {
        waitForFight();
        endFight(true);
        game.play("until PVPEndPanel; wait .5; tap PVPEndPanel/Leave; gone PVPEndPanel; gone LoadingPanel; wait .5");
    }
    static std::array<int, 3> opponents() {
        std::array<int, 3> ids;
        for (size_t i = 0; i < 3; i++) ids[i] = PVPDataManager::EnemyData[i].roleData->heroID();
        return ids;
    }
};
}

TEST_F(TwoGames, FightEachOthersTeams) {
    constexpr std::array annsTeam{5003, 5010, 5012}, bobsTeam{5001, 5006, 5014};
    play("Ann", annsTeam);
    const std::string ann = QKalvora::UID();
    fightInArena("0");  // against anybody: so her team becomes known
    fightInHonourBattle("");
    play("Bob", bobsTeam);
    const std::string bob = QKalvora::UID();
    EXPECT_NE(bob, ann);
    fightInArena(ann);
    EXPECT_EQ(opponents(), annsTeam);
    fightInHonourBattle("");
    fightInHonourBattle("Ann");
    EXPECT_EQ(opponents(), annsTeam);
    play("Ann", annsTeam);
    fightInArena(bob);
    EXPECT_EQ(opponents(), bobsTeam);
    fightInHonourBattle("Bob");
    EXPECT_EQ(opponents(), bobsTeam);
}
