/*
 * Buffers both directions of a non-blocking socket and cuts what comes in into frames, each a
 * length of four bytes and a body. receive() reads nothing more while a whole frame waits, so the
 * input stays bounded. A failure or the other side's end is only noted; the destructor closes the
 * socket.
 */
#include "publisher/chat/connection.h"

#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>

#include "engine/base/data_stream.h"

static constexpr size_t kLengthBytes = 4;

Connection::~Connection() { close(socket); }

void Connection::receive() {
    if (hasFrame() || hasEnded) return;
    char bytes[1 << 14];
    const ssize_t count = recv(socket, bytes, sizeof bytes, 0);
    if (count > 0) received.append(bytes, size_t(count));
    else if (!count || (errno != EAGAIN && errno != EINTR)) hasEnded = true;
}

std::optional<size_t> Connection::length() const {
    if (received.size() < kLengthBytes) return {};
    return DataStream(received, 0, kLengthBytes, true).ReadUInt32();
}
bool Connection::hasFrame() const {
    const auto next = length();
    // An excessive length counts as a frame at once, so that nextFrame() throws instead of its
    // bytes being collected.
    return next && (*next > longestFrame || received.size() >= kLengthBytes + *next);
}
std::optional<std::string> Connection::nextFrame() {
    if (!hasFrame()) return {};
    const size_t next = *length();
    if (!next || next > longestFrame) throw std::runtime_error("no frame has " + std::to_string(next) + " bytes");
    const std::string body = received.substr(kLengthBytes, next);
    received.erase(0, kLengthBytes + next);
    return body;
}

void Connection::flush() {
    while (!toSend.empty()) {
        // Without MSG_NOSIGNAL, writing to a closed connection would kill the process by SIGPIPE.
        const ssize_t count = ::send(socket, toSend.data(), toSend.size(), MSG_NOSIGNAL);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0 && errno != EAGAIN) {
            hasEnded = true;
            toSend.clear();
        }
        if (count <= 0) return;
        toSend.erase(0, size_t(count));
    }
}

bool Connection::isLeft() const {
    pollfd asked{socket, POLLRDHUP, 0};
    return poll(&asked, 1, 0) > 0;
}
void Connection::end() {
    hasEnded = true;
    received.clear();
    toSend.clear();
}
