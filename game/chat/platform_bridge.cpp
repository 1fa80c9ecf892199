#include "game/chat/platform_bridge.h"

#include "engine/base/bridge.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/base/web.h"
#include "game/chat/net/requests.h"
#include "game/chat/social_net.h"
#include "game/sdk/qkalvora.h"

Global<Ref<PlatformBridge>> PlatformBridge::Instance;
Global<Ref<ServerManager>> ServerManager::instance;
Global<ChooseServer> ServerManager::tempServer;
DESCRIBE_TYPE(PlatformBridge, calls(initCallback, packsCallback))
DESCRIBE_TYPE(ServerManager, fields(Server))

namespace {
constexpr const char *kAboard = "isAborad", *kSdk = "com.kalv.gamecenter.sdk.offline.api.SdkAPI";
constexpr const char* kPacks = "http://packs.vantorix.example/orvanta/getPacksList?app_id={0}&channel_id={1}";
constexpr int kTestChannel = 123456789;
}

// Only one other kind of phone has such copies.
bool PlatformBridge::iOSAboard() { return false; }
void PlatformBridge::setIOSAboard(bool is) { settings().set(kAboard, is ? "true" : "false"); }
bool PlatformBridge::isWendro() { return false; }

void PlatformBridge::initCallback(std::string) {
    GetUid();
    getPacksList();
    IsInitAPITing = false;
}
void PlatformBridge::packsCallback(std::string packs) { logDebug("packsCallback" + packs); }

void PlatformBridge::GetUid() { SocialNet::UserID = SocialNet::accountNumber(); }
void PlatformBridge::getPacksList() {
    if (isWendro()) return packsCallback("");
    if (AndroidClass::exists(kSdk)) AndroidClass(kSdk).call("getPacksListT", std::string("packsCallback"));
}
Routine PlatformBridge::getDate() {
    WebCall call = webGet(fillIn(kPacks, SocialNet::GameID, kTestChannel));
    co_await call;
    if (call.answer().problem.empty()) packsCallback(call.answer().text);
}

bool PlatformBridge::IsVyrIdTokenValide() { return SocialNet::accountNumber() && *token; }
std::string PlatformBridge::GetBundleVersion() {
    constexpr const char* kActivity = "com.vantorix.game.Activity";
    if (isWendro() || !AndroidClass::exists(kActivity)) return "";
    std::string version = AndroidClass(kActivity).call<std::string>("getGamePackageVersion");
    logDebug("package version : " + version);
    return version;
}

void ServerManager::onCreated() {
    instance = Ref<ServerManager>(this);
    FitSocketServer();
}
void ServerManager::FitSocketServer() {
    logDebug("FitSocketServer -> server : " + enumName(Server));
    tempServer = Server;
    if (Server == ChooseServer::Tessaloom_Online) PlatformBridge::setIOSAboard(false);
    RequestStless::sModId = RequestStless::FIRST_MODULE;
}

ServerIdJson ServerIdJson::Parse(const std::string& text) {
    ServerIdJson result;
    const Json data = result.read(text);
    if (result.isFine()) result.serverId = data["serverId"].integer();
    return result;
}
