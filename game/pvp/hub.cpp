#include "game/flow/hub_entries.h"
#include "game/ui/screens.h"

static const HubButton arenaButton("tournament", PanelName::PvpSelectPanel);
static const HubSign arenaIsThere("tournament", [] { return isUnlocked(PanelName::PvpSelectPanel); });
static const HubButton rankingButton("Ranking", PanelName::RankManagerPanel_Window);
