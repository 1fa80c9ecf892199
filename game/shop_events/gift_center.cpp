/*
 * Shows the gift center's pages as tabs and decides which are offered, which is opened and which
 * carry a dot. CheckButtonActive settles whether a page is offered, and hasPresent whether
 * something waits on it. On showing, the offers are begun, then the tabs set, then a page chosen:
 * the one asked for through OnShow, else the last one, else the month card. Pages redraw when
 * GiftRecord reports a change.
 */
#include "game/shop_events/gift_center.h"

#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_options.h"
#include "game/shop_events/advance_gift.h"
#include "game/shop_events/daily_packs.h"
#include "game/shop_events/double_diamonds.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/growth_gift.h"
#include "game/shop_events/month_cards.h"
#include "game/shop_events/pack_data.h"
#include "game/ui/tab_pages.h"

Global<LateTable<KeyedRows<GiftControlData>>> GiftControl::GiftData{"GiftControl"};
Global<GIFT_ENUM> GiftCenterWindow::lastGiftId = GIFT_ENUM::月卡;
Global<GIFT_ENUM> GiftCenterWindow::nextGiftId = GIFT_ENUM::无;
const PanelName GiftCenterWindow::kPanel = PanelName::GiftCenter_Window;
DESCRIBE_TYPE(GiftCenterWindow, fields(Gifts))

bool GiftControl::CheckGiftActive(int giftId) {
    // A gift without a row in the table counts as switched off.
    auto row = GiftData.get()[giftId];
    return row && row->OffOn == 1;
}

bool GiftCenterWindow::CheckButtonActive(GIFT_ENUM gift) {
    if (!GiftControl::CheckGiftActive(int(gift))) return false;
    switch (gift) {
        case GIFT_ENUM::充值好礼: return false;  // nothing is topped up by hand
        case GIFT_ENUM::买一送一: return ChargeRebate::isActivityEnd() > 0;
        case GIFT_ENUM::进阶礼包: return !GameOptions::isSpecialChannel() && AdvanceGift::isWaiting();
        default: return true;
    }
}

static bool hasPresent(GIFT_ENUM gift) {
    switch (gift) {
        case GIFT_ENUM::月卡:  // also one that waits to be begun is a present
            return MonthCardManager::CanShowRedpoint() || MonthCardSystem::canBegin(0) || MonthCardSystem::canBegin(1);
        case GIFT_ENUM::成长礼包: return GrowthGift::isAnyLeft();
        case GIFT_ENUM::充值好礼: return DayChargingManager::CanShowRedpoint();
        case GIFT_ENUM::礼包136: return SmallChargingManager::CanShowRedPoint();
        case GIFT_ENUM::进阶礼包: return AdvanceGift::isWaiting();
        default: return false;
    }
}
bool GiftCenterWindow::CanShowRedDot() {
    if (!TimeDataManager::isServerTime) return false;
    auto calls = [](GIFT_ENUM gift) { return CheckButtonActive(gift) && hasPresent(gift); };
    // Only these three pages call from outside; another may carry a dot on its tab without
    // lighting this one.
    return calls(GIFT_ENUM::月卡) || calls(GIFT_ENUM::礼包136) || calls(GIFT_ENUM::进阶礼包);
}

// The month card is tab 0, and the handler of a chosen tab adds the same offset back, so the two
// must change together.
static int tabOf(GIFT_ENUM gift) { return int(gift) - int(GIFT_ENUM::月卡); }
static void forEachGift(const std::function<void(GIFT_ENUM)>& act) {
    for (GIFT_ENUM gift : enumValues<GIFT_ENUM>())
        if (gift != GIFT_ENUM::无) act(gift);
}

static std::string reportedAs(GIFT_ENUM gift) {
    if (gift == GIFT_ENUM::月卡) return "月卡界面";
    return gift == GIFT_ENUM::礼包136 ? "天天礼包" : enumName(gift);
}
void GiftCenterWindow::_OnPanelCreated() {
    Gifts->chosen.add(this, [](int tab) {
        lastGiftId = GIFT_ENUM(tab + int(GIFT_ENUM::月卡));
        SendPageJumpManager::Instance()->SendPageJump(reportedAs(lastGiftId));
    });
}

void GiftCenterWindow::OnShow(GIFT_ENUM gift) { nextGiftId = gift; }

void GiftCenterWindow::_OnPanelShown() {
    // The offers must have begun before the tabs ask whether they still run.
    GiftRecord::BeginOffers();
    offerTabs();
    if (CheckButtonActive(nextGiftId)) SelectGift(std::exchange(nextGiftId.get(), GIFT_ENUM::无));
    else SelectGift(CheckButtonActive(lastGiftId) ? *lastGiftId : GIFT_ENUM::月卡);
}

void GiftCenterWindow::SelectGift(GIFT_ENUM gift) { Gifts->choose(tabOf(gift)); }

void GiftCenterWindow::offerTabs() {
    forEachGift([this](GIFT_ENUM gift) { Gifts->offer(tabOf(gift), CheckButtonActive(gift)); });
}

// An offer may end while its page is open.
void GiftCenterWindow::SetRedPoint() {
    offerTabs();
    // These two are offered by more than the table's switch, so they can end while shown; without
    // the change of page the player would stay on one whose tab is gone.
    const bool canEnd = lastGiftId == GIFT_ENUM::买一送一 || lastGiftId == GIFT_ENUM::进阶礼包;
    if (canEnd && !CheckButtonActive(*lastGiftId)) SelectGift(GIFT_ENUM::月卡);
    forEachGift([this](GIFT_ENUM gift) { Gifts->markDot(tabOf(gift), hasPresent(gift)); });
}

void GiftPage::onEnabled() {
    // The small packs' button, for one, calls no refresh of its own and relies on this to redraw.
    listen(GiftRecord::onChange, &GiftPage::refresh);
    LivePage::onEnabled();
}
