#pragma once
// Who waits for an answer of the publisher's SDK: an object of its own for each call, which goes after the answer.
//     AndroidClass("com...").call("getNotice", QSDK_StringCallback::createCallback("notices", [](std::string reply) {
//     ... })->object()->name());
#include "engine/core/component.h"

class QSDK_StringCallback : public Component {
public:
    Action<std::string> callback;
    bool autoDestroy = true;  // else it answers every later reply too

    static Ref<QSDK_StringCallback> createCallback(const std::string& tag, Action<std::string> callback);
    void OnResult(std::string data);
    DESCRIBE(QSDK_StringCallback, calls(OnResult))
};
