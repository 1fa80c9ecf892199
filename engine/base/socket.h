#pragma once
// A TCP client that never waits: ask it in each frame.
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct Address {
    std::string host;
    int port = 0;
};
std::optional<Address> readAddress(const std::string& text);  // "HOST:PORT", or nothing

class Socket {
public:
    static constexpr const char* kTooLate = "no answer in time";  // a problem
    Socket();
    ~Socket();  // closes
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;

    void connect(const std::string& host, int port, float seconds = 5);  // closes what was open
    bool isConnecting();
    bool isConnected();            // until either side closes
    const std::string& problem();  // why connecting failed or the connection broke; "" if nothing went wrong

    bool send(std::string_view bytes);         // false if not connected, or if the peer has stopped taking anything
    std::string receive(size_t most = 65536);  // what has come since; also what came before the peer closed
    void close();

private:
    struct Attempt;
    void look();
    void end(std::string why);
    std::shared_ptr<Attempt> attempt;
    int socket = -1;
    std::string toSend, received, trouble;
};
