#pragma once
// A friend's profile, as a server tells it.
#include <cstdint>
#include <string>
#include <string_view>

class Json;
struct ChatMsgData;

struct FriendInfo {
    std::string id, name;
    int sex = 0, face = 0, vip = 0, level = 0, faceType = 0;
    std::string faceName;
    int status = 0, shopstatus = 0;
    bool canSteal = false;
    uint32_t cid = 0, eid = 0;
    bool online = false, isNpc = false;
    std::string city;
    int charm = 0;
    std::string birthday, sign, constellation, suit, partSuit, skillStr;

    uint64_t Uid() const;            // 0 if the id is no number
    void Load(const Json& user);     // throws if a value can't be read; without a profile nothing changes
    static FriendInfo GetNPCInfo();  // the friend whom everybody has
    void FromChatMsgData(const ChatMsgData& talk);
    int CompareTo(const FriendInfo& other) const { return level - other.level; }
};

// A member of a JSON object as the kind of value that is needed, or the fallback if there is none. One of another kind
// is converted; std::invalid_argument says that it can't be.
struct QTMUtil {
    static bool GetOrDefault(const Json& map, std::string_view key, bool fallback);
    static int GetOrDefault(const Json& map, std::string_view key, int fallback);
    static std::string GetOrDefault(const Json& map, std::string_view key, const char* fallback);
};
