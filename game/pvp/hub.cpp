/*
 * Links two buttons of the hub to their panels and gives the condition for each to be there.
 */
#include "game/core/panel_name.h"
#include "game/flow/hub_entries.h"
#include "game/sdk/q_base_data.h"
#include "game/ui/screens.h"

static const HubButton arenaButton("tournament", PanelName::PvpSelectPanel);
static const HubSign arenaIsThere("tournament", [] { return isUnlocked(PanelName::PvpSelectPanel); });
static const HubButton rankingButton("Ranking", PanelName::RankManagerPanel_Window);
// The ranking is there at 0, which is also the default, and any other value takes it away.
static const HubSign rankingIsThere("Ranking", [] { return QBaseData::GetServerParamI("OpenRank", 0) == 0; });
