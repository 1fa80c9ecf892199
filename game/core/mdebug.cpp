#include "game/core/mdebug.h"

Global<bool> MDebug::AllowLog;
Global<bool> MDebug::AllowLogWarning;
Global<bool> MDebug::AllowLogError;

void MDebug::write(LogLevel level, const char* ifNothing, std::vector<std::string> values, ObjectRef about) {
    std::string text = values.empty() ? ifNothing : trimEnd(join(values, "\n"), "\n");
    if (about) text += " (" + about->name() + ")";
    logLine(level, text);
}
