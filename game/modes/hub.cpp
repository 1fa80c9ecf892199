#include "game/core/time_data_manager.h"
#include "game/flow/hub_entries.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/modes/guard_mode.h"
#include "game/modes/world_boss.h"
#include "game/ui/screens.h"

static const HubButton legendsStrip("Zhenglu", PanelName::LegendMissionSelect);
static const HubButton infinityStrip("Infinity", PanelName::UniverseChaseOrdersPanel);

static const HubSign guardWaits("Dot_警备队", WSetTeamManager::CanShowRedpoint);
static const HubButton todaysBoss("TodaysBoss", PanelName::WorldBossChallenge_Window);
static const HubSign todaysBossWaits("TodaysBoss", [] {
    return TimeDataManager::isServerTime && isUnlocked(PanelName::BossSelectPanel) &&
           !WorldBossRedyPanel::GetTodayWorldBoss();
});

static HubCheck whoLacks(int hero) {
    return [hero] { return !RoleDataManager::Instance()->IsOwnRole(hero); };
}
static const HubOffer jihanOffer(2, PanelName::ActivityJihan_Window, whoLacks(HeroId::骥晗));
static const HubOffer zhengluOffer(3, PanelName::ActivityZhenglu_Window, whoLacks(HeroId::峥麓));
