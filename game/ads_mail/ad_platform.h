#pragma once
// The phone's side of advertisements. In the desktop editor nobody is there, and all answers are empty.
#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/core/global.h"

struct PlatManager {
    template <class Result = void>
    static Result call(const char* operation, const auto&... arguments) {
        constexpr const char* kService = "com.games.wmrt.sdks.AdAPIV2";
        if (Device::isEditor() || !AndroidClass::exists(kService)) return Result();
        return AndroidClass(kService).call<Result>(operation, arguments...);
    }

    // What the publisher counts: each in a form of its own.
    using Text = const std::string&;
    static void SendQTMLog(Text platform, int type, int position, Text message, Text unit) {
        call("sendQTMLog", platform, type, position, message, unit);
    }
    static void SendStatsLog(Text category, Text action) { call("sendStatsLog", category, action); }
    static void SendSocialLog(Text event, Text data) { call("sendSocialLog", event, data); }
};

// What advertisements do, for who looks for a fault. The developers' page "Films" switches it on.
struct LogHelper {
    static Global<bool> openLog, useSDKLog;  // the second: into the phone's log
    static void logI(const std::string& text);
};
