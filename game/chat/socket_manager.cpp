#include "game/chat/socket_manager.h"

#include "game/core/single_mono_once.h"

template class SingleMono<SocketManager>;
DESCRIBE_TYPE(SocketManager)

void SocketManager::SocketCollect() { isCollect = true; }
void SocketManager::Connect() {}
void SocketManager::Connect(Action<int>) {}
void SocketManager::Disconnect() {
    EnterChatServer = false;
    ConnectResult = CON_FREE;
    OnDisconnect();
}
bool SocketManager::IsOnline() { return false; }
void SocketManager::SetConnectResult(int result) { ConnectResult = result; }
void SocketManager::TrySend(Action<std::string> call) { call("连接服务器失败，请稍后重试"); }
void SocketManager::TrySendOnRegist(Action<std::string> call) { TrySend(call); }
void SocketManager::HeartBeatResp() {}
