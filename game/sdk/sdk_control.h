#pragma once
// Chooses once a run who plays the publisher's part: the phone, or the desktop editor.
#include "game/sdk/i_log.h"
#include "game/sdk/i_vyr.h"
#include "game/sdk/q_base_data.h"

class IServerData {
public:
    virtual ~IServerData() = default;
    virtual bool GetBoolParam(const std::string& key, bool defaultVal);  // whether the number is above 0
    virtual int GetIntParam(const std::string& key, int defaultVal);
    virtual float GetFloatParam(const std::string& key, float defaultVal);
    virtual std::string GetStringParam(const std::string& key, const std::string& defaultVal) = 0;
};

struct QSDKControl {
    static IVyr& getVyr();
    static ILog& getLog();
    static IServerData& getServerData();
    static bool Is473916() { return *QBaseData::appId == 473916; }
};

struct QSDKInstance {
    virtual ~QSDKInstance() = default;
    virtual void Login() {}
    virtual void SwitchAccount() {}
    virtual void ExitGame();
    virtual void OnGamePause() {}
};

// Sits on the object "SDKManager", beside the facade.
class QSDKManager : public Component {
public:
    static Ref<QSDKManager> Instance();  // may be none
    std::shared_ptr<QSDKInstance> sdkInstance = std::make_shared<QSDKInstance>();
    std::string scriptDefineSymbol;  // a mark of the build, for the log
    bool lowDevice = false;

    void Initialize();
    static std::string GetChannelSymbol(QGameChannel) { return ""; }

    void onCreated() override;
    DESCRIBED

private:
    static Global<Ref<QSDKManager>> instance;
};
