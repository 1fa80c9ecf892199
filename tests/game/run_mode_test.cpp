// The run along the road in the sky, and the end of a guard fight.
#include "game/stages/run_mode.h"
#include "game/core/panel_name.h"

#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "engine/world/visible.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/main_panel.h"
#include "game/flow/play.h"
#include "game/flow/ui_game_manager.h"
#include "game/items/items_manager.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/ui/tips_window.h"
#include "tests/game/fight_fixture.h"

// Enters the run from the town as a player would, then lays things in the runner's way with meet()
// and watches his hearts, his state and the gold.
struct RunModeTest : FightTest {
    using State = RunModelPlayerStateType;
    void begin() {
        // The stage is raised before the red points are set anew, so that the town's panel already
        // judges by stage 7 when Today is tapped.
        PlayerDataManager::Instance()->Player.Scene = 7;
        MainPanelManager::Instance()->SetRedPoint();
        game.play(
            "wait 1; tap Today; wait .3; tap BtnRunMode; wait .3; tap TipsWindow/Right; until RunModeObj; gone "
            "LoadingPanel");
        // The runner is there before he starts to run, and a jump is only possible while he does,
        // so the tests must wait for the state and not just for him.
        waitFor([] { return runner() && runner()->curStateType == State::Run; }, 5);
        // Everything the track would lay out by itself becomes harmless. Gold and hearts then
        // change only through what a test puts down with meet().
        for (auto& props : findFirst<TrackManager>()->sceneProrps) props = "run/CoinTaken";  // nothing that matters
    }
    // The way to the runner leads through the camera. When that is gone the result is empty, so it
    // also tells whether the run is still on.
    static Ref<RunModelPlayer> runner() {
        auto camera = RunModelCameraManager::Instance.get();
        return camera ? camera->RunModelPlayer : Ref<RunModelPlayer>();
    }
    static int gold() { return ItemsManager::Instances()->GetItems(AllItems::金币); }
    // The prop is put on the runner's own road, six units ahead of him, and he runs into it by
    // himself. The tests therefore need a wait after this.
    static ObjectRef meet(const char* prop) {
        ObjectRef road = runner()->object()->parent();
        return makeFrom(prop, {.parent = road, .position = runner()->Transform()->worldPosition() + Vec3{0, 0, 6}});
    }
    static PanelName shown() { return UIManagerBase::Instances()->GetCurrentOpenPanel(); }
};

TEST_F(RunModeTest, AJumpCarriesOverWheelsAndOnlyFromTheGround) {
    begin();
    game.frames(3);
    ObjectRef gear = meet("run/Gear");
    runner()->SetJump();
    float top = 0;
    // The bound of 60 frames keeps a jump that doesn't end from hanging the test; the check for
    // State::Run below then fails.
    for (int i = 0; i < 60 && runner()->curStateType == State::Jump; i++) {
        float speed = runner()->curSpeedY;
        // A second jump in the air must leave the speed as it is, or he could climb without end.
        runner()->SetJump();
        EXPECT_EQ(runner()->curSpeedY, speed);
        game.frames();
        top = std::max(top, runner()->Transform()->worldPosition().y);
    }
    EXPECT_EQ(runner()->curStateType, State::Run);
    EXPECT_NEAR(top, 3.4f, .3f);
    EXPECT_EQ(runner()->curHp, runner()->Hp);
    for (auto& part : gear->allBelow<Visible>()) EXPECT_EQ(part->tint.a, 0) << "it would hide him from behind";
}

TEST_F(RunModeTest, HeartsRunOutOnceAndTheCoinsStayHis) {
    begin();
    int before = gold();
    meet("run/Row");
    game.wait(1);
    EXPECT_EQ(gold(), before + 5);
    // Each gear must cost exactly one heart: with three hearts the loop expects 2, 1 and 0. The
    // wait gives him time to reach the gear and get past it before the next one is laid.
    for (int left = runner()->Hp - 1; left >= 0; left--) {
        meet("run/Gear");
        game.wait(.8f);
        ASSERT_EQ(runner()->curHp, left);
    }
    EXPECT_EQ(runner()->curStateType, State::Dead);
    EXPECT_EQ(shown(), PanelName::NormalFailPanel);
    EXPECT_EQ(Object::find("runModeMoneyAddCnt")->get<Label>()->text, "5");
    EXPECT_FALSE(findShown("StageName")) << "it has none";
    // A blow after the end must not push the hearts below zero.
    runner()->SetReceiveAttack(1);
    EXPECT_EQ(runner()->curHp, 0);
    // The second try on the same day has to stay in the town, and the coins must not be paid out
    // again.
    game.play("tap LeaveRun; until MainPanel; gone LoadingPanel; tap Today; wait .3; tap BtnRunMode; wait 1");
    EXPECT_EQ(shown(), PanelName::MainPanel) << "once a day";
    EXPECT_EQ(gold(), before + 5);
}

TEST_F(RunModeTest, WhoWantsToLeaveIsToldThatItWasTodaysRun) {
    begin();
    game.play("key escape; until BtnExitLevel; wait .3; tap BtnExitLevel; wait .3");
    // Leaving asks first, and the run is still there behind the question. Only BtnSure(true) ends
    // it.
    ASSERT_TRUE(*TipsWindow::isHaveWindow);
    EXPECT_TRUE(runner()) << "he may still stay";
    TipsWindow::Instance()->BtnSure(true);
    game.play("until MainPanel");
}

TEST_F(RunModeTest, WhoRunsUntilTheClockStopsWinsWhatHeHasPickedUp) {
    begin();
    int before = gold();
    meet("run/Row");
    float start = runner()->Transform()->worldPosition().z;
    waitFor([] { return shown() == PanelName::SuccessPanel; }, 190);
    EXPECT_GT(runner()->Transform()->worldPosition().z, start + 2000) << "the road goes on";
    // After more than 2000 units there are still three pieces of track, so the road goes on
    // without piling up pieces behind him.
    EXPECT_EQ(findFirst<TrackManager>()->trackInfos.size(), 3u);
    // Once he has won, a blow costs no heart and can't turn the win into a defeat.
    runner()->SetReceiveAttack(1);
    EXPECT_EQ(runner()->curHp, runner()->Hp);
    game.play("until BtnContinue_UI");
    EXPECT_EQ(gold(), before + 5);
    EXPECT_EQ(Object::find("Prize0")->below("PrizeCount")->get<Label>()->text, "5");
}

TEST_F(FightTest, AGuardFightGivesItsFindsOnce) {
    constexpr int kTickets = 18, kGold = 2;
    begin(9, {5001}, 30);
    auto owned = [](int goods) { return ItemsManager::Instances()->GetItems(goods); };
    int tickets = owned(kTickets), gold = owned(kGold);
    Play::now->kind = FROMTYPE::警备队;
    Play::now->bossGold = 1500;
    Play::now->found = {GoodsInfo(kTickets, 3, 0)};
    // The success panel is opened twice for one and the same fight, with the fight panel in
    // between. The 3 tickets and 1500 gold must be there after the first time, and no more after
    // the second.
    for (int time = 0; time < 2; time++) {
        Levels::Instance()->OpenSuccessPanel(GameType::Guard);
        game.wait(.5f);
        EXPECT_EQ(owned(kTickets), tickets + 3);
        EXPECT_EQ(owned(kGold), gold + 1500);
        UIManagerBase::Instances()->OpenPanel(PanelName::FightPanel);
    }
}
