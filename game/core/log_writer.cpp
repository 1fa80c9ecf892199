#include "game/core/log_writer.h"

#include "engine/base/log.h"

static void write(const std::string& msg, E_LogLevel level) {
    switch (level) {
        case E_LogLevel::DEBUG:
        case E_LogLevel::INFO: return logInfo(msg);
        case E_LogLevel::WARNING: return logWarning(msg);
        case E_LogLevel::ERROR:
        case E_LogLevel::EXCEPTION:
        case E_LogLevel::CRITICAL: return logError(msg);
        case E_LogLevel::NONE: break;
    }
}

void LogWriter::Write(const std::string& msg, E_LogLevel level, bool writeEditorLog) {
    std::lock_guard guard(_locker);
    if (!writeEditorLog) return;
    try {
        write(msg, level);
    } catch (const std::exception& e) { logError(e.what()); }
}
