#include "game/sdk/q_common_api.h"

#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/numbers.h"
#include "game/sdk/sdk_replies.h"

static AndroidClass sdk() { return AndroidClass("com.kalv.gamecenter.sdk.offline.api.SdkAPI"); }

// One with damaged numbers may be about anything, and isn't shown.
static bool isWhole(const Json& notice) {
    for (const char* name : {"id", "type", "notice_type"})
        if (const Json number = notice[name]; number.exists() && !readInt64(number.text())) return false;
    return true;
}

void QCommonAPI::getGameNotice(bool system, Action<std::string, std::vector<QGameNoticeItem>> callback) {
    Action<std::string> answer([callback](const std::string& reply) {
        std::vector<QGameNoticeItem> notices;
        const Json answer = Json::parse(reply);
        if (answer["status"].integer(1) == 1)
            for (const Json& notice : answer["data"].items())
                if (isWhole(notice)) notices.push_back({notice["title"].text(), notice["value"].text()});
        callback(reply, notices);
    });
    std::string waiting = QSDK_StringCallback::createCallback("getGameNotice", answer)->object()->name();
    sdk().call("getNotice", std::string(system ? "1" : "2"), waiting, std::string("OnResult"));
}

void QCommonAPI::AccountCancellation(Action<bool> callback) {
    if (Device::isEditor()) return callback(false);
    Action<std::string> answer(
        [callback](const std::string& reply) { callback(Json::parse(reply)["status"].integer() == 1); });
    std::string waiting = InternalHelper::createPatientCallback("AccountCancellation", answer);
    sdk().call("AccountLogout", waiting, std::string("OnResult"));
}

template <class... T>
static void tell(const char* operation, const T&... texts) {
    try {
        sdk().call(operation, texts...);
    } catch (const BridgeError&) {}  // not on this phone
}
void QCommonAPI::JumpStoreAppPage() { tell("jumpPraise"); }
void QCommonAPI::OpenH5WebPage(const std::string& data) { tell("showGameH5Activity", data); }
void QGameTaskAPI::uploadGameUserData(const std::string& gameUid, const std::string& zoneId,
                                      const std::string& zoneName, const std::string& nickName) {
    tell("uploadGameUserDataT", gameUid, zoneId, zoneName, nickName);
}
void QGameTaskAPI::uploadGameData(const std::string& key, const std::string& value) {
    Json body;
    body[key] = value;
    tell("uploadGameDataT", body.write());
}
void UserJumpAPI::jumpUserServerPage() { tell("jumpUserServerPage"); }
void UserJumpAPI::jumpUserprivacyPage() { tell("jumpUserprivacyPage"); }
