#include "game/flow/hub_entries.h"
#include "game/shop_events/gift_center.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/vip_awards.h"

static const HubButton giftsButton("Gifts", PanelName::GiftCenter_Window, GiftCenterWindow::CanShowRedDot);
static const HubButton shopButton("Shop", PanelName::WShopPanel, AllValuePromotionManager::HaveFreePack);
static const HubButton vipButton("Vip", PanelName::VipPrivilegeShow_Window, VipAwards::HaveNotGot);

static const HubOffer newcomersOffer(1, PanelName::NewGift_Window);
