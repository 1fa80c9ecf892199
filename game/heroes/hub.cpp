// The heroes' ways out of the hub.
#include "game/flow/hub_entries.h"

static const HubButton heroesButton("Heroes", PanelName::HerosPanel);
static const HubButton teamButton("Team", PanelName::TeamPanel);
