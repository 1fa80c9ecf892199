#pragma once
// What the player has taken of the daily gifts: sign-ins, online time, noon and evening. They share a save slot. What
// belongs to a day is gone when that is over.
#include "engine/base/dates.h"
#include "engine/core/action.h"
#include "engine/core/global.h"
#include "game/core/save_keys.h"

class WelfareRecord {
public:
    static constexpr const char* SAVE_WELFARE_DATA = SaveKey::SAVE_WELFARE_DATA;

    // ---- Seven days, on which the player signs in: the last one he had, from 0; -1: none
    static int GetSevenDayNum();
    static DateTime GetSevenDayDate();
    static void SetSevenDayData(int getNum, DateTime getDate);

    // ---- This month: how many he has had
    static int GetMonthGetNum();
    static DateTime GetMonthDate();
    static void SetMonthSignData(int getNum, DateTime getDate);

    // ---- Today
    static int GetOnlineGotId();        // the last gift for online time; -1: none
    static float GetOnlineTotalTime();  // seconds that were played when he took it
    static void SetOnlineData(int gotId, float totalTime);
    static bool GetNoonState();  // taken
    static bool GetNightState();
    static void SetDayWelfareData(bool noon);

    static void ResetData();  // reads it again at the next question
    static Global<Event<>> onChange;

private:
    struct Fields {
        int sevenDay = -1;
        DateTime sevenDayDate;
        int monthCount = 0;
        DateTime monthDate;
        int month = 0;
        DateTime onlineDate;
        int onlineGot = -1;
        float onlineTime = 0;
        DateTime welfareDate;
        int noon = 0, night = 0;
    };
    static Fields& fields();
    static Fields read();
    static void save();
    static Global<std::optional<Fields>> kept;
};
