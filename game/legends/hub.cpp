#include "game/core/panel_name.h"
#include "game/flow/hub_entries.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/legends/epic_mission_manager.h"

static const HubButton legendsStrip("Zhenglu", PanelName::LegendMissionSelect, [] {
    return EpicMissionManager::chain.hasThanks() || JihanEpicMissionDataManager::chain.hasThanks();
});

static HubCheck whoLacks(int hero) {
    return [hero] { return !RoleDataManager::Instance()->IsOwnRole(hero); };
}
static const HubOffer jihanOffer(2, PanelName::ActivityJihan_Window, whoLacks(HeroId::骥晗));
static const HubOffer zhengluOffer(3, PanelName::ActivityZhenglu_Window, whoLacks(HeroId::峥麓));
