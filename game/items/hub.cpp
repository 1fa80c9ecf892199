#include "game/flow/hub_entries.h"

static const HubButton backpackButton("Backpack", PanelName::BackpackPanel);
