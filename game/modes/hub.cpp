/*
 * Static objects that tie two hub buttons to their panels and two signs to the checks that decide
 * whether they show.
 */
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/hub_entries.h"
#include "game/modes/guard_mode.h"
#include "game/modes/world_boss.h"
#include "game/ui/screens.h"

static const HubButton infinityStrip("Infinity", PanelName::UniverseChaseOrdersPanel);

static const HubSign guardWaits("Dot_警备队", WSetTeamManager::CanShowRedpoint);
static const HubButton todaysBoss("TodaysBoss", PanelName::WorldBossChallenge_Window);
// Waits for server time and an unlocked boss page, and goes once GetTodayWorldBoss is no longer
// zero.
static const HubSign todaysBossWaits("TodaysBoss", [] {
    return TimeDataManager::isServerTime && isUnlocked(PanelName::BossSelectPanel) &&
           !WorldBossRedyPanel::GetTodayWorldBoss();
});
