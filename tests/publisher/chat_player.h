/*
 * Gives a test a chat client that works on raw bytes over a real socket. With uid and token filled
 * in, logIn asks the gateway for the server's address, connects there and reads the verdict; ask
 * and write then send requests, and next and lines take what comes back. Received bytes collect in
 * one buffer: next cuts whole frames from it, and lines decodes those. Connecting again empties
 * the buffer, so replies still unread are lost.
 */
#pragma once
// A player on the chat's wire, without a game: he says bytes and hears frames.
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/base/data_stream.h"
#include "engine/base/socket.h"
#include "engine/base/text.h"

// The length goes first, four bytes with the highest in front, and doesn't count itself: "abc"
// becomes 00 00 00 03 61 62 63.
inline std::string framed(const std::string& body) {
    DataStream frame(true);
    frame.WriteUInt32(uint32_t(body.size()));
    frame.WriteRaw(body);
    return frame.ToByteArray();
}

// "01 0000 'abc'": bytes, and texts that stand for themselves
inline std::string bytesOf(const std::string& text) {
    std::string bytes, digits;
    // Digits pair up across blanks and line breaks, while quoted text keeps its blanks. A quote
    // needs its partner, and the digits before it must be even in number, or the half byte would
    // land behind the text.
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] == '\'')
            while (text[++i] != '\'') bytes += text[i];
        else if (text[i] != ' ' && text[i] != '\n') digits += text[i];
        if (digits.size() == 2) bytes += char(std::stoi(digits, nullptr, 16)), digits.clear();
    }
    return bytes;
}

struct Said {
    uint64_t number;
    std::string text;
    // Also brings the == by which tests compare whole lists of lines.
    auto operator<=>(const Said&) const = default;
};

class ChatPlayer {
public:
    int64_t uid = 0;
    std::string token;

    void connect(const std::string& address) {
        const Address server = readAddress(address).value();
        line->connect(server.host, server.port);
        while (line->isConnecting()) usleep(20);
        // Half a frame left from the last connection would be read as the beginning of this one's
        // first.
        heard.clear();
    }
    // Where the gateway sends him; "" if the server has just been killed
    std::string way(const std::string& gateway) {
        connect(gateway);
        const std::string answer = next();
        if (answer.empty()) return "";
        DataStream redirection(answer, true);
        EXPECT_EQ(redirection.ReadByte(), 255);
        // The port lies before the host on the wire, so it has to be read first.
        const int port = redirection.ReadInt32();
        return redirection.ReadString8() + ":" + std::to_string(port);
    }
    void knock(const std::string& server) {
        connect(server);
        DataStream login(true);
        login.WriteRaw(bytesOf("01 0000FFFF 00000000 0000000000000000 00000000 00000002" + std::string(32, '0')));
        login.WriteUInt64(uint64_t(uid));
        login.WriteString16(token);
        login.WriteUInt64(100);
        say(login.ToByteArray());
    }
    int logIn(const std::string& gateway) {  // gives the answer's last byte, or -1
        const std::string server = way(gateway);
        if (server.empty()) return -1;
        knock(server);
        const std::string answer = next();
        // 41 bytes of header, as in the server's other replies, and one byte of verdict: 0 lets
        // him in.
        EXPECT_EQ(answer.size(), 42u);
        return answer.empty() ? -1 : answer.back();
    }

    std::string nickname() const { return "玩家" + std::to_string(uid); }
    std::string said(const std::string& text) const { return std::to_string(uid) + " " + nickname() + ": " + text; }

    void send(const std::string& bytes) { line->send(bytes); }
    void say(const std::string& body) { send(framed(body)); }
    static std::string request(const std::string& module) {
        return bytesOf("03 00003100 00000457 0000000000000000 00000000 00000000") + module;
    }
    void ask(const std::string& module) { say(request(module)); }
    void write(const std::string& module, const std::string& text, int type = 0) {
        ask(bytesOf(module) + lineOf(text, type));
    }
    std::string lineOf(const std::string& text, int type = 0) const {
        DataStream line(true);
        line.WriteInt32(type);
        line.WriteUInt64(4711);  // whoever he says he is
        line.WriteInt32(12);
        for (const std::string& one : {std::string("icon"), std::string("Ann"), text, std::string("Club")})
            line.WriteString16(one);
        line.WriteByte(3);
        // A date no clock shows yet: readLine would notice if the server passed it on instead of
        // its own.
        line.WriteString16("2999-01-01 00:00:00");
        return line.ToByteArray();
    }

    // The next frame's body, or "" if none comes or the connection ends
    std::string next(float seconds = 60) {
        for (float waited = 0; waited < seconds; waited += .001f) {
            // Asked before receiving, so that what arrived just before the end is still read and
            // returned.
            const bool isOpen = line->isConnected();
            heard += line->receive();
            if (heard.size() >= 4) {
                const size_t length = DataStream(heard, 0, 4, true).ReadUInt32();
                if (heard.size() >= 4 + length) {
                    const std::string body = heard.substr(4, length);
                    heard.erase(0, 4 + length);
                    return body;
                }
            }
            if (!isOpen) return "";
            usleep(1000);
        }
        return "";
    }
    bool isConnected() { return line->isConnected(); }

    // The world's or a guild's lines of the next frame that has some
    std::vector<Said> lines(float seconds = 60) {
        for (std::string body; !(body = next(seconds)).empty();) {
            DataStream in(body, true);
            // The header's number belongs to the frame's last line. The module follows at 21 (1111
            // is the 00000457 of request), the status at 41, the command at 42, and at 46 the
            // count of parts.
            in.Position(9);
            const uint64_t last = in.ReadUInt64();
            in.Position(21);
            if (in.ReadUInt32() != 1111) continue;
            in.Position(46);
            std::vector<Said> all;
            for (int parts = in.ReadByte(); parts > 0; parts--) {
                EXPECT_EQ(in.ReadInt16(), 50);
                const int part = in.ReadUInt16();
                // How long another kind of part is isn't known here, so nothing behind it can be
                // read.
                if (part != 43 && part != 804) break;
                int count = 1;
                if (part == 804) count = in.ReadByte(), in.ReadString16();
                for (int i = 0; i < count; i++) all.push_back({0, readLine(in, part == 43)});
            }
            // Counted back from the last: three lines in a frame numbered 104 are 102, 103 and
            // 104.
            for (size_t i = 0; i < all.size(); i++) all[i].number = last - all.size() + 1 + i;
            if (!all.empty()) return all;
        }
        return {};
    }

private:
    static std::string readLine(DataStream& in, bool withGuild) {  // "uid name: text", "!" before a horn's
        const int type = in.ReadInt32();
        const std::string sender = std::to_string(in.ReadUInt64());
        in.ReadInt32();
        in.ReadString16();
        const std::string name = in.ReadString16(), text = in.ReadString16();
        if (withGuild) in.ReadString16();
        in.ReadByte();
        EXPECT_LT(in.ReadString16(), "2900");
        return (type ? "!" : "") + sender + " " + name + ": " + text;
    }
    // Held by pointer, so a player can be moved into a list or replaced by a new one, which drops
    // his old connection.
    std::unique_ptr<Socket> line = std::make_unique<Socket>();
    std::string heard;
};
