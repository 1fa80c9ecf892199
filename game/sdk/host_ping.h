#pragma once
// Checks the network in two steps: is there any, and does it lead to the publisher? Each has three seconds. Nothing
// starts it but the developers' page "Services", and both hosts are on this machine unless an option names others.
#include "engine/base/socket.h"
#include "engine/core/component.h"

class HostPing : public Component {
public:
    // Once. It gets "" if all is well, else the step that failed, and how: "70001-1" or "70002-1" if no answer came in
    // time, and the same with 2 if the host can't be reached.
    void StartPing(Action<std::string> callback);
    void onFrame() override;
    DESCRIBED

private:
    enum Status { STATUS_UNKOWN = -1, STATUS_SUCCESS, STATUS_TIMEOUT, STATUS_ERROR };
    Status PingHost(const std::string& host, float& time);
    void finish(const std::string& result);

    Action<std::string> told;
    bool IsStart = false, IsFinish = false;
    float DNSTime = 3, QTMIPTime = 3;  // what is left for each step
    std::unique_ptr<Socket> ping;
};
