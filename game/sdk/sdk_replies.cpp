#include "game/sdk/sdk_replies.h"

#include "engine/base/dates.h"
#include "engine/base/json.h"
#include "engine/base/lists.h"
#include "game/sdk/i_vyr.h"

DESCRIBE_TYPE(QSDK_StringCallback, calls(OnResult))

Ref<QSDK_StringCallback> QSDK_StringCallback::createCallback(const std::string& tag, Action<std::string> callback) {
    ObjectRef home = Object::make(tag + "_Result_Callback_" + std::to_string(uniqueTicks()));
    home->surviveScenes();
    auto waiting = home->add<QSDK_StringCallback>();
    waiting->callback = std::move(callback);
    return waiting;
}
Ref<QSDK_StringCallback> QSDK_StringCallback::createCallbackWithoutNoDestory(const std::string& tag,
                                                                             Action<std::string> callback) {
    auto waiting = createCallback(tag, std::move(callback));
    waiting->autoDestroy = false;
    return waiting;
}

void QSDK_StringCallback::OnResult(std::string data) {
    auto call = callback;
    if (autoDestroy) {
        bool isFacade = object()->name().find(IVyr::CALLBACK_NAME) != std::string::npos;
        isFacade ? destroy() : object()->destroy();
    }
    call(data);
}

void QSDK_StringCallback::onFrame() {
    if (deadline && Clock::real() > deadline) OnResult("");
}

std::string InternalHelper::createCallback(const std::string& tag, Action<std::string> callback) {
    return callback ? QSDK_StringCallback::createCallback(tag, std::move(callback))->object()->name() : "";
}

std::string InternalHelper::createPatientCallback(const std::string& tag, Action<std::string> callback) {
    auto waiting = QSDK_StringCallback::createCallback(tag, std::move(callback));
    waiting->deadline = Clock::real() + kAnswerSeconds;
    return waiting->object()->name();
}

Ref<QSDK_StringCallback> IVyr::createCallback(Text tag, Action<bool, std::string> callback) {
    if (!callback) return {};
    return createCallback(tag, Answer([callback](const std::string& reply) {
                              callback(Json::parse(reply)["status"].integer() == 1, reply);
                          }));
}

static Json masked(const Json& json) {
    static constexpr std::array kSecrets{"secret_key", "token", "token_code", "access_token", "session", "password"};
    Json shown = json.is(Json::List) ? Json::list() : json.is(Json::Object) ? Json::object() : json;
    for (const Json& item : json.items()) shown.add(masked(item));
    for (auto [key, value] : json.members()) shown[key] = contains(kSecrets, key) ? Json("***") : masked(value);
    return shown;
}
std::string withoutSecrets(const std::string& reply) {
    Json json = Json::parse(reply);
    return json.is(Json::Absent) ? reply : masked(json).write();
}
