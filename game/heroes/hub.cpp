// The heroes' ways out of the hub.
#include "game/core/panel_name.h"
#include "game/flow/hub_entries.h"
#include "game/stages/team_panel_manager.h"

static const HubButton heroesButton("Heroes", PanelName::HerosPanel);
static const HubButton teamButton("Team", PanelName::TeamPanel, TeamPanelManager::CanShowRedpoint, HubCall::Invites);
