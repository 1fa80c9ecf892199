#pragma once
// A connection to one server of the chat. Nothing here waits or throws, but for a connect that may not start.
#include <stdexcept>

#include "engine/base/socket.h"

struct SocketConnectionException : std::runtime_error {
    static constexpr const char *ALREADY_CONNECTED = "Socket is already connected to remote",
                                *CONNECTING = "Socket is currently trying to connect to remote";
    using std::runtime_error::runtime_error;
};

class NetSocket {
public:
    NetSocket(std::string host, int port) : mHost(std::move(host)), mPort(port) {}
    const std::string& Host() const { return mHost; }
    int Port() const { return mPort; }

    void Connect();  // ask Connecting() from then on
    bool Connecting() { return socket.isConnecting(); }
    bool Connected() { return socket.isConnected(); }
    std::string Problem();  // why it couldn't be connected, or broke
    void Disconnect() { socket.close(); }

    bool Send(std::string_view data) { return !data.empty() && socket.send(data); }
    std::string Receive() { return socket.receive(); }  // also what came before the other side closed

private:
    std::string mHost;
    int mPort;
    Socket socket;
};
