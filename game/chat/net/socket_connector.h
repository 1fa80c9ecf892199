#pragma once
// Turns the socket that is bound to it into a channel for messages. What can't be a message ends the connection.
#include "engine/core/component.h"
#include "game/chat/net/net_socket.h"
#include "game/chat/net/replies.h"

class SendOutBehaviour;

// Cuts what has come into frames: a length of four bytes, then as many bytes.
class DataHolder {
public:
    static constexpr size_t MOST = 1 << 20;  // in one frame
    void PushData(std::string_view data) { mRecvDataCache += data; }
    std::optional<std::string> PopMessage();  // without its length; throws a runtime_error if no frame begins like this
    size_t Count() const { return mRecvDataCache.size(); }
    void Reset() { mRecvDataCache.clear(); }

private:
    std::string mRecvDataCache;
};

class SocketConnector : public Component {
public:
    // `broken` hears why the connection couldn't be made, or ended without being asked to.
    void BindSocket(std::unique_ptr<NetSocket> socket);  // in place of the last one
    void Connect(Action<std::string> broken = {});
    void Disconnect();
    bool IsConnected() const { return mSocket && mSocket->Connected(); }
    NetSocket* Socket() const { return mSocket.get(); }

    // Run when an attempt is over, whatever came of it.
    void RegisterConnectCallback(Action<> callback) { mConnCallbackList.push_back(std::move(callback)); }
    void UnRegisterAllConnectCallback() { mConnCallbackList.clear(); }

    bool SendNetMessage(const SendOutBehaviour& message);
    MessageHandler received;

    void onFrame() override;
    DESCRIBED

private:
    void finishConnecting();
    std::optional<Message> nextMessage();
    void breakOff(const std::string& why);

    std::unique_ptr<NetSocket> mSocket;
    DataHolder mDataHolder;
    bool isConnecting = false, isReceiving = false;
    Action<std::string> connectCall;
    std::vector<Action<>> mConnCallbackList;
};
