#pragma once
// One line of a chat as it travels.
#include <cstdint>
#include <optional>
#include <string>

class DataStream;

struct ChatMsg {
    enum Type { Normal = 0, Horn = 1, System = 2 };  // a horn's line is shown in the horn bar, too
    int type = Normal;
    uint32_t cid = 0, eid = 0;              // of the session, for private lines
    uint64_t srcUserId = 0, dstUserId = 0;  // who wrote it; to whom, if it is private
    int srcLevel = 0;
    std::string srcIcon, srcName, msg;
    int srcFace = 0, vip = 0;
    std::string date;      // "2026-12-24 09:05:00", so that the order of the texts is that of time
    std::string allyName;  // his guild
    int allyLevel = 0;     // his VIP level
    std::string birthday;
    int charmValue = 0;
    std::string constellation, signature, city;
    int familyRedpackId = 0;

    // Between the games and the server: the nine values that matter there. The records of a guild's history leave out
    // the guild's name.
    void Serialize(DataStream& out) const;
    void Deserialize(DataStream& in);
    void WorldDeserialize(DataStream& in);

    std::string ToString() const;  // sixteen values between "|"
    static std::optional<ChatMsg> Parse(const std::string& text);
};
