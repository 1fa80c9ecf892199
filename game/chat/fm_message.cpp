#include "game/chat/fm_message.h"

#include "engine/base/data_stream.h"
#include "game/chat/bars.h"

std::string FmMessage::ToString() const { return joinValues('#', srcId, dstId, int(type), content, msgState); }

std::optional<FmMessage> FmMessage::Parse(const std::string& text) {
    const auto parts = split(text, "#");
    FmMessage message;
    int type = 0;
    if (parts.size() < 4 || !readPart(message.srcId, parts[0]) || !readPart(message.dstId, parts[1]) ||
        !readPart(type, parts[2]) || type != uint8_t(type))
        return {};
    message.type = uint8_t(type);
    message.content = parts[3];
    if (parts.size() > 4 && !readPart(message.msgState, parts[4])) return {};
    return message;
}

std::string LoginMsg::ToString() const { return joinValues('|', name, level, srcIcon); }
void LoginMsg::Serialize(DataStream& out) const {
    out.WriteString16(name);
    out.WriteInt32(level);
    out.WriteString16(srcIcon);
}
