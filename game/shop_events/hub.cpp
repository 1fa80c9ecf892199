#include "game/flow/hub_entries.h"
#include "game/shop_events/gift_center.h"

static const HubButton giftsButton("Gifts", PanelName::GiftCenter_Window, GiftCenterWindow::CanShowRedDot);

static const HubOffer newcomersOffer(1, PanelName::NewGift_Window);
