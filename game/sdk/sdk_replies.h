#pragma once
// Who waits for an answer of the publisher's SDK: an object of its own for each call, which goes after the answer.
//     AndroidClass("com...").call("getNotice", InternalHelper::createCallback("notices", callback), "OnResult");
#include "engine/core/component.h"

class QSDK_StringCallback : public Component {
public:
    Action<std::string> callback;
    bool autoDestroy = true;  // else it answers every later reply too
    double deadline = 0;      // unless 0: when the real time is over, it gets the empty text in place of an answer

    static Ref<QSDK_StringCallback> createCallback(const std::string& tag, Action<std::string> callback);
    static Ref<QSDK_StringCallback> createCallbackWithoutNoDestory(const std::string& tag,
                                                                   Action<std::string> callback);
    void OnResult(std::string data);
    void onFrame() override;
    DESCRIBED
};

struct InternalHelper {
    // The waiting object's name; "" if nobody wants the answer.
    static std::string createCallback(const std::string& tag, Action<std::string> callback);
    // The same for a caller who can't go on without an answer: "" comes when none has come for too long.
    static std::string createPatientCallback(const std::string& tag, Action<std::string> callback);
};
constexpr float kAnswerSeconds = 30;  // after which no answer is to be expected any more

// For logs: the same JSON with the values of keys and tokens left out.
std::string withoutSecrets(const std::string& reply);
