/*
 * Chooses which offer, if any, opens around a stage. JudgeOpenGift draws one by the table's
 * shares, offerAfterWin goes by the stage that was won and what the player has. Both leave the
 * opening to openWhenIdle, which holds a single waiting offer for the two of them. Since time
 * passes until then, the window's condition is tested again inside the action that opens it.
 */
#include "game/shop_events/stage_offers.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/game_options.h"
#include "game/flow/play.h"
#include "game/flow/popups.h"
#include "game/shop_events/month_card_gift.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/zheng_lu_gift_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

static bool isHad(PanelName window) {
    if (window == PanelName::XieyuedaiGift_Window) return AllValuePromotionManager::Instance()->isBuyXydGift();
    return OncePacks::isTaken(OncePacks::of(window));
}

// Of several the last is left: who goes on quickly doesn't meet one behind the other.
static void openWhenIdle(PanelName page, Action<> open) {
    static Global<std::pair<PanelName, Action<>>> last;
    last = std::pair(page, open);
    // An action that finds another page in last belongs to an offer since replaced, and does
    // nothing. The slot is emptied before the call, so that the offer can't run twice and one made
    // during the call isn't wiped.
    TipsWindow::whenIdle(page, Action<>([page] {
                             if (last->first == page) std::exchange(last.get().second, {})();
                         }));
}

// Each offer that is left has its share of a hundred; the rest is for none.
void JudgeOpenGift(int map, int point) {
    constexpr int kFirstPackWindow = 180;
    if (TutorialStepAnaly::TutorialPlaying || TutorialStepAnaly::isOff()) return;
    auto& all = DataManager::Instance()->Chargings();
    // Map 3 and point 1 look for the key "3_1"; without such a row there is no offer.
    auto row = all.find(textOf(map) + "_" + textOf(point));
    if (row == all.end()) return;
    ChargingData& offers = *row->second;
    int roll = Random::through(0, 100);
    for (size_t i = 0; i < offers.ChargingID.size(); i++) {
        // A used-up offer is passed without lowering the roll, so its share isn't handed on as a
        // whole to the next one.
        if (offers.Num.at(i) <= 0) continue;
        // With shares of 30 and 20, a roll of 45 becomes 15 and then -5, which picks the second
        // offer; a roll of 70 ends at 20 and picks none.
        roll -= offers.Probability.at(i);
        if (roll >= 0) continue;
        // This counts down in the table's own row, so later calls see it. It happens at the draw,
        // before isHad is asked.
        offers.Num[i]--;
        const PanelName window{offers.ChargingID[i]};
        const Action<> open([window] {
            if (!isHad(window)) Popups::OpenGiftPanel(window);
        });
        if (int(window) >= kFirstPackWindow) openWhenIdle(PanelName::WSweepPanel, open);
        return;
    }
}

// It is asked again whether he wants it: he may have got it in the meantime.
static void offer(PanelName window, bool (*isWanted)(), bool hasMask = true) {
    // Captures by value, since it may run after offer() has returned.
    const Action<> open([=] {
        if (isWanted()) UIManagerBase::Instances()->OpenPanel(window, true, hasMask);
    });
    openWhenIdle(PanelName::Null, open);
}

void offerAfterWin(const Play& won) {
    using enum PanelName;
    // At most one offer comes of a victory: each branch that makes one returns, so the order of
    // the tests is their precedence.
    if (won.isAgainstWorldBoss() || won.isRun() || GameOptions::isSpecialChannel()) return;
    if (won.stage == 4 && ZHENGluGiftManager::isWanted())
        return offer(ZhengluGift_Window, ZHENGluGiftManager::isWanted, false);
    if (won.stage == 6 && !AllValuePromotionManager::Instance()->isBuyXydGift()) return;
    if ((won.stage == 3 || won.stage == 8) && MonthCardGift::CanShowGift())
        return offer(MonthCardGift_Window, MonthCardGift::CanShowGift);
    // Reading the flag clears it, so the discount is offered once. A victory that returned further
    // up leaves it set for a later one.
    if (std::exchange(CurrentPlay::showSkinDiscount.get(), false)) offer(TestSkinEnd_Window, [] { return true; });
}
