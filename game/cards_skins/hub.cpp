#include "game/cards_skins/skin_shop.h"
#include "game/core/panel_name.h"
#include "game/flow/hub_entries.h"

static const HubButton skinShopButton("SkinShop", PanelName::SkinShopPanel, SkinShopManager::CanShowRedpoint);
