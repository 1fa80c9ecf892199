#pragma once
// Connecting, for the sources of this folder that speak TCP. Both wait, so they belong on threads of their own.
#include <chrono>
#include <string>

using Deadline = std::chrono::steady_clock::time_point;
inline Deadline after(float seconds) {
    return std::chrono::steady_clock::now() +
           std::chrono::duration_cast<Deadline::duration>(std::chrono::duration<float>(seconds));
}

int connectTcp(const std::string& host, int port, Deadline deadline);  // a non-blocking socket; throws a runtime_error
bool waitFor(int socket, short events, Deadline deadline);             // as in poll; false if the time is over
