// The game played out of bundles of templates.
#include "engine/base/files.h"
#include "game/battle/bundle_registry.h"
#include "game/battle/pack_bundles.h"
#include "game/battle/resource_pool.h"
#include "game/flow/cover.h"
#include "game/ui/tips_window.h"
#include "tests/game/fight_fixture.h"

// Packs the templates into bundles and compares the game that reads them with the game that
// doesn't. The folder is chosen by the option "bundles", which has to be set before start()
// restarts the game and loads its tables again. The destructor clears the option, so it doesn't
// outlive the test.
struct BundlesTest : FightTest {
    const std::string folder = userPath("bundles");
    BundlesTest() { packBundles(folder); }
    ~BundlesTest() { clearOption("bundles"); }

    void start(const std::string& scene) {
        game.restart();
        game.loadTables();
        GameManager::Instance();
        loadScene(scene);
        game.frames(10);
    }
    std::string fight() {  // how a boss was beaten, to the last hit point
        start("0-0");
        // Seeded after start(), so numbers drawn while loading don't shift those of the battle,
        // and two equal fights give equal texts.
        Random::seed(1);
        begin(18, {5001, 5012, 5003}, 60);
        PlayerManager::Instance->ChangeAutoMod(true);
        int frames = 0;
        while (state() != GameState::Win && frames < 9000) game.frames(), frames++;
        std::string result = enumName(state()) + " " + std::to_string(frames);
        for (auto& hero : PlayerManager::Instance->roleList) result += " " + std::to_string(hero->roleInfo->CurHp);
        return result;
    }
};

TEST_F(BundlesTest, AFightGoesAsWithoutThem) {
    const std::string usual = fight();
    setOption("bundles", folder);
    EXPECT_EQ(fight(), usual);
    EXPECT_EQ(game.errors, std::vector<std::string>());

    // 5002 isn't in the team of fight(), and the tag is written only into the registry's memory,
    // so finding it shows where the pool looks.
    const std::string other = DataManager::Roles[5002]->RoleModel;
    BundleRegistry::Instance()->m_LoadedBundles["role_prefab"][other] = "<Object tag='packed'/>";
    EXPECT_EQ(ResourcePool::Instance()->role(other)->tag, "packed");

    // One flipped bit leaves the size as it was: only the content can betray the damage.
    std::string bytes = readFile(folder + "/role_prefab");
    bytes[bytes.size() / 2] ^= 1;
    replaceFile(folder + "/role_prefab", bytes);
    EXPECT_EQ(fight(), usual) << "a damaged one is left out";
    EXPECT_TRUE(
        BundleRegistry::Instance()->failures["role_prefab"].ends_with("role_prefab is not a valid asset bundle."));
}

TEST_F(BundlesTest, TheTitleWaitsForThoseOnScreens) {
    // Removed before the start, so this run never has the bundle, and the button must answer with
    // a tip instead of leaving the cover.
    std::filesystem::remove(folder + "/mrole_prefabs");
    setOption("bundles", folder);
    start("start");
    ui()->OpenPanel(PanelName::Cover);
    game.wait(4);
    CoverManager::Instance()->ExitNotice();
    tap("Agreed"), game.wait(1);
    CoverManager::Instance()->BtnOfStartGame();
    EXPECT_EQ(TipsWindow::Instance()->tipsList.at(0)->below<Label>()->text, "正在加载资源!");
    game.wait(2);
    EXPECT_EQ(ui()->GetCurrentOpenPanel(), PanelName::Cover);
}
