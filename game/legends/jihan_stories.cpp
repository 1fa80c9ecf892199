#include "game/legends/jihan_stories.h"

#include "engine/base/lists.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/flow/goods_givers.h"
#include "game/legends/epic_mission_manager.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/legend_data.h"
#include "game/stages/map_data.h"
#include "game/stages/victories.h"
#include "game/stages/w_sweep_manager.h"
#include "game/ui/tips_window.h"

const LegendStory JihanLegendFightPanel::kStory{PanelName::JihanReadyFightPanel,
                                                FROMTYPE::骥晗,
                                                {1311, 1312, 1313, 1314, WSweepManager::JiHAN_LEVEL},
                                                JihanLegendDataManager::GetRemainNum};
DESCRIBE_TYPE(JihanLegendFightPanel)
DESCRIBE_TYPE(JihanReadyFightPanel)

static void countYesterday(const Play& play) {
    if (play.stage == WSweepManager::JiHAN_LEVEL) return JihanLegendDataManager::ReduceBossRemainTime();
    JihanLegendDataManager::SetRemainNum(1);
    JihanEpicMissionDataManager::chain.record({.type = EPIC_MISSION_TYPE::通关,
                                               .condition = int(EPIC_MISSION_CONDITION_TYPE::通关骥晗传奇剧情),
                                               .stage = play.stage});
}
static const VictoryOf wonYesterday(FROMTYPE::骥晗, {.output = OUTPUTTYPE::骥晗副本, .won = countYesterday});

static bool isCrystal(GoodsId goods) {
    return std::ranges::any_of(*DataManager::LegendExchangeDatas,
                               [&](auto& row) { return contains(row->ItemId, goods); });
}
static const GoodsGiver crystals(GiverTurn::OwnPages, {.page = {PanelName::JihanLegendFightPanel}, .gives = isCrystal});

bool JihanLegendFightPanel::isReached(int place) {
    return JihanLegendDataManager::GetCurMissionID() > mapLimit.at(size_t(place));
}
void JihanLegendFightPanel::tellMissing(int place) {
    const size_t mission = size_t(mapLimit.at(size_t(place)) - JihanLegendDataManager::kFirstMission);
    sayTip("请通关" + JihanEpicMissionDataManager::chain.missions().at(mission)->Name + "任务");
}
void JihanLegendFightPanel::enter(int place) { place == kFinal ? toFinal(*this) : StoryList::enter(place); }
void JihanLegendFightPanel::toFinal(AnyPanel& from) { from.ShowPanel<WSweepManager>(WSweepManager::Jihan); }
