#include "game/flow/hub_entries.h"

static const HubButton guildButton("Union", PanelName::UnionPanel);
