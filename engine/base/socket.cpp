/*
 * Runs one TCP connection for a caller that must not wait. Connecting happens on a thread of its
 * own, which leaves its result in a shared Attempt. Questions, `send` and `receive` go through
 * `look`, which takes that result over and moves what bytes it can, so nothing moves unless
 * somebody keeps asking. `end` drops the connection but keeps what was received; `close` drops
 * that too.
 */
#include "engine/base/socket.h"

#include <sys/socket.h>
#include <unistd.h>

#include <mutex>
#include <system_error>
#include <thread>
#include <utility>

#include "engine/base/numbers.h"
#include "engine/base/tcp.h"

static constexpr size_t kMostWaiting = 4 << 20;  // in each direction

std::optional<Address> readAddress(const std::string& text) {
    constexpr int kLastPort = 65535;
    // The last colon counts, so that a host may hold some itself: "::1:7000" is host ::1 and port
    // 7000. An empty host gives no address.
    const size_t colon = text.rfind(':');
    if (colon == text.npos || !colon) return {};
    const int port = readInt(text.substr(colon + 1), -1);
    if (port < 0 || port > kLastPort) return {};
    return Address{text.substr(0, colon), port};
}

// Shared with the thread that connects, which may be late: then nobody wants its socket any more.
struct Socket::Attempt {
    std::string host;
    int port;
    Deadline deadline;

    std::mutex lock;
    bool isDone = false, isGivenUp = false;
    int socket = -1;
    std::string problem;

    void run() {
        int made = -1;
        std::string why;
        try {
            made = connectTcp(host, port, deadline);
        } catch (const std::exception& e) { why = e.what(); }
        std::lock_guard hold(lock);
        // The lock decides who owns the socket: if the attempt was given up, it is closed here,
        // else it waits in the Attempt for `look` or `end`.
        if (isGivenUp && made >= 0) ::close(made);
        else {
            socket = made;
            problem = why;
            isDone = true;
        }
    }
};

Socket::Socket() = default;
Socket::~Socket() { close(); }

void Socket::connect(const std::string& host, int port, float seconds) {
    close();
    trouble.clear();
    attempt = std::make_shared<Attempt>();
    attempt->host = host;
    attempt->port = port;
    attempt->deadline = after(seconds);
    // The thread holds a share of the Attempt, so it may outlast this Socket, and `close` needn't
    // wait for it.
    std::thread([a = attempt] { a->run(); }).detach();
}

bool Socket::isConnecting() {
    look();
    return attempt != nullptr;
}
bool Socket::isConnected() {
    look();
    return socket >= 0;
}
const std::string& Socket::problem() {
    look();
    return trouble;
}

bool Socket::send(std::string_view bytes) {
    look();
    if (socket < 0 || toSend.size() + bytes.size() > kMostWaiting) return false;
    toSend += bytes;
    look();
    return socket >= 0 || toSend.empty();  // the other side may have closed once it had all
}

std::string Socket::receive(size_t most) {
    look();
    std::string bytes = received.substr(0, most);
    received.erase(0, bytes.size());
    return bytes;
}

void Socket::close() {
    end("");
    toSend.clear();
    received.clear();
}

void Socket::end(std::string why) {
    if (attempt) {
        std::lock_guard hold(attempt->lock);
        attempt->isGivenUp = true;
        if (attempt->socket >= 0) ::close(attempt->socket);
    }
    // Only after the lock is let go: this may be the last share, and a mutex must not be destroyed
    // while held.
    attempt.reset();
    if (socket >= 0) ::close(socket);
    socket = -1;
    if (!why.empty()) trouble = std::move(why);
}

// Takes over a finished attempt, then moves bytes as far as that goes without waiting.
void Socket::look() {
    if (attempt) {
        std::unique_lock hold(attempt->lock);
        bool isDone = attempt->isDone;
        const bool isLate = std::chrono::steady_clock::now() > attempt->deadline;
        const std::string why = isLate ? kTooLate : attempt->problem;
        if (isDone) socket = std::exchange(attempt->socket, -1);
        // `end` takes the same lock, so it must be free by then.
        hold.unlock();
        if (isDone && socket >= 0) attempt.reset();
        else if (isDone || isLate) end(why);
    }
    auto isOver = [this](ssize_t result) {
        if (result >= 0 || errno == EAGAIN || errno == EINTR) return false;
        end(std::generic_category().message(errno));
        return true;
    };
    while (socket >= 0 && !toSend.empty()) {
        // Without MSG_NOSIGNAL, sending on a connection that the peer has closed would raise
        // SIGPIPE, which by default ends the program.
        ssize_t sent = ::send(socket, toSend.data(), toSend.size(), MSG_NOSIGNAL);
        if (isOver(sent) || sent <= 0) break;
        toSend.erase(0, size_t(sent));
    }
    char block[16384];
    // When this is full, the rest stays with the system, and TCP then slows the peer down. The
    // last block may pass the limit by less than 16384 bytes.
    while (socket >= 0 && received.size() < kMostWaiting) {
        ssize_t count = recv(socket, block, sizeof block, 0);
        if (isOver(count) || count < 0) break;
        if (count == 0) end("closed by the other side");
        else received.append(block, size_t(count));
    }
}
