/*
 * Presents a won fight page by page and then offers the ways out. _OnPanelShown copies the current
 * play into fight, and tell starts the routine pages, which shows stars, growth and chest, ends
 * with the prizes and leaves the extras to offerMore. Skip sets a flag that waitFor looks at, so
 * the routine itself moves on. CallRole, the hero whose fragments were found, is shared by the
 * prize page, the lessons and CallHero. The ways out close the gear window first and go to the
 * main panel when no fight is on.
 */
#include "game/stages/success_manager.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "game/ads_mail/ads_relive_manager.h"
#include "game/ads_mail/krnsdk.h"
#include "game/core/goods_kinds.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/heros_advance.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/sdk/send_data.h"
#include "game/shop_events/stage_offers.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/audio_manager.h"
#include "game/ui/goods_tip.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(SuccessManager,
              fields(First, Second, BoxPage, Prizes, Chest, Money, FragmentCard, FragmentTimes, SuccessStars, Heroes,
                     Title, MoneyNum, timePrice, playerLevelText, LeaveFragmentCount, FragmentOwned, FragmentName,
                     playerLevelSldier, FragmentBar, FragmentHero, BtnCallHero, PrizeUIList, Tip, WaysOn, FilmOffer),
              calls(BtnExit, BtnContinue, BtnOfPlayVideo, CallHero, Skip))

void SuccessManager::_OnPanelShown() {
    // Kept before fight is overwritten: the same victory as last time means that the pages have
    // been shown. Then stars and prizes appear at once, without sounds, lessons or a new draw for
    // the film.
    const auto told = fight.victory;
    fight = Play::now->victory ? *Play::now : examplePlay();
    for (ObjectRef page : {First, Second, BoxPage, Prizes}) page->hide();
    timePrice->text = TimeDataManager::CountDown(won().seconds);
    if (told == fight.victory) {  // the player comes back to it
        First->show();
        return ShowPirce();
    }
    KRNSDK::ShowAdAndVideo(4);
    AudioManager::Instance()->StopBGM();
    AudioManager::Instance()->PlaySpeak("victory");
    CallRole = won().found;
    showOffer(false);
    SendData::SendDatas(10);
    tell();
}

// The story goes on, and the pages follow.
void SuccessManager::tell() {
    if (!active()) return;  // he has left meanwhile
    // The note that this map's story is untold is deleted by this callback, not here, so it stays
    // until the dialogue reports back.
    const Action<> told(this, [this] { MPlayerPrefs::DeleteKey(Untold + textOf(fight.map()->MapID)); });
    if (won().isNewest) Levels::Instance()->PlayDialougue(1, told);
    start(pages());
}

// ---- Its pages ----------------------------------------------------------------------------------------------------

void SuccessManager::Skip() { isSkipped = true; }

// Waits for the time or for a tap, whichever is first. The flag is cleared at the start, so a tap
// ends one wait and not the whole show: during the 1.6 seconds of growth it brings the chest,
// which has its own wait.
Routine SuccessManager::waitFor(float seconds) {
    double end = Clock::now() + seconds;
    isSkipped = false;
    co_await until([this, end] { return isSkipped || Clock::now() >= end; });
}

Routine SuccessManager::pages() {
    co_await waitFor(.2f);  // time stands still while the story is told
    First->show();
    co_await showStars();
    co_await waitFor(.3f);
    // Without a team there are no bars to fill, and the chest is left out along with them.
    if (won().isAboutGrowth && !won().team.empty()) {
        Second->show();
        showGrowth();
        co_await waitFor(1.6f);
        Second->hide();
        BoxPage->show();
        co_await waitFor(.4f);
        AudioManager::Instance()->PlayButton("BOXOPEN");
        scaleTo(Chest, {1.5f, 1.5f, 1}, .25f).ease(Ease::OutBack);
        co_await waitFor(.4f);
        BoxPage->hide();
    }
    if (VictoryOf::now().moment) co_await showMoment();
    // Has to come before offerMore: it looks CallRole up afresh, and the lessons are chosen by
    // whether he is owned and by his quality.
    ShowPirce();
    offerMore();
}

Routine SuccessManager::showMoment() {
    const VictoryRules& mode = VictoryOf::now();
    ObjectRef moment = makeFrom(mode.moment, {.parent = object()});
    co_await waitFor(mode.seconds);
    moment->destroy();
}

Routine SuccessManager::showStars() {
    constexpr float kPace = .25f;
    // Stars of an earlier victory may still be showing. The number won must not exceed the stars
    // on the page, as they are reached by index without a check.
    for (size_t i = 0; i < SuccessStars.size(); i++) SuccessStars[i]->hide();
    for (int i = 0; i < won().stars; i++) {
        ObjectRef star = SuccessStars[size_t(i)];
        star->show();
        star->setScale(2.6f);
        // Takes .2 seconds of the .25 between two stars, so one has settled before the next jumps
        // out.
        scaleTo(star, {1, 1, 1}, kPace * .8f).ease(Ease::OutBack);
        AudioManager::Instance()->PlayButton("星星跳出");
        co_await waitFor(kPace);
    }
}

// Runs to its end once for each level that was gained, then to where it stands now.
void SuccessManager::growBar(Ref<Box> bar, Ref<Label> text, const Growth& growth, Ref<Label> percent) {
    // All runs are set up at once, each delayed until the one before is done. From level 3 at .4
    // to level 5 at .2: the bar fills from .3 to .6 seconds and shows 4, fills again until .9 and
    // shows 5, then goes to .2 by 1.5.
    constexpr float kLevel = .3f, kRest = .6f;
    bar->amount = growth.from;
    text->text = "等级:" + textOf(growth.level);
    const Action<> tellPercent(this, [bar, percent] {
        // The player's bar comes without a percent label. The number is cut, not rounded: .999
        // shows as 99%.
        if (percent) percent->text = textOf(int(bar->amount * 100)) + "%";
    });
    tellPercent();
    float start = .3f;
    for (int level = growth.level; level < growth.reached && level < growth.level + 4; level++, start += kLevel) {
        // At most four runs are shown, and the last jumps to the level reached. From 1 to 10 the
        // label shows 2, 3, 4 and then 10.
        bool isLast = level + 1 == growth.reached || level == growth.level + 3;
        int reached = isLast ? growth.reached : level + 1;
        fillTo(bar, 1, kLevel).delay(start).onStep(tellPercent).onDone(Action<>(this, [bar, text, reached] {
            bar->amount = 0;
            text->text = "等级:" + textOf(reached);
            text->object()->setScale(1.4f);
            scaleTo(text->object(), {1, 1, 1}, .3f);
        }));
    }
    fillTo(bar, growth.to, kRest).delay(start).onStep(tellPercent);
}

void SuccessManager::showGrowth() {
    auto& team = won().team;
    growBar(playerLevelSldier, playerLevelText, won().player);
    for (size_t i = 0; i < Heroes.size(); i++) {
        // Places beyond the team are hidden, and shown again for a larger one. That is why the
        // tile is looked up with hidden ones included.
        Heroes[i]->setActive(i < team.size());
        if (i >= team.size()) continue;
        const HeroData& hero = *team[i].hero;
        Heroes[i]->below<Tile>(Hidden::With)->showHero(hero);
        Heroes[i]->below<Tile>(Hidden::With)->hideLevel();  // the bar tells it, and may still be on its way
        Heroes[i]->below("Down")->setActive(team[i].isDown);
        growBar(Heroes[i]->below("Exp")->get<Box>(), Heroes[i]->below("HeroLevel")->get<Label>(), team[i].growth,
                Heroes[i]->below("ExpText")->get<Label>());
        Heroes[i]->below("MaxLevel")->get<Label>()->text = "/" + textOf(hero.lastLevel());
    }
}

// Also called when the player comes back, so it sets everything anew and grants nothing.
void SuccessManager::ShowPirce() {
    constexpr float kPace = .1f;
    Prizes->show();
    MoneyNum->text = withCommas(won().gold);
    Money->setActive(won().gold > 0);
    const auto prizes = won().prizes();
    Tip->show(PrizeUIList, prizes);
    for (size_t i = 0; i < prizes.size(); i++) {
        // There must be a cell for each prize. They pop up .1 seconds apart: the third starts at
        // .2 and stands at .45.
        ObjectRef cell = PrizeUIList[i]->object();
        cell->setScale(0);
        scaleTo(cell, {1, 1, 1}, .25f).delay(float(i) * kPace).ease(Ease::OutBack).onDone(Action<>(this, [] {
            AudioManager::Instance()->PlayButton("寻宝物品");
        }));
    }
    // Stays null outside the story, which hides both the hint about missing stars and the count of
    // fragment drops.
    auto map = fight.isStory() ? fight.map() : nullptr;
    Prizes->below("StarsAskFor")->setActive(map && won().stars < 3);
    FragmentTimes->setActive(map && won().fragments.ID);
    if (map)
        LeaveFragmentCount->text =
            fillIn("每天可获得英雄碎片次数还剩{0}次", MapDataManager::getDropTimes(*map, fight.difficulty));
    ShowGetHeroFragemt();
}

// Once for each victory: a lesson, better gear, a film
void SuccessManager::offerMore() {
    showOffer(false);
    auto game = UIGameManager::Instance();
    // A hero who isn't owned yet gets lesson 11 and sets IsPlayTeach, which CallHero reads later
    // to lead the player out of the level instead of welcoming him here.
    if (fight.stage == 1 && foundHero()) {
        bool isThere = CallRole && CallRole->isOwn;
        GetHeroWindowManager::IsPlayTeach = !isThere;
        game->ToPlayTutorial(isThere ? 14 : 11);
    }
    // Lesson 15 is about a hero who can advance now, so an owned one must have the price of the
    // next star; one not owned can still be called.
    const bool canGrow = CallRole && (!CallRole->isOwn || RoleDataManager::Instance()->hasStarPrice(*CallRole));
    if (fight.stage == 4 && foundHero() && canGrow && CallRole->Quality == 1) {
        HerosAdvanceManager::IsPlayerTeah = CallRole->isOwn;
        game->ToPlayTutorial(CallRole->isOwn ? 15 : 11);
    }
    if (won().isCalledHome) game->ToPlayTutorial(18);
    if (TutorialStepAnaly::TutorialPlaying) return;  // it may point at the way on, whose place the film takes
    if (won().offersGear) TipsWindow::Instance()->OpenEquWindow(true);
    constexpr int kPercent = 30;
    // The draw gives 0 to 99, and 0 to 29 win. It comes last, so nothing is drawn outside the
    // story or when no film is to be had.
    showOffer(fight.isStory() && VideoPlayManager::isOffered({}, VideoPosEnumAndroid::结算双倍) &&
              Random::until(0, 100) < kPercent);
}

// ---- The hero whose fragments were found --------------------------------------------------------------------------

bool SuccessManager::foundHero() const { return kindOf(won().first.ID) == GoodsKind::Fragment; }

void SuccessManager::ShowGetHeroFragemt() {
    auto heroes = RoleDataManager::Instance();
    // Looks him up again because calling him or a film's fragments may have changed him since the
    // victory was booked.
    if (CallRole) CallRole = heroes->FindRoleInRolelist(*CallRole);
    bool isShown = CallRole && CallRole->Quality < HeroData::kTopQuality && (foundHero() || won().fragments.ID);
    FragmentCard->setActive(isShown);
    if (!isShown) return;
    // An owned hero collects for the next quality, one not owned for the quality he is called
    // with: at quality 2 that is row 3 or row 2. With 30 of 40 fragments the bar goes to .75 and
    // the button stays hidden.
    auto step = heroes->getRoleQualityData(CallRole->isOwn ? CallRole->Quality + 1 : CallRole->Quality);
    int owned = heroes->getNumofDebris(*CallRole), need = step ? step->Need : 0;
    FragmentHero->showHero(*CallRole);
    FragmentName->text = Lookups::GetItmeName(CallRole->DebrisID);
    FragmentOwned->text = fillIn("{0}/{1}", owned, need);
    FragmentBar->amount = 0;
    // At least 1 below the line, since need is 0 when there is no row.
    fillTo(FragmentBar, clamp01(float(owned) / float(std::max(1, need))), .6f).delay(.5f);
    BtnCallHero->object()->setActive(owned >= need);
    BtnCallHero->object()->below<Label>(Hidden::With)->text = CallRole->isOwn ? "进阶" : "召唤";
}

static Action<> thenOwedFilm() {
    return Action<>([] { AdsReliveManager::PlayIfOffered(); });
}

static Action<> thenAdvance() {
    return Action<>([] {
        AdsReliveManager::PlayIfOffered();
        UIManagerBase::Instances()->OpenPanel(PanelName::HerosAdvance_Window);
    });
}

void SuccessManager::CallHero() {
    TipsWindow::Instance()->OpenEquWindow(false);
    auto heroes = RoleDataManager::Instance();
    // Read before RoleCompound, which may make him owned; the branches below still have to know
    // that he was new.
    bool isNew = !CallRole->isOwn;
    if (isNew && !heroes->CanBeCompound(*CallRole)) return;
    if (isNew) {
        heroes->RoleCompound(*CallRole);
        // Moves on from 0 only, so a later step of this lesson isn't set back.
        if (MainPanelManager::GetTutorial("autoGet") == 0) MainPanelManager::SetTutorial("autoGet", 1);
        GetHeroWindowManager::role = CallRole;
        GetHeroWindowManager::OnShow(PanelName::MainPanel, false);
    }
    HerosPanelManager::role = HerosAdvanceManager::role = CallRole;
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);
    const bool isLedHome = GetHeroWindowManager::IsPlayTeach;  // a guide waits for the first one there
    // A new hero is welcomed over this panel and the level stays open. If a lesson leads home, the
    // level is left for GetHero instead; an owned hero goes to HerosPanel, with his advance window
    // opened on top by thenAdvance.
    if (isNew && !isLedHome) return GetHeroWindowManager::Welcome(CallRole, CurrentPanelName);
    if (isNew) return Levels::Instance()->ExitLevel(false, thenOwedFilm(), PanelName::GetHero);
    Levels::Instance()->ExitLevel(false, thenAdvance(), PanelName::HerosPanel);
}

// ---- The ways out -------------------------------------------------------------------------------------------------

void SuccessManager::BtnExit() {
    TipsWindow::Instance()->OpenEquWindow(false);
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);  // it was only looked at
    offerAfterWin(fight);
    Levels::Instance()->ExitLevel(true, thenOwedFilm());
}
// Differs from BtnExit in what ExitLevel gets: false, and the home of this fight as the place to
// go to.
void SuccessManager::BtnContinue() {
    TipsWindow::Instance()->OpenEquWindow(false);
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);
    offerAfterWin(fight);
    Levels::Instance()->ExitLevel(false, thenOwedFilm(), fight.home);
}

// A film doubles the drops, now and then. Who doesn't want it goes back to town.
void SuccessManager::showOffer(bool isOffered) {
    FilmOffer->setActive(isOffered);
    WaysOn->setActive(!isOffered);
}
void SuccessManager::BtnOfPlayVideo() {
    if (!fight.isBooked) return;  // it is only looked at
    // Grants the drops once more, and one fragment if there was one; the gold of the victory isn't
    // repeated. The grant comes before ShowGetHeroFragemt, so that the card counts the new
    // fragments and can show its button. Hiding the offer last brings the ways on back and takes
    // the film away.
    Action<> watched(this, [this] {
        std::vector<GoodsInfo> again;
        for (auto& drop : won().drops) again.emplace_back(drop.ID, drop.Num, 1);
        if (won().fragments.ID) again.emplace_back(won().fragments.ID, 1, 1);
        if (!again.empty()) GoodsGrants::AddAllData(again);
        ShowGetHeroFragemt();
        showOffer(false);
    });
    VideoPlayManager::PlayVideo({}, watched, VideoPosEnumAndroid::结算双倍);
}

void SuccessManager::_OnPanelHidden() { Tip->object()->hide(); }
