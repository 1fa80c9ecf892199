#pragma once
// Keeps the game connected with the chat server while the chat is open: finds the gateway, follows it to the server,
// logs in, stays in touch with a heartbeat, and finds its way back after every break. It never waits: what it says is
// heard in a later frame. Once the chat is closed it says goodbye, and nothing runs; who sends a line from elsewhere
// gets a connection for some seconds.
#include "game/core/single_mono.h"

struct Message;

class SocketManager : public SingleMono<SocketManager> {
public:
    enum State { SOCKET_OFFLINE, SOCKET_CONNECTING, SOCKET_ONLINE };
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
    State socketState = SOCKET_OFFLINE;
    int ConnectResult = CON_FREE;
    bool EnterChatServer = false;  // the server has let the player into its rooms
    bool isCollect = false;        // the first attempt has begun
    bool isLoggedIn() const { return ConnectResult == CON_SUCCESS_LOGIN; }
    bool isRefused = false;  // the last login was: the server belongs to another publisher's folder

    void SocketCollect();                   // begins the first attempt
    void Connect(Action<int> failed = {});  // nothing if one is under way; `failed` hears a result
    void Disconnect();
    static bool IsOnline();
    void SetConnectResult(int result);  // what has become of the attempt
    // Asks for a connection. `call` hears "" when it stands, else what to tell the player.
    void TrySend(Action<std::string> call);
    void TrySendOnRegist(Action<std::string> call) { TrySend(call); }
    Event<> OnDisconnect, OnConnected;
    Event<> OnGuildRefused;  // the room that the game takes for that of the player's guild isn't

    void onCreated() override;
    void onFrame() override;
    void onQuit() override;
    DESCRIBED

private:
    enum Step { AtGateway, LoggingIn, AskingForModule };  // of an attempt; each has a limit of its own
    void goOnTo(Step next);
    void reach(const std::string& host, int port);
    void lose(const std::string& why);
    void followRedirect(const Message& message);
    void logIn();
    void hearLogin(const Message& message);
    void hearModules(const Message& message);
    void checkModule(uint32_t module);
    void HandleMsgCode(uint32_t code, bool isDone);

    void sayGoodbye();
    void keepInTouch();
    void tryAgain();
    Routine TryConnect(Action<std::string> call);

    Step step = AtGateway;
    float patience = 0;       // seconds left for this step
    float heartBeatTime = 0;  // until the next heartbeat
    float trysendTime = 0;    // until the next attempt
    int heartBeatCount = 0;   // heartbeats without an answer
    float idleTime = 0;       // since somebody needed the connection
    Action<int> connectCB;
};
