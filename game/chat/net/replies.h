#pragma once
// What the chat server tells the game. Reading a reply changes nothing; whoever has registered for its kind acts on it
// (network_manager.h). One that ends too early throws a std::runtime_error.
#include <map>

#include "engine/core/action.h"
#include "engine/core/global.h"
#include "game/chat/chat_msg.h"

class DataStream;

class Response {
public:
    virtual ~Response() = default;
    virtual void Deserialize(DataStream& in);

    uint8_t mProtocol = 0, mResult = 0;  // 0: success
    uint32_t mMessageId = 0, mReserved_2 = 0, mReserved_3 = 0;
    uint64_t mSeq = 0;  // of lines: the number of the last one in here; 0 if they have none
};

class ServerRedirResponse : public Response {  // from the gateway: where the chat server is
public:
    void Deserialize(DataStream& in) override;
    std::string mRedirHost;
    int mRedirPort = 0;
};
class LoginResponse : public Response {};
class ServerInfoResponse : public Response {
public:
    void Deserialize(DataStream& in) override;
    int mModId = 0, mInstanceId = 0;
};

class ChatResponse : public Response {  // a line for this player alone
public:
    void Deserialize(DataStream& in) override;
    ChatMsg line;
};
class ChatBroardcastResponse : public ChatResponse {};  // a line for a group

// The last lines of a guild
class WorldChatCacheMessageResponse : public Response {
public:
    void Deserialize(DataStream& in) override;
    static std::vector<ChatMsg> readLines(DataStream& in);
    std::vector<ChatMsg> lines;
};

// The answer to a code, and whatever the server tells of its own accord: modules for the screen.
class LiteResponse : public Response {
public:
    void Deserialize(DataStream& in) override;
    static constexpr uint32_t ConvertMsgCode(uint32_t code) { return code & 0xF0FFFFFF; }

    uint32_t msgCode = 0;
    std::vector<ChatMsg> worldLines, familyLines;
    struct Server {
        int modId, instanceId;
    };
    std::optional<Server> server;  // the one that takes the game's requests
    bool isServerRefused = false;

private:
    bool HandlerUIModule(DataStream& in);
};

// ---- Which reply it is
struct Message {
    uint8_t protocol = 0;
    std::shared_ptr<const Response> data;  // none if the game doesn't know this kind
    static Message Deserialize(const std::string& body);
};
using MessageHandler = Action<Message>;

class ProtoManager {
public:
    template <class T>
    static void AddProtocol(uint8_t protocol, uint32_t messageId) {
        kinds.get()[{protocol, messageId}] = [] { return std::shared_ptr<Response>(std::make_shared<T>()); };
    }
    static std::shared_ptr<Response> TryDeserialize(uint8_t protocol, uint32_t messageId, const std::string& body);

private:
    static Global<std::map<std::pair<uint8_t, uint32_t>, std::function<std::shared_ptr<Response>()>>> kinds;
};
