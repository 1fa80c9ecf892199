#include "game/stages/normal_fail_panel.h"

#include "engine/base/settings_store.h"
#include "game/ads_mail/ads_relive_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/flow/main_panel.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/shop_events/month_card_gift.h"
#include "game/stages/victories.h"
#include "game/ui/audio_manager.h"
#include "game/ui/goods_tip.h"
#include "game/ui/screens.h"
#include "game/ui/text_format.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(NormalFailPanel,
              fields(Title, Ways, OtherHero, CountDownTime, Failed, BtnPlay, TryAgainBtn, Leave, Promise, runModeObj,
                     normalModeObj, CountDown, runModeMoneyAddCnt, StageName, PrizeUIList, Tip),
              calls(BtnContinue, BtnNoThanks, BtnPlayVideoRelive, BtnAgain, BtnExit, PromoteFightPower))

constexpr int kShortage = 96;  // diamonds for who has too few
constexpr const char* kHelped = "revivalHelp";

static bool isRun() { return Play::now->isRun(); }
static bool canWatch() { return VideoPlayManager::isOffered(VideoPosEnum::死亡复活); }
static void hearMusic(bool on) {
    if (on && AudioManager::MusicControl) AudioManager::Instance()->BGMusicPalyer->play();
    else AudioManager::Instance()->BGMusicPalyer->pause();
}

void NormalFailPanel::_OnPanelCreated() {
    if (CurrentPlay::isInGame) Levels::Instance()->SendDeathLog(false);
}

void NormalFailPanel::_OnPanelShown() {
    const Play fight = CurrentPlay::isInGame ? *Play::now : examplePlay();
    runModeObj->setActive(isRun());
    normalModeObj->setActive(!isRun());
    Title->text = isRun() ? "跑酷结束" : "战斗失败";
    StageName->text = fight.title();
    StageName->object()->parent()->setActive(!fight.title().empty());  // a run has no stage
    if (isRun()) {
        runModeMoneyAddCnt->text = withCommas(Play::now->coins);
        return;
    }
    constexpr float kOffer = 11;
    const bool isLent = fight.kind == FROMTYPE::无限挑战;  // with a level and gear of his own
    Ways->setActive(!isLent);
    Leave->below<Label>(Hidden::With)->text = fight.home == PanelName::Null ? "返回守护城" : "返回";
    Ways->below("Science")->setActive(isUnlocked(PanelName::ScienceTechnologyPanel));
    OtherHero->setActive(isLent);
    hearMusic(false);
    AudioManager::Instance()->PlayButton("defeat");
    SetGoods(fight);
    bool isLast = !canTryAgain(fight) || !*PlayerManager::Instance;
    TryAgainBtn->setActive(!isLast);
    offer(!isLast);
    if (isLast) return;
    CountDownValue = kOffer;
    BtnPlay->setActive(canWatch() && !AdsReliveManager::IsPlayRelive);
    UpdateCountDown();
}

void NormalFailPanel::offer(bool on) {
    NeedCountDown = on;
    CountDownTime->setActive(on);
    Failed->setActive(!on);
}

void NormalFailPanel::SetGoods(const Play& fight) {
    const auto NewDropList = promisedBy(fight);
    Promise->setActive(!NewDropList.empty());
    Tip->show(PrizeUIList, NewDropList);
}

// ---- The offer ----------------------------------------------------------------------------------------------------

void NormalFailPanel::onFrame() {
    if (!isRun()) UpdateCountDown();
}

void NormalFailPanel::UpdateCountDown() {
    if (!NeedCountDown) return;
    if (int(CountDownValue) >= 1) {
        CountDownValue -= Clock::delta();
        CountDown->text = textOf(int(CountDownValue));
        return;
    }
    offer(false);
    if (AdsReliveManager::IsPlayRelive) return playOwedFilm();
    if (!GameOptions::isSpecialChannel())
        TipsWindow::whenIdle(PanelName::NormalFailPanel, {this, &NormalFailPanel::offerMonthCard});
}

void NormalFailPanel::offerMonthCard() {
    if (!NeedCountDown && MonthCardGift::CanShowGift()) ShowPanel(PanelName::MonthCardGift_Window);
}
void NormalFailPanel::playOwedFilm() {
    if (canWatch()) AdsReliveManager::PlayIfOffered();
    AdsReliveManager::IsPlayRelive = false;
}

void NormalFailPanel::BtnContinue() {
    constexpr int kPrice = 30, kRevival = 90010;
    if (!NeedCountDown) return;
    NeedCountDown = false;
    Action<> lacks(this, [this] {
        if (MPlayerPrefs::GetInt(kHelped)) {  // once: else who loses often would never lack diamonds again
            NeedCountDown = true;
            return sayTip("钻石不足");
        }
        Action<> buy(this, [this] {
            SettingsStore::Group together(settings());
            MPlayerPrefs::SetInt(kHelped, 1);
            ItemsManager::Instances()->AddItems(AllItems::钻石, kShortage);
            NeedCountDown = true;
            BtnContinue();
        });
        TipsWindow::Instance()->CreatPopWindow(fillIn("钻石不足，是否领取{0}钻石并复活？", kShortage), buy,
                                               Action<>(this, [this] { NeedCountDown = true; }));
    });
    Action<> revive(this, [this] {
        Play::now->diamonds += kPrice;
        Relive();
    });
    ItemsManager::Instances()->UseItem(AllItems::钻石, kPrice, revive, lacks, QPayReason::购买物品, kRevival, 1);
}
void NormalFailPanel::BtnPlayVideoRelive() { ShowPanel(PanelName::AdsRelive_Window); }

void NormalFailPanel::Relive() {
    NeedCountDown = false;
    Play::now->isLost = false;
    Play::now->ended = 0;
    Play::now->revivals++;
    ShowPanel(PanelName::FightPanel);
    PlayerManager::Instance->Relive();
    sayTip("复活成功！");
}

// ---- The ways out -------------------------------------------------------------------------------------------------

void NormalFailPanel::BtnAgain() {
    Action<> again(this, [this] {
        HidePanelSelf();
        Levels::Instance()->tryAgain();
    });
    if (!std::exchange(AdsReliveManager::IsPlayRelive.get(), false)) return again();
    VideoPlayManager::PlayVideo(VideoPosEnum::死亡复活, again);
}

void NormalFailPanel::BtnExit() {
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);  // it was only looked at
    HidePanelSelf();
    const PanelName home = Play::now->home;
    Levels::Instance()->ExitLevel(home == PanelName::Null, Action<>([] { AdsReliveManager::PlayIfOffered(); }), home);
}

void NormalFailPanel::PromoteFightPower(int WhichWay) {
    enum { Heroes = 1, Gear, Science, Shop };
    if (!CurrentPlay::isInGame) return;
    auto levels = Levels::Instance();
    switch (WhichWay) {
        case Heroes:
        case Gear:
            HerosPanelManager::role =
                RoleDataManager::Instance()->FindRoleInRolelist(FightTeam::Instance()->ToPlayRoleID.at(0));
            return levels->ExitLevel(false, {}, PanelName::HerosPanel);
        case Science:
            return levels->ExitLevel(false, Action<>([] {
                                         if (auto hub = MainPanelManager::Instance())
                                             hub->InterfaceJump(PanelName::ScienceTechnologyPanel);
                                         else UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
                                     }));
        case Shop: return levels->ExitLevel(false, {}, PanelName::WShopPanel);
    }
}

void NormalFailPanel::_OnPanelHidden() {
    hearMusic(true);
    Tip->object()->hide();
}
