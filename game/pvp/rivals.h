#pragma once
// Other players, as the publisher's service tells of them.
#include "engine/base/json.h"
#include "game/core/player_data.h"

// A line-up of three. Lists that came shorter than three are filled up, so that each place can be asked for.
struct PvpData {
    static constexpr int kPlaces = 3;
    std::vector<int> baseIds{5002, 5004, 5006}, roleIds{5002, 5004, 5006};  // the heroes' own ids, and what they wear
    std::vector<int> roleLvs{10, 10, 10}, roleStars{3, 3, 3};
    int power = 0;
    std::vector<int> skillId;  // of the player's cards

    static PvpData Parse(const Json& lineUp);  // throws if it names no heroes
};

// Scores are counted from 1000.
constexpr int kFirstScore = 1000;

// The player's own standing
struct MyInfo {
    static constexpr int kTiers = 5;
    int wins = 0, total = 0, still_win = 0;  // still_win: victories in a row
    int score = 0, lastScore = 0;            // last...: at the last settlement
    int level = 0, lastLevel = 0;            // tiers, from 0
    int rank = 0, lastRank = 0;              // 0: he took no part

    int defeats() const { return std::max(0, total - wins); }
    static MyInfo Parse(const Json& info);
};

struct UserData {
    std::string uid, nickname;
    PlayerData baseData;
    PvpData pvpData;
    int score = 0, rank = 0, level = 0, wins = 0, total = 0, still_win = 0;

    const std::string& name() const { return nickname.empty() ? baseData.PlayerName : nickname; }
    int defeats() const { return std::max(0, total - wins); }
    static UserData Parse(const Json& user);  // throws if it isn't one
};

// A list of players and, if it could be had, the own standing
struct ServerJsonArray {
    int status = 0;
    std::string msg;
    std::vector<UserData> list;
    std::optional<MyInfo> myInfo;  // with status 1 only
    int count = 0;                 // of all who are ranked

    static std::optional<ServerJsonArray> Parse(const std::string& text);  // none if it is no answer
};
