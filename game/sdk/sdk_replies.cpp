#include "game/sdk/sdk_replies.h"

#include "engine/base/dates.h"

Ref<QSDK_StringCallback> QSDK_StringCallback::createCallback(const std::string& tag, Action<std::string> callback) {
    ObjectRef home = Object::make(tag + "_Result_Callback_" + std::to_string(uniqueTicks()));
    home->surviveScenes();
    auto waiting = home->add<QSDK_StringCallback>();
    waiting->callback = std::move(callback);
    return waiting;
}

void QSDK_StringCallback::OnResult(std::string data) {
    auto call = callback;
    if (autoDestroy) object()->destroy();
    call(data);
}
