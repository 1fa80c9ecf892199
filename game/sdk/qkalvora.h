#pragma once
// The door to the publisher's phone SDK. Replies come in a later frame.
#include "game/sdk/q_log_sender.h"
#include "game/ui/single_mono.h"

class QKalvora : public SingleMono<QKalvora> {
public:
    static bool IsHaveInternet();
    void getPackageListData();  // asks for the server's parameters, its time among them

    QLogSender logSender;
    DESCRIBE(QKalvora)
};
