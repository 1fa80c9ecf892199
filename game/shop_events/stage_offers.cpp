#include "game/shop_events/stage_offers.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/flow/popups.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/value_packs.h"
#include "game/stages/tutorial_step_analy.h"

static bool isHad(PanelName window) {
    if (window == PanelName::XieyuedaiGift_Window) return AllValuePromotionManager::Instance()->isBuyXydGift();
    return OncePacks::isTaken(OncePacks::of(window));
}

// Each offer that is left has its share of a hundred; the rest is for none.
bool JudgeOpenGift(int map, int point) {
    constexpr int kFirstPackWindow = 180;
    if (TutorialStepAnaly::TutorialPlaying || TutorialStepAnaly::isOff()) return false;
    auto& all = DataManager::Instance()->Chargings();
    auto row = all.find(textOf(map) + "_" + textOf(point));
    if (row == all.end()) return false;
    ChargingData& offers = *row->second;
    int roll = Random::until(0, 100);
    for (size_t i = 0; i < offers.ChargingID.size(); i++) {
        if (offers.Num.at(i) <= 0) continue;
        roll -= offers.Probability.at(i);
        if (roll >= 0) continue;
        offers.Num[i]--;
        const PanelName window{offers.ChargingID[i]};
        return int(window) >= kFirstPackWindow && !isHad(window) && Popups::OpenGiftPanel(window);
    }
    return false;
}
