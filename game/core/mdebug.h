#pragma once
// The developers' running commentary, off until the game flow's settings switch its levels on. Its texts and levels are
// given: who follows a game looks for them, so they stay as they are, odd ones too. All that is new, and all that must
// be told in any case, goes to logInfo, logWarning and logError.
//     MDebug::Log("stage", id, "begins");     one entry, a line for each value
#include "engine/base/dates.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/core/global.h"
#include "engine/core/object.h"

ENUM(MDebugType, Normal, Detail)

class MDebug {
public:
    static Global<bool> AllowLog, AllowLogWarning, AllowLogError;

    static void Log(const auto&... values) {
        if (AllowLog) write(LogLevel::Info, kOnlyMarkWide, {textOfValue(values)...});
    }
    static void LogWarning(const auto&... values) {
        if (AllowLogWarning) write(LogLevel::Warning, kOnlyMark, {textOfValue(values)...});
    }
    static void LogError(const auto&... values) {
        if (AllowLogError) write(LogLevel::Error, kOnlyMark, {textOfValue(values)...});
    }
    // These name the object that the line is about.
    static void Log(MDebugType, ObjectRef about, const auto&... values) {
        if (AllowLog) write(LogLevel::Info, kOnlyMark, {textOfValue(values)...}, about);
    }
    static void LogWarning(MDebugType, ObjectRef about, const auto&... values) {
        if (AllowLogWarning) write(LogLevel::Warning, kOnlyMark, {textOfValue(values)...}, about);
    }
    static void LogError(MDebugType, ObjectRef about, const auto&... values) {
        if (AllowLogError) write(LogLevel::Error, kOnlyMark, {textOfValue(values)...}, about);
    }

private:
    static constexpr const char *kOnlyMarkWide = "没有参数, 仅做标记！", *kOnlyMark = "没有参数,仅做标记!";
    template <class T>
    static std::string textOfValue(const T& value) {
        if constexpr (std::is_same_v<T, std::nullptr_t>) return "Null";
        else if constexpr (requires {
                               value.has_value();
                               *value;
                           })
            return value ? textOfValue(*value) : "Null";
        else if constexpr (std::is_convertible_v<T, ObjectRef>)
            return ObjectRef(value) ? ObjectRef(value)->name() : "Null";
        else if constexpr (NamedEnum<T>) return enumName(value);
        else return textOf(value);
    }
    static void write(LogLevel level, const char* ifNothing, std::vector<std::string> values, ObjectRef about = {});
};
