#pragma once
// Reports to the server what the player has gained in all and how strong his team is. Each report holds a random number
// that the server sends back. One report at a time: while its answer is missing no other is sent. After three minutes
// the same one is sent again, and when three in a row got no answer the player is told that the connection is lost.
#include <string>

#include "engine/base/dates.h"
#include "engine/core/global.h"

class SendData {
public:
    static void SendDatas(int prob);     // below 0: not now
    static std::string GetJsonString();  // a report with a new number
    static void GetGameParamBack(const std::string& back);
    static int GetTotalDebris();  // fragments of four heroes, those that were put into them included
    static int GetDebris(int heroId);
    static int GetRandom();

    static Global<bool> isGetBack;  // no report waits for its answer
    static Global<DateTime> uploadTime;
    static Global<int> randomNum;
};
