#include "game/flow/hub_entries.h"

static const HubButton giftsButton("Gifts", PanelName::GiftCenter_Window);

static const HubOffer newcomersOffer(1, PanelName::NewGift_Window);
