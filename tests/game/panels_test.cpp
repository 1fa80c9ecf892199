#include "engine/app/script.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/screen/widget.h"
#include "game/flow/ui_game_manager.h"
#include "game/ui/base_panel.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/not_yet.h"
#include "game/ui/panel_layer.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

namespace {
using enum PanelName;
using Panels = std::vector<PanelName>;

struct PanelsTest : GameTest {
    PanelsTest() { game.wait(.3f); }
    Ref<UIManagerBase> ui = UIManagerBase::Instances();
    void open(std::initializer_list<PanelName> ids) {
        for (PanelName id : ids) ui->OpenPanel(id);
    }
    int maskOrder() const { return ui->PopUpParent->child("mask")->get<Canvas>()->order; }
    bool dimmed() const { return ui->PopUpParent->child("mask")->shown(); }
    int layerOf(PanelName id) const { return ui->Panel[id]->get<Canvas>()->order; }
    void tapOn(std::string_view path) {
        game.wait(.3f);
        EXPECT_TRUE(tap(path)) << path;
        game.wait(.3f);
    }
};
}

TEST_F(PanelsTest, ScreensReplaceEachOtherAndTheWayBackIsRemembered) {
    open({MainPanel, HerosPanel, BackpackPanel});
    EXPECT_FALSE(ui->Panel[HerosPanel]->shown());
    EXPECT_EQ(ui->UIPanel, (Panels{MainPanel, HerosPanel, BackpackPanel}));
    tapOn("BackpackPanel/Back");
    EXPECT_EQ(ui->GetCurrentOpenPanel(), HerosPanel);
    EXPECT_EQ(ui->UIPanel, (Panels{MainPanel, HerosPanel}));
    ui->MyReturn();
    EXPECT_EQ(ui->UIPanel, (Panels{MainPanel}));
    ui->MyReturn();  // nothing lies before the hub
    EXPECT_TRUE(ui->Panel[MainPanel]->shown());
    EXPECT_EQ(ui->action->size(), 1u);
}

TEST_F(PanelsTest, TheMaskLiesUnderTheTopmostWindow) {
    open({MainPanel, Setting_Window, ReName_Window});
    EXPECT_TRUE(ui->Panel[MainPanel]->shown());
    EXPECT_EQ(maskOrder(), 200);
    EXPECT_EQ(layerOf(ReName_Window), 201);
    tapOn("ReName_Window/Close");
    EXPECT_EQ(maskOrder(), 100);
    ui->OpenPanel(Setting_Window);  // once more
    EXPECT_EQ(maskOrder(), 200);
    EXPECT_EQ(layerOf(Setting_Window), 201);
    ui->OpenPanel(Chat_Window, true, false);
    EXPECT_EQ(maskOrder(), 300);
    EXPECT_FALSE(dimmed());
    ui->HidePanel(Chat_Window);
    EXPECT_TRUE(dimmed());
    EXPECT_EQ(maskOrder(), layerOf(Setting_Window) - 1);
    ui->HidePanel(Setting_Window);
    EXPECT_FALSE(dimmed());
    EXPECT_EQ(maskOrder(), 0);
    EXPECT_EQ(ui->UIPanel, (Panels{MainPanel}));
    EXPECT_EQ(ui->GetPopOpenPanel(), Null);
}
