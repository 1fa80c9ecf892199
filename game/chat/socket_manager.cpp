#include "game/chat/socket_manager.h"

#include "engine/base/bridge.h"
#include "engine/base/options.h"
#include "engine/base/settings_store.h"
#include "game/chat/net/net_protocols.h"
#include "game/chat/net/network_manager.h"
#include "game/chat/net/requests.h"
#include "game/chat/social_net.h"
#include "game/core/panel_name.h"
#include "game/core/single_mono_once.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/qtm_log.h"
#include "game/ui/ui_manager.h"

using namespace NetProtocols;

template class SingleMono<SocketManager>;
DESCRIBE_TYPE(SocketManager)

// All in seconds of real time: the servers don't stand still while the game does.
constexpr float kPatience = 10, HEART_BEAT_TIME = 60, kRetry = .5f, kModuleRetry = 2, kMostIdle = 10;
constexpr int kMostUnanswered = 3;

static const Option gatewayOption(
    "chat-gateway", "HOST:PORT",
    "talk with the players of this chat server; both games must share the publisher's folder");
static std::string askPublisher(const char* operation) {
    constexpr const char* kServer = "com.vantorix.publisher.Chat";
    return AndroidClass::exists(kServer) ? AndroidClass(kServer).call<std::string>(operation) : "";
}
static Ref<SocketConnector> connector() { return NetworkManager::Instance()->Connector; }
static void note(const std::string& text) { QtmLog::Info("net", text); }

void SocketManager::onCreated() {
    auto hub = NetworkManager::Instance();
    hub->RegisterHandler<ServerRedirResponse>(MessageHandler(this, &SocketManager::followRedirect));
    hub->RegisterHandler<LoginResponse>(MessageHandler(this, &SocketManager::hearLogin));
    hub->RegisterHandler<LiteResponse>(MessageHandler(this, &SocketManager::hearModules));
    QKalvora::OnInit(Action<>(this, [] { SocialNet::UserID = SocialNet::accountNumber(); }));
}

// ---- An attempt: the gateway names the chat server, that lets the player in, and names the module for his requests -

void SocketManager::SocketCollect() {
    if (!std::exchange(isCollect, true)) TrySend({});
}

void SocketManager::Connect(Action<int> failed) {
    if (ConnectResult != CON_FREE) return;
    note("SocketManager To Connect");
    ConnectResult = CON_CONNECTING;
    socketState = SOCKET_CONNECTING;
    heartBeatCount = 0;
    idleTime = 0;
    connectCB = std::move(failed);
    goOnTo(AtGateway);
    if (!SocialNet::accountNumber()) return lose("nobody has logged in");
    SocialNet::learnServer();  // while the gateway is looked for
    const auto gateway = readAddress(gatewayOption ? gatewayOption.text() : askPublisher("gateway"));
    if (!gateway) return lose("there is no gateway yet");
    reach(gateway->host, gateway->port);
}

void SocketManager::goOnTo(Step next) {
    step = next;
    patience = kPatience;
}
void SocketManager::reach(const std::string& host, int port) {
    connector()->BindSocket(std::make_unique<NetSocket>(host, port));
    connector()->Connect(Action<std::string>(this, &SocketManager::lose));
}
void SocketManager::lose(const std::string& why) {
    note("Connection failed: " + why);
    SetConnectResult(step == LoggingIn ? CON_FAIL_LOGIN : CON_FAIL_GATE);
}

void SocketManager::followRedirect(const Message& message) {
    if (ConnectResult != CON_CONNECTING || step != AtGateway) return;
    auto& reply = static_cast<const ServerRedirResponse&>(*message.data);
    note("Redirected Connection. Host: " + reply.mRedirHost + " Port: " + std::to_string(reply.mRedirPort));
    goOnTo(LoggingIn);
    connector()->UnRegisterAllConnectCallback();
    connector()->RegisterConnectCallback(Action<>(this, &SocketManager::logIn));
    reach(reply.mRedirHost, reply.mRedirPort);
}

void SocketManager::logIn() {
    connector()->UnRegisterAllConnectCallback();
    LoginRequest(SocialNet::accountNumber(), askPublisher("ticket") + QKalvora::UID()).Send();
}

void SocketManager::hearLogin(const Message& message) {
    if (ConnectResult != CON_CONNECTING || step != LoggingIn) return;
    isRefused = message.data->mResult;
    if (isRefused) return lose("connect esb server failed");
    note("now, can enter game server");
    if (RequestStless::isChangeId) return SetConnectResult(CON_SUCCESS_LOGIN);
    goOnTo(AskingForModule);
    FmRequest::Send(C_CONNECT_SERVER, "i", {SocialNet::serverId()});
}

void SocketManager::checkModule(uint32_t module) {
    if (module == RequestStless::sModId) return SetConnectResult(CON_SUCCESS_LOGIN);
    note("another module: " + std::to_string(module));
    RequestStless::isChangeId = true;
    RequestStless::sModId = module;
    Disconnect();
    trysendTime = kModuleRetry;
}

void SocketManager::SetConnectResult(int result) {
    if (ConnectResult == CON_FREE) return connector()->Disconnect();
    if (result == ConnectResult) return;
    note("set connectResult >> " + std::to_string(result));
    if (result == CON_SUCCESS_LOGIN) {
        ConnectResult = result;
        socketState = SOCKET_ONLINE;
        heartBeatTime = HEART_BEAT_TIME;
        return OnConnected();
    }
    const Action<int> failed = connectCB;
    Disconnect();
    failed(result);
}

void SocketManager::Disconnect() {
    const bool wasFree = ConnectResult == CON_FREE;
    EnterChatServer = false;
    socketState = SOCKET_OFFLINE;
    ConnectResult = CON_FREE;
    connectCB = {};
    connector()->Disconnect();
    if (!wasFree) OnDisconnect();
}

// ---- What the server answers --------------------------------------------------------------------------------------

void SocketManager::hearModules(const Message& message) {
    auto& reply = static_cast<const LiteResponse&>(*message.data);
    if (reply.isServerRefused) return lose("the server has no module for this game");
    if (reply.server) checkModule(uint32_t(reply.server->modId));
    HandleMsgCode(LiteResponse::ConvertMsgCode(reply.msgCode), reply.mResult == 0);
}

void SocketManager::HandleMsgCode(uint32_t code, bool isDone) {
    switch (code) {
        case LiteResponse::ConvertMsgCode(C_HEART_BEAT): heartBeatCount = 0; break;
        case LiteResponse::ConvertMsgCode(C_EXIT_SERVER): Disconnect(); break;
        case C_UI_ENTER_SERVER: EnterChatServer = true; break;
        case C_UI_ALLY_DISSOLVE: FmRequest::Send(C_UI_ALLY_INFORMATION_VIEW); break;
        case C_UI_ALLY_CHAT_OPEN:
            if (!isDone) OnGuildRefused();
            break;
        case C_UI_CHEAT_PLAYER:
            if (isDone) settings().set("Had_Send_Msg_DbEmpty", 1);
            break;
    }
}

// ---- While the chat is open ---------------------------------------------------------------------------------------

static bool isChatOpen() {
    auto ui = findFirst<UIManagerBase>();
    return ui && ui->PanelOpen(PanelName::Chat_Window);
}

void SocketManager::onFrame() {
    if (ConnectResult == CON_CONNECTING && (patience -= Clock::unscaledDelta()) < 0)
        lose(step == LoggingIn ? "login redirect server timeout" : "no answer in time");
    if (!isChatOpen()) {
        if (socketState != SOCKET_CONNECTING) idleTime += Clock::unscaledDelta();
        if (idleTime > kMostIdle && socketState != SOCKET_OFFLINE) sayGoodbye();
        return;
    }
    idleTime = kMostIdle + 1;  // the connection ends with the chat
    if (IsOnline()) keepInTouch();
    else if (socketState == SOCKET_OFFLINE) tryAgain();
}

bool SocketManager::IsOnline() {
    auto session = Instance();
    if (session->socketState != SOCKET_ONLINE) return false;
    if (connector()->IsConnected()) return true;
    note("socket connection is broken");
    session->Disconnect();
    return false;
}

void SocketManager::keepInTouch() {
    heartBeatTime -= Clock::unscaledDelta();
    if (heartBeatTime > 0) return;
    heartBeatTime = HEART_BEAT_TIME;
    FmRequest::Send(C_HEART_BEAT);
    if (++heartBeatCount <= kMostUnanswered) return;
    Disconnect();
    TrySend({});
}

void SocketManager::tryAgain() {
    trysendTime -= Clock::unscaledDelta();
    if (trysendTime > 0) return;
    trysendTime = kRetry;
    TrySend({});
}

void SocketManager::TrySend(Action<std::string> call) {
    if (IsOnline()) return call("");
    if (socketState == SOCKET_CONNECTING) return call("正在连接服务器，请稍等");
    if (!QKalvora::IsHaveInternet()) return call("请打开网络后重试");
    start(TryConnect(call));
}
Routine SocketManager::TryConnect(Action<std::string> call) {
    Connect();
    while (socketState == SOCKET_CONNECTING) co_await nextFrame();
    call(socketState == SOCKET_ONLINE ? "" : "连接服务器失败，请稍后重试");
}

void SocketManager::sayGoodbye() {
    if (connector()->IsConnected()) FmRequest::Send(C_EXIT_SERVER);
    Disconnect();
}
void SocketManager::onQuit() { sayGoodbye(); }
