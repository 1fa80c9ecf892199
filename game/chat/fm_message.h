#pragma once
// What one player's game tells another's through the chat server.
#include <cstdint>
#include <optional>
#include <string>

struct FmMessage {
    enum Type : uint8_t {
        MSG_TYPE_FRIEND = 1,
        MSG_TYPE_CHAT,  // the content is a ChatMsg
        MSG_TYPE_MONEY_TREE,
        MSG_TYPE_SYSTEM_REWARD,
        MSG_TYPE_FAMILY_APPLY,
        MSG_TYPE_FAMILY_INVITE,
        MSG_TYPE_FAMILY_SELFEXIT,
        MSG_TYPE_FAMILY_FORCEEXIT,
        MSG_TYPE_FAMILY_PROMOTION,
        MSG_TYPE_FAMILY_DEMOTION,
        MSG_TYPE_RANK,
        MSG_TYPE_FAMILY_INVITE_RESULT
    };
    uint64_t srcId = 0, dstId = 0;
    uint8_t type = 0;
    std::string content;
    uint64_t msgState = 0;

    std::string ToString() const;  // its values between "#"
    static std::optional<FmMessage> Parse(const std::string& text);
};

// Who somebody is, as he says on entering
class DataStream;
struct LoginMsg {
    std::string name;
    int level = 0;
    std::string srcIcon;
    std::string ToString() const;
    void Serialize(DataStream& out) const;
};
