#pragma once
// The door to the publisher's phone SDK. Replies come in a later frame.
#include "engine/core/shared.h"
#include "game/sdk/q_log_sender.h"
#include "game/ui/single_mono.h"

struct SDKAccount {
    std::string uid, nickname;
    int userType = 0;     // 1 is a guest
    int loginStatus = 0;  // 1: he is logged in
};

class QKalvora : public SingleMono<QKalvora> {
public:
    static bool IsHaveInternet();
    static std::string UID();  // of whoever is logged in
    static std::string getChannelID();
    static void doInit(int logType, Action<Shared<SDKAccount>> callback);  // logs in: 0 with an account, 1 as a guest
    static void getGameArchive(const std::string& slots, Action<std::string> callback);  // keys joined by "|"
    static void RestartGame();
    static void OpenKefu();
    static void GetAdPage();
    static bool ShowActivityPage(bool showTip);
    void getPackageListData();  // asks for the server's parameters, its time among them

    void onCreated() override;
    // ---- Its answers
    void OnGetGameArchiveResult(std::string reply);
    void onGotPackageListData(std::string reply);
    void ShowPage(std::string page);

    QLogSender logSender;
    DESCRIBE(QKalvora, calls(OnGetGameArchiveResult, onGotPackageListData, ShowPage))

private:
    Action<std::string> mOnGetGameArchiveCallback;
};
