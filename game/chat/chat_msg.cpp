#include "game/chat/chat_msg.h"

#include "engine/base/data_stream.h"
#include "game/chat/bars.h"

constexpr char kBar = '|';

void ChatMsg::Serialize(DataStream& out) const {
    out.WriteInt32(type);
    out.WriteUInt64(srcUserId);
    out.WriteInt32(srcLevel);
    for (const std::string* text : {&srcIcon, &srcName, &msg, &allyName}) out.WriteString16(*text);
    out.WriteByte(uint8_t(allyLevel));
    out.WriteString16(date);
}

static void readChatMsg(ChatMsg& line, DataStream& in, bool hasGuild) {
    line.type = in.ReadInt32();
    line.srcUserId = in.ReadUInt64();
    line.srcLevel = in.ReadInt32();
    line.srcIcon = in.ReadString16();
    line.srcName = in.ReadString16();
    line.msg = in.ReadString16();
    if (hasGuild) line.allyName = in.ReadString16();
    line.allyLevel = in.ReadByte();
    line.date = in.ReadString16();
}
void ChatMsg::Deserialize(DataStream& in) { readChatMsg(*this, in, true); }
void ChatMsg::WorldDeserialize(DataStream& in) { readChatMsg(*this, in, false); }

std::string ChatMsg::ToString() const {
    return joinValues(kBar, type, srcUserId, dstUserId, srcLevel, srcFace, srcIcon, srcName, msg, vip, allyName,
                      allyLevel, birthday, charmValue, constellation, signature, city);
}

// Texts of older games lack the guild, or end before the birthday.
std::optional<ChatMsg> ChatMsg::Parse(const std::string& text) {
    const auto parts = split(text, std::string_view(&kBar, 1));
    if (parts.size() < 9) return {};
    ChatMsg line;
    bool isFine = readPart(line.type, parts[0]) && readPart(line.srcUserId, parts[1]) &&
                  readPart(line.dstUserId, parts[2]) && readPart(line.srcLevel, parts[3]) &&
                  readPart(line.srcFace, parts[4]) && readPart(line.vip, parts[8]);
    line.srcIcon = parts[5];
    line.srcName = parts[6];
    line.msg = parts[7];
    size_t rest = 9;
    if (parts.size() >= 11) {
        line.allyName = parts[9];
        isFine = isFine && readPart(line.allyLevel, parts[10]);
        rest = 11;
    }
    if (parts.size() >= rest + 5) {
        line.birthday = parts[rest];
        isFine = isFine && readPart(line.charmValue, parts[rest + 1]);
        line.constellation = parts[rest + 2];
        line.signature = parts[rest + 3];
        line.city = parts[rest + 4];
    }
    return isFine ? std::optional(line) : std::nullopt;
}
