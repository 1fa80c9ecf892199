#include "game/sdk/sensitivity_api.h"

#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "game/sdk/i_vyr.h"
#include "game/sdk/test_helper.h"

static const char* const kClass = "com.kalv.sdk.sensitivity.SensitivityAPI";

static const char* const kRefused = R"({"status":0})";  // in place of an answer that can't come

static bool isAccepted(const std::string& reply) { return Json::parse(reply)["status"].integer() == 1; }

static Action<std::string> asAnswer(Action<bool> callback) {
    return Action<std::string>([callback](const std::string& reply) { callback(isAccepted(reply)); });
}

// The phone gets the arguments and who waits for the answer; a developer's server gets the fields by name. False if
// there is no such class on this phone. Diamonds hang on these answers, so that every question gets one.
template <class... Arguments>
static bool ask(const std::string& tag, const char* operation, const TestHelper::Fields& fields,
                Action<std::string> answer, const Arguments&... arguments) {
    if (Device::isEditor()) {
        TestHelper::invoke(tag, "CN", fields, answer);
        return true;
    }
    if (!AndroidClass::exists(kClass)) return false;
    std::string waiting = InternalHelper::createPatientCallback(tag, answer);
    try {
        AndroidClass(kClass).call(operation, arguments..., waiting);
    } catch (const std::exception& e) {
        logError(std::string("names can't be reviewed: ") + e.what());
        sendMessage(waiting, IVyr::METHOD_CALLBACK, kRefused);
    }
    return true;
}

void SensitivityAPI::modifyNickName(const std::string& nickname, Action<bool> callback) {
    handInNickName(nickname, asAnswer(callback));
}
void SensitivityAPI::handInNickName(const std::string& nickname, Action<std::string> callback) {
    logDebug("modifyNickName>>>" + nickname);
    if (!ask("modifyNickName", "modifyNickName", {{"nickname", nickname}}, callback, nickname)) callback(kRefused);
}

void SensitivityAPI::modifyAllianceName(const std::string& name, const std::string& allianceId, Action<bool> callback) {
    handInAllianceName(name, allianceId, asAnswer(callback));
}
void SensitivityAPI::handInAllianceName(const std::string& name, const std::string& allianceId,
                                        Action<std::string> callback) {
    const std::string type = std::to_string(int(SensitivityCheckType::公会名称));
    logDebug("modifyName>>>" + type + ">>>" + name);
    Json more;
    more["alliance_id"] = allianceId;
    if (!ask("modifyName", "uploadSensitivity", {{"type", type}, {"content", name}, {"alliance_id", allianceId}},
             callback, type, name, more.write()))
        callback(kRefused);
}

static SensitivityCheckResults readResults(const Json& reply) {
    SensitivityCheckResults results;
    if (reply["status"].integer() != 1) return results;
    for (const Json& entry : reply["data"].items()) {
        int verdict = entry["is_sensitivity"].integer(-1), type = entry["type"].integer(-1);
        if (!entry["content"].exists() || !entry["msg"].exists() || verdict < 0 || type < 0) continue;
        results.push_back({entry.write(), entry["content"].text(), SensitivityCheckResult(verdict), entry["msg"].text(),
                           SensitivityCheckType(type)});
    }
    return results;
}

void SensitivityAPI::getSensitivityResult(Action<SensitivityCheckResults> callback) {
    logDebug("getSensitivityResult");
    Action<std::string> answer([callback](const std::string& reply) { callback(readResults(Json::parse(reply))); });
    if (!ask("getSensitivityResult", "getSensitivityResult", {}, answer)) callback({});
}

void SensitivityAPI::notifyAccepted(const std::string& content, Action<bool> callback) {
    logDebug("notifyAccepted>>>" + content);
    if (!ask("notifyAccepted", "delSensitivity", {{"content", content}}, asAnswer(callback), content)) callback(false);
}
