/*
 * Two sockets on the loopback address take the game's connections, and nothing moves in them until
 * a test calls look(). That accepts callers, collects bytes until a frame is whole, notes it in
 * heard and answers it. The free functions build what is said from the inside out: module() goes
 * into answerTo(), that into reply(), and frame() puts the length before it. Tests steer the
 * answers through the public fields and can also speak or hang up themselves.
 */
#pragma once
// The chat's gateway and server, played in the test's own thread: whoever connects to the first is sent on to the
// other.
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/data_stream.h"
#include "game/chat/net/net_protocols.h"

class Listener {
public:
    Listener() {
        // Port 0 lets the system choose a free one, and getsockname tells which, so tests running
        // side by side don't collide.
        sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof address;
        bind(door, reinterpret_cast<sockaddr*>(&address), size);
        listen(door, 5);
        getsockname(door, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
    }
    ~Listener() {
        hangUp();
        close(door);
    }
    bool accept() {  // the newest caller is the one to talk with
        // The flag here holds for the caller's socket. That accept itself doesn't block comes from
        // the flag on door.
        const int caller = accept4(door, nullptr, nullptr, SOCK_NONBLOCK);
        if (caller < 0) return false;
        hangUp();
        peer = caller;
        return true;
    }
    // Without MSG_NOSIGNAL, speaking to a game that has closed its end would kill the test with
    // SIGPIPE.
    void say(const std::string& bytes) { ::send(peer, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
    std::string hear() {
        char block[65536];
        // Nothing to read, a closed connection and no peer at all give 0 or -1, and all of them
        // end as an empty text.
        const ssize_t count = recv(peer, block, sizeof block, 0);
        return {block, size_t(std::max<ssize_t>(count, 0))};
    }
    void hangUp() {
        if (peer >= 0) close(peer);
        peer = -1;
    }
    int port = 0;

private:
    int door = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0), peer = -1;
};

// Numbers go highest byte first. The conversion lets a filled stream be returned or passed on as a
// string.
struct Bytes : DataStream {
    Bytes() : DataStream(true) {}
    operator const std::string&() const { return ToByteArray(); }
};
inline std::string frame(const std::string& body) {
    Bytes out;
    // The length doesn't count its own four bytes.
    out.WriteInt32(int(body.size()));
    out.WriteRaw(body);
    return out;
}
inline std::string redirectTo(int port) {
    Bytes out;
    out.WriteByte(NetProtocols::REDIRECT_PROTOCOL);
    out.WriteInt32(port);
    out.WriteString8("127.0.0.1");
    return out;
}
// The rest follows 42 bytes: 1 + 8 + 8 + 4 + 4 + 16 and the result. For chat lines the number is
// that of the last one in the answer; a result other than 0 is a refusal.
inline std::string reply(uint32_t messageId, const std::string& rest = "", uint64_t number = 0, int result = 0) {
    Bytes out;
    out.WriteByte(NetProtocols::MESSAGE_PROTOCOL);
    out.WriteInt64(0);
    out.WriteUInt64(number);
    out.WriteInt32(0);
    out.WriteUInt32(messageId);
    out.WriteRaw(std::string(16, '\0'));
    out.WriteByte(uint8_t(result));
    out.WriteRaw(rest);
    return out;
}
inline std::string module(int type, const std::string& rest) {
    Bytes out;
    out.WriteInt16(NetProtocols::DMC_UI);
    out.WriteUInt16(uint16_t(type));
    out.WriteRaw(rest);
    return out;
}
inline std::string answerTo(uint32_t code, const std::vector<std::string>& modules = {}, uint64_t number = 0,
                            int result = 0) {
    Bytes out;
    out.WriteUInt32(code);
    // The count is one byte, so an answer holds at most 255 modules.
    out.WriteByte(uint8_t(modules.size()));
    for (auto& one : modules) out.WriteRaw(one);
    return reply(NetProtocols::GAME_NETLOGIC_RESP, out, number, result);
}

class ChatServers {
public:
    Listener gateway, server;
    uint32_t moduleId = 0x3100;
    int loginResult = 0;
    bool redirects = true;
    // Such requests are still noted in heard, so a test can wait for one and know that it stays
    // unanswered.
    std::vector<uint32_t> silentOn;  // codes that it doesn't answer

    struct Heard {
        uint32_t code, module;  // a login has the code 0
        std::string rest;
    };
    std::vector<Heard> heard;  // by the server
    int callers = 0, gatewayCallers = 0;
    int count(uint32_t code) const {
        return int(std::count_if(heard.begin(), heard.end(), [&](auto& one) { return one.code == code; }));
    }

    void look() {
        if (gateway.accept()) {
            gatewayCallers++;
            // Without the redirect the connection stays open and silent, so the game has to end
            // the wait by itself.
            if (redirects) {
                gateway.say(frame(redirectTo(server.port)));
                gateway.hangUp();
            }
        }
        if (server.accept()) {
            callers++;
            // Half a frame from the last connection would otherwise be read as the beginning of
            // this one.
            received.clear();
        }
        received += server.hear();
        while (received.size() >= 4) {
            const size_t length = DataStream(received, true).ReadUInt32();
            // An incomplete frame waits for the next look(). With a length of 6, nine bytes stay
            // where they are and ten are taken.
            if (received.size() < 4 + length) break;
            hear(received.substr(4, length));
            received.erase(0, 4 + length);
        }
    }

private:
    void hear(const std::string& body) {
        DataStream in(body, true);
        // A login has 41 bytes before its content. Any other request has its module after the
        // first byte and its code at 25, so its content begins at 29.
        if (in.ReadByte() == NetProtocols::MESSAGE_PROTOCOL) {
            heard.push_back({0, 0, body.substr(41)});
            return server.say(frame(reply(NetProtocols::LOGIN_GAME_RESP, "", 0, loginResult)));
        }
        const uint32_t module = in.ReadUInt32();
        in.Position(25);
        const uint32_t code = in.ReadUInt32();
        heard.push_back({code, module, body.substr(29)});
        if (std::count(silentOn.begin(), silentOn.end(), code)) return;
        if (code == NetProtocols::C_CONNECT_SERVER) {
            Bytes check;
            check.WriteUInt32(moduleId);
            check.WriteInt32(1);
            server.say(frame(answerTo(code, {::module(NetProtocols::UI_TYPE_CONNECT_SERVER, check)})));
        } else server.say(frame(answerTo(code)));
    }
    std::string received;
};
