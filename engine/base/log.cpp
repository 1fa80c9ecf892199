#include "engine/base/log.h"

#include <cstdio>
#include <map>
#include <mutex>

namespace {
std::recursive_mutex& lock() { static std::recursive_mutex m; return m; }
std::map<int, std::function<void(LogLevel, const std::string&)>>& listeners() {
    static std::map<int, std::function<void(LogLevel, const std::string&)>> all;
    return all;
}
bool isQuiet = false;
}

void logLine(LogLevel level, std::string_view text) {
    std::lock_guard guard(lock());
    static const char* names[] = {"debug", "info", "warning", "error"};
    std::string line(text);
    if (!isQuiet) std::fprintf(stderr, "%s: %s\n", names[int(level)], line.c_str());
    auto heard = listeners();  // a listener may leave while it hears
    for (auto& [id, hear] : heard) hear(level, line);
}

LogListener::LogListener(std::function<void(LogLevel, const std::string&)> hear) {
    static int next = 0;
    std::lock_guard guard(lock());
    listeners()[id = ++next] = std::move(hear);
}

LogListener::~LogListener() {
    std::lock_guard guard(lock());
    listeners().erase(id);
}

void quietLog(bool quiet) { isQuiet = quiet; }
