// What lies there for a press: packs, month cards, awards of honour, growth boxes. A usual player takes whatever calls
// him with a red dot or says that it is free.
#include "engine/app/script.h"
#include "engine/base/lists.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/shop_events/charging_panel.h"
#include "game/shop_events/month_cards.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/vip_windows.h"
#include "game/ui/ui_manager.h"
#include "tests/players/day_of_modes.h"

void DayOfModes::takeOffers() {
    using enum PanelName;
    // Purse::count looks for "gifts" at the start of the source, so what arrives from here on is
    // booked as given and not as earned.
    purse.source = "gifts of packs";
    for (auto window :
         {GiftCenter_Window, ChargePanel_Window, JingHuanChengjunGift_Window, IOSLegendMemberGift_Window,
          ActivityChargeRebate_Window, VipTwo_Window, VipThree_Window, ActivityZhenglu_Window, ZhengluGift_Window,
          BuySevenDayExp_Window, UpgradeMedal_Window, MedalShop_Window, YingcheFinalGiftPanel, SkinShopPanel})
        takeAll(window);
    // This window was in the list above already. It is gone through once more after OnShow has
    // been called with Gold.
    ChargingPanel::OnShow(ChargingPanel::Gold);
    takeAll(ChargePanel_Window);
    takeFragmentsOfCard();
    takeStageOffers();
    // The level is fetched anew in each round, and 0 ends the loop.
    for (int level; (level = VipAwards::firstWaiting());) {
        VipPrivilegeShow::OnShow(level);
        open(VipPrivilegeShow_Window);
        tap("VipPrivilegeShow_Window/GetFree");
        play.frames(12, .15f);
        goHome();
        // The same level still waiting means that the press took nothing, and without this check
        // the loop would never end.
        if (VipAwards::firstWaiting() == level) break;
    }
    auto packs = AllValuePromotionManager::Instance();
    for (int pack : packs->offered())
        if (AllValuePromotionManager::isFree(*DataManager::Instance()->giftBoxData->at(pack))) packs->Buy(pack);
    goHome();
}

// For whoever of his team lacks most
void DayOfModes::takeFragmentsOfCard() {
    if (!MonthCardSystem::canGet(1)) return;
    // Places in the team can be empty, and they must go before the search below reads Quality
    // through each pointer.
    auto team = filtered(FightTeam::Instance()->ToPlayRole, [](auto& hero) { return bool(hero); });
    if (team.empty()) return;
    MonthCardSystem::GetMonthCard(1, *std::ranges::min_element(team, {}, [](auto& hero) {
                                      // The smallest pair wins, so the lowest Quality comes first.
                                      // The count is negated: of two heroes with Quality 3, the
                                      // one with 40 pieces gives (3, -40) and goes before the one
                                      // with 10.
                                      return std::pair(hero->Quality,
                                                       -ItemsManager::Instances()->GetItems(hero->DebrisID));
                                  }));
    goHome();
}

// They may show up whenever he passes their stage again.
void DayOfModes::takeStageOffers() {
    for (auto& [point, offers] : DataManager::Instance()->Chargings())
        for (int id : offers->ChargingID) {
            // The id of an offer is also the number of its window, which leads to the pack and to
            // the path of the button.
            const PanelName window{id};
            // The dice come last, so they are thrown just for offers that he could take. One with
            // MapID 12 counts from Scene 13 on, and then about every second time.
            if (PlayerDataManager::Instance()->Player.Scene <= offers->MapID ||
                OncePacks::isTaken(OncePacks::of(window)) || !oneIn(2))
                continue;
            open(window);
            play.frames(6, .1f);
            tap(enumName(window) + "/Take");
            play.frames(12, .15f);
            goHome();
        }
}
