#include "game/legends/jihan_legend_data_manager.h"

#include "engine/base/text.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/legends/epic_mission_manager.h"
#include "game/legends/legend_data.h"

Global<std::optional<JihanLegendDataManager::Record>> JihanLegendDataManager::kept;
static const AtReset jihanDay("JihanLegendDataManager::ClearData", JihanLegendDataManager::ClearData);
static const AtReset otherJihan("JihanLegendDataManager::ReadData", JihanLegendDataManager::ReadData);

constexpr const char* kJihanKey = "zapz";

JihanLegendDataManager::Record& JihanLegendDataManager::record() {
    if (*kept) return **kept;
    SavedValues saved(kJihanKey, MPlayerPrefs::GetString(kJihanKey), ",", 7);
    auto winsLeft = [&](size_t place) { return std::clamp(saved.number(place, Record::kADay), 0, Record::kADay); };
    const int place = saved.number(1, kFirstMission) - kFirstMission;
    kept = Record{winsLeft(0), winsLeft(6),
                  JihanEpicMissionDataManager::chain.corrected({place, saved.number(2), saved.number(3)})};
    saved.keepIfDamaged();
    return **kept;
}
void JihanLegendDataManager::ReadData() { kept->reset(); }

void JihanLegendDataManager::SaveData() {
    const auto& [stories, bosses, now] = record();
    const auto asked = JihanEpicMissionDataManager::chain.current();
    MPlayerPrefs::SetString(kJihanKey,
                            join(std::vector{stories, GetCurMissionID(), now.state, now.missonCount, asked->Type,
                                             MissionChain::GetTotalMissionCount(*asked), bosses},
                                 ","));
}

void JihanLegendDataManager::ClearData() {
    if (!MPlayerPrefs::HasKey(kJihanKey)) return;  // nothing has begun yet
    record().PLotRemainTime = record().BossRemianTime = Record::kADay;
    SaveData();
}
void JihanLegendDataManager::BtnTestClearData() {
    MPlayerPrefs::DeleteKey(kJihanKey);
    ReadData();
}
void JihanLegendDataManager::SetRemainNum(int used) {
    record().PLotRemainTime = std::max(0, record().PLotRemainTime - used);
    SaveData();
}
void JihanLegendDataManager::ReduceBossRemainTime() {
    record().BossRemianTime = std::max(0, record().BossRemianTime - 1);
    SaveData();
}
