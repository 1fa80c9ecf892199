/*
 * Sends each line to the standard error stream, unless quiet, and then to the listeners in the
 * order they joined. One lock covers the list and the calls, so lines from several threads don't
 * mix. It is recursive because a listener may log or leave while it hears.
 */
#include "engine/base/log.h"

#include <atomic>
#include <cstdio>
#include <map>
#include <mutex>

namespace {
// Never destroyed: things that live until the end of the program log while they go.
std::recursive_mutex& listenersLock() {
    static auto& one = *new std::recursive_mutex;
    return one;
}
std::map<int, std::function<void(LogLevel, const std::string&)>>& listeners() {
    static auto& all = *new std::map<int, std::function<void(LogLevel, const std::string&)>>;
    return all;
}
std::atomic<bool> isQuiet = false;
}

void logLine(LogLevel level, std::string_view text) {
    std::lock_guard guard(listenersLock());
    // In the order of LogLevel, whose value is the index.
    static const char* names[] = {"debug", "info", "warning", "error"};
    std::string line(text);
    if (!isQuiet) std::fprintf(stderr, "%s: %s\n", names[int(level)], line.c_str());
    auto heard = listeners();  // a listener may leave while it hears
    for (auto& [id, hear] : heard) hear(level, line);
}

LogListener::LogListener(std::function<void(LogLevel, const std::string&)> hear) {
    static int next = 0;
    std::lock_guard guard(listenersLock());
    listeners()[id = ++next] = std::move(hear);
}

LogListener::~LogListener() {
    // Waits until a line that another thread is passing round has been heard.
    std::lock_guard guard(listenersLock());
    listeners().erase(id);
}

void quietLog(bool quiet) { isQuiet = quiet; }
