#include "game/flow/hub_entries.h"

static const HubButton homeButton("Home", PanelName::HomeDisplayPanel);
