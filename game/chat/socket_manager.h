#pragma once
// Keeps the game connected with the chat server while the chat is open: finds the gateway, follows it to the server,
// logs in, stays in touch with a heartbeat, and finds its way back after every break.
#include "game/core/single_mono.h"

class SocketManager : public SingleMono<SocketManager> {
public:
    enum State { SOCKET_OFFLINE, SOCKET_CONNECTING, SOCKET_ONLINE, SOCKET_ERROR };
    enum Result {
        CON_FREE = -2,
        CON_CONNECTING,
        CON_SUCCESS,
        CON_FAIL_QUICK_REG,
        CON_FAIL_WEB_LOGIN,
        CON_FAIL_GATE,
        CON_FAIL_LOGIN,
        CON_SUCCESS_LOGIN
    };
    int ConnectResult = CON_FREE;
    bool EnterChatServer = false;  // the server has let the player into its rooms
    bool isCollect = false;        // the first attempt has begun
    bool isLoggedIn() const { return ConnectResult == CON_SUCCESS_LOGIN; }

    void SocketCollect();  // begins the first attempt
    void Connect();
    void Connect(Action<int> cb);
    void Disconnect();
    static bool IsOnline();
    void SetConnectResult(int result);
    // Asks for a connection. `call` hears "" when it stands, else what to tell the player.
    void TrySend(Action<std::string> call);
    void TrySendOnRegist(Action<std::string> call);
    static void HeartBeatResp();
    Event<> OnDisconnect, OnConnected;
    DESCRIBED
};
