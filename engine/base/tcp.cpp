/*
 * Opens a TCP connection under a deadline: the host's addresses are tried in turn, each with a
 * non-blocking connect that `waitFor` waits out with poll. The first that accepts is returned; if
 * none does, the last problem noted is thrown.
 */
#include "engine/base/tcp.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <memory>
#include <system_error>

bool waitFor(int socket, short events, Deadline deadline) {
    while (true) {
        // Rounded up, so that 0.4 ms left asks poll for 1 ms and not for 0, which would end the
        // wait too early.
        auto left = std::chrono::ceil<std::chrono::milliseconds>(deadline - std::chrono::steady_clock::now()).count();
        pollfd asked{socket, events, 0};
        int ready = poll(&asked, 1, int(std::clamp<long>(left, 0, 1 << 30)));
        if (ready > 0) return true;
        if (ready == 0 && left <= 0) return false;
        if (ready < 0 && errno != EINTR) throw std::system_error(errno, std::generic_category(), "poll");
    }
}

int connectTcp(const std::string& host, int port, Deadline deadline) {
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_socktype = SOCK_STREAM;
    if (int error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found))
        throw std::runtime_error(host + ": " + gai_strerror(error));
    std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> addresses(found, freeaddrinfo);

    std::string problem;
    for (addrinfo* a = found; a; a = a->ai_next) {
        int made = socket(a->ai_family, a->ai_socktype | SOCK_NONBLOCK | SOCK_CLOEXEC, a->ai_protocol);
        if (made < 0) continue;
        int error = connect(made, a->ai_addr, a->ai_addrlen) ? errno : 0;
        // Writable only means that the attempt is over; SO_ERROR tells how it went. The deadline
        // is one for all addresses together, not one for each.
        if (error == EINPROGRESS) {
            socklen_t size = sizeof error;
            if (!waitFor(made, POLLOUT, deadline)) error = ETIMEDOUT;
            else getsockopt(made, SOL_SOCKET, SO_ERROR, &error, &size);
        }
        if (!error) {
            int on = 1;
            setsockopt(made, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
            return made;
        }
        close(made);
        problem = std::generic_category().message(error);
    }
    throw std::runtime_error(host + ":" + std::to_string(port) + ": " + problem);
}
