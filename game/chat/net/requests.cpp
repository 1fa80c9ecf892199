/*
 * Writes the game's requests as bytes. Each Serialize lets its base class write the header and
 * then adds its own body, so the order of the writes is the wire format. Requests with a code keep
 * their values in a ModuleMessage, whose write checks each value against its letter only while it
 * is written, not when it is appended. Chat lines are written by ChatMsg itself, behind whatever
 * names their receiver.
 */
#include "game/chat/net/requests.h"

#include "engine/base/data_stream.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "game/chat/net/net_protocols.h"

using namespace NetProtocols;

// The constructors copy sModId into the request, so a change reaches only requests that are built
// after it.
Global<uint32_t> RequestStless::sModId = RequestStless::FIRST_MODULE;
Global<bool> RequestStless::isChangeId;

// 41 bytes in all. The message id stands after 1 + 4 + 4 + 8 + 4 = 21 bytes, the same place where
// a reply has it.
void Request::Serialize(DataStream& out) const {
    out.WriteByte(MESSAGE_PROTOCOL);
    out.WriteUInt32(mDestServerInstance);
    out.WriteUInt32(0);  // where it comes from
    out.WriteUInt64(0);  // its number
    out.WriteUInt32(0);  // flags
    out.WriteUInt32(mMessageId);
    out.WriteRaw(std::string(16, '\0'));
}
// Shorter than Request's header: 1 + 4 + 4 + 16 = 25 bytes, without a source, a number or flags.
void RequestStless::Serialize(DataStream& out) const {
    out.WriteByte(STATELESS_MESSAGE_PROTOCOL);
    out.WriteUInt32(mModId);
    out.WriteUInt32(mMessageId);
    out.WriteRaw(std::string(16, '\0'));
}

// ---- Logging in ---------------------------------------------------------------------------------------------------

LoginRequest::LoginRequest(uint64_t userId, std::string token, uint64_t channelId)
    : Request(0xFFFF, LOGIN_GAME_REQ), mUserId(userId), mChannelId(channelId), mToken(std::move(token)) {}
void LoginRequest::Serialize(DataStream& out) const {
    Request::Serialize(out);
    out.WriteUInt64(mUserId);
    out.WriteString16(mToken);
    out.WriteUInt64(mChannelId);
}
FmLoginRequest::FmLoginRequest(uint64_t userId, std::string token)
    : RequestStless(sModId, LOGIN_GAME_REQ), mUserId(userId), mToken(std::move(token)) {}
// Unlike a LoginRequest this ends with the token; no channel follows.
void FmLoginRequest::Serialize(DataStream& out) const {
    RequestStless::Serialize(out);
    out.WriteUInt64(mUserId);
    out.WriteString16(mToken);
}

// ---- Codes with values --------------------------------------------------------------------------------------------

[[noreturn]] static void refuseValue(char letter) {
    throw std::runtime_error(std::string("a value doesn't fit the letter ") + letter);
}
// Turns any kind of value into an N or throws; a number that is too large is never cut down to
// fit.
template <class N>
static N wholeNumber(const NetValue& value, char letter) {
    auto fits = [&](auto number) -> N {
        // in_range compares by value even across signs: -1 for a uint64_t is refused and doesn't
        // become a huge number.
        if (!std::in_range<N>(number)) refuseValue(letter);
        return N(number);
    };
    if (auto text = std::get_if<std::string>(&value)) {
        if (auto number = readInt64(*text)) return fits(*number);
        refuseValue(letter);
    }
    if (auto decimal = std::get_if<double>(&value)) {
        // Rounds to the nearest whole number: 2.6 gives 3, and 2.5 gives 2 in the default rounding
        // mode.
        const double number = std::nearbyint(*decimal);
        // Written with ! so that NaN, for which < is false, is refused too. The bound keeps the
        // cast to int64_t defined; it holds for the letter u as well, so a decimal of 2^63 or more
        // is refused there.
        if (!(std::abs(number) < 0x1p63)) refuseValue(letter);
        return fits(int64_t(number));
    }
    if (auto number = std::get_if<uint64_t>(&value)) return fits(*number);
    return fits(std::get<int64_t>(value));
}
static float decimalNumber(const NetValue& value, char letter) {
    if (auto text = std::get_if<std::string>(&value)) {
        if (auto number = readFloat(*text)) return *number;
        refuseValue(letter);
    }
    // Large whole numbers lose digits here without an error: a float has 24 bits for them, so
    // 16777217 goes out as 16777216.
    if (auto number = std::get_if<double>(&value)) return float(*number);
    if (auto number = std::get_if<uint64_t>(&value)) return float(*number);
    return float(std::get<int64_t>(value));
}
// Numbers aren't turned into text. The result refers into value and lives no longer than it.
static const std::string& plainText(const NetValue& value, char letter) {
    if (auto text = std::get_if<std::string>(&value)) return *text;
    refuseValue(letter);
}

static void writeValue(DataStream& out, char letter, const NetValue& value, bool isLite) {
    switch (letter) {
        case 'b': {
            // Read as 16 bits first, so that both ranges can be tested: 0 to 255 for a lite
            // request, -128 to 255 otherwise. There -1 goes out as 0xFF, the same byte as 255.
            const int number = wholeNumber<int16_t>(value, letter);
            if (number > 0xFF || number < (isLite ? 0 : -0x80)) refuseValue(letter);
            return out.WriteByte(uint8_t(number));
        }
        case 'f': return out.WriteFloat(decimalNumber(value, letter));
        case 'h': return out.WriteInt16(wholeNumber<int16_t>(value, letter));
        case 'i': return out.WriteInt32(wholeNumber<int32_t>(value, letter));
        case 'l': return out.WriteInt64(wholeNumber<int64_t>(value, letter));
        // In a lite request u writes no bytes, and its value isn't checked.
        case 'u': return isLite ? void() : out.WriteUInt64(wholeNumber<uint64_t>(value, letter));
        case 's': return out.WriteString8(plainText(value, letter));
        case 'w': return out.WriteString16(plainText(value, letter));
    }
}

void ModuleMessage::Append(char letter, NetValue value) {
    format += letter;
    values.push_back(std::move(value));
}
void ModuleMessage::write(DataStream& out, bool isLite) const {
    out.WriteUInt32(m_moduleMsgID);
    // The letters and values are matched by position, so their counts must agree. If they don't,
    // the body ends after the code.
    if (format.size() != values.size()) return logError("parm value's length not match with format length!!!");
    for (size_t i = 0; i < values.size(); i++) writeValue(out, format[i], values[i], isLite);
}

FmRequest::FmRequest(uint32_t code, std::string format, std::vector<NetValue> values)
    : RequestStless(sModId, GAME_NETLOGIC_REQ), ModuleMessage(code, std::move(format), std::move(values)) {}
bool FmRequest::Send(uint32_t code, std::string format, std::vector<NetValue> values) {
    // Send without arguments is the inherited one; the class needs its using line, or the static
    // Send would hide it.
    return FmRequest(code, std::move(format), std::move(values)).Send();
}
void FmRequest::Serialize(DataStream& out) const {
    RequestStless::Serialize(out);
    write(out, false);
}
LiteRequest::LiteRequest(uint32_t code, std::string format, std::vector<NetValue> values)
    : Request(SERVER_INSTANCE, GAME_NETLOGIC_REQ), ModuleMessage(code, std::move(format), std::move(values)) {}
void LiteRequest::Serialize(DataStream& out) const {
    Request::Serialize(out);
    // true picks the lite rules of writeValue for b and u.
    write(out, true);
}

// ---- Lines --------------------------------------------------------------------------------------------------------

FmChatRequest::FmChatRequest(uint32_t code, ChatMsg said)
    : RequestStless(sModId, GAME_NETLOGIC_REQ), m_moduleMsgID(code), line(std::move(said)) {}
// Same header and message id as an FmRequest, but behind the code comes a line instead of values.
void FmChatRequest::Serialize(DataStream& out) const {
    RequestStless::Serialize(out);
    out.WriteUInt32(m_moduleMsgID);
    line.Serialize(out);
}
ChatRequest::ChatRequest(ChatMsg said) : RequestStless(CHAT_MODULE, CHAT_REQUEST), content(std::move(said)) {}
void ChatRequest::Serialize(DataStream& out) const {
    RequestStless::Serialize(out);
    // These three are taken from the line itself, so they must be set in it before the request is
    // built.
    out.WriteUInt64(content.dstUserId);
    out.WriteUInt32(content.cid);
    out.WriteUInt32(content.eid);
    content.Serialize(out);
}
ChatBroardcastRequest::ChatBroardcastRequest(std::string group, ChatMsg said)
    : RequestStless(CHAT_MODULE, CHAT_BROARDCAST_REQUEST), groupId(std::move(group)), content(std::move(said)) {}
void ChatBroardcastRequest::Serialize(DataStream& out) const {
    RequestStless::Serialize(out);
    // The receiver stands before the line, as in a ChatRequest, but here it is a text.
    out.WriteString16(groupId);
    content.Serialize(out);
}
