#include "game/flow/hub_entries.h"
#include "game/tasks/daily_modes.h"

static const HubButton homeButton("Home", PanelName::HomeDisplayPanel);
static const DailyMode homeToday(PanelName::HomeDisplayPanel, [] { return DailyMode::Tries(); });
