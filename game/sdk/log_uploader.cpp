#include "game/sdk/log_uploader.h"

#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "game/sdk/test_helper.h"

void LogUploader::sendGameLog(const std::string& eventName, const std::string& action) {
    if (Device::isEditor()) {
        logDebug("发送日志: " + eventName + ", " + action);
        TestHelper::invoke("log_eventsLog", "CN", {{"event", eventName}, {"action", action}}, {});
        return;
    }
    constexpr const char* service = "com.kalv.sdk.applog.AppLog";
    if (!AndroidClass::exists(service)) return;
    try {
        AndroidClass(service).call("reportGameLog", eventName, action);
    } catch (const BridgeError& e) { logError(std::string("an event wasn't reported: ") + e.what()); }
}
