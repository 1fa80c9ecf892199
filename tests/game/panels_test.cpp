/*
 * Tests how screens and windows are opened, stacked and left, with the real panels and a few that
 * misbehave. Screens replace each other and leave a history for the way back; windows lie over
 * them in layers, with one mask that dims what is behind. The first tests check history, layers
 * and conditions one at a time. The last one presses at random for thousands of steps and checks
 * after each that a screen is there, and after drawn frames that the mask fits the windows, before
 * it finds its way back to the hub.
 */
#include "engine/app/script.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "engine/screen/input.h"
#include "engine/screen/widget.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/levels.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/map_data.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/base_panel.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/panel_layer.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

namespace {
using Panels = std::vector<PanelName>;

// Screens that misbehave while they are being opened.
struct Hasty : AnyPanel {
    void _OnPanelShown() override { HidePanelSelf(); }
    // Makes the type known by its name, which the text in putHastyOnes uses to build it.
    DESCRIBE(Hasty)
};
// Opens another screen from within its own opening, so two openings are nested.
struct Guide : AnyPanel {
    void _OnPanelShown() override { ShowPanel(PanelName::HerosPanel); }
    DESCRIBE(Guide)
};

struct PanelsTest : GameTest {
    PanelsTest() {
        game.loadTables();
        game.wait(.3f);
    }
    Ref<UIManagerBase> ui = UIManagerBase::Instances();
    void open(std::initializer_list<PanelName> ids) {
        for (PanelName id : ids) ui->OpenPanel(id);
    }
    // Puts misbehaving panels in the place of two screens and two windows, hidden until they are
    // opened. They go with the others when the screens are destroyed, so this has to be called
    // again after that.
    void putHastyOnes() {
        auto put = [&](PanelName id, const char* kind, ObjectRef root) {
            std::string text = "<Object size=\"9\" is=\"" + std::string(kind) + "\"/>";
            ui->Panel[id] = makeFromText(text, {.parent = root, .name = enumName(id), .hidden = true});
        };
        put(SkinShopPanel, "Hasty", ui->NormalParent);
        put(RealName_Window, "Hasty", ui->PopUpParent);
        put(CompleteAdvance, "Guide", ui->NormalParent);
        put(Chat_Window, "Guide", ui->PopUpParent);
    }
    // The mask's order is 100 for the first window and 100 more for each further layer; the window
    // itself lies one above it. With nothing to dim it is 0.
    int maskOrder() const { return ui->PopUpParent->child("mask")->get<Canvas>()->order; }
    bool dimmed() const { return ui->PopUpParent->child("mask")->shown(); }
    int layerOf(PanelName id) const { return ui->Panel[id]->get<Canvas>()->order; }
    void tapOn(std::string_view path) {
        // Panels need a moment before they can be pressed, and another to react.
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
    // One step is left in the history after going back from the hub, so the hub isn't dropped.
    EXPECT_EQ(ui->action->size(), 1u);

    open({HerosPanel, BackpackPanel});
    // The heroes are reached again from the bag. With a plain opening the way back would lead to
    // the bag, and from there to the heroes again.
    ui->Panel[BackpackPanel]->get<AnyPanel>()->leaveFor(HerosPanel);
    ui->MyReturn();
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel) << "not through the bag once more";
}

TEST_F(PanelsTest, GoingBackFirstClosesTheBoxThatAScreenShowsOverItself) {
    open({MainPanel});
    for (auto [id, name] : {std::pair{AchievementPanel, "PopLayer"}, {Chat_Window, "labaUI"}}) {
        open({id});
        // The box is part of the panel and not in the history, so the back key has to find it
        // there before it leaves the panel.
        ObjectRef panel = ui->Panel[id], box = panel->below(name);
        box->show();
        ui->MyReturn();
        EXPECT_TRUE(panel->shown() && !box->active()) << name;
        ui->MyReturn();
        // The panel may have been destroyed on closing, so the reference is tested before it is
        // used.
        EXPECT_FALSE(panel && panel->shown()) << name;
    }
}

TEST_F(PanelsTest, TheMaskLiesUnderTheTopmostWindow) {
    open({MainPanel, Setting_Window, RealName_Window});
    EXPECT_TRUE(ui->Panel[MainPanel]->shown());
    // Two windows: the settings have mask 100 and layer 101, the one above them has 200 and 201.
    EXPECT_EQ(maskOrder(), 200);
    EXPECT_EQ(layerOf(RealName_Window), 201);
    tapOn("RealName_Window/Close");
    EXPECT_EQ(maskOrder(), 100);
    ui->OpenPanel(Setting_Window);  // once more
    // Opening a window that is already open lifts it by a layer, although it is still the only
    // one.
    EXPECT_EQ(maskOrder(), 200);
    EXPECT_EQ(layerOf(Setting_Window), 201);
    // The last argument asks for a window that doesn't take the mask with it. It must lie above
    // the settings while the mask stays below them.
    ui->OpenPanel(Chat_Window, true, false);
    EXPECT_GT(layerOf(Chat_Window), layerOf(Setting_Window));
    EXPECT_EQ(maskOrder(), 200) << "what lies behind the settings stays dimmed, and can't be pressed";
    EXPECT_TRUE(dimmed());
    ui->HidePanel(Chat_Window);
    EXPECT_TRUE(dimmed());
    // The mask is back right under the window that remains, whatever layer that has.
    EXPECT_EQ(maskOrder(), layerOf(Setting_Window) - 1);
    ui->HidePanel(Setting_Window);
    EXPECT_FALSE(dimmed());
    EXPECT_EQ(maskOrder(), 0);
    EXPECT_EQ(ui->UIPanel, (Panels{MainPanel}));
    EXPECT_EQ(ui->GetPopOpenPanel(), Null);
}

TEST_F(PanelsTest, WindowsComeDownWhenOneBelowThemGoes) {
    open({MainPanel, Setting_Window, RealName_Window, ReName_Window});
    EXPECT_EQ(maskOrder(), 300);
    // Takes away the middle one of three: the top window drops from 301 to 201, so no layer is
    // left empty.
    ui->HidePanel(RealName_Window);
    EXPECT_EQ(maskOrder(), 200);
    EXPECT_EQ(layerOf(ReName_Window), 201);
    ui->HidePanel(ReName_Window);
    auto reward = [](Action<> onClose) { GoodsGrants::SetGetWindowUI(2, 100, 0, onClose); };
    // Three rewards, each opened by the closing of the one before. If the closing window still
    // counted, the layers would climb to 300 and 400.
    reward([reward] { reward([reward] { reward({}); }); });
    for (int i = 0; i < 3; i++) {  // each opens while the one before it closes
        EXPECT_EQ(maskOrder(), 200);
        EXPECT_EQ(layerOf(ReceiveReward_Window), 201);
        ui->HidePanel(ReceiveReward_Window);
    }
    EXPECT_EQ(maskOrder(), 100);
    EXPECT_EQ(layerOf(Setting_Window), 101);
}

TEST_F(PanelsTest, AScreenThatClosesItselfWhileOpeningLeavesTheLastOne) {
    putHastyOnes();
    // The shop hides itself while it opens, and the hub, which it was about to replace, must be
    // left standing.
    open({MainPanel, SkinShopPanel});
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel);
    EXPECT_TRUE(ui->Panel[MainPanel]->shown());
    // This one opens the heroes while it opens itself, and the inner opening has to win.
    open({CompleteAdvance});
    EXPECT_EQ(ui->GetCurrentOpenPanel(), HerosPanel);
    // Two steps must lead home, although showing that screen again would open the heroes once
    // more.
    ui->MyReturn();
    ui->MyReturn();
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel);
}

TEST_F(PanelsTest, PreparedScreensStayBehindWhatIsShown) {
    open({MainPanel, Setting_Window});
    for (PanelName id : {CueNotOpen_Window, FightPanel}) {
        // With false a panel is made ready but not shown. It already knows its own name, yet
        // history, current screen and mask must not notice it.
        ui->OpenPanel(id, false);
        EXPECT_FALSE(ui->Panel[id]->shown());
        EXPECT_EQ(ui->Panel[id]->get<AnyPanel>()->CurrentPanelName, id);
    }
    EXPECT_TRUE(CueNotOFuntionManager::Instance());
    EXPECT_EQ(ui->UIPanel, (Panels{MainPanel, Setting_Window}));
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel);
    EXPECT_EQ(maskOrder(), 100);
}

TEST_F(PanelsTest, FeaturesOpenWithTheStory) {
    game.date = {2024, 3, 7, 12};
    // The fight against other players needs three heroes, and would refuse for that reason instead
    // of for the stage.
    FightTeam::Instance()->ToPlayRoleID = {5001, 5002, 5003};
    struct {
        PanelName target;
        int stage;
        int notice;
    } gates[] = {{ScienceTechnologyPanel, 8, 4}, {WPlasmaTowerPanel, 15, 0},   {SparkSelectPanel, 15, 0},
                 {WPolicePanel, 19, 2},          {WorldBossReadyPanel, 19, 2}, {BossSelectPanel, 19, 2},
                 {WPrisonPanel, 6, 3},           {AirportPanel, 24, 1},        {PvpSelectPanel, 10, 5}};
    TimeDataManager::SetNowTime(game.date);
    for (auto& gate : gates) {
        open({MainPanel});
        auto hub = ui->Panel[MainPanel]->get<AnyPanel>();
        // One stage short shows the notice, the stage itself opens the way. For stage 8 that is 7
        // and then 8, and the notice names the chapter of entry 7, as the list counts from 0.
        PlayerDataManager::Instance()->Player.Scene = gate.stage - 1;
        hub->InterfaceJump(gate.target);
        EXPECT_TRUE(ui->PanelOpen(CueNotOpen_Window)) << enumName(gate.target);
        auto notice = CueNotOFuntionManager::Instance();
        EXPECT_EQ(notice->ConditionText->text,
                  fillIn("通关{0}后开放", DataManager::Instance()->MapDatas[gate.stage - 1]->MapChapter));
        ui->HidePanel(CueNotOpen_Window);
        PlayerDataManager::Instance()->Player.Scene = gate.stage;
        hub->InterfaceJump(gate.target);
        EXPECT_EQ(ui->GetCurrentOpenPanel(), gate.target);
    }
    open({MainPanel});
    // With the third place empty the stage no longer helps: a message is logged and the hub stays.
    FightTeam::Instance()->ToPlayRoleID[2] = -1;
    ui->Panel[MainPanel]->get<AnyPanel>()->InterfaceJump(PvpSelectPanel);
    EXPECT_TRUE(game.logged("少于三个角色不能进入战斗"));
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel);
}

TEST_F(PanelsTest, OnlineScreensWaitForTheServersTime) {
    setOption("server-time", "never");
    TimeDataManager::isServerTime = false;
    open({MainPanel, HerosPanel});
    // The first three tries ask for patience, the fourth reports failure, and no shop is made by
    // any of them.
    for (int i = 0; i < 4; i++) ui->OpenPanel(WShopPanel);
    EXPECT_EQ(std::count(game.log.begin(), game.log.end(), "正在获取服务器时间,请稍等!"), 3);
    EXPECT_TRUE(game.logged("获取服务器时间失败"));
    EXPECT_FALSE(ui->Panel.contains(WShopPanel));
    // While the tutorial plays, the shop opens without the server's time and so gets into the
    // history. Going back afterwards has to pass over it to the hub.
    TutorialStepAnaly::TutorialPlaying = true;
    ui->OpenPanel(WShopPanel);
    ui->OpenPanel(HerosPanel);
    TutorialStepAnaly::TutorialPlaying = false;
    ui->MyReturn();  // the shop is out of reach
    EXPECT_TRUE(ui->Panel[MainPanel]->shown());
    TimeDataManager::SetNowTime(game.date);
    setOption("offline", "1");
    // Now the time is known but the network is missing. Two refusals are told by the end, and the
    // heroes stay in front rather than an empty place.
    ui->OpenPanel(WShopPanel);
    open({HerosPanel});
    ui->MyReturn();
    EXPECT_EQ(std::count(game.log.begin(), game.log.end(), "需要打开网络！"), 2);
    EXPECT_EQ(ui->GetCurrentOpenPanel(), HerosPanel);
    clearOption("offline"), clearOption("server-time");
}

TEST_F(PanelsTest, ALevelClearsTheScreensAndTheirHistoryComesBack) {
    // Panels on this list are left out when the history comes back: the team is missing below,
    // while the settings return.
    UIManagerBase::beDestroyPanel->push_back(TeamPanel);
    open({Cover, MainPanel, HerosPanel, TeamPanel, Setting_Window});
    // Has to come before the screens are destroyed, since that empties the history.
    ui->RecordUIPanel();
    ui->DestroyPanel();
    EXPECT_EQ(ui->Panel.size(), 2u);  // the title and the hub
    EXPECT_EQ(maskOrder(), 0);
    EXPECT_TRUE(ui->action->empty());
    ui->ResetUIPanel();
    EXPECT_EQ(ui->UIPanel, (Panels{Cover, MainPanel, HerosPanel, Setting_Window}));
    ui->CleanUIPanel();
    EXPECT_EQ(ui->UIPanel, (Panels{Cover, MainPanel}));
    // On a weak device the hub is given up as well; only its template remains to make it from.
    GameOptions::Instance()->isLowDevice = true;
    ui->DestroyPanel();
    EXPECT_FALSE(ui->Panel.contains(MainPanel));
}

// Whatever is pressed, and whenever: the player always has a screen, the hub can be reached, and nothing stays dimmed.
TEST_F(PanelsTest, NoTapsAndBackKeysEndInADeadScreen) {
    UIGameManager::Instance();
    MPlayerPrefs::SetInt("RunMode", 1);  // no way into a level: all screens go while it loads
    // Someone has to be in the team before the buttons can lead to a fight.
    FightTeam::Instance()->ChangeToPlayList(0, RoleDataManager::Instance()->FindRoleInRolelist(5001), false);
    open({MainPanel});
    putHastyOnes();
    auto tips = TipsWindow::Instance();
    auto tellSomething = [&](int what) {
        // Its first answer tells something in turn, so a notice opens out of a notice that is
        // closing.
        if (what == 0) tips->CreatPopWindow("？", [&] { tips->CreatTips("！"); }, {});
        else if (what == 1) tips->CreatAchievementWindow("！");
        else if (what == 2) tips->CreatInputWindow("？", {});
        else if (what == 3) tips->OpenEquWindow(true, DataManager::Instance()->Equipments[0]);
        else GoodsGrants::SetGetWindowUI(2, 100);
    };
    auto notices = [&] { return tips->object()->allBelow<Button>(); };  // what lies over the screens
    auto dims = [](ObjectRef window) {  // a rising combat power doesn't
        // A window without such a layer counts as one that dims; the others say so themselves.
        auto layer = window->get<ResetPanelLayer>();
        return window->shown() && isWindowName(window->name()) && (!layer || layer->overMask);
    };
    auto shouldDim = [&] { return std::ranges::any_of(ui->PopUpParent->children(), dims); };
    auto all = enumValues<PanelName>();
    // Names without a template can't be opened at all and would only waste steps.
    std::erase_if(all, [](PanelName id) { return !hasTemplate(enumName(id)); });
    for (PanelName id : {Cover, FightPanel, SelectDefaultRole, SuccessPanel, NormalFailPanel, PoliceSuccessPanel,
                         PVPEndPanel, MonthCardDemoPanel})
        std::erase(all, id);  // they aren't reached from the hub
    std::erase_if(all, [](PanelName id) { return !hasTemplate(enumName(id)); });
    const PanelName hasty[]{SkinShopPanel, CompleteAdvance, RealName_Window, Chat_Window};
    for (int i = 0; i < 5000; i++) {
        // Every fifth step takes a misbehaving panel in turn, steps 0, 5, 10 and 15 one of each;
        // the others take any panel.
        PanelName id = i % 5 ? Random::of(all) : hasty[i / 5 % 4];
        // Roughly 40 in 100 steps tap anywhere, 15 press back, 3 go through a level, 3 show a
        // notice, 19 tap a button and 20 jump to the panel drawn above.
        int what = Random::until(0, 100);
        if (what < 40) tapAt({Random::until(0, 1280) + .5f, Random::until(0, 720) + .5f});
        else if (what < 55) pressKey("escape");
        else if (what < 58) {  // a level is entered and left
            // The same order as for a real level: remember, destroy, restore.
            ui->RecordUIPanel();
            ui->DestroyPanel();
            ui->ResetUIPanel();
            ui->DestroyPanel(Chat_Window);
            ui->OpenPanel(MainPanel);
            putHastyOnes();
        } else if (what < 61) tellSomething(Random::until(0, 5));
        else if (what < 80) {  // any button that is to be seen
            std::vector<ObjectRef> buttons;
            // Also buttons that are covered: the tap goes to the middle of the button, and
            // whatever lies on top there gets it.
            forEach<Button>([&](Button& b) { buttons.push_back(b.object()); });
            if (!buttons.empty()) tapAt(middleOf(Random::of(buttons)));
        } else if (auto panels = liveComponents(typeOf<AnyPanel>()); !panels.empty())
            static_cast<AnyPanel*>(Random::of(panels))->InterfaceJump(id);
        // May be 0: then the next step comes before a frame has passed, as when two presses fall
        // together.
        const int drawn = Random::until(0, 20);
        game.frames(drawn);
        if (CurrentPlay::isInGame) {  // a hero shows his skills: all screens go while his place loads
            game.play("until FightPanel; gone LoadingPanel");
            Levels::Instance()->ExitLevel(true);
            game.play("until MainPanel; gone LoadingPanel");
            putHastyOnes();
        }
        // Holds even between frames, unlike the mask.
        ASSERT_TRUE(ui->JudgeHaveNormalPanel("")) << "after step " << i;
        if (drawn)
            ASSERT_EQ(dimmed(), shouldDim()) << "after step " << i;  // a frame's end sees windows that hid themselves
    }
    // Leaves whatever is still open, with 300 tries at most. Each round uses the back key, the
    // topmost window's own button and a button of the notices, since no one of them closes
    // everything.
    for (int i = 0; i < 300 && !(ui->Panel[MainPanel]->shown() && !dimmed() && notices().empty()); i++) {
        pressKey("escape");
        game.frames(2);
        tap(ui->JudgeHavePopUpWindow() + "/Close");  // some don't heed the back key
        if (auto buttons = notices(); !buttons.empty()) tapAt(middleOf(Random::of(buttons)->object()));
        if (ui->GetCurrentOpenPanel() == Cover) ui->OpenPanel(MainPanel);  // the title's button leads there
        if (!tap("SummonShow/Exit")) tap("SummonShow/Sky");                // only a tap ends the show of a summon
        game.wait(1);
    }
    ASSERT_TRUE(ui->Panel[MainPanel]->shown());
    // A window that stops or slows the time must have given it back.
    EXPECT_EQ(Clock::scale(), 1);
    EXPECT_FALSE(dimmed());
    EXPECT_EQ(maskOrder(), 0);
    // The last proof that the hub isn't just drawn but can be pressed: its button leads to the
    // heroes.
    auto isThere = [&] { return ui->GetCurrentOpenPanel() == HerosPanel; };
    for (int i = 0; i < 30 && !isThere(); i++) {  // the hub may open something by itself
        tap("MainPanel/Ways/Heroes");
        game.frames(2);
        if (!isThere()) pressKey("escape");
        game.wait(1);
    }
    EXPECT_TRUE(isThere());
    // Shows what was wrong instead of just how much, as the lists are compared as a whole.
    EXPECT_EQ(game.errors, std::vector<std::string>());
}
