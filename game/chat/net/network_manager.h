#pragma once
// The one connection with the chat's servers, and who hears which reply:
//     NetworkManager::Instance()->RegisterHandler<LoginResponse>(MessageHandler(this, &SocketManager::hearLogin));
#include <typeindex>

#include "game/chat/net/socket_connector.h"
#include "game/core/single_mono.h"

class NetworkManager : public SingleMono<NetworkManager> {
public:
    Ref<SocketConnector> Connector;

    // Handlers of a kind run in the order they came.
    template <class T>
    void RegisterHandler(MessageHandler handler) {
        mHandlerList.emplace_back(typeid(T), std::move(handler));
    }
    template <class T>
    void UnregisterHandler() {
        std::erase_if(mHandlerList, [](auto& one) { return one.first == typeid(T); });
    }
    template <class T>
    void UnregisterHandler(const MessageHandler& handler) {
        std::erase(mHandlerList, std::pair(std::type_index(typeid(T)), handler));
    }

    void onCreated() override;
    DESCRIBED

private:
    void RegisterAll();
    void OnMessageReceived(const Message& message);
    void hearModules(const Message& message);
    void hearGuild(const Message& message);
    void hearPrivate(const Message& message);
    std::vector<std::pair<std::type_index, MessageHandler>> mHandlerList;
};
