#include "game/legends/epic_mission_manager.h"

#include "engine/base/text.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/legend_data.h"

Global<std::optional<EpicMissionSaveData>> EpicMissionManager::saveData;
const MissionChain EpicMissionManager::chain{1, progress, save};
const MissionChain JihanEpicMissionDataManager::chain{2, JihanLegendDataManager::mission,
                                                      JihanLegendDataManager::SaveData};
static const AtReset otherErrands("EpicMissionManager::ReadData", EpicMissionManager::ReadData);

// ---- What was done ------------------------------------------------------------------------------------------------

void EpicMissionManager::RecordMissionProgress(int type, int condition, int count) {
    chain.record({EPIC_MISSION_TYPE(type), condition, std::max(count, 1)});
}
void JihanEpicMissionDataManager::RecordMissionProgress(int type, int condition, bool isAuto, int count) {
    if (isAuto) chain.meet();
    else chain.record({EPIC_MISSION_TYPE(type), condition, std::max(count, 1)});
}
void tellMissions(EPIC_MISSION_TYPE type, int condition) {
    EpicMissionManager::RecordMissionProgress(int(type), condition, 0);
    JihanEpicMissionDataManager::RecordMissionProgress(int(type), condition, false, 0);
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
