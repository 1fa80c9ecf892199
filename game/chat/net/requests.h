#pragma once
// What the game tells the chat server:
//     FmRequest::Send(NetProtocols::C_UI_CHAT_GROUP_ENTER, "i", {1});
//     FmChatRequest(NetProtocols::C_UI_CHAT, line).Send();
// Sending gives false if there is no connection; nothing is kept for later. A value that doesn't fit its place, and a
// text that is too long, throw a std::runtime_error, and nothing is sent.
#include <variant>

#include "engine/core/global.h"
#include "game/chat/chat_msg.h"

class SendOutBehaviour {
public:
    virtual ~SendOutBehaviour() = default;
    virtual void Serialize(DataStream& out) const = 0;  // the header and what follows it
    bool Send() const;
};

// To a server that knows who is speaking
class Request : public SendOutBehaviour {
public:
    uint32_t mDestServerInstance, mMessageId;
    void Serialize(DataStream& out) const override;

protected:
    Request(uint32_t server, uint32_t messageId) : mDestServerInstance(server), mMessageId(messageId) {}
};

// To a module of the chat server
class RequestStless : public SendOutBehaviour {
public:
    static constexpr uint32_t FIRST_MODULE = 0x3100, CHAT_MODULE = 256;
    static Global<uint32_t> sModId;  // the module that takes most of them
    static Global<bool> isChangeId;  // the server has named another one than the first

    uint32_t mModId, mMessageId;
    void Serialize(DataStream& out) const override;

protected:
    RequestStless(uint32_t module, uint32_t messageId) : mModId(module), mMessageId(messageId) {}
};

// ---- Logging in
class LoginRequest : public Request {
public:
    LoginRequest(uint64_t userId, std::string token, uint64_t channelId = 100);
    void Serialize(DataStream& out) const override;

private:
    uint64_t mUserId, mChannelId;
    std::string mToken;
};
class FmLoginRequest : public RequestStless {
public:
    FmLoginRequest(uint64_t userId, std::string token);
    void Serialize(DataStream& out) const override;

private:
    uint64_t mUserId;
    std::string mToken;
};

// ---- Codes with values. Each letter of the format says how one value travels: b, h, i and l are whole numbers of 1,
// 2, 4 and 8 bytes, u one of 8 bytes without a sign, f a decimal number, s a short text and w a long one.
using NetNumber = std::variant<int64_t, uint64_t, double, std::string>;
struct NetValue : NetNumber {
    template <std::signed_integral N>
    NetValue(N number) : NetNumber(int64_t(number)) {}
    template <std::unsigned_integral N>
    NetValue(N number) : NetNumber(uint64_t(number)) {}
    NetValue(double number) : NetNumber(number) {}
    NetValue(std::string text) : NetNumber(std::move(text)) {}
    NetValue(const char* text) : NetNumber(std::string(text)) {}
};
class ModuleMessage {
public:
    void Append(char letter, NetValue value);
    uint32_t ModuleMsgID() const { return m_moduleMsgID; }

protected:
    ModuleMessage(uint32_t code, std::string letters, std::vector<NetValue> all)
        : m_moduleMsgID(code), format(std::move(letters)), values(std::move(all)) {}
    void write(DataStream& out, bool isLite) const;

private:
    uint32_t m_moduleMsgID;
    std::string format;
    std::vector<NetValue> values;
};
class FmRequest : public RequestStless, public ModuleMessage {
public:
    explicit FmRequest(uint32_t code, std::string format = "", std::vector<NetValue> values = {});
    static bool Send(uint32_t code, std::string format = "", std::vector<NetValue> values = {});
    using SendOutBehaviour::Send;
    void Serialize(DataStream& out) const override;
};
class LiteRequest : public Request, public ModuleMessage {  // to the server of the account client
public:
    static constexpr uint32_t SERVER_INSTANCE = 4098;
    explicit LiteRequest(uint32_t code, std::string format = "", std::vector<NetValue> values = {});
    static bool Send(uint32_t code) { return LiteRequest(code).Send(); }
    using SendOutBehaviour::Send;
    void Serialize(DataStream& out) const override;
};

// ---- Lines
class FmChatRequest : public RequestStless {  // to the world or the guild: the code says which
public:
    FmChatRequest(uint32_t code, ChatMsg line);
    void Serialize(DataStream& out) const override;

private:
    uint32_t m_moduleMsgID;
    ChatMsg line;
};
class ChatRequest : public RequestStless {  // to one player
public:
    explicit ChatRequest(ChatMsg content);
    void Serialize(DataStream& out) const override;

private:
    ChatMsg content;
};
class ChatBroardcastRequest : public RequestStless {  // to a group
public:
    ChatBroardcastRequest(std::string groupId, ChatMsg content);
    void Serialize(DataStream& out) const override;

private:
    std::string groupId;
    ChatMsg content;
};
