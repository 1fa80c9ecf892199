#include "game/sdk/real_name_api.h"

#include "engine/base/bridge.h"
#include "engine/base/json.h"
#include "engine/base/numbers.h"
#include "engine/core/object.h"
#include "game/sdk/sdk_replies.h"

static void askForText(const char* operation, Action<std::string> answer) {
    const std::string waiting = InternalHelper::createPatientCallback(operation, answer);
    try {
        AndroidClass("com.kalv.gamecenter.sdk.offline.api.CertificationAPI").call(operation, waiting);
    } catch (const BridgeError&) {
        Object::find(waiting)->get<QSDK_StringCallback>()->OnResult(R"({"status":0})");  // not on this phone
    }
}
static void askCertification(const char* operation, Action<bool, Json> answer) {
    askForText(operation, Action<std::string>([answer](const std::string& text) {
                   const Json json = Json::parse(text);
                   answer(readInt(json["status"].text(), -1) == 1, json);
               }));
}

void RealNameAPI::checkIsGetRealNameReward(Action<bool> callback) {
    askCertification("checkIsGetRealNameReward", [callback](bool isTaken, const Json&) { callback(isTaken); });
}
void RealNameAPI::getRealNameReward(Action<std::string> answer) { askForText("getRealNameReward", answer); }
void RealNameAPI::showRealName(Action<bool, int> callback) {
    askCertification("showRealNamePage", [callback](bool isShown, const Json& reply) {
        const Json& age = reply["age"].exists() ? reply["age"] : reply["msg"];
        callback(isShown, isShown ? readInt(age.text(), 0) : 0);
    });
}
