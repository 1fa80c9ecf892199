#include "game/sdk/qkalvora.h"

#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/options.h"
#include "game/core/time_data_manager.h"
#include "game/sdk/q_base_data.h"
#include "game/sdk/sdk_replies.h"
#include "game/ui/tips_window.h"

static const Option serverTime("server-time", "now|late|never", "when the server tells its time; late is after 10 s");

static AndroidClass sdk() { return AndroidClass("com.kalv.gamecenter.sdk.offline.api.SdkAPI"); }

// The publisher answers to an object of this name.
void QKalvora::onCreated() { object()->rename("SDKLinkUI"); }

bool QKalvora::IsHaveInternet() { return Device::isEditor() || Device::isOnline(); }
std::string QKalvora::UID() { return sdk().call<std::string>("getUid"); }
std::string QKalvora::getChannelID() { return sdk().call<std::string>("getChannelId"); }

void QKalvora::doInit(int logType, Action<Shared<SDKAccount>> callback) {
    Action<std::string> answer([callback](const std::string& reply) {
        int status = readInt(reply, 0);
        const Json account = Json::parse(status == 1 ? sdk().call<std::string>("getAccount") : "");
        callback(Shared{
            SDKAccount{account["uid"].text(), account["nickname"].text(), account["userType"].integer(), status}});
    });
    sdk().call("doInit", logType, QSDK_StringCallback::createCallback("SDK_doInit___", answer)->object()->name());
}

void QKalvora::getGameArchive(const std::string& slots, Action<std::string> callback) {
    Instance()->mOnGetGameArchiveCallback = callback;
    sdk().call("getgameArchiveT", slots, std::string("OnGetGameArchiveResult"));
}
void QKalvora::OnGetGameArchiveResult(std::string reply) { mOnGetGameArchiveCallback(reply); }

// There is no browser in the game: the publisher's pages come as texts.
void QKalvora::ShowPage(std::string page) {
    const Json json = Json::parse(page);
    TipsWindow::Instance()->CreatNameUpdatewindow(json["title"].text(), json["text"].text());
}

void QKalvora::RestartGame() { sdk().call("doRestart", 1000); }
void QKalvora::OpenKefu() { sdk().call("showKefu"); }
void QKalvora::GetAdPage() { sdk().call("getAdPage"); }
bool QKalvora::ShowActivityPage(bool) { return sdk().call<bool>("getActivityPage"); }

void QKalvora::onGotPackageListData(std::string reply) {
    const Json parameters = Json::parse(reply)["param"];
    for (auto [key, value] : parameters.members()) QBaseData::serverDynamicData[key] = value.text();
}

// The device's clock stands in for the server's.
void QKalvora::getPackageListData() {
    sdk().call("getPacksListT", std::string("onGotPackageListData"));
    std::string when = serverTime.text("now");
    if (when == "now" || (when == "late" && Clock::real() >= 10)) TimeDataManager::SetNowTime(DateTime::now());
}
