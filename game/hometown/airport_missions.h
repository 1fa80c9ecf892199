#pragma once
// Errands of the day. Up to three heroes go on each, are away for a while, and bring home experience and fragments. Who
// is back on the day on which he left has done that errand for today; the next day it is there again.
//     AirportMissions::send(0, team);
//     AirportResult brought = AirportMissions::claim(0);  // has been given; the window shows it once it is saved
#include "engine/base/dates.h"
#include "engine/core/global.h"
#include "game/core/table_reader.h"
#include "game/ui/goods_info.h"

struct AirportData;
struct HeroData;

ENUM(MISSION_STATE_ENUM, 未开始0, 进行中1, 完成2, 通过3)
ENUM(COMPLETE_STATE_ENUM, 失败0, 普通通关1, 优秀通关2, 完美通关3)  // as many fragments

struct AirportMissionData {
    MISSION_STATE_ENUM state = MISSION_STATE_ENUM::未开始0;
    int prob = 0;                  // percent, from the start on
    std::array<int, 3> heroID{0};  // without their skins; 0 is an empty place
    DateTime beginTime;            // when they left, or when it was claimed

    std::string ToString() const;                              // "1_46_5003_0_5017_2024-03-07 12:00:00"
    static AirportMissionData Parse(const std::string& text);  // throws if it can't be read
};

struct AirportResult {
    struct Hero {
        Shared<HeroData> hero;
        int level = 0;  // before
        float way = 0;  // to the next level, before
    };
    Shared<AirportData> airportData;
    COMPLETE_STATE_ENUM completeState = COMPLETE_STATE_ENUM::失败0;
    std::vector<Hero> heroes;
    int experience = 0;  // that each of them got
    std::vector<GoodsInfo> debris;
    static float wayToNext(const HeroData& hero);  // 0 to 1
};

class AirportMissions {
public:
    static constexpr int kHeroes = 3;
    static Global<std::vector<AirportMissionData>> airportMissionDataList;

    static int GetAllTimes();     // two for every five levels of the player
    static int GetUnStartNums();  // that he can still send somebody on today
    static bool CanShowRedpoint();
    static int count();  // of those that there are, which have a row of the table each
    static const AirportData& row(int mission);
    static int secondsLeft(int mission);  // until they are back
    static std::vector<int> away();       // who is on an errand
    // That heroes succeed, from 0 to 1. Three of the level wanted are sure to
    static float chance(const Rows<HeroData>& team, int level);

    static void send(int mission, const Rows<HeroData>& team);  // none is an empty place
    static AirportResult claim(int mission);                    // one that is finished

    static void ReadMissionStateData();
    static void DealMissionStateData();  // what time has changed
    static void SaveMissionStateData();
    static void ReadOldData();

private:
    static COMPLETE_STATE_ENUM gradeOf(const AirportData& errand, int successNum, int luckyNum, int prob);
};
