#pragma once
// The film networks' units, as the publisher sets them up: in pools of one kind, with a limit for each day.
#include <map>
#include <string>
#include <vector>

#include "engine/base/json.h"
#include "engine/core/global.h"
#include "game/ads_mail/ad_type.h"

struct AdDetail {  // one unit
    std::string mAdPlat;
    float mAdUnitECPM = 0;  // what a play brings: the dearest is shown first
    int mAdUnitLimit = 0;   // plays a day
    AdType mAdUnitType = AdType::Null;
    std::string mAdAppID, mAdAppKey, mAdUnitID;
    AdType mPoolType = AdType::Null;

    enum class State { Idle, Loading, Ready, Resting } state = State::Idle;
    double since = 0;  // real time of that
    int failures = 0;  // since it was last loaded
    void become(State next);

    int playsToday() const;
    bool hasPlays() const { return playsToday() < mAdUnitLimit; }
    void countPlay();
    // How the phone gets to know it. What stands under "revert" comes back with everything that happens to it.
    Json toJson(int play = 0, const Json& layout = {}) const;

private:
    std::string dayKey() const;
};

struct AdCoverParam {  // of a place between screens
    int position = 0;
    int mPushRate = 0;          // percent
    int maxPlayTimeOneDay = 0;  // plays
    static int playsToday(int position);
    static void countPlay(int position);
};

struct AdPool {
    std::string pos_control;  // the places that may show it: "all", "none", or numbers with ',' between them
    int retryTimes = 3, batchSize = 3, cacheSize = 3;
    std::vector<AdDetail> units;  // the dearest first

    int count(AdDetail::State state) const;
    AdDetail* ready();
    bool hasPlays() const;
    bool mayShowAt(int position) const;
    std::string printStatus(AdType type) const;  // what each unit is doing, a line for each
};

class PushDataManager {
public:
    static Global<std::map<AdType, AdPool>> pools;  // none until the publisher has sent them
    static Global<int> resetDelay;                  // minutes after which failures are forgotten

    static AdPool* find(AdType pool);
    static AdDetail* findAdDetail(AdType pool, const std::string& platform, const std::string& unit);
    static const AdCoverParam* findConvertParam(int position);
    static bool checkCanPlayToday(int position, AdType pool);

    // Lines that aren't whole are left out. One of an unknown type may belong to a later form of the configuration:
    // none of it is used then, and a std::invalid_argument thrown.
    static void ParseADConfig(const Json& config);

private:
    static Global<std::map<int, AdCoverParam>> mConvertParams;
};
