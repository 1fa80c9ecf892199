#pragma once
// The mission chains of the heroes 隼濯泓 and 骥晗. Whoever does something that a mission may ask for tells both:
//     tellMissions(EPIC_MISSION_TYPE::收集源晶, rune->Quality);
#include "engine/core/global.h"
#include "game/legends/mission_chain.h"
#include "game/ui/base_panel.h"

class MissionBoard;

class EpicMissionManager : public BasePanel<EpicMissionManager> {  // the screen as well
public:
    static const MissionChain chain;
    static void RecordMissionProgress(int type, int condition, int count);  // no count is one
    static void ReadData();                                                 // again, from another save
    // For developers: to the twelfth, 22nd or 32nd mission, with a hero who has grown as far
    static void AutoCompleteMission(int toId);
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<MissionBoard> Board;

    static EpicMissionSaveData& progress();
    static void save();
    static Global<std::optional<EpicMissionSaveData>> saveData;
};

class JihanEpicMissionDataManager {
public:
    static const MissionChain chain;
    // isAuto: for tests, all that is asked
    static void RecordMissionProgress(int type, int condition, bool isAuto, int count);
};

void tellMissions(EPIC_MISSION_TYPE type, int condition, int stage = 0);  // stage: that was won
