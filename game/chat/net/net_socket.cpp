/*
 * Starts a connection only when none stands or is under way, and words a timeout with the host and
 * port it was for.
 */
#include "game/chat/net/net_socket.h"

void NetSocket::Connect() {
    if (Connected()) throw SocketConnectionException(SocketConnectionException::ALREADY_CONNECTED);
    if (Connecting()) throw SocketConnectionException(SocketConnectionException::CONNECTING);
    socket.connect(mHost, mPort);
}

std::string NetSocket::Problem() {
    if (socket.problem() != Socket::kTooLate) return socket.problem();
    return "connect to " + mHost + ":" + std::to_string(mPort) + " time out";
}
