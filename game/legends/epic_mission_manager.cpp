#include "game/legends/epic_mission_manager.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/legend_data.h"
#include "game/legends/mission_board.h"
#include "game/shop_events/shop_hub.h"
#include "game/ui/tips_window.h"

Global<std::optional<EpicMissionSaveData>> EpicMissionManager::saveData;
const MissionChain EpicMissionManager::chain{
    {1, HeroId::隼濯泓, 35, PanelName::SunzhuohongMainPanel, OUTPUTTYPE::隼濯泓任务}, progress, save};
const MissionChain JihanEpicMissionDataManager::chain{
    {2, HeroId::骥晗, 89, PanelName::JihanEpicMissionPanel, OUTPUTTYPE::骥晗副本, true},
    JihanLegendDataManager::mission,
    JihanLegendDataManager::SaveData};
DESCRIBE_TYPE(EpicMissionManager, fields(Board))
static const AtReset otherErrands("EpicMissionManager::ReadData", EpicMissionManager::ReadData);

// ---- What was done ------------------------------------------------------------------------------------------------

void EpicMissionManager::RecordMissionProgress(int type, int condition, int count) {
    chain.record({EPIC_MISSION_TYPE(type), condition, std::max(count, 1)});
}
void JihanEpicMissionDataManager::RecordMissionProgress(int type, int condition, bool isAuto, int count) {
    if (isAuto) chain.meet();
    else chain.record({EPIC_MISSION_TYPE(type), condition, std::max(count, 1)});
}
void tellMissions(EPIC_MISSION_TYPE type, int condition, int stage) {
    for (auto chain : {&EpicMissionManager::chain, &JihanEpicMissionDataManager::chain})
        chain->record({.type = type, .condition = condition, .stage = stage});
}

void EpicMissionManager::_OnPanelShown() { Board->show(chain, PanelName::SparkSelectPanel); }

namespace {
class JihanEpicMissionPanel : public BasePanel<JihanEpicMissionPanel> {
    void _OnPanelShown() override { Board->show(JihanEpicMissionDataManager::chain, PanelName::WPlasmaTowerPanel); }
    Ref<MissionBoard> Board;
    DESCRIBE(JihanEpicMissionPanel, fields(Board))
};
}

void EpicMissionManager::AutoCompleteMission(int toId) {
    struct Stage {
        int stars, level;
    };
    static constexpr std::array kStages{Stage{2, 20}, Stage{3, 40}, Stage{5, 50}};
    auto heroes = RoleDataManager::Instance();
    auto hero = heroes->FindRoleInRolelist(HeroId::隼濯泓);
    if (!hero->isOwn) return sayTip("未获得隼濯泓,不能使用!");
    SettingsStore::Group together(settings());
    const auto& [stars, level] = kStages.at(size_t(toId));
    while (hero->Quality < stars) heroes->QualityUp(*hero);
    heroes->LevelUpTo(*hero, level);
    progress() = {toId * 10 + 11};
    save();
}

// ---- What is kept -------------------------------------------------------------------------------------------------

constexpr const char* kErrandsKey = "fhmymlwh";

EpicMissionSaveData& EpicMissionManager::progress() {
    if (*saveData) return **saveData;
    SavedValues saved(kErrandsKey, MPlayerPrefs::GetString(kErrandsKey), "_", 5);
    saveData = chain.corrected({saved.number(0), saved.number(1), saved.number(2)});
    saved.keepIfDamaged();
    return **saveData;
}
void EpicMissionManager::ReadData() { saveData->reset(); }

void EpicMissionManager::save() {
    const auto mission = chain.current();
    const auto& [place, state, count] = progress();
    MPlayerPrefs::SetString(
        kErrandsKey,
        join(std::vector{place, state, count, mission->Type, MissionChain::GetTotalMissionCount(*mission)}, "_"));
}
