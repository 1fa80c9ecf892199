#pragma once
// The lucky draw of a festival: each star key brings a prize of the ring, and so many draws bring something besides.
#include "engine/core/action.h"
#include "game/core/table_reader.h"

struct Draw;
struct DrawWeek;

class LuckyDrawActivityDataManager {
public:
    static constexpr const char* SaveKey = "LuckyDrawActivityData";
    static constexpr int kManyDraws = 10;

    static const Rows<Draw>& DrawDatas();
    static const Rows<DrawWeek>& DrawWeekDatas();

    struct Progress {
        int luckyDrawNum = 0;       // draws of this festival
        std::vector<int> received;  // ids of the targets whose rewards were taken
        bool hasReceived(const DrawWeek& target) const;
        bool canReceive(const DrawWeek& target) const;
    };
    static Progress ReadData();
    static bool isOn();
    static bool ShowRedDot();
    static void ClearData();

    static int GetRandDrawDataByWeight();  // a place in DrawDatas
    // Takes the keys and gives the prizes. Gives back their places; none: nothing has happened.
    static std::vector<int> LuckyDraw(int draws, Action<> tooFewKeys);
    static std::vector<int> DoLuckydraw(int draws);  // without taking keys
    static bool GetTargetReward(int index);

private:
    static void SaveData(const Progress& progress);
};
