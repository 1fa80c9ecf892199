#pragma once
// The engine's log. Lines go to the standard error stream and to whoever listens (overlay, tests).
#include <functional>
#include <string>
#include <string_view>

enum class LogLevel { Debug, Info, Warning, Error };

void logLine(LogLevel level, std::string_view text);
inline void logDebug(std::string_view text) { logLine(LogLevel::Debug, text); }
inline void logInfo(std::string_view text) { logLine(LogLevel::Info, text); }
inline void logWarning(std::string_view text) { logLine(LogLevel::Warning, text); }
inline void logError(std::string_view text) { logLine(LogLevel::Error, text); }

// Hears every line while it lives; may be used from any thread.
class LogListener {
public:
    explicit LogListener(std::function<void(LogLevel, const std::string&)> hear);
    ~LogListener();
    LogListener(const LogListener&) = delete;
    LogListener& operator=(const LogListener&) = delete;

private:
    int id;
};
void quietLog(bool quiet);  // listeners only, nothing on the standard error stream
