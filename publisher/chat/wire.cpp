/*
 * Turns the bytes of a game's request into a Request, and what the server has to say into frames
 * ready to send. Request's constructor finds the message at a place that depends on the protocol
 * and fills the fields that belong to the wish. The other way, answer() writes a fixed head,
 * moduleAnswer() adds a module's code and a count of parts, the callers append the parts, and
 * framed() comes last, as the length is known only then. Nothing is kept between calls.
 */
#include "publisher/chat/wire.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/data_stream.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace {
enum Protocol : uint8_t { kSession = 1, kStateless = 3, kRedirection = 255 };
enum Message : uint32_t {
    kLogin = 2,
    kLoginAnswer = 3,
    kToPlayer = 204,
    kFromPlayer = 221,
    kToGroup = 238,
    kFromGroup = 255,
    kModule = 1111,  // wish and answer of a module, whose code comes first
};
enum Module : uint32_t {
    kCheckServer = 0x10000001,
    kHeartBeat = 0x10050014,
    kExitServer = 0x10100001,
    kEnterServer = 0x1A0207,
    kWorldChat = 0x100A0504,
    kGuildChat = 0xA0809,
    kGuildChatOpen = 0xA080B,
    kGroupEnter = 0xA0607,
};
enum Part : uint16_t { kServerPart = 10, kWorldLinePart = 43, kGuildLinesPart = 804 };
constexpr int16_t kPartOfScreen = 50;  // the only kind of parts that games read
constexpr int kModuleId = 0x3100, kServerId = 1;

// ---- Lines

Line readLine(DataStream& in) {
    Line line;
    line.type = in.ReadInt32();
    line.sender = int64_t(in.ReadUInt64());
    line.level = in.ReadInt32();
    for (std::string* text : {&line.icon, &line.name, &line.text, &line.guild}) *text = in.ReadString16();
    line.vip = in.ReadByte();
    line.date = in.ReadString16();
    return line;
}

// Games have a second form for their guilds: all values as one text.
Line readLineText(const std::string& text) {
    // Places 1, 2 and 4 are passed over, and whatever follows the ninth field is ignored. Sender,
    // guild and date keep their defaults in this form.
    enum Field { Type, Level = 3, Icon = 5, Name = 6, Text = 7, Vip = 8, Fields };
    const auto fields = split(text, "|");
    if (fields.size() < Fields) throw std::runtime_error("half a line");
    Line line;
    line.type = readInt(fields[Type], Line::Normal);
    line.level = readInt(fields[Level], 0);
    line.icon = fields[Icon];
    line.name = fields[Name];
    line.text = fields[Text];
    line.vip = readInt(fields[Vip], 0);
    return line;
}

// Looks at two bytes and goes back. A line of type 1 begins with 00 00 00 01, so they read as 0
// and readLine() takes over; a text of length 20 begins with 00 14 and goes to readLineText().
Line readGuildLine(DataStream& in) {
    const int64_t start = in.Position();
    const bool isText = in.ReadUInt16();  // its length; the other form begins with a small number of four bytes
    in.Position(start);
    return isText ? readLineText(in.ReadString16()) : readLine(in);
}

std::string limited(const std::string& text, size_t most) {
    std::string whole = toUtf8(toCharacters(text));
    if (whole.size() <= most) return whole;
    // A byte 10xxxxxx continues a character, so the cut moves back to where that character begins.
    // With most at 100 and a three-byte character in bytes 99 to 101, byte 100 is inside and byte
    // 99 isn't: 99 bytes stay. There is a byte at most, as shorter texts have returned above.
    const auto isInside = [&](size_t place) { return (whole[place] & 0xC0) == 0x80; };
    while (isInside(most)) most--;
    return whole.substr(0, most);
}

// Keeps the order of readLine(). The guild can be left out because guildLines() names it once for
// all its lines.
void write(DataStream& out, const Line& line, bool withGuild = true) {
    out.WriteInt32(line.type);
    out.WriteUInt64(uint64_t(line.sender));
    out.WriteInt32(line.level);
    for (const std::string* text : {&line.icon, &line.name, &line.text}) out.WriteString16(*text);
    if (withGuild) out.WriteString16(line.guild);
    // A cast alone would keep the low eight bits: 300 would go out as 44 rather than 255.
    out.WriteByte(uint8_t(std::clamp(line.vip, 0, 255)));
    out.WriteString16(line.date);
}

// ---- Answers

std::string framed(const DataStream& body) {
    DataStream frame(true);
    frame.WriteUInt32(uint32_t(body.Length()));
    frame.WriteRaw(body.ToByteArray());
    return frame.ToByteArray();
}

// The head takes 41 bytes with the message at 21, the same places where Request looks in a
// session's request. The byte for a refusal follows it in answers only.
DataStream answer(Message message, uint64_t number = 0, bool isRefused = false) {
    DataStream out(true);
    out.WriteByte(kSession);
    out.WriteUInt32(0);          // to which server: none
    out.WriteUInt32(kServerId);  // from which
    out.WriteUInt64(number);
    out.WriteUInt32(0);
    out.WriteUInt32(message);
    out.WriteUInt64(0);
    out.WriteUInt32(0);
    out.WriteUInt32(0);
    out.WriteByte(isRefused);
    return out;
}

// The count goes out as one byte, so 256 parts would be told as 0: callers must stay at 255 or
// below.
DataStream moduleAnswer(Module module, size_t parts, uint64_t number = 0, bool isRefused = false) {
    DataStream out = answer(kModule, number, isRefused);
    out.WriteUInt32(module);
    out.WriteByte(uint8_t(parts));
    return out;
}
void beginPart(DataStream& out, Part part) {
    out.WriteInt16(kPartOfScreen);
    out.WriteUInt16(part);
}

std::string singleLine(Message message, const Line& line) {
    DataStream out = answer(message);
    write(out, line);
    return framed(out);
}
}

Line limited(Line line) {
    constexpr size_t kLongestText = 2000, kLongestName = 100;  // games let 200 characters or pictures be written
    line.text = limited(line.text, kLongestText);
    for (std::string* name : {&line.icon, &line.name, &line.guild, &line.date}) *name = limited(*name, kLongestName);
    return line;
}

// A message or module that isn't listed here throws nothing and leaves the wish Unknown.
Request::Request(std::string_view body) {
    DataStream in(body, true);
    const int protocol = in.ReadByte();
    if (protocol != kSession && protocol != kStateless) throw std::runtime_error("no request");
    const bool isStateless = protocol == kStateless;
    // A stateless head has 16 bytes fewer before the message, which moves from 21 to 5, and the
    // values from 41 to 25. In both, 16 bytes between message and values are skipped.
    in.Position(isStateless ? 5 : 21);
    const uint32_t message = in.ReadUInt32();
    in.Position(isStateless ? 25 : 41);

    if (message == kLogin) {
        wish = Login;
        player = int64_t(in.ReadUInt64());
        text = in.ReadString16();
    } else if (message == kToPlayer) {
        wish = SayToPlayer;
        player = int64_t(in.ReadUInt64());
        in.ReadUInt64();  // his session, which he has told or not
        line = readLine(in);
    } else if (message == kToGroup) {
        wish = SayToGroup;
        number = readInt(in.ReadString16(), 0);
        line = readLine(in);
    } else if (message == kModule) {
        switch (in.ReadUInt32()) {
            case kCheckServer: wish = CheckServer; break;
            case kHeartBeat: wish = StayInTouch; break;
            case kExitServer: wish = Leave; break;
            case kEnterServer: wish = EnterWorld; break;
            case kWorldChat:
                wish = SayToWorld;
                line = readLine(in);
                break;
            case kGuildChat:
                wish = SayToGuild;
                line = readGuildLine(in);
                break;
            case kGuildChatOpen:
                wish = OpenGuild;
                in.ReadInt32();  // on which server
                number = in.ReadInt32();
                break;
            case kGroupEnter:
                wish = EnterGroup;
                number = in.ReadInt32();
                break;
        }
    }
}

// This frame has no head from answer(): port and host follow the protocol byte at once.
std::string redirectTo(const std::string& host, int port) {
    DataStream out(true);
    out.WriteByte(kRedirection);
    out.WriteInt32(port);
    out.WriteString8(host);
    return framed(out);
}

std::string loginAnswer(bool isWelcome) { return framed(answer(kLoginAnswer, 0, !isWelcome)); }
std::string serverAnswer() {
    DataStream out = moduleAnswer(kCheckServer, 1);
    beginPart(out, kServerPart);
    out.WriteInt32(kModuleId);
    out.WriteInt32(kServerId);
    return framed(out);
}
std::string touchAnswer() { return framed(moduleAnswer(kHeartBeat, 0)); }
std::string leaveAnswer() { return framed(moduleAnswer(kExitServer, 0)); }

// Each line is a part of its own, and the head's number carries last, even when there are no
// lines. Whoever enters is answered under the code of his wish, while news comes under that of the
// world chat.
std::string worldLines(Occasion occasion, std::span<const Line> lines, uint64_t last) {
    DataStream out = moduleAnswer(occasion == Occasion::Entered ? kEnterServer : kWorldChat, lines.size(), last);
    for (const Line& line : lines) {
        beginPart(out, kWorldLinePart);
        write(out, line);
    }
    return framed(out);
}
// Unlike in worldLines(), all lines share one part and are counted in a byte of it, so no more
// than 255 fit.
std::string guildLines(Occasion occasion, const std::string& guild, std::span<const Line> lines, uint64_t last) {
    DataStream out = moduleAnswer(occasion == Occasion::Entered ? kGuildChatOpen : kGuildChat, 1, last);
    beginPart(out, kGuildLinesPart);
    out.WriteByte(uint8_t(lines.size()));
    out.WriteString16(guild);
    for (const Line& line : lines) write(out, line, false);
    return framed(out);
}
std::string guildRefusal() { return framed(moduleAnswer(kGuildChatOpen, 0, 0, true)); }
std::string privateLine(const Line& line) { return singleLine(kFromPlayer, line); }
std::string groupLine(const Line& line) { return singleLine(kFromGroup, line); }
