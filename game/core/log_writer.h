#pragma once
// A log that any thread may write to, with levels of its own.
#include <functional>
#include <mutex>
#include <string>

#include "engine/core/describe.h"

ENUM(E_LogLevel, NONE, DEBUG = 1, INFO = 2, WARNING = 4, ERROR = 8, EXCEPTION = 16, CRITICAL = 32)

class LogWriter {
public:
    LogWriter() = default;
    LogWriter(const LogWriter&) = delete;
    std::function<void(const std::string& msg, E_LogLevel level, bool writeEditorLog)> _logWriter =
        [this](auto& msg, auto level, bool writeEditorLog) { Write(msg, level, writeEditorLog); };

    void WriteLog(const std::string& msg, E_LogLevel level, bool writeEditorLog) {
        _logWriter(msg, level, writeEditorLog);
    }
    void Write(const std::string& msg, E_LogLevel level, bool writeEditorLog);  // nothing without `writeEditorLog`
    void Release() {}

private:
    static inline std::mutex _locker;
};
