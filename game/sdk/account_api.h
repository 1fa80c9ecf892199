#pragma once
// Another way into the publisher's games: first the platform, which names the game's servers, then one of them. This
// game logs in with QKalvora.
#include "engine/base/ordered_map.h"
#include "engine/core/action.h"

class Json;

struct GameServeritem {
    int id = 0;
    std::string name;
    int status = 0;  // as the platform tells it
};

struct GamePlatLoginResult {
    int status = 0;
    std::string black_uid;  // who is blocked, with status 1001
    OrderedMap<std::string, std::string> userAccountMap;
    std::vector<GameServeritem> servers;
    std::optional<GameServeritem> lastLoginServer;
    static GamePlatLoginResult Parse(int status, const std::string& msg, const Json& json);
};

struct GameServerLoginResult {
    std::string uid, nickname;
    int64_t regTime = 0;
    std::string archiveTime;  // when the save was written
    int64_t serverTime = 0;
    bool isGuestBindMode = false;
    static GameServerLoginResult Parse(const Json& user);
};

// Callbacks get the status, what the publisher says to it, and the result if there is one.
struct AccountAPI {
    static constexpr int kNoAnswer = -1, kUnreadable = -2;
    static void doGameLogin(Action<int, std::string, std::optional<GamePlatLoginResult>> callback);
    static void doGameServerLogin(const std::string& serverId, const std::string& guid,
                                  Action<int, std::string, std::optional<GameServerLoginResult>> callback);
    static void switchAccount(const std::string& accountName, const std::string& pwd);  // in the desktop editor only
};
