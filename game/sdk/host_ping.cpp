#include "game/sdk/host_ping.h"

#include "engine/base/bridge.h"
#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/text.h"

DESCRIBE_TYPE(HostPing)

static const Option networkHost("ping-network", "HOST:PORT", "the developers' check of the network begins there");
static const Option publisherHost("ping-publisher", "HOST:PORT", "and ends there");

// The stand-in's chat server, if there is nothing else. It isn't there at once when it was asked for.
static std::string hostOf(const Option& option) {
    constexpr const char* kStandIn = "com.vantorix.publisher.Chat";
    if (option) return option.text();
    return AndroidClass::exists(kStandIn) ? AndroidClass(kStandIn).call<std::string>("gateway") : "";
}

void HostPing::StartPing(Action<std::string> callback) {
    told = callback;
    IsStart = true;
}
void HostPing::onFrame() {
    if (!IsStart || IsFinish) return;
    const bool isFirst = DNSTime > 0;
    const Status status = isFirst ? PingHost(hostOf(networkHost), DNSTime) : PingHost(hostOf(publisherHost), QTMIPTime);
    if (status == STATUS_UNKOWN) return;
    if (status != STATUS_SUCCESS) return finish(fillIn(isFirst ? "70001-{0}" : "70002-{0}", int(status)));
    if (!isFirst) return finish("");
    DNSTime = -1;
}
void HostPing::finish(const std::string& result) {
    IsFinish = true;
    told(result);
}

// A connection that is made counts as an answer: a real ping needs a right that players' programs don't have.
HostPing::Status HostPing::PingHost(const std::string& host, float& time) {
    time -= Clock::unscaledDelta();
    const auto address = readAddress(host);
    if (!ping && address) {
        ping = std::make_unique<Socket>();
        ping->connect(address->host, address->port);
    }
    const bool isDone = ping && !ping->isConnecting();
    logDebug(fillIn("{0}, {1}, {2}", time, host, isDone));
    const Status status = isDone      ? (ping->isConnected() ? STATUS_SUCCESS : STATUS_ERROR)
                          : time <= 0 ? STATUS_TIMEOUT
                                      : STATUS_UNKOWN;
    if (status != STATUS_UNKOWN) ping.reset();
    return status;
}
