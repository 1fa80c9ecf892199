#include "game/core/player_prefs.h"
#include "game/flow/hub_entries.h"
#include "game/guild/union_panel.h"
#include "game/ui/screens.h"

static const HubButton guildButton("Union", PanelName::UnionPanel, [] {
    return isUnlocked(PanelName::UnionPanel) && !MPlayerPrefs::GetInt(UnionPanelManager::WAS_HERE);
});
