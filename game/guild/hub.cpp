#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/flow/hub_entries.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_panel.h"
#include "game/guild/union_tasks.h"
#include "game/ui/screens.h"

static const HubButton guildButton("Union", PanelName::UnionPanel, [] {
    if (!isUnlocked(PanelName::UnionPanel)) return false;
    return UnionManager::MyUnionID() > 0 ? UnionTasks::isAnythingToTake()
                                         : !MPlayerPrefs::GetInt(UnionPanelManager::WAS_HERE);
});
