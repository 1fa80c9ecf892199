#include "engine/screen/widget.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/flow/hub_entries.h"
#include "game/shop_events/daily_packs.h"
#include "game/shop_events/double_diamonds.h"
#include "game/shop_events/gift_center.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/hero_offers.h"
#include "game/shop_events/summons.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/vip_awards.h"
#include "game/ui/ui_manager.h"

static const HubButton giftsButton("Gifts", PanelName::GiftCenter_Window, GiftCenterWindow::CanShowRedDot);
static const HubButton shopButton("Shop", PanelName::WShopPanel, [] {
    return AllChectManager::CanShowRedpoint() || AllValuePromotionManager::HaveFreePack();
});
static const HubButton vipButton("Vip", PanelName::VipPrivilegeShow_Window, VipAwards::HaveNotGot);

// Heroes who come for nothing, one after the other
static HubCheck comesAfter(int stage, int other, int hero) {
    return [=] {
        return PlayerDataManager::Instance()->Player.Scene > stage && !HeroOffer::isTaken(hero) &&
               (!other || HeroOffer::isTaken(other));
    };
}
static const HubButton qianliheng("Qianliheng", PanelName::QlhGift_Window);
static const HubSign qianlihengWaits("Qianliheng", comesAfter(4, 0, 5010));
static const HubButton yunting("Yunting", PanelName::YuntingGift_Window);
static const HubSign yuntingWaits("Yunting", comesAfter(18, 5010, 5006));
static const HubButton pupils("Pupils", PanelName::YidisTeamGift_Window);
static const HubSign pupilsWait("Pupils", comesAfter(36, 5006, 5016));

static const HubOffer newcomersOffer(1, PanelName::NewGift_Window);
static const HubOffer rebates(8, PanelName::ActivityChargeRebate_Window, ChargeRebateWindow::isAnythingWaiting);
static const HubOffer packsOfToday(9, PanelName::ActivityDayGift_Window, SmallChargingManager::CanShowRedPoint, 1);

// Twice the diamonds, for some days
static const HubSign doublesRun("DoubleDiamonds", [] {
    return GiftRecord::haveOffersBegun() && GiftCenterWindow::CheckButtonActive(GIFT_ENUM::买一送一);
});

class DoublesSign : public Component {
public:
    void OpenDoubles() { UIManagerBase::Instances()->OpenPanel<GiftCenterWindow>(GIFT_ENUM::买一送一); }
    DESCRIBE(DoublesSign, calls(OpenDoubles))
};
