#include "game/sdk/sdk_control.h"

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"

Global<Ref<QSDKManager>> QSDKManager::instance;
DESCRIBE_TYPE(QSDKManager, fields(scriptDefineSymbol, lowDevice))

std::shared_ptr<IVyr> makeDeviceVyr();  // vyr_cn.cpp
std::shared_ptr<IVyr> makeEditorVyr();  // vyr_editor.cpp
std::shared_ptr<ILog> makeDeviceLog();  // log_services.cpp
std::shared_ptr<ILog> makeEditorLog();

namespace {
const std::string& parameter(const std::string& key) {
    static const std::string none;
    auto found = QBaseData::serverDynamicData->find(key);
    return found == QBaseData::serverDynamicData->end() ? none : found->second;
}

struct ServerData_CN_IOS : IServerData {
    std::string GetStringParam(const std::string& key, const std::string& defaultVal) override {
        return parameter(key).empty() ? defaultVal : parameter(key);
    }
};
struct ServerData_Editor : IServerData {
    std::string GetStringParam(const std::string& key, const std::string& defaultVal) override {
        return QBaseData::serverDynamicData->contains(key) ? parameter(key) : defaultVal;
    }
};

template <class T, class Editors, class Devices>
T& chosen(Global<std::shared_ptr<T>>& one, Editors makeEditors, Devices makeDevices) {
    if (!*one && Device::isEditor()) one = makeEditors();
    if (!*one) one = makeDevices();
    return **one;
}
Global<std::shared_ptr<IServerData>> mServerDataImpl;
Global<std::shared_ptr<ILog>> mLogImpl;
Global<std::shared_ptr<IVyr>> mVyrImpl;
}

bool IServerData::GetBoolParam(const std::string& key, bool defaultVal) {
    auto number = readInt(parameter(key));
    return number ? *number > 0 : defaultVal;
}
int IServerData::GetIntParam(const std::string& key, int defaultVal) { return readInt(parameter(key), defaultVal); }
float IServerData::GetFloatParam(const std::string& key, float defaultVal) {
    return readFloat(parameter(key), defaultVal);
}

IVyr& QSDKControl::getVyr() { return chosen(mVyrImpl, makeEditorVyr, makeDeviceVyr); }
ILog& QSDKControl::getLog() { return chosen(mLogImpl, makeEditorLog, makeDeviceLog); }
IServerData& QSDKControl::getServerData() {
    return chosen(mServerDataImpl, std::make_shared<ServerData_Editor>, std::make_shared<ServerData_CN_IOS>);
}

bool QBaseData::GetServerParamB(const std::string& key, bool defaultVal) {
    return QSDKControl::getServerData().GetBoolParam(key, defaultVal);
}
int QBaseData::GetServerParamI(const std::string& key, int defaultVal) {
    return QSDKControl::getServerData().GetIntParam(key, defaultVal);
}
float QBaseData::GetServerParamF(const std::string& key, float defaultVal) {
    return QSDKControl::getServerData().GetFloatParam(key, defaultVal);
}
std::string QBaseData::GetServerParamS(const std::string& key, const std::string& defaultVal) {
    return QSDKControl::getServerData().GetStringParam(key, defaultVal);
}
std::optional<QBaseData::Period> QBaseData::GetServerPeriod(const std::string& key) {
    auto parts = split(GetServerParamS(key, ""), "/");
    auto begin = DateTime::parse(parts[0]), end = DateTime::parse(parts.back());
    if (parts.size() != 2 || !begin || !end) return std::nullopt;
    return Period{*begin, *end};
}

void QSDKInstance::ExitGame() {
    if (!Device::isEditor()) Device::exit();
}

void QSDKManager::onCreated() {
    object()->surviveScenes();
    instance = Ref<QSDKManager>(this);
}
Ref<QSDKManager> QSDKManager::Instance() {
    if (ObjectRef home = *instance ? ObjectRef() : Object::find("SDKManager")) instance = home->get<QSDKManager>();
    return instance;
}
void QSDKManager::Initialize() {
    logDebug("scriptDefineSymbol===" + scriptDefineSymbol);
    if (!sdkInstance) sdkInstance = std::make_shared<QSDKInstance>();
    QBaseData::gameChannel = QGameChannel::默认;
}
