/*
 * Gives the sign-in gifts, one on each new day, from a series of seven and a monthly series of up
 * to 21. The two pages keep no state of their own: WelfareRecord holds the progress and the date,
 * the checks work from these, and saving a taken day makes the record call refresh() on the pages.
 * The older manager counts in MPlayerPrefs instead and therefore redraws itself. The methods that
 * give a gift check the day again first, so a late or repeated call ends there.
 */
#include "game/tasks/sign_in.h"

#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/lookups.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/shop_events/vip_windows.h"
#include "game/tasks/login_data.h"
#include "game/tasks/presents.h"
#include "game/tasks/welfare_record.h"
#include "game/ui/button_effects.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(SignInSevenDay, fields(DayInfo, Get, btnGetTxt), calls(BtnGet))
DESCRIBE_TYPE(SignInTwentyOneDay, fields(signItemList, Get, Double, btnText, SignedDays, signMax),
              calls(BtnOfGetAward, GetDouble))
DESCRIBE_TYPE(SignInSevenDayManager, fields(DayInfo, Get), calls(BtnGet))
DESCRIBE_TYPE(SignInAwardManager, fields(Month, Seven, MonthTab, SevenTab), calls(BtnOfSwapPanel))

// ---- The first seven days -----------------------------------------------------------------------------------------

static constexpr int kSignInHero = 5008, kLastSignIn = 6;
// Days count from 0 here. The lookup is checked by at(), so a day without a present throws, and
// only the first goods of a present are used.
static GoodsInfo signInGift(int day) { return presentsOf("FirstWeek").at(size_t(day))->goods().at(0); }
// Day 1 is the second sign-in. A player who already owns the hero gets that day's ordinary goods,
// so the answer changes once the hero has been activated.
static bool givesHero(int day) { return day == 1 && !RoleDataManager::Instance()->IsOwnRole(kSignInHero); }

// The number is the last day taken, not a count: -1 leaves all seven, 5 leaves one more, and 6
// ends the series.
bool SignInSevenDay::HaveRemainSignInAward() { return WelfareRecord::GetSevenDayNum() < kLastSignIn; }
bool SignInSevenDay::CheckCanGetAward() {
    return HaveRemainSignInAward() && TimeDataManager::isNewDay(WelfareRecord::GetSevenDayDate());
}

// Without server time the player is asked to connect, since it can't be said that today's gift is
// taken.
static const char* wordsForSignIn(bool canGet) {
    return canGet ? "签到" : TimeDataManager::isServerTime ? "今日已签到" : "联网后签到";
}

// With taken = 2, days 0 to 2 are marked as got and day 3 as next, the latter only while canGet
// holds. There must not be more cells than presents, as signInGift() throws beyond them.
static void showSignIns(const std::vector<ObjectRef>& cells, int taken, bool canGet) {
    for (int day = 0; day < int(cells.size()); day++) {
        auto cell = cells[size_t(day)];
        auto tile = cell->child("Gift")->get<Tile>();
        if (givesHero(day)) tile->showHero(*RoleDataManager::Instance()->FindRole(kSignInHero));
        else tile->showGoods(signInGift(day).Type, signInGift(day).Num);
        cell->child("Name")->get<Label>()->text =
            Lookups::GetItmeName(givesHero(day) ? kSignInHero : signInGift(day).Type);
        cell->child("Got")->setActive(day <= taken);
        cell->child("Next")->setActive(canGet && day == taken + 1);
    }
}
void SignInSevenDay::refresh() {
    const bool canGet = CheckCanGetAward();
    showSignIns(DayInfo, WelfareRecord::GetSevenDayNum(), canGet);
    Get->on = canGet;
    btnGetTxt->text = wordsForSignIn(canGet);
}

static void giveSignIn(int day) {
    if (!givesHero(day)) {
        const GoodsInfo gift = signInGift(day);
        GoodsGrants::AddAllData(gift.Type, gift.Num, OUTPUTTYPE::游戏内活动);
        return GoodsGrants::SetGetWindowUI(gift.Type, gift.Num);
    }
    // The hero is activated before the welcome looks him up. The sign-in may have come from one of
    // several windows, so all three are hidden whichever it was.
    auto heroes = RoleDataManager::Instance();
    heroes->RoleActivation(kSignInHero, 1, 1);
    GetHeroWindowManager::Welcome(heroes->FindRole(kSignInHero), PanelName::MainPanel);
    auto ui = UIManagerBase::Instances();
    for (PanelName window :
         {PanelName::WelfareCenter_Window, PanelName::SignInAward_Window, PanelName::SignInSevenDay_Window})
        ui->HidePanel(window);
}
void SignInSevenDay::BtnGet() {
    if (!CheckCanGetAward()) return;
    // From -1 the first gift is day 0. The group lives to the end of the method and so spans both
    // the record and the gift.
    const int day = WelfareRecord::GetSevenDayNum() + 1;
    SettingsStore::Group together(settings());
    // Saving redraws the page while the hero isn't owned yet; giveSignIn() then still finds day 1
    // to be the hero's.
    WelfareRecord::SetSevenDayData(day, TimeDataManager::NowTime());
    giveSignIn(day);
}

// ---- The same, as it was once -------------------------------------------------------------------------------------

int SignInSevenDayManager::taken() { return MPlayerPrefs::GetInt(SaveSignInKey, -1); }
bool SignInSevenDayManager::canGet() {
    // A missing or unreadable date becomes the default DateTime, and isNewDay() decides on that.
    const DateTime last = DateTime::parse(MPlayerPrefs::GetString(SaveSignInGetDateKey)).value_or(DateTime());
    return taken() < kLastSignIn && TimeDataManager::isNewDay(last);
}

void SignInSevenDayManager::refresh() {
    showSignIns(DayInfo, taken(), canGet());
    // Unlike the newer page, this one hides the gifts already taken, and below it the whole button
    // when there is nothing to get.
    for (int day = 0; day < int(DayInfo.size()); day++) DayInfo[size_t(day)]->child("Gift")->setActive(day > taken());
    Get->object()->setActive(canGet());
}

void SignInSevenDayManager::BtnGet() {
    if (!canGet()) return;
    const int day = taken() + 1;
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetInt(SaveSignInKey, day);
    MPlayerPrefs::SetString(SaveSignInGetDateKey, TimeDataManager::NowTime().dayText());
    // No event tells of a change in MPlayerPrefs, so the page is redrawn by hand.
    refresh();
    giveSignIn(day);
}

// ---- The month ----------------------------------------------------------------------------------------------------

static bool isVipDouble() { return VipTowerSys::VipLevel() > 1; }

// From VIP level 2 on the amount doubles: 50 becomes 100. GoodsNum1 must have an entry for every
// place in GoodsId, or at() throws.
static int countOf(const LoginItem& gift, size_t place) { return gift.GoodsNum1.at(place) * (isVipDouble() ? 2 : 1); }

// In a new month GetMonthGetNum() answers 0, so 21 gifts taken last month don't block this one.
bool SignInTwentyOneDay::CheakCanGetAward() {
    return WelfareRecord::GetMonthGetNum() < MaxDay && TimeDataManager::isNewDay(WelfareRecord::GetMonthDate());
}

void SignInTwentyOneDay::refresh() {
    // This is a count, unlike the number of the seven days: with 3 taken, cells 0 to 2 are got and
    // cell 3 is next.
    const int taken = WelfareRecord::GetMonthGetNum();
    const bool canGet = CheakCanGetAward();
    auto& days = DataManager::Instance()->loginItem;
    int day = 0;
    for (auto& gift : days) {
        if (day >= int(signItemList.size())) break;
        auto cell = signItemList[size_t(day)];
        // The tile shows the first goods with their plain amount; doubling is applied only in
        // take().
        cell->child("Gift")->get<Tile>()->showGoods(gift->GoodsId.at(0), gift->GoodsNum1.at(0));
        cell->child("Got")->setActive(day < taken);
        cell->child("Next")->setActive(canGet && day == taken);
        day++;
    }
    Get->on = canGet;
    showReady(Double->object(), canGet);
    btnText->text = wordsForSignIn(canGet);
    SignedDays->text = fillIn("本月已签到 {0}/{1} 天", taken, MaxDay);
    // At 21 both buttons give way to signMax.
    Get->object()->setActive(taken < MaxDay);
    Double->object()->setActive(taken < MaxDay);
    signMax->setActive(taken >= MaxDay);
}

void SignInTwentyOneDay::BtnOfGetAward() {
    constexpr int kPercentTold = 30;
    if (!CheakCanGetAward()) return;
    // With doubling already in force the gift is taken at once. Otherwise a draw below 30 opens
    // the VIP window first, and the rest take the plain gift.
    if (isVipDouble() || Random::until(0, 100) >= kPercentTold) return take();
    tellOfDouble();
}
void SignInTwentyOneDay::GetDouble() {
    if (!CheakCanGetAward()) return sayTip(wordsForSignIn(false));
    // Below VIP level 2 this leaves the day untaken and only opens the privileges.
    if (isVipDouble()) return take();
    UIManagerBase::Instances()->OpenPanel<VipPrivilegeShow>(2);
}

void SignInTwentyOneDay::tellOfDouble() {
    // The window receives take() as its action; until it calls that, the day stays open.
    UIManagerBase::Instances()->OpenPanel<VIP2TipWindow>(Action<>(this, &SignInTwentyOneDay::take));
}

void SignInTwentyOneDay::take() {
    // The call may come from the tip window some time after the button was pressed, so the day is
    // checked again.
    if (!CheakCanGetAward()) return;
    const int day = WelfareRecord::GetMonthGetNum();
    // The number of gifts taken is also the place of the next row: after 3 it is the fourth. The
    // table needs a row for each day up to MaxDay, since std::next doesn't check.
    const LoginItem& row = **std::next(DataManager::Instance()->loginItem.begin(), day);
    SettingsStore::Group together(settings());
    std::vector<GoodsInfo> gifts;
    for (size_t i = 0; i < row.GoodsId.size(); i++) {
        gifts.emplace_back(row.GoodsId[i], countOf(row, i), 0);
        GoodsGrants::AddAllData(gifts.back().Type, gifts.back().Num, OUTPUTTYPE::游戏内活动);
    }
    // Stored as a count, hence day + 1. The goods are already granted when this redraws the page.
    WelfareRecord::SetMonthSignData(day + 1, TimeDataManager::NowTime());
    GoodsGrants::SetGetWindowUI(gifts);
}

// ---- Both in a window ---------------------------------------------------------------------------------------------

bool SignInAwardManager::isWanted() {
    return TimeDataManager::isServerTime &&
           (SignInSevenDay::CheckCanGetAward() || SignInTwentyOneDay::CheakCanGetAward());
}

void SignInAwardManager::_OnPanelShown() {
    // The tab of the seven days goes once the last gift is taken; the window opens on the month,
    // which has no such end.
    SevenTab->object()->setActive(SignInSevenDay::HaveRemainSignInAward());
    BtnOfSwapPanel(0);
    listen(TimeDataManager::ClearData, &SignInAwardManager::SetRedPoint);
    listen(WelfareRecord::onChange, &SignInAwardManager::SetRedPoint);
}

// 0 stands for the month, anything else for the seven days.
void SignInAwardManager::BtnOfSwapPanel(int id) {
    (id ? SevenTab : MonthTab)->set(true);
    Month->setActive(!id);
    Seven->setActive(id);
    SetRedPoint();
}
void SignInAwardManager::SetRedPoint() {
    SevenTab->object()->child("Dot")->setActive(SignInSevenDay::CheckCanGetAward());
    MonthTab->object()->child("Dot")->setActive(SignInTwentyOneDay::CheakCanGetAward());
}
