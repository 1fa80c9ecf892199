#pragma once
// Who waits for an answer of the publisher's SDK: an object of its own for each call, which goes after the answer.
//     AndroidClass("com...").call("getNotice", InternalHelper::createCallback("notices", callback), "OnResult");
#include "engine/core/component.h"

class QSDK_StringCallback : public Component {
public:
    Action<std::string> callback;
    bool autoDestroy = true;  // else it answers every later reply too

    static Ref<QSDK_StringCallback> createCallback(const std::string& tag, Action<std::string> callback);
    static Ref<QSDK_StringCallback> createCallbackWithoutNoDestory(const std::string& tag,
                                                                   Action<std::string> callback);
    void OnResult(std::string data);
    DESCRIBE(QSDK_StringCallback, calls(OnResult))
};

struct InternalHelper {
    // The waiting object's name; "" if nobody wants the answer.
    static std::string createCallback(const std::string& tag, Action<std::string> callback);
};

// For logs: the same JSON with the values of keys and tokens left out.
std::string withoutSecrets(const std::string& reply);
