#pragma once
// What is kept of 骥晗's legend: how far its missions are, and how often its stories and its final boss can still be
// won today.
#include "engine/core/global.h"
#include "game/legends/mission_chain.h"

class JihanLegendDataManager {
public:
    static int GetRemainNum() { return record().PLotRemainTime; }
    static void SetRemainNum(int used);
    static int GetBossRemianTime() { return record().BossRemianTime; }
    static void ReduceBossRemainTime();

    static constexpr int kFirstMission = 41;  // ids of the table; the stories open with them
    static int GetCurMissionID() { return kFirstMission + mission().ID; }
    static EpicMissionSaveData& mission() { return record().mission; }

    static void ReadData();  // again, from another save
    static void SaveData();
    static void ClearData();         // a new day
    static void BtnTestClearData();  // all of it begins anew

private:
    struct Record {
        static constexpr int kADay = 5;
        int PLotRemainTime = kADay, BossRemianTime = kADay;
        EpicMissionSaveData mission;
    };
    static Record& record();
    static Global<std::optional<Record>> kept;
};
