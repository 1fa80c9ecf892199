/*
 * Gives the hub its button for the hometown and its entry among the daily modes; both ask the same
 * function whether anything waits there.
 */
#include "game/core/panel_name.h"
#include "game/flow/hub_entries.h"

#include <algorithm>

#include "game/hometown/hometown_data_manager.h"
#include "game/tasks/daily_modes.h"
#include "game/ui/screens.h"

static bool doesAnythingWaitAtHome() {
    // While the town is locked, its icons don't count.
    if (!isUnlocked(PanelName::HomeDisplayPanel)) return false;
    return std::ranges::any_of(enumValues<HomeBuildingType>(),
                               [](auto building) { return HometownDataManager::Instance()->GetIconState(building); });
}
static const HubButton homeButton("Home", PanelName::HomeDisplayPanel, doesAnythingWaitAtHome);
static const DailyMode homeToday(
    PanelName::HomeDisplayPanel, [] { return DailyMode::Tries(); }, doesAnythingWaitAtHome);
