#pragma once
// The SDK's own log. The game switches it off at its start.
#include "engine/base/log.h"
#include "engine/core/global.h"

enum class PrintLogLevel { NONE, Debug = 1, Warining = 2, Error = 4, ALL = 7 };

class QLog {
public:
    static Global<bool> isShownDebug, isShownWarning, isShowError;

    static void d(const std::string& message) {
        if (isShownDebug) logDebug(message);
    }
    static void w(const std::string& message) {
        if (isShownWarning) logWarning(message);
    }
    static void e(const std::string& message) {
        if (isShowError) logError(message);
    }
    static void SetPrintLogTypes(PrintLogLevel type) {
        isShownDebug = int(type) & int(PrintLogLevel::Debug);
        isShownWarning = int(type) & int(PrintLogLevel::Warining);
        isShowError = int(type) & int(PrintLogLevel::Error);
    }
};
