#include "game/chat/net/socket_connector.h"

#include "engine/base/data_stream.h"
#include "engine/base/log.h"
#include "game/chat/net/requests.h"

DESCRIBE_TYPE(SocketConnector)

std::optional<std::string> DataHolder::PopMessage() {
    constexpr size_t kHead = 4;
    if (Count() < kHead) return {};
    const int64_t length = DataStream(mRecvDataCache, 0, kHead, true).ReadInt32();
    if (length < 1 || length > int64_t(MOST)) throw std::runtime_error("[DataHolder Pop] wrong package length");
    if (Count() < kHead + size_t(length)) return {};
    std::string body = mRecvDataCache.substr(kHead, size_t(length));
    mRecvDataCache.erase(0, kHead + size_t(length));
    return body;
}

void SocketConnector::BindSocket(std::unique_ptr<NetSocket> socket) {
    Disconnect();
    mSocket = std::move(socket);
}

void SocketConnector::Connect(Action<std::string> broken) {
    connectCall = std::move(broken);
    try {
        mSocket->Connect();
        isConnecting = true;
    } catch (const SocketConnectionException& e) {
        connectCall(std::string("[SocketConnector connect] exception: ") + e.what());
    }
}

void SocketConnector::Disconnect() {
    isConnecting = isReceiving = false;
    mDataHolder.Reset();
    if (mSocket) mSocket->Disconnect();
}

bool SocketConnector::SendNetMessage(const SendOutBehaviour& message) {
    if (!IsConnected()) return false;
    DataStream body(true), frame(true);
    message.Serialize(body);
    frame.WriteUInt32(uint32_t(body.Length()));
    frame.WriteRaw(body.ToByteArray());
    return mSocket->Send(frame.ToByteArray());
}

// One message in a frame. Whoever hears it may close this connection and open another.
void SocketConnector::onFrame() {
    if (isConnecting && !mSocket->Connecting()) finishConnecting();
    if (!isReceiving) return;
    if (std::optional<Message> message = nextMessage()) received(*message);
}

void SocketConnector::finishConnecting() {
    isConnecting = false;
    const bool isOpen = mSocket->Connected();
    mDataHolder.PushData(mSocket->Receive());  // who has little to say may have hung up again
    isReceiving = isOpen || mDataHolder.Count();
    if (!isReceiving) connectCall(mSocket->Problem());
    for (const Action<>& callback : std::vector(mConnCallbackList)) callback();
}

std::optional<Message> SocketConnector::nextMessage() {
    const bool isOpen = mSocket->Connected();
    try {
        std::optional<std::string> body = mDataHolder.PopMessage();
        if (!body) {
            std::string data = mSocket->Receive();
            if (data.empty() && !isOpen) throw std::runtime_error(mSocket->Problem());
            mDataHolder.PushData(data);
            body = mDataHolder.PopMessage();
        }
        if (body) return Message::Deserialize(*body);
    } catch (const std::runtime_error& e) { breakOff(e.what()); }
    return {};
}

void SocketConnector::breakOff(const std::string& why) {
    logWarning("The chat's connection ends: " + why);
    Disconnect();
    connectCall(why);
}
