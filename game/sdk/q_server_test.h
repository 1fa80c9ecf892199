#pragma once
// Lets developers ask the publisher's servers from the desktop editor. Does nothing on a phone.
#include "engine/core/component.h"
#include "game/sdk/test_helper.h"

class QServerTest : public Component {
public:
    static Ref<QServerTest> Instance();
    std::string version = "1";
    void getFromServer_(const std::string& url, const TestHelper::Fields& datas, Action<std::string> callback);

    void onCreated() override;
    DESCRIBED

private:
    Routine ask(std::string url, TestHelper::Fields datas, Action<std::string> callback);
    static Global<Ref<QServerTest>> instance;
};
