#pragma once
// Which server the chat talks to: that of the store that handed out this copy, of players or of developers.
#include "engine/core/component.h"
#include "game/guild/union_records.h"

ENUM(ChooseServer, Tessaloom_Online, Tessaloom_Test, Tessaloom_Debug)

class PlatformBridge : public Component {
public:
    static Global<Ref<PlatformBridge>> Instance;
    static constexpr const char* token = "token";  // shown in the chat's log; it opens nothing

    static bool iOSAboard();  // copies for other countries; never on this phone
    static void setIOSAboard(bool is);
    static bool isWendro();  // the international store

    // The phone calls these.
    void initCallback(std::string);
    void packsCallback(std::string packs);

    void GetUid();
    void getPacksList();
    Routine getDate();
    static bool IsVyrIdTokenValide();
    static std::string GetBundleVersion();
    static std::string GetBundleName() { return ""; }
    bool CheckStatus() const { return status == "1"; }
    bool _status() const { return statuss > 0; }
    static bool ShowWifiSettingPage() { return false; }

    bool IsInitAPITing = false;
    std::string status;
    int statuss = 0;

    void onStarted() override { Instance = Ref<PlatformBridge>(this); }
    DESCRIBED
};

class ServerManager : public Component {
public:
    ChooseServer Server = ChooseServer::Tessaloom_Online;
    static Global<Ref<ServerManager>> instance;
    static Global<ChooseServer> tempServer;  // the same, for those who don't know the component

    void FitSocketServer();
    static ChooseServer getCurrentSelectedServer() { return tempServer; }

    void onCreated() override;
    DESCRIBED
};

// The answer to the question which chat server this player belongs to
struct ServerIdJson : UnionReply {
    int serverId = 0;
    static ServerIdJson Parse(const std::string& text);
};
