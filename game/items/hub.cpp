/*
 * Ties the backpack's button on the hub to its panel and red-point check.
 */
#include "game/core/panel_name.h"
#include "game/flow/hub_entries.h"
#include "game/items/backpack_manager.h"

static const HubButton backpackButton("Backpack", PanelName::BackpackPanel, BackpackManager::CanShowRedPoint,
                                      HubCall::Invites);
