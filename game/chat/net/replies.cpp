/*
 * Turns the bytes of a message into a reply object of the right class. Message::Deserialize looks
 * only at the protocol and the message id, TryDeserialize finds the maker that AddProtocol stored
 * for this pair, and the new object reads the whole body again from its first byte. Each class
 * reads the common header before its own fields, so the order of the reads is the wire format. A
 * kind has to be added before its first message arrives.
 */
#include "game/chat/net/replies.h"

#include "engine/base/data_stream.h"
#include "game/chat/net/net_protocols.h"
#include "game/sdk/qtm_log.h"

using namespace NetProtocols;

Global<std::map<std::pair<uint8_t, uint32_t>, std::function<std::shared_ptr<Response>()>>> ProtoManager::kinds;

std::shared_ptr<Response> ProtoManager::TryDeserialize(uint8_t protocol, uint32_t messageId, const std::string& body) {
    auto kind = kinds->find({protocol, messageId});
    if (kind == kinds->end()) return nullptr;
    auto reply = kind->second();
    DataStream in(body, true);
    reply->Deserialize(in);
    return reply;
}

Message Message::Deserialize(const std::string& body) {
    DataStream in(body, true);
    const uint8_t protocol = in.ReadByte();
    uint32_t messageId = 0;
    if (protocol == MESSAGE_PROTOCOL || protocol == P2P_MESSAGE_PROTOCOL) {
        // 21 is what Response::Deserialize reads before the id: 1 + 8 + 8 + 4 bytes. Other
        // protocols keep the id 0, under which the redirect is registered.
        in.Position(protocol == MESSAGE_PROTOCOL ? 21 : 38);
        messageId = in.ReadUInt32();
    }
    return {protocol, ProtoManager::TryDeserialize(protocol, messageId, body)};
}

// ---- Single replies -----------------------------------------------------------------------------------------------

void Response::Deserialize(DataStream& in) {
    mProtocol = in.ReadByte();
    // A redirect's header is this one byte: the port follows at once, and the other fields stay 0.
    if (mProtocol == REDIRECT_PROTOCOL) return;
    in.ReadRaw(8);  // to which server, and from which
    mSeq = in.ReadUInt64();
    in.ReadRaw(4);  // flags
    mMessageId = in.ReadUInt32();
    in.ReadRaw(8);
    mReserved_2 = in.ReadUInt32();
    mReserved_3 = in.ReadUInt32();
    mResult = in.ReadByte();
}

void ServerRedirResponse::Deserialize(DataStream& in) {
    Response::Deserialize(in);
    mRedirPort = in.ReadInt32();
    mRedirHost = in.ReadString8();
}
void ServerInfoResponse::Deserialize(DataStream& in) {
    Response::Deserialize(in);
    mModId = in.ReadInt32();
    mInstanceId = in.ReadInt32();
}
void ChatResponse::Deserialize(DataStream& in) {
    Response::Deserialize(in);
    line.Deserialize(in);
}

void WorldChatCacheMessageResponse::Deserialize(DataStream& in) {
    Response::Deserialize(in);
    lines = readLines(in);
}
std::vector<ChatMsg> WorldChatCacheMessageResponse::readLines(DataStream& in) {
    // The count is one byte, so there are at most 255 lines. The guild's name comes after it, once
    // for all lines, and is read even if the count is 0.
    std::vector<ChatMsg> lines(in.ReadByte());
    const std::string guild = in.ReadString16();
    for (ChatMsg& line : lines) {
        line.WorldDeserialize(in);
        line.allyName = guild;
    }
    return lines;
}

// ---- Modules ------------------------------------------------------------------------------------------------------

// A module doesn't say how long it is: those behind one that this game doesn't know can't be found.
void LiteResponse::Deserialize(DataStream& in) {
    Response::Deserialize(in);
    msgCode = in.ReadUInt32();
    // What was read before an unknown module is kept, and the reply still reaches its handlers.
    for (int modules = in.ReadByte(); modules > 0; modules--)
        if (in.ReadInt16() != DMC_UI || !HandlerUIModule(in)) return QtmLog::Info("net", "an unknown module");
}

// Even a module that the game has no use for must be read to its last byte, or the next one would
// start in the wrong place.
bool LiteResponse::HandlerUIModule(DataStream& in) {
    switch (in.ReadUInt16()) {
        case UI_TYPE_CHANGESCENE: in.ReadString16(); return true;
        case UI_TYPE_CHANNELINFO:
            for (int texts = in.ReadByte(); texts > 0; texts--) {
                in.ReadByte();
                in.ReadString16();
            }
            return true;
        case UI_TYPE_CONNECT_SERVER:
            // The result is the one from the header. After a refusal no numbers are read from the
            // module.
            isServerRefused = mResult != 0;
            if (!isServerRefused) {
                const int modId = in.ReadInt32();
                server = {modId, in.ReadInt32()};
            }
            return true;
        case UI_TYPE_CHAT: worldLines.emplace_back().Deserialize(in); return true;
        case UI_TYPE_MESSAGE:  // from player to player: from whom, to whom, kind, text
            in.ReadRaw(17);
            in.ReadString16();
            return true;
        case UI_TYPE_VIEW_ALLY_CHAT: {
            const auto lines = WorldChatCacheMessageResponse::readLines(in);
            // Appended, so that several such modules in one reply add up.
            familyLines.insert(familyLines.end(), lines.begin(), lines.end());
            return true;
        }
        default: return false;
    }
}
