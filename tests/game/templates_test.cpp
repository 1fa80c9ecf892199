/*
 * Opens whatever the content folders and the list of panels offer, so that a broken template,
 * scene or screen is found without a test of its own. Templates are only made; scenes and screens
 * also run for some frames, since part of their work happens there. What goes wrong on the way is
 * collected in game.errors, which has to stay empty.
 */
#include <filesystem>

#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "game/battle/config_data.h"
#include "game/core/panel_name.h"
#include "game/flow/play.h"
#include "game/gear/equipment_windows.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

struct TemplatesTest : GameTest {};

TEST_F(TemplatesTest, AllCanBeMade) {
    std::filesystem::path folder = contentPath("templates");
    for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() != ".xml") continue;
        // The name keeps the subfolder and loses the extension, as makeFrom expects it.
        std::string name = std::filesystem::relative(file.path(), folder).replace_extension().string();
        EXPECT_NO_THROW(makeFrom(name, {.hidden = true})) << name;
    }
}

TEST_F(TemplatesTest, EverySceneLoads) {
    using enum FROMTYPE;
    const std::map<std::string, FROMTYPE> kinds{
        {"PVP", 竞技场1v1}, {"MultiPVP", 竞技场3v3}, {"Guard", 警备队}, {"jiaoxue", 教学}, {"SkillShow", 试招}};
    game.loadTables();
    for (auto& file : std::filesystem::directory_iterator(contentPath("scenes"))) {
        std::string name = file.path().stem().string();
        if (name == "index") continue;
        // A stage must be chosen before the scene is loaded. If several areas lie in the scene the
        // last one counts, and a scene without any keeps the stage of the one before.
        for (auto& [place, waves] : ConfigData::Instance()->SceneInfoData)  // "stage:scene:area"
            if (auto parts = split(place, ":"); parts[1] == name) Play::now->stage = *readInt(parts[0]);
        // Scenes that are not in the map are played as ordinary stages.
        Play::now->kind = kinds.contains(name) ? kinds.at(name) : 普通副本;
        EXPECT_NO_THROW(loadScene(name)) << name;
        game.frames(3);
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(TemplatesTest, EveryScreenOpensAndCloses) {
    game.loadTables();
    auto ui = UIManagerBase::Instances();
    for (PanelName id : enumValues<PanelName>()) {
        if (!hasTemplate(enumName(id))) continue;  // a name of old reports
        ui->OpenPanel(id);
        EXPECT_TRUE(ui->Panel[id]->active()) << enumName(id);
        game.frames(2);
        ui->HidePanel(id);
    }
    ui->OpenPanel(PanelName::MainPanel);
    // An open panel has to survive the change of scene, but not the restart below, after which ui
    // refers to nothing.
    loadScene("workbench");
    EXPECT_TRUE(ui->Panel[PanelName::MainPanel]->active());
    game.restart();
    EXPECT_FALSE(ui);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(TemplatesTest, TheGameEndsQuietlyWhateverIsOpen) {
    game.loadTables();
    std::vector<PanelName> screens = enumValues<PanelName>();
    std::erase_if(screens, [](PanelName id) { return !hasTemplate(enumName(id)); });
    // Windows move to the front of screens, and pages is a view of the rest in the same vector;
    // screens must not change after this.
    const auto pages = std::ranges::stable_partition(screens, isWindow);  // these lie over each other
    int told = 0;
    EquipmentRemouldManager::OnShow({}, Action<>([&] { told++; }));
    for (PanelName page : pages) {
        game.loadTables();
        UIManagerBase::Instances()->OpenPanel(page);
        // All windows are opened over the first page only, and none is closed before the restart.
        // The other pages are tested alone.
        if (page == pages.front())
            for (auto window = screens.begin(); window != pages.begin(); ++window)
                UIManagerBase::Instances()->OpenPanel(*window);
        game.frames(2);
        game.restart();
        // Taking the errors out lets each page answer for its own.
        EXPECT_EQ(std::exchange(game.errors, {}), std::vector<std::string>()) << "after " << enumName(page);
    }
    EXPECT_EQ(told, 0) << "whoever waits for a window to close is no more";
}
