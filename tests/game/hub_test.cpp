/*
 * Plays the town and its main panel as a player would, tapping buildings, signs and buttons, and
 * then looks at which panel, dot or model is in sight. Most tests begin with openHub, which sets
 * the player's stage before the panel opens; when a test changes something later, it calls
 * SetRedPoint to bring the buttons up to date. The player, the tutorial flags and the hub's
 * entries are shared objects, so the order of steps within a test matters. The last tests leave
 * the town and check materials and joined scenery on small objects made from text.
 */
#include "engine/app/script.h"
#include "engine/base/options.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/screen/screen.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "engine/world/figure.h"
#include "game/core/data_manager.h"
#include "game/core/player_data_manager.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/flow/scene_3d_manager.h"
#include "game/flow/scene_combine.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/sdk/q_base_data.h"
#include "game/stages/guide_places.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

struct HubTest : GameTest {
    // Empty until openHub has run; tests that use it must call that first.
    Ref<UIManagerBase> ui;
    // Also if it lies folded up
    static bool isThere(const std::string& way) {
        // Searched beneath the panel, so that something of the same name elsewhere doesn't count.
        // One that isn't found is simply not there. Tests use findShown instead when it must be in
        // sight.
        ObjectRef button = Object::find("MainPanel")->below(way);
        return button && button->shown();
    }
    void openHub(int stage) {
        game.loadTables();
        // Set before the panel opens, which decides by the stage what it shows. A test that
        // changes it later has to call SetRedPoint.
        PlayerDataManager::Instance()->Player.Scene = stage;
        ui = UIManagerBase::Instances();
        ui->OpenPanel(MainPanel);
        game.wait(1);
    }
    void tapBuilding(const char* name) {
        // Aims two units above the building's own position and turns that into a point on the
        // screen, so the building must be in view.
        Vec3 seen = Camera::main()->toScreen(Object::find(name)->worldPosition() + Vec3{0, 2, 0});
        tapAt(seen.xy());
        game.wait(.5f);
    }
};

TEST_F(HubTest, BuildingsOpenWhatTheyStandForOrSayWhen) {
    openHub(9);
    ObjectRef mask = Scene3DManager::Instance()->MaskObject;
    // While the mask lies over the town, a tap on a building must go nowhere; the same tap opens
    // the stages once it is hidden.
    mask->show();
    tapBuilding("剧情");
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel);
    mask->hide();
    auto places = Scene3DManager::Instance();
    EXPECT_TRUE(places->FunctionEffect[2]->active()) << "the science house has opened";
    EXPECT_FALSE(places->FunctionEffect[3]->active()) << "the tower hasn't";
    tapBuilding("剧情");
    EXPECT_EQ(ui->GetCurrentOpenPanel(), TollgatePanel);
    ui->OpenPanel(MainPanel);
    game.wait(1);
    // The glow lasts as long as the finger is down. Letting go somewhere else puts it out.
    game.play("press 排行榜; wait .1");
    EXPECT_TRUE(places->EffectClick[4]->active());
    game.play("release 640 700; wait .1");
    EXPECT_FALSE(places->EffectClick[4]->active());
    tapBuilding("排行榜");
    EXPECT_TRUE(ui->PanelOpen(CueNotOpen_Window));
    // At this stage the ranking isn't open yet, so the tap brings the window that says when, and
    // ShowID tells it which entry it is about.
    EXPECT_EQ(CueNotOFuntionManager::ShowID, 5);
    tapBuilding("剧情");  // behind the window
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(HubTest, TheArenaShowsInTimeAndRestsOnSundayNights) {
    openHub(9);
    auto hub = MainPanelManager::Instance();
    EXPECT_FALSE(isThere("tournament"));
    PlayerDataManager::Instance()->Player.Scene = 10;
    // The stage alone changes nothing on the panel; the button comes with this call.
    hub->SetRedPoint();
    EXPECT_TRUE(isThere("tournament"));
    // A Sunday. The time left is counted to 23:59:59, and from 23:10:30 that is 49 minutes and 29
    // seconds.
    TimeDataManager::SetNowTime({2024, 3, 10, 23, 10, 30});
    hub->InterfaceJump(PVPMainPanel);
    EXPECT_TRUE(game.logged("结算剩余时间49分29秒"));
    // One second before eleven the arena is still open, so the jump gets as far as the next
    // condition, which is a team of three.
    TimeDataManager::SetNowTime({2024, 3, 10, 22, 59, 59});
    hub->InterfaceJump(PVPMainPanel);
    EXPECT_TRUE(game.logged("少于三个角色不能进入战斗"));
}

TEST_F(HubTest, SomeWaysAreThereForSomeStoresOrAsLongAsTheServerLikes) {
    openHub(20);
    QKalvora::doInit(1, {});
    // Each row names a store, one parameter from the server and the button to look for. The server
    // can take Ranking away with "1", while Terv needs both the right store and a "1".
    struct {
        const char *channel, *parameter, *value, *button;
        bool isThere;
    } cases[] = {{"8120001", "OpenRank", "0", "Ranking", true},
                 {"8120001", "OpenRank", "1", "Ranking", false},
                 {"8120001", "TervCDKey", "1", "Terv", false},
                 {"8120031", "TervCDKey", "1", "Terv", true},
                 {"8120031", "TervCDKey", "0", "Terv", false},
                 {"8120021", "", "", "Tamu", true},
                 {"8120012", "", "", "Vexa", true},
                 {"8120021", "", "", "Vexa", false}};
    for (auto& one : cases) {
        setOption("channel", one.channel);
        // Entries stay from row to row, as each row writes just one. A new row must not count on
        // the others being unset.
        QBaseData::serverDynamicData.get()[one.parameter] = one.value;
        MainPanelManager::Instance()->SetRedPoint();
        EXPECT_EQ(isThere(one.button), one.isThere) << one.button << " for " << one.channel;
    }
    setOption("channel", "8120012");
    MainPanelManager::Instance()->SetRedPoint();
    // Vexa lies folded up under Today, so that has to be opened before it can be tapped.
    game.play("wait .1; tap Today; wait .3; tap Vexa; wait 1");
    EXPECT_TRUE(TipsWindow::Instance()->isTelling()) << "of the game centre";
    // The option would otherwise stay set for whatever runs next.
    clearOption("channel");
}

TEST_F(HubTest, APillarOfLightBringsAChestUntilItIsGone) {
    openHub(9);
    TimeDataManager::SetNowTime({2024, 3, 10});
    auto hub = MainPanelManager::Instance();
    auto places = Scene3DManager::Instance();
    ObjectRef name = Object::find("Sign_召唤");
    hub->OnLightVariationAppear();
    game.wait(25);  // no hero takes the stand meanwhile
    // The chest has taken the stand where heroes are shown, the sign has changed its name, and
    // both signs of a free summon have to give way.
    EXPECT_EQ(places->ModelParent->child(0)->name(), "Mbaoxiang_UI");
    EXPECT_EQ(name->below<Label>()->text, "神秘光柱");
    EXPECT_FALSE(places->freeCallHero->active() || places->callHeroEffect->active());
    tapBuilding("召唤");
    EXPECT_TRUE(ui->PanelOpen(LightVariation_Window));
    ui->HidePanel(LightVariation_Window);
    // After this the same building must be a summon again: another model on the stand, the free
    // summon back, and the tap leads to the shop instead of the window.
    hub->OnLightVariationDisappera();
    game.wait(1);
    EXPECT_NE(places->ModelParent->child(0)->name(), "Mbaoxiang_UI");
    EXPECT_FALSE(places->lightVariationEffect->active());
    EXPECT_TRUE(places->freeCallHero->active()) << "a summon is free";
    EXPECT_EQ(name->below<Group>()->alpha, 1);
    tapBuilding("召唤");
    EXPECT_EQ(ui->GetCurrentOpenPanel(), WShopPanel);
    ui->OpenPanel(MainPanel);
    // Unlike the dots on the buttons, this one doesn't go quiet after a visit.
    EXPECT_TRUE(findShown("Dot_召唤")) << "he has looked, and it still waits";
}

TEST_F(HubTest, DraggingTheTownMovesItAndTapsNothing) {
    openHub(1);
    auto camera = Camera::main()->object();
    float before = camera->position().x;
    game.play("drag 700 400 500 400; wait 1.5");
    // 200 pixels to the left make -200 * .625 * .02 = -2.5, and the push after letting go adds
    // .1875, so the camera ends at about -2.31 from where it was. The wait before lets that push
    // run out.
    EXPECT_NEAR(camera->position().x - before, -200 * .625f * .02f + .625f * .3f, .02f);  // and a last push
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel);
    // At the same rate one such drag is worth 13.75 units, so nine of them run well into the limit
    // of 13.5.
    for (int i = 0; i < 9; i++) game.play("drag 100 400 1200 400; wait 1");
    EXPECT_LE(std::abs(camera->position().x), 13.5f);
}

TEST_F(HubTest, SignsStayInTheFreePartOfTheScreenAndSayWhenTheirBuildingOpens) {
    // A usual screen, a narrow one and a very wide one. The size is set before the hub opens, and
    // the restart at the end gives the next size a fresh start.
    for (Vec2 size : {Vec2{1280, 720}, Vec2{960, 720}, Vec2{2400, 1080}}) {
        Screen::setPixels(size);
        openHub(6);
        Box2 free = Object::find("FreeForSigns")->worldBox();
        int seen = 0;
        for (int drag = 0; drag < 8; drag++) {
            for (ObjectRef sign : Object::find("Signs")->children()) {
                // Signs that are off or faded out entirely may lie anywhere; nobody sees them.
                if (!sign->active() || sign->get<Group>()->alpha == 0) continue;
                Box2 box = sign->worldBox();
                seen++;
                EXPECT_TRUE(box.low.x > free.low.x - 1 && box.high.x < free.high.x + 1 && box.low.y > free.low.y - 1 &&
                            box.high.y < free.high.y + 1)
                    << sign->name() << " after " << drag << " drags at " << size.x;
            }
            game.play("drag 900 300 600 300; wait 1");
        }
        // Proves that the loop has really checked something: on average more than two signs in
        // each of the eight positions.
        EXPECT_GT(seen, 16);
        // At stage 6 the one building is open and bears no lock, while the other still tells that
        // it opens after 1-7.
        EXPECT_EQ(Object::find("Sign_监狱")->child("Locked")->active(), false);
        EXPECT_EQ(Object::find("Sign_科技局")->below("Opens")->get<Label>()->text, "通关1-7后开放");
        game.restart();
    }
}

TEST_F(HubTest, TutorialFlagsKeepTheirOrderAndAdoptOldOnes) {
    MainPanelManager::SetTutorial("teach22", 1);
    MainPanelManager::SetTutorial("FirstCG", 2);
    // The flags are kept as one text of name_value pairs, in the order in which they were first
    // set.
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("7"), "teach22_1,FirstCG_2");
    // A flag that lies in the settings is moved on its first reading: its value is returned and
    // the old entry is gone.
    settings().set("Teach18", 1);
    EXPECT_EQ(MainPanelManager::GetTutorial("Teach18"), 1);
    EXPECT_FALSE(settings().has("Teach18"));
    EXPECT_EQ(MainPanelManager::GetTutorial("Teach20"), 0);
    // IsCompleteTutorial goes by whether the flag is known, not by its value. The question before
    // has made Teach20 known with 0; nobody has asked for TeamTeach.
    EXPECT_TRUE(MainPanelManager::IsCompleteTutorial("Teach20"));  // it has been asked for
    EXPECT_FALSE(MainPanelManager::IsCompleteTutorial("TeamTeach"));
    // Written past the flags' own functions, so the restart is needed for them to be read again.
    // The entry that can't be understood must neither disturb the others nor be lost at the next
    // write.
    SaveDataManager::SaveData("7", "FirstCG_2,broken,Teach11_1");
    game.restart();
    EXPECT_EQ(MainPanelManager::GetTutorial("Teach11"), 1);
    MainPanelManager::SetTutorial("Teach11", 2);
    EXPECT_NE(SaveDataManager::GetGameArchiveDic("7").find("broken"), std::string::npos);
}

TEST_F(HubTest, AGuideBringsItsBuildingIntoView) {
    openHub(6);
    auto isSeen = [] {
        float x = middleOf(Object::find("召唤")).x;
        // Keeps a hundred pixels from either side of a screen 1280 wide, so a building that just
        // peeps in doesn't count as seen.
        return x > 100 && x < 1180;
    };
    // Looks away first; otherwise the building might be in view already and the guide would prove
    // nothing.
    MainPanelManager::Instance()->LookAt("航空港");
    game.wait(1);
    EXPECT_FALSE(isSeen());
    TutorialStepAnaly::noTutorial = false;
    TutorialStepAnaly::Instance()->BeginTutorial("19");
    game.wait(1);
    EXPECT_TRUE(isSeen());
}

TEST_F(HubTest, TheTeamsButtonTellsWhenAHeroCanGrow) {
    constexpr int kHero = 5003, kChip = 4;
    openHub(9);
    auto isTold = [] {
        // The dot is worked out in this call, so each question brings it up to date before
        // looking.
        MainPanelManager::Instance()->SetRedPoint();
        return bool(findShown("Team/Dot"));
    };
    RoleDataManager::Instance()->RoleActivation(kHero, 1, 1);
    // The hero is looked up among those the player owns, so he has to be activated first.
    FightTeam::Instance()->ToPlayRole[0] = RoleDataManager::Instance()->FindRoleInRolelist(kHero);
    EXPECT_FALSE(isTold());
    GoodsGrants::AddAllData(kChip, 1, OUTPUTTYPE::副本);
    EXPECT_TRUE(isTold());
    // The chip is still there and the hero could still grow; it is the early stage that silences
    // the dot.
    PlayerDataManager::Instance()->Player.Scene = 3;
    EXPECT_FALSE(isTold()) << "in the first stages nothing calls";
}

TEST_F(HubTest, AFewButtonsCallAtOnceAndWhereThePlayerLookedItIsQuiet) {
    using Names = std::set<std::string>;
    openHub(12);
    auto& entries = HubEntries::all();
    // The entries are shared by the whole program, and the functions put in below hold on to
    // variables of this test. They must be put back before it ends, or later calls would reach for
    // variables that are gone.
    const HubEntries usual = entries;
    Names waiting;
    // The set is held by reference, so changing it is enough to change who waits. The name is
    // copied, because each function needs its own after the loop has moved on.
    for (auto& [name, entry] : entries.buttons) entry.redDot = [&, name = name] { return waiting.contains(name); };
    for (auto& [name, shows] : entries.signs)
        if (name.starts_with("Dot_")) shows = [] { return false; };
    auto calling = [&] {
        MainPanelManager::Instance()->SetRedPoint();
        Names names;
        for (auto& [name, entry] : entries.buttons)
            if (ObjectRef dot = Object::find("MainPanel")->below(name)->below("Dot"); dot && dot->shown())
                names.insert(name);
        return names;
    };
    waiting = {"BtnJoureny", "Welfare", "Team", "Vip", "Gifts"};
    EXPECT_TRUE(calling().contains("Gifts")) << "on its card";
    EXPECT_FALSE(findShown("Today/Dot")) << "four call in town";
    // Six wait but the backpack has to stay silent. Those that lie together under More or Today
    // share one call in town, which is how five can show their dots.
    waiting = {"Backpack", "SkinShop", "Gifts", "Achievements", "Team", "Welfare"};
    EXPECT_EQ(calling(), (Names{"Achievements", "Gifts", "SkinShop", "Team", "Welfare"})) << "two call as one";
    EXPECT_TRUE(findShown("More/Dot") && findShown("Today/Dot"));
    game.play("tap MainPanel/Ways/Team; until TeamPanel; wait .3");
    ui->OpenPanel(MainPanel);
    // The team's button has gone quiet after the visit, and the place it leaves goes to the
    // backpack.
    EXPECT_EQ(calling(), (Names{"Achievements", "Backpack", "Gifts", "SkinShop", "Welfare"}))
        << "he has looked at his team";
    // The call in the middle is needed: the hub has to see once that the team no longer waits, or
    // its return wouldn't count as something new.
    waiting.erase("Team"), calling(), waiting.insert("Team");
    EXPECT_TRUE(calling().contains("Team")) << "something new";
    game.play("tap MainPanel/Ways/Team; until TeamPanel; wait .3");
    ui->OpenPanel(MainPanel);
    EXPECT_FALSE(calling().contains("Team"));
    // A new day forgets where the player has looked, so the team calls again though nothing else
    // has changed.
    runResets(Reset::Day);
    EXPECT_TRUE(calling().contains("Team"));
    entries = usual;
}

TEST_F(HubTest, WaysComeWithTheStagesAndPopUpWhenTheyAreNew) {
    openHub(1);
    for (const char* name : {"BtnJoureny", "Heroes", "Team", "MainPanel/Fight"}) EXPECT_TRUE(findShown(name)) << name;
    for (const char* name : {"Shop", "Gifts", "Welfare", "BtnRunMode", "Union"}) EXPECT_FALSE(isThere(name)) << name;
    EXPECT_FALSE(findShown("More")) << "nothing in it can be gone yet";
    PlayerDataManager::Instance()->Player.Scene = 3;
    MainPanelManager::Instance()->SetRedPoint();
    // Falls in the middle of the pop, when the button is larger than usual. Two seconds later it
    // must be back at exactly 1, and another refresh must not start it again.
    game.wait(.95f);
    EXPECT_GT(findShown("More")->scale().x, 1);
    game.wait(2);
    EXPECT_EQ(findShown("More")->scale().x, 1);
    MainPanelManager::Instance()->SetRedPoint();
    game.wait(.95f);
    EXPECT_EQ(findShown("More")->scale().x, 1) << "he knows it";
}

TEST_F(HubTest, WhatLiesTogetherIsTwoPressesAwayAndFoldsUpAgain) {
    openHub(12);
    game.play("tap More; wait .3; tap SkinShop; until SkinShopPanel");
    // Coming back from a screen finds the group folded up; Escape and a press beside it fold it up
    // too.
    ui->OpenPanel(MainPanel);
    EXPECT_FALSE(findShown("MoreWays"));
    game.play("tap Today; wait .3; key escape; wait .1");
    EXPECT_FALSE(findShown("OnlyToday"));
    game.play("tap Today; wait .3; tap 能量塔; wait .5");
    EXPECT_FALSE(findShown("OnlyToday"));
    EXPECT_EQ(ui->GetCurrentOpenPanel(), MainPanel) << "a press beside it does no more";
}

TEST_F(HubTest, ArrowsNameWhatLiesBeyondTheEdgesAndLeadThere) {
    openHub(20);
    // This building lies beyond the nearest one on the right. The arrow names the nearest but
    // passes on a dot from any further along.
    Object::find("Dot_警备队")->show();
    game.frames();
    EXPECT_FALSE(findShown("ToLeft"));
    EXPECT_EQ(findShown("ToRight")->below<Label>()->text, "科技局");
    EXPECT_TRUE(findShown("ToRight/Dot")) << "further on somebody waits";
    // The limit of three ends the loop if the arrow never goes away, and the check after it then
    // fails.
    for (int i = 0; i < 3 && findShown("ToRight"); i++) game.play("tap ToRight; wait 1");
    EXPECT_FALSE(findShown("ToRight"));
    EXPECT_GT(Object::find("Sign_航空港")->get<Group>()->alpha, .9f);
}

TEST_F(HubTest, AGuideLetsAWindowGoFirst) {
    openHub(1);
    TutorialStepAnaly::noTutorial = false;
    ui->OpenPanel(Setting_Window);
    TutorialStepAnaly::Instance()->WelcomeToHub();
    // Long enough for the guide to have begun if the window didn't hold it back.
    game.wait(3);
    EXPECT_FALSE(TutorialStepAnaly::TutorialPlaying);
    ui->HidePanel(Setting_Window);
    // The guide begins between one and two seconds after the window has gone, so both sides of
    // that span are checked.
    game.wait(1);
    EXPECT_FALSE(TutorialStepAnaly::TutorialPlaying) << "he looks around";
    game.wait(1);
    EXPECT_TRUE(TutorialStepAnaly::TutorialPlaying);
}

TEST_F(HubTest, AGuideGoesOnAfterAWindowThatLayOverIt) {
    openHub(1);
    TutorialStepAnaly::noTutorial = false;
    TutorialStepAnaly::Instance()->BeginTutorial("13");
    game.wait(10);
    ui->OpenPanel(Setting_Window);
    game.wait(10);
    ui->HidePanel(Setting_Window);
    // The window was open for ten seconds, and the guide has to be back within one. Hiding the
    // panel it points at is another matter: that ends it.
    game.wait(1);
    EXPECT_TRUE(findShown("GreenBox"));
    ui->HidePanel(MainPanel);
    game.wait(10);
    EXPECT_FALSE(TutorialStepAnaly::TutorialPlaying) << "there is nothing to show any more";
}

TEST(GuidePlaces, HideNeitherWhatTheySpeakOfNorTheTabs) {
    // Places are measured from the middle of the screen, so half its size is the furthest that a
    // middle may lie to any side.
    const Vec2 words{300, 54}, skip{110, 44}, most = Screen::size() * .5f;
    const KeptFree tabs{{{-620, 300}, {0, 350}}, 10};
    auto meet = [](Box2 a, Box2 b) {
        // Boxes that merely touch don't meet, since the comparisons are strict.
        return a.low.x < b.high.x && b.low.x < a.high.x && a.low.y < b.high.y && b.low.y < a.high.y;
    };
    for (float x : {-600.f, -300.f, 0.f, 590.f})
        for (float y : {-320.f, 0.f, 260.f}) {
            const Box2 thing = boxAround({x, y}, {90, 60});
            // The thing itself is never to be covered, while the tabs carry a weight of 10. At a
            // height of 260 the thing reaches up to 290, just under the tabs at 300, so there is
            // no room for words between them.
            const std::vector<KeptFree> kept{tabs, {thing, KeptFree::kNever}};
            const GuidePlaces places = placesBeside(thing, words, kept);
            const Box2 text = boxAround(places.words, words), out = boxAround(placeToSkip(skip, kept), skip);
            for (Box2 box : {text, out, boxAround(places.finger, {60, 60})}) {
                EXPECT_FALSE(meet(box, thing)) << x << " " << y;
                EXPECT_FALSE(meet(box, tabs.box)) << x << " " << y;
                EXPECT_LE(std::abs(box.middle().x), most.x) << x << " " << y;
                EXPECT_LE(std::abs(box.middle().y), most.y) << x << " " << y;
            }
        }
}

TEST_F(HubTest, OnePlaceAtATimeStandsBehindTheScreens) {
    openHub(1);
    auto places = Scene3DManager::Instance();
    auto shown = [&] {
        std::string names;
        // The names are strung together, so two places standing at once would give a longer text
        // and fail.
        for (ObjectRef place : {places->Main3D, places->Toll3D, places->Team3D, places->Spark3D})
            if (place->active()) names += place->name();
        return names;
    };
    EXPECT_EQ(shown(), "Main3D");
    ui->OpenPanel(HerosPanel);
    EXPECT_EQ(shown(), "");
    // The later call wins and puts the first place away.
    places->OpenToll3D(), places->OpenTeam3D();
    EXPECT_EQ(shown(), "Team3D");
    // One hero and one empty place are given; the third isn't mentioned and counts as empty too.
    // An empty place shows its plus, a taken one its model.
    places->ShowTeam({DataManager::Roles[5003], {}});
    EXPECT_TRUE(places->models[0]->below<Figure>());
    EXPECT_TRUE(places->models[0]->active() && places->plus[1]->active() && places->plus[2]->active());
    EXPECT_FALSE(places->plus[0]->active() || places->models[1]->active());
    places->StartSpark3D();
    EXPECT_EQ(shown(), "Spark3D");
    places->OpenTeam3D();
    EXPECT_TRUE(places->plus[0]->active()) << "until somebody is shown again";
    // Ending this place doesn't bring back the one before it; something has to be opened again.
    places->StartSpark3D(), places->EndSpark3D();
    EXPECT_EQ(shown(), "");
    ui->OpenPanel(MainPanel);
    EXPECT_EQ(shown(), "Main3D");
    loadScene("start");
    // The manager goes with its scene, so its instance has to be asked for again and may be empty.
    EXPECT_FALSE(Scene3DManager::Instance());
}

TEST_F(HubTest, TheCameraStartsWhereTheScreenShowsMost) {
    for (auto [size, place] :
         {std::pair(Vec2{2400, 1080}, Vec3{13, 6, 40}), std::pair(Vec2{1920, 1440}, Vec3{13, 7, 46})}) {
        // The camera picks its place from the shape of the screen when the hub opens, so the size
        // comes first. The narrower screen gets a different height and depth.
        Screen::setPixels(size);
        openHub(1);
        EXPECT_EQ(Scene3DManager::Instance()->Camera3D->position(), place);
        game.restart();
        game.loadTables();
    }
}

TEST_F(GameTest, AHeroWearsOtherMaterialsWhileHeIsShown) {
    ObjectRef hero = makeFromText(
        R"(<Object is="YaolingMaterail"><set field="models"><item render="Suit" orign="ice" changes="gold"/></set><Figure name="Suit" materials="ice"/></Object>)");
    // The second round shows that hiding has really given the first material back and that it can
    // be changed again.
    for (int round = 0; round < 2; round++) {
        hero->show();
        EXPECT_EQ(hero->child("Suit")->get<Figure>()->materials, std::vector{findMaterial("gold")});
        hero->hide();
        EXPECT_EQ(hero->child("Suit")->get<Figure>()->materials, std::vector{findMaterial("ice")});
    }
}

TEST_F(GameTest, MeltedSceneryStandsWhereItsPartsStood) {
    ObjectRef place = makeFromText(
        R"(<Object position="10 0 0" angles="0 90 0" scale="2"><Object name="Scenery" active="false" is="SceneCombine" position="1 0 0">
        <Block position="0 1 0" scale="1 3 1"/><Block position="4 0 0" angles="0 0 30"/><Block materials="gold" form="Ball"/><Figure figure="roundTree" position="0 0 5"/>
    </Object></Object>)");
    // Has everything visible beneath the place draw itself into a picture, then gives the number
    // of pieces, the space they fill and their corners.
    auto seen = [&] {
        Picture picture;
        for (auto& thing : place->allBelow<Visible>()) thing->show(picture);
        Span3 around;
        size_t corners = 0;
        for (auto& item : picture.items)
            around.add(item.around.low), around.add(item.around.high), corners += item.mesh->corners.size();
        return std::tuple(picture.items.size(), around, corners);
    };
    ObjectRef scenery = place->child("Scenery");
    auto melted = scenery->get<SceneCombine>();
    // The scenery starts inactive so that joining can be switched off before it is first shown.
    // That gives the separate parts to compare with.
    melted->disable(), scenery->show();
    auto [partsBefore, before, cornersBefore] = seen();
    melted->enable();
    auto [parts, after, corners] = seen();
    EXPECT_EQ(partsBefore, 4u);
    EXPECT_EQ(parts, 2u);  // plain and gold
    // As many corners as before means that no part was lost or joined twice.
    EXPECT_EQ(corners, cornersBefore);
    // The space is put together from boxes, and a box around something turned is larger than the
    // thing. Joining changes those boxes, so a little difference is allowed.
    EXPECT_LT(distance(after.middle(), before.middle()), .6f);
    EXPECT_LT(distance(after.size(), before.size()), 1.5f);
}

TEST_F(GameTest, MeltedSceneryThatIsBumpedIntoStaysSolid) {
    ObjectRef scenery = makeFromText(
        R"(<Object is="StaticCombine"><Block is="Collider"/><Block is="Collider" position="4 0 0"/></Object>)");
    // The part is no longer drawn by itself, as the joined shape does that, but its object must
    // stay active or its collider would go with it.
    EXPECT_TRUE(scenery->child(1)->get<Collider>()->active());
    EXPECT_FALSE(scenery->child(1)->get<Block>()->enabled());
}
