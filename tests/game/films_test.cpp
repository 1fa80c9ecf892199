// Films that the player watches for a reward: what each brings, and that the game goes on however a film ends.
#include "engine/core/clock.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/ads_mail/ads_relive_manager.h"
#include "game/ads_mail/ads_skin_manager.h"
#include "game/ads_mail/ads_use_chip_manager.h"
#include "game/ads_mail/film_screen.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/events/rotary_lottery.h"
#include "game/flow/main_panel.h"
#include "game/heroes/improve_power.h"
#include "game/stages/success_manager.h"
#include "game/stages/tollgate_panel_manager.h"
#include "game/stages/w_sweep_manager.h"
#include "game/ui/tips_window.h"
#include "tests/game/fight_fixture.h"
#include "tests/game/page_fixture.h"
#include "tests/won_fight.h"

namespace {
using Film = VideoPosEnumAndroid;

// Each test starts on the main panel and drives films through the game's own buttons. The tests
// then read three things: the goods held, the films left for the day, and whether the theatre
// shows and the clock stands still.
struct FilmsTest : PageTest {
    FilmsTest() {
        // Set before the main panel opens, so that whatever the page reads on opening already sees
        // stage 10.
        PlayerDataManager::Instance()->Player.Scene = 10;
        open(MainPanel);
        game.wait(1);
    }
    // Googletest destroys the fixture even when an assertion leaves the test early, so a failure
    // ordered in one test can't reach the next.
    ~FilmsTest() override { clearOption("server-failures"); }

    static Ref<FilmScreen> theatre() { return FilmScreen::Instance(); }
    // These tests count by the VideoPosEnumAndroid place, so the first argument stays empty.
    // FilmsInAFight turns isAndroid off and passes a VideoPosEnum alone.
    static int left(Film film) { return VideoPlayManager::GetPanelRemainVideoTimes({}, film); }
    template <class Page>
    static Ref<Page> page(PanelName id) {
        return ui()->Panel[id]->get<Page>();
    }
    // Gold, diamonds and all else that films bring
    int wealth() {
        // Plain quantities are added up, whatever the goods: 20000 gold weighs 20000 and 20
        // diamonds weigh 20, which is the measure of Reward::least. 体力 counts as nothing, so a
        // change in it alone goes unseen here.
        int sum = 0;
        for (int goods = 1; goods < 3000; goods++) sum += goods == int(AllItems::体力) ? 0 : held(goods);
        return sum;
    }
    // For a film that has already been asked for. The clock must stand still while it shows; End()
    // then reports it as seen, and the short wait lets the reward arrive before the caller counts.
    void endFilm() {
        game.wait(1);
        EXPECT_TRUE(theatre()->object()->active());
        EXPECT_EQ(Clock::scale(), 0);
        theatre()->End();
        game.wait(.3f);
    }
};

// One row of the table below. ask does everything from the open page up to the start of the film,
// so that it can be repeated for each way of failing; film names the count that must fall by one.
struct Reward {
    const char* name;
    Film film;
    std::function<void()> ask;
    int least;  // how much richer it makes
};
}

// Each film first ends badly in four ways, which must change neither goods nor count, and is then
// seen once and paid. The failures come first so that both can be compared with the same starting
// numbers.
TEST_F(FilmsTest, EachRewardComesOnceAndOnlyForAFilmThatWasSeen) {
    // The name of the enum value is also the root of the button's path, as in
    // "AdsMain_Window/Watch".
    auto inWindow = [this](PanelName window) {
        ui()->OpenPanel(window);
        game.wait(.5f);
        EXPECT_TRUE(tap(enumName(window) + "/Watch"));
    };
    // haveAward gives back something to call, or something empty when there is no offer, hence the
    // check before the call. A failed ASSERT_TRUE leaves just this lambda; the row goes on.
    auto helps = [this](int with) {
        auto offer = AdsEgySupManager::haveAward(with, false);
        ASSERT_TRUE(offer);
        offer();
        game.wait(.5f);
        EXPECT_TRUE(tap("AdsEgySup_Window/Watch"));
    };
    // A sum such as 3 + 15 keeps the parts of a mixed reward apart for the reader; wealth() sees
    // them together as 18.
    const std::vector<Reward> rewards{
        {"gold", Film::免费金币, [] { MainPanelManager::Instance()->BtnOfFreeGold(); }, 20000},
        {"diamonds", Film::免费钻石, [] { MainPanelManager::Instance()->BtnOfFreeDiamond(); }, 20},
        {"opening", Film::开场视频, [&] { inWindow(AdsMain_Window); }, 3 + 15},
        {"pillar", Film::光柱变异, [&] { inWindow(LightVariation_Window); }, 3 + 10},
        {"gold help", Film::金币支援, [&] { helps(-11); }, 20000},
        {"diamond help", Film::钻石支援, [&] { helps(-4); }, 20},
        {"energy", Film::免费体力,
         [&] {
             // The same window serves 体力 and 光之石, so what it offers must be chosen before it
             // opens.
             WatchAdForRewardManager::Offer(FreeADType::体力);
             inWindow(WatchADForReward_Window);
         },
         1},
        {"light stone", Film::免费光之石,
         [&] {
             WatchAdForRewardManager::Offer(FreeADType::光之石);
             inWindow(WatchADForReward_Window);
         },
         1},
        {"red packet", Film::红包视频,
         [&] {
             // This film starts from another page than the main panel, so the page is opened again
             // before each attempt.
             open(TollgatePanel);
             page<TollgatePanelManager>(TollgatePanel)->BtnOfOpenRedBag();
         },
         5 + 20}};
    // Two of these end by a tap or a call. In the two that wait 11 seconds no word of an ending
    // gets through, so the game has to give up by itself within that time.
    const std::vector<std::pair<const char*, std::function<void()>>> failures{
        {"left",
         [&] {
             game.wait(1);
             EXPECT_TRUE(tap("LeaveFilm"));
             game.wait(.5f);
             EXPECT_TRUE(tap("GameWindow/Right"));
         }},
        {"failed", [&] { game.wait(1), theatre()->Fail(); }},
        {"never", [&] { game.wait(11); }},
        {"unheard", [&] { game.wait(1), theatre()->End(), game.wait(11); }}};
    for (auto& [name, film, ask, least] : rewards) {
        SCOPED_TRACE(name);
        const int before = wealth(), films = left(film);
        for (auto& [how, end] : failures) {
            SCOPED_TRACE(how);
            // Made a std::string because == between two const char* would compare addresses and
            // not letters.
            const std::string fate = how;
            // Set before ask(), so that it holds for the whole film: "never" becomes ShowAd=never
            // and "unheard" becomes FilmOver=never.
            setOption("server-failures", fate == "never" ? "ShowAd=never" : fate == "unheard" ? "FilmOver=never" : "");
            ask();
            game.frames(2);
            // The clock stops at the request, within two frames, and not only once a film shows.
            // That is why every bad ending must also be seen to start it again.
            EXPECT_EQ(Clock::scale(), 0);
            end();
            game.wait(.5f);
            EXPECT_EQ(Clock::scale(), 1);
            EXPECT_FALSE(theatre()->object()->active());
            EXPECT_EQ(wealth(), before);
            EXPECT_EQ(left(film), films);
            TipsWindow::Instance()->GoBack();
            game.wait(4);
        }
        // The last failure left FilmOver=never in force, and under it the film that follows would
        // bring nothing either.
        clearOption("server-failures");
        ask();
        endFilm();
        EXPECT_GE(wealth(), before + least);
        EXPECT_EQ(left(film), films - 1);
        // Taken after the first payment, so that equality further down proves the second End()
        // brought nothing.
        const int now = wealth();
        theatre()->End();  // once more
        closeRewards();
        EXPECT_EQ(Clock::scale(), 1);
        EXPECT_EQ(wealth(), now);
        // The next row may press a button of the main panel, and this one may have ended on
        // another page.
        open(MainPanel);
        game.wait(4);
    }
}

// Using the offer turns its flag, and opening the page anew turns it back. The middle check fails
// if the flag isn't set, the last one if it isn't reset.
TEST_F(FilmsTest, HelpIsOfferedOnceAtEachVisitOfAPage) {
    auto isOffered = [](int with, bool isShown) { return bool(AdsEgySupManager::haveAward(with, isShown)); };
    // The flags are kept as pointers because their values change during a round; each call has to
    // read the present one.
    for (auto& [page, with, isShown] :
         {std::tuple(PanelName::HerosPanel, -4, &AdsEgySupManager::IsShowDia),
          std::tuple(PanelName::FestivalCenter_Window, -4, &AdsEgySupManager::IsShowDia),
          std::tuple(PanelName::SkinShopPanel, -4, &AdsEgySupManager::IsShowDia),
          std::tuple(PanelName::UpgradeSkinPanel_Window, -11, &AdsEgySupManager::IsShowCoin)}) {
        SCOPED_TRACE(enumName(page));
        open(page);
        AdsEgySupManager::haveAward(with, *isShown)();
        game.wait(.5f);
        EXPECT_FALSE(isOffered(with, *isShown));
        // Both are hidden, the offer's window and the page beneath it, so that the next open()
        // counts as a new visit.
        for (PanelName shown : {PanelName::AdsEgySup_Window, page}) ui()->HidePanel(shown);
        open(page);
        EXPECT_TRUE(isOffered(with, *isShown));
    }
}

TEST_F(FilmsTest, AFilmMakesAHeroGrow) {
    auto pupil = hero(5015);
    // The window trains whoever stands here, so he is named before it opens.
    AdsUseChipManager::levelRole = pupil;
    open(AdsUseChip_Window);
    // Worked out before the film, because it starts from his present level and experience;
    // afterwards the same 8000 would be counted on top of the growth.
    const auto grown = heroes->PreGetLevel(*pupil, 8000);
    press("AdsUseChip_Window/BtnPlay");
    endFilm();
    EXPECT_EQ((std::array{pupil->Level, pupil->RoleExp}), grown);
    EXPECT_GT(pupil->Level, 1);
    EXPECT_FALSE(ImprovePowerManager::OnShow(pupil)) << "or what is done next would seem to have made him stronger";
}

TEST_F(FilmsTest, AWonFightIsPaidTwiceAndAStageIsSweptForNothing) {
    winFight(12);
    open(SuccessPanel);
    auto won = page<SuccessManager>(SuccessPanel);
    const int before = wealth();
    won->BtnOfPlayVideo();
    endFilm();
    // This place has one film, which has now been spent.
    EXPECT_EQ(left(Film::结算双倍), 0);
    const int doubled = wealth();
    EXPECT_GT(doubled, before);
    // The slash in the check below closes the number: with 5 held, "5/" doesn't match a text that
    // begins with "50/".
    const int fragments = held(Play::now->victory->found->DebrisID);
    EXPECT_TRUE(text("SuccessPanel", "FragmentOwned").starts_with(textOf(fragments) + "/")) << "those of the film, too";
    closeRewards();
    game.wait(4);
    open(WSweepPanel);
    page<WSweepManager>(WSweepPanel)->BtnOfFreeSweep();
    endFilm();
    EXPECT_EQ(left(Film::扫荡), 1);
    EXPECT_GT(wealth(), doubled);
}

// No End() is called here; the film runs out by itself. It is watched for 5 + 8 = 13 seconds and
// still shows, and 3 more finish it. The 20 seconds under the question don't count, or it would
// have been over long before.
TEST_F(FilmsTest, AFilmTakesItsTimeAndWaitsForWhoHesitates) {
    const int gold = held(AllItems::金币);
    MainPanelManager::Instance()->BtnOfFreeGold();
    game.wait(5);
    game.play("key escape");  // asks, and takes the question back
    game.wait(20);
    EXPECT_TRUE(TipsWindow::isHaveWindow);
    game.play("key escape");
    game.wait(8);
    EXPECT_TRUE(theatre()->object()->active());
    EXPECT_EQ(held(AllItems::金币), gold);
    game.wait(3);
    EXPECT_FALSE(theatre()->object()->active());
    EXPECT_EQ(held(AllItems::金币), gold + 20000);
    // Starting again leaves just what was saved. The gold must be there and the count must have
    // gone from 100 to 99; one without the other would give a film away or take one for nothing.
    restart();  // reward and count were kept together
    EXPECT_EQ(held(AllItems::金币), gold + 20000);
    EXPECT_EQ(left(Film::免费金币), 99);
}

// The ad is handed straight to the theatre, with no button having asked for it, and the screen
// must still be hidden two frames later.
TEST_F(FilmsTest, WhatComesTooLateIsNotShown) {
    theatre()->Play(R"({"unit":"late","revert":{"pool":1}})");
    game.frames(2);
    EXPECT_FALSE(theatre()->object()->active());
}

TEST_F(FilmsTest, EachDayHasItsFilmsAndThisPhoneLacksSome) {
    auto saved = [] { return MPlayerPrefs::GetString(VideoPlayManager::SAVE_VIDEO); };
    // Ten fields, one of them no number, where a new day writes thirteen. None of them holds a 2,
    // so the 2 expected for 免费体力 has to come from the day's own allowance.
    MPlayerPrefs::SetString(VideoPlayManager::SAVE_VIDEO,
                            "0_7_0_x_100_100_100_0_1_100");  // an older game's, and damaged
    EXPECT_EQ((std::array{left(Film::红包视频), left(Film::开场视频), left(Film::免费金币), left(Film::扫荡),
                          left(Film::免费体力)}),
              (std::array{7, 0, 100, 0, 2}));
    // The reset writes the whole list anew: the 7 red packets left become 100, and the damaged
    // field is a number again.
    runResets(Reset::Day);
    EXPECT_EQ(saved(), "0_100_1_100_100_100_100_2_1_100_100_2_2");

    // A film that isn't offered must neither pay nor stop the clock, since no ending would follow
    // to start it again.
    for (auto film : {VideoPosEnum::死亡复活, VideoPosEnum::体力补充, VideoPosEnum::荣誉币支援}) {
        EXPECT_FALSE(VideoPlayManager::isOffered(film));
        VideoPlayManager::PlayVideo(film, [] { FAIL(); });
        EXPECT_EQ(Clock::scale(), 1);
    }
    // The other kind of phone has its own list of seventeen places, so the counts are dealt out
    // again after the switch.
    VideoPlayManager::isAndroid = false;
    runResets(Reset::Day);
    EXPECT_EQ(saved(), "0_3_3_2_3_10_10_1_10_5_5_3_3_2_2_2_2");
    EXPECT_TRUE(VideoPlayManager::isOffered(VideoPosEnum::死亡复活));
}

// What only other phones have
TEST_F(FilmsTest, OneEndsTheRestOfTheDailyLottery) {
    give({{1, 1000}});
    // The same ring serves all three draws, so the only thing that decides between a prize and -1
    // is whether the lottery rests.
    const auto ring = RotaryLottery::SelectAward();
    ASSERT_GE(RotaryLottery::Draw(ring), 0);
    ASSERT_EQ(RotaryLottery::Draw(ring), -1) << "it rests";
    open(RotaryLottery_Window);
    press("RotaryLottery_Window/canPlayVideoTip");
    TipsWindow::Instance()->BtnSure(true);
    endFilm();
    EXPECT_FALSE(findShown("RotaryLottery_Window/canPlayVideoTip"));
    EXPECT_GE(RotaryLottery::Draw(ring), 0);
}

// The rank list is opened before the channel is set and keeps its room hidden; the other three are
// opened after it and must show a card with a title.
TEST_F(FilmsTest, ACardStandsAboveFourListsInTheCopiesOfOneStore) {
    const auto room = [](const char* place) { return Object::find(place)->below("AdRoom"); };
    open(RankManagerPanel_Window);
    EXPECT_FALSE(room("NativeAd16")->active());
    const std::pair<PanelName, const char*> pages[]{
        {UnionDailyTaskManager_Window, "NativeAd17"}, {AchievementPanel, "NativeAd18"}, {HerosMapPanel, "NativeAd19"}};
    setOption("channel", "8120011");
    for (auto [page, place] : pages) {
        open(page);
        EXPECT_TRUE(room(place)->below("AdCard")->active()) << place;
        EXPECT_NE(room(place)->below("AdTitle")->get<Label>()->text, "");
        // Hidden so that a later open() builds the page again. HerosMapPanel is opened a second
        // time below and must then notice that no card came.
        ui()->HidePanel(page);
    }
    setOption("server-failures", "ShowNative");  // the list has its place back
    open(HerosMapPanel);
    EXPECT_FALSE(room("NativeAd19")->active());
    // The channel is cleared by hand; the fixture's destructor sees to server-failures.
    clearOption("channel");
}

struct FilmsInAFight : FightTest {
    FilmsInAFight() {
        PlayerDataManager::Instance()->Player.Scene = 12;
        // The switch comes before ClearData(), so that the fresh counts belong to the list that
        // these tests use.
        VideoPlayManager::isAndroid = false;
        VideoPlayManager::ClearData();
    }
    // Looked up at each call, because the one who fights can change during a test, as when a skin
    // is put on.
    static Player& fighter() { return *PlayerManager::Instance->curPlayer.get(); }
};

// The first defeat is answered with a tap and raises the team with no film on screen. The second
// is left unanswered, and the film starts by itself.
TEST_F(FilmsInAFight, TheTeamStandsUpAtOnceAndTheFilmComesLater) {
    begin(12, {5015}, 1);
    settle(false);
    game.play(
        "until NormalFailPanel; wait .5; tap BtnPlay; wait .5; tap AdsRelive_Window/Revive; gone NormalFailPanel");
    game.wait(.5f);
    EXPECT_TRUE(AdsReliveManager::IsPlayRelive);
    EXPECT_EQ(Clock::scale(), 1);
    EXPECT_GT(fighter().roleInfo->CurHp, 0);
    EXPECT_FALSE(FilmScreen::Instance()->object()->active());
    settle(false);
    game.play("until NormalFailPanel; wait 12");  // his time to answer is over
    EXPECT_TRUE(FilmScreen::Instance()->object()->active());
    FilmScreen::Instance()->End();
    game.wait(.5f);
    EXPECT_EQ(VideoPlayManager::GetPanelRemainVideoTimes(VideoPosEnum::死亡复活), 2);
    EXPECT_EQ(Clock::scale(), 1);
    goHome("NormalFailPanel");
}

TEST_F(FilmsInAFight, ASkinIsWornForOneFight) {
    begin(12, {5015}, 20);
    // The window lets this hero try a skin, so he is set before it opens.
    AdsSkinManager::DemoRole = RoleDataManager::Instance()->FindRoleInRolelist(5015);
    UIManagerBase::Instances()->OpenPanel(AdsSkin_Window);
    game.play("wait .5; tap AdsSkin_Window/Try; wait 1");
    // Hero 5015 now fights under the id of the skin, 5115; after the fight that skin must still
    // not be his own.
    EXPECT_EQ(fighter().roleInfo->RoleID, 5115);
    EXPECT_EQ(Clock::scale(), 1);
    settle(true);
    goHome("SuccessPanel");
    game.play("until TestSkinEnd_Window");  // it would be for sale
    EXPECT_FALSE(RoleDataManager::Instance()->FindSkin(5115)->isOwn);
}
