/*
 * Runs the tabbed welfare window: which tabs are offered, which one opens, and which carry a red
 * dot. Tab numbers are the values of WELFARE_ENUM, so the pages in Gifts must stand in that order.
 * Opening the window settles a tab, and choosing one stores it in lastGiftId for the next time.
 * Changes in the record, the medals or the day then renew dots and event tabs while the window is
 * shown. The event cards lead from here to their stages.
 */
#include "game/tasks/welfare_center.h"

#include "engine/base/text.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/items/items_manager.h"
#include "game/stages/badge_levels.h"
#include "game/tasks/daily_gifts.h"
#include "game/tasks/medal_data_manager.h"
#include "game/tasks/sign_in.h"
#include "game/tasks/welfare_record.h"
#include "game/ui/tab_pages.h"
#include "game/ui/ui_manager.h"

// A request for one opening only: _OnPanelShown() takes it and puts 无 back.
Global<WELFARE_ENUM> WelfareCenterWindow::nextGiftId = WELFARE_ENUM::无;
Global<WELFARE_ENUM> WelfareCenterWindow::lastGiftId = WELFARE_ENUM::每月签到;
const PanelName WelfareCenterWindow::kPanel = PanelName::WelfareCenter_Window;
DESCRIBE_TYPE(WelfareCenterWindow, fields(Gifts))
DESCRIBE_TYPE(BadgeEventCard, fields(remainDay, Held, isVictory), calls(BtnOfGo))

static constexpr int kTabs = int(WELFARE_ENUM::星甲勋章) + 1;

// Covers the four tabs with daily gifts; events and the season answer false here.
static bool hasGift(WELFARE_ENUM tab) {
    switch (tab) {
        case WELFARE_ENUM::七日签到: return SignInSevenDay::CheckCanGetAward();
        case WELFARE_ENUM::每月签到: return SignInTwentyOneDay::CheakCanGetAward();
        case WELFARE_ENUM::在线有礼: return NewOnlineAwardManager::CanShowRedpoint();
        case WELFARE_ENUM::每日福利: return DayWelfareManager::CanShowRedpoint();
        default: return false;
    }
}

// A season calls once in each run, and while a reward waits. The town doesn't join in.
static bool isSeasonCalling(WELFARE_ENUM tab) {
    auto medals = MedalDataManager::Instance();
    return tab == WELFARE_ENUM::星甲勋章 && medals->MedalActivityInTime &&
           (!medals->OrignShow || medals->hasBonusNotReceive());
}

bool WelfareCenterWindow::CanShowRedDot() {
    // Without server time the entry shows no dot, whatever the tabs would say.
    return TimeDataManager::isServerTime && std::ranges::any_of(enumValues<WELFARE_ENUM>(), hasGift);
}

bool WelfareCenterWindow::CheckButtonActive(WELFARE_ENUM tab) {
    switch (tab) {
        case WELFARE_ENUM::七日签到: return SignInSevenDay::HaveRemainSignInAward();
        case WELFARE_ENUM::胜利活动: return VictoryLevelChooseManager::kMode.isOn();
        case WELFARE_ENUM::飒晟麟韬活动: return SashenglintaoLevelManager::kMode.isOn();
        case WELFARE_ENUM::星甲勋章: return MedalDataManager::Instance()->MedalActivityInTime;
        default: return true;
    }
}

void WelfareCenterWindow::_OnPanelCreated() {
    Gifts->chosen.add(this, [this](int tab) {
        lastGiftId = WELFARE_ENUM(tab);
        // Set before the dots are renewed, so the season's call ends with this very choice unless
        // a reward still waits.
        if (lastGiftId == WELFARE_ENUM::星甲勋章) MedalDataManager::Instance()->OrignShow = true;
        SetRedPoint();
        SendPageJumpManager::Instance()->SendPageJump(enumName(*lastGiftId));
    });
}

void WelfareCenterWindow::_OnPanelShown() {
    MedalDataManager::Instance()->GetConfigs();
    WELFARE_ENUM tab = std::exchange(nextGiftId.get(), WELFARE_ENUM::无);
    // Without a request the last tab returns. If that one is no longer offered, the seven days
    // step in while gifts remain, and after them the monthly sign-in, which is always offered.
    if (tab == WELFARE_ENUM::无) tab = lastGiftId;
    if (!CheckButtonActive(tab))
        tab = CheckButtonActive(WELFARE_ENUM::七日签到) ? WELFARE_ENUM::七日签到 : WELFARE_ENUM::每月签到;
    // The loop runs from 0, so 无 with its -1 never becomes a tab.
    for (int i = 0; i < kTabs; i++) Gifts->offer(i, CheckButtonActive(WELFARE_ENUM(i)));
    Gifts->choose(int(tab));
    listen(TimeDataManager::ClearData, &WelfareCenterWindow::renewEvents);
    listen(WelfareRecord::onChange, &WelfareCenterWindow::SetRedPoint);
    listen(MedalDataManager::onChange, &WelfareCenterWindow::renewEvents);
}

// The badge events take turns, and their next dates come with the new season.
void WelfareCenterWindow::renewEvents() {
    for (WELFARE_ENUM tab : {WELFARE_ENUM::胜利活动, WELFARE_ENUM::飒晟麟韬活动}) {
        const bool isOn = CheckButtonActive(tab);
        Gifts->offer(int(tab), isOn);
        // If the event on the chosen tab has ended, the window moves to the monthly sign-in rather
        // than stay on a withdrawn page.
        if (!isOn && lastGiftId == tab) Gifts->choose(int(WELFARE_ENUM::每月签到));
    }
    SetRedPoint();
}
void WelfareCenterWindow::SetRedPoint() {
    for (int i = 0; i < kTabs; i++) Gifts->markDot(i, hasGift(WELFARE_ENUM(i)) || isSeasonCalling(WELFARE_ENUM(i)));
}

void BadgeEventCard::refresh() {
    const BadgeMode& mode = isVictory ? VictoryLevelChooseManager::kMode : SashenglintaoLevelManager::kMode;
    // A started day counts as a whole one: with 2.5 days to go the card says 3. Long after the end
    // the sum is negative, such as -2 at 3.2 days past, and is shown as 0.
    const int days = int((mode.end() - TimeDataManager::NowTime()).totalDays()) + 1;
    remainDay->text = fillIn("剩余 {0} 天", std::max(0, days));
    Held->text = textOf(ItemsManager::Instances()->GetItems(mode.badge));
}
void BadgeEventCard::BtnOfGo() {
    auto ui = UIManagerBase::Instances();
    // The center is hidden first, then the stages of this card's own event open.
    ui->HidePanel(PanelName::WelfareCenter_Window);
    ui->OpenPanel(isVictory ? PanelName::VictoryLevelChoosePanel : PanelName::SashenglintaoLevelChoosePanel);
}
