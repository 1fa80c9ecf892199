/*
 * Works out what is left to buy today and at what price, shows the offer, and has ItemsManager
 * take the diamonds. The number of purchases lives in the player's preferences until the daily
 * reset deletes it. What a purchase brings is up to the page, which passes it to OnShow before
 * BtnBuy can use it.
 */
#include "game/pvp/buy_challenges.h"

#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/flow/screen_parts.h"
#include "game/items/items_manager.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(PVPBuyChallengeNum, fields(describTxt), calls(BtnBuy, BtnCancel))

static const AtReset newDayOfPurchases("PVPBuyChallengeNum::ClearData", PVPBuyChallengeNum::ClearData);
void PVPBuyChallengeNum::ClearData() { MPlayerPrefs::DeleteKey(SAVE_YET_BUY_TIMES); }

void PVPBuyChallengeNum::count() {
    everyDayBuyTimes = VipTowerSys::GetVipBouns().addPvpTimes;
    // Negative saved values count as 0, which keeps the price from falling below 100 diamonds.
    yetBuyTimes = std::max(0, MPlayerPrefs::GetInt(SAVE_YET_BUY_TIMES));
    remainTimes = everyDayBuyTimes - yetBuyTimes;
    // Each purchase costs 100 more than the one before: after two, the third costs 300.
    consumeDiamond = EVERY_BUY_ADD_DIAMONDS * (yetBuyTimes + 1);
}

void PVPBuyChallengeNum::OnShow(Action<> Buy) {
    m_Buy = Buy;
    count();
    // Returns before the window is shown, so the tip stands alone.
    if (remainTimes < 1) return sayTip("今天挑战次数和购买次数已用尽！");
    describTxt->text = fillIn("是否消耗     *{0}\n购买10次挑战机会？", consumeDiamond);
    object()->show();
}

// Going back is blocked while the window is up. onDisabled lifts this however the window goes
// away, be it by purchase or by cancelling.
void PVPBuyChallengeNum::onEnabled() { ScreenParts::Instance()->isCanReturn = false; }
void PVPBuyChallengeNum::onDisabled() { ScreenParts::Instance()->isCanReturn = true; }

void PVPBuyChallengeNum::BtnBuy() {
    constexpr int kChallenges = 100010;
    count();  // a day may have begun since the price was shown
    // Handed to UseItem instead of being run here. The count is raised from yetBuyTimes as count()
    // has just read it.
    auto bought = [this] {
        m_Buy();
        MPlayerPrefs::SetInt(SAVE_YET_BUY_TIMES, yetBuyTimes + 1);
        object()->hide();
    };
    ItemsManager::Instances()->UseItem(AllItems::钻石, consumeDiamond, Action<>(this, bought), {}, QPayReason::购买物品,
                                       kChallenges, 1);
}
