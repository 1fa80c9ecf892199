#include "game/sdk/log_uploader.h"

#include "engine/base/bridge.h"
#include "engine/base/log.h"

void LogUploader::sendGameLog(const std::string& eventName, const std::string& action) {
    constexpr const char* service = "com.kalv.sdk.applog.AppLog";
    if (!AndroidClass::exists(service)) return;
    try {
        AndroidClass(service).call("reportGameLog", eventName, action);
    } catch (const BridgeError& e) { logError(std::string("an event wasn't reported: ") + e.what()); }
}
