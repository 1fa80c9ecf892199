// The developers' page on the mission chains: what they wait for, and a way to have it done.
#include "engine/base/text.h"
#include "game/core/developer_page.h"
#include "game/core/panel_name.h"
#include "game/legends/epic_mission_manager.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/legend_data.h"

// Both chains are MissionChain objects, so one loop over their addresses describes them alike.
static std::string describeMissions(const std::string&) {
    std::string text;
    for (auto chain : {&EpicMissionManager::chain, &JihanEpicMissionDataManager::chain}) {
        // Bound by position: the names follow the order of the fields in EpicMissionSaveData and
        // have to change with it.
        const auto& [place, state, count] = chain->progress();
        // In the order of the state enum, which serves as the index; at() throws for a state
        // beyond the three.
        static constexpr std::array kStates{"under way", "met", "the chain is finished"};
        // Places count from 0 in the save and from 1 here, so ID 0 reads as mission 1.
        text += fillIn("{0}: mission {1} of {2}, {3}, type {4}, {5} of {6}\n", enumName(chain->kind.page), place + 1,
                       chain->missions().size(), kStates.at(size_t(state)), chain->current()->Type, chain->counted(),
                       MissionChain::GetTotalMissionCount(*chain->current()));
    }
    return text + fillIn("Today 骥晗 has {0} stories and {1} final fights left.\n",
                         JihanLegendDataManager::GetRemainNum(), JihanLegendDataManager::GetBossRemianTime());
}

static void beginAnew(const std::string&) { JihanLegendDataManager::BtnTestClearData(); }

static const DeveloperPage missionsPage("Missions", describeMissions,
                                        {{"Meet 隼濯泓's",
                                          [](const std::string&) { EpicMissionManager::chain.meet(); }},
                                         {"骥晗's anew", beginAnew},
                                         {"Meet 骥晗's", [](const std::string&) {
                                              // Reports a win with the mission's own type and mode
                                              // through the manager, whereas the entry for 隼濯泓
                                              // calls meet() on the chain directly.
                                              const auto mission = JihanEpicMissionDataManager::chain.current();
                                              JihanEpicMissionDataManager::RecordMissionProgress(
                                                  mission->Type, mission->ArerType, true, 0);
                                          }}});
