#pragma once
// What the publisher's servers tell every game of this edition: parameters by name, each kept as text. A missing one,
// or one of another kind, gives the default.
#include <map>
#include <string>

#include "engine/base/dates.h"
#include "engine/core/describe.h"
#include "engine/core/global.h"

// The class of store that handed out this copy
ENUM(QGameChannel, 默认, 敦岳, 珑沛, 珑沛专版, 梭雯, 远岭, 远岭MM = 7, 汇朗 = 9, 翔沅, 嘟嘟镇 = 12, ZUNO, 日玛纯净包,
     芃瑜包, 噗噗包, 若檀)

struct QBaseData {
    static Global<int> appId;
    static Global<QGameChannel> gameChannel;
    static Global<bool> isOpenChannelIcon;
    static Global<std::string> serverControlData;  // the last whole answer
    static Global<double> arrival;                 // of that one, in real seconds since the start
    static Global<std::map<std::string, std::string>> serverDynamicData;

    static bool GetServerParamB(const std::string& key, bool defaultVal);  // whether the number is above 0
    static int GetServerParamI(const std::string& key, int defaultVal);
    static float GetServerParamF(const std::string& key, float defaultVal);
    static std::string GetServerParamS(const std::string& key, const std::string& defaultVal);
    struct Period {
        DateTime begin, end;
    };
    static std::optional<Period> GetServerPeriod(const std::string& key);  // "begin/end"

    // Editions of the game
    static constexpr int kProductId = 812, kOnlineId = 62048, kOtherOnlineId = 62049;
    static bool isOverseas() { return *appId == 473916 || *appId == 473917; }
};
