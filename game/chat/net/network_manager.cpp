/*
 * Sets up the chat's connection and passes on what it receives. onCreated adds the connector,
 * hooks up OnMessageReceived and registers the reply kinds with their handlers. An arriving reply
 * may update the ids in SocialNet and then goes to the handlers of its exact type. World and guild
 * lines pass through newLines, which drops known ones and tells SaidLines of the rest; private
 * lines go straight to ChatManager.
 */
#include "game/chat/net/network_manager.h"

#include "game/chat/chat_manager.h"
#include "game/chat/net/net_protocols.h"
#include "game/chat/net/requests.h"
#include "game/chat/said_lines.h"
#include "game/chat/social_net.h"
#include "game/core/single_mono_once.h"
#include "game/sdk/qtm_log.h"

using namespace NetProtocols;

template class SingleMono<NetworkManager>;
DESCRIBE_TYPE(NetworkManager)

bool SendOutBehaviour::Send() const { return NetworkManager::Instance()->Connector->SendNetMessage(*this); }

void NetworkManager::onCreated() {
    Connector = object()->add<SocketConnector>();
    Connector->received = MessageHandler(this, &NetworkManager::OnMessageReceived);
    RegisterAll();
}

void NetworkManager::RegisterAll() {
    ProtoManager::AddProtocol<ServerRedirResponse>(REDIRECT_PROTOCOL, 0);
    ProtoManager::AddProtocol<LoginResponse>(MESSAGE_PROTOCOL, LOGIN_GAME_RESP);
    ProtoManager::AddProtocol<LiteResponse>(MESSAGE_PROTOCOL, GAME_NETLOGIC_RESP);
    ProtoManager::AddProtocol<ChatResponse>(MESSAGE_PROTOCOL, CHAT_RESPONSE);
    ProtoManager::AddProtocol<ChatBroardcastResponse>(MESSAGE_PROTOCOL, CHAT_BROARDCAST_RESPONSE);
    ProtoManager::AddProtocol<ServerInfoResponse>(MESSAGE_PROTOCOL, SERVER_INFO_RESPONSE);
    ProtoManager::AddProtocol<WorldChatCacheMessageResponse>(MESSAGE_PROTOCOL, UI_TYPE_CHAT_CACHE);
    RegisterHandler<LiteResponse>(MessageHandler(this, &NetworkManager::hearModules));
    RegisterHandler<WorldChatCacheMessageResponse>(MessageHandler(this, &NetworkManager::hearGuild));
    RegisterHandler<ChatResponse>(MessageHandler(this, &NetworkManager::hearPrivate));
}

void NetworkManager::OnMessageReceived(const Message& message) {
    if (!message.data) return QtmLog::Info("net", "unknown message, protocol: " + std::to_string(message.protocol));
    // Done before the handlers run, so that they see the new ids. A redirect leaves these fields 0
    // and would wipe the ids.
    if (message.protocol == MESSAGE_PROTOCOL) {
        SocialNet::cid = message.data->mReserved_2;
        SocialNet::eid = message.data->mReserved_3;
    }
    const Response& data = *message.data;
    // The loop runs over a copy, so a handler may register or unregister others meanwhile; that
    // counts from the next message. typeid gives the reply's actual class: a
    // ChatBroardcastResponse doesn't reach a handler for ChatResponse.
    for (auto& [kind, handler] : std::vector(mHandlerList))
        if (kind == typeid(data)) handler(message);
}

// ---- Lines --------------------------------------------------------------------------------------------------------

// The server numbers a channel's lines, and a reply names the last one's number: what it tells again after a break is
// left out.
static std::vector<ChatMsg> newLines(ChatManager::Channel channel, const std::vector<ChatMsg>& lines, uint64_t last) {
    std::vector<ChatMsg> result;
    for (size_t i = 0; i < lines.size(); i++) {
        // With three lines and last = 10, after is 2, 1, 0 and the numbers are 8, 9, 10. Where
        // last is too small, 0 is asked instead of a difference that would wrap round.
        const uint64_t after = lines.size() - 1 - i;
        if (!ChatManager::Instance()->isNew(channel, last > after ? last - after : 0)) continue;
        SaidLines::Instance()->Hear(channel, lines[i]);
        result.push_back(lines[i]);
    }
    return result;
}
static void addFamilyLines(const std::vector<ChatMsg>& lines, uint64_t last) {
    const auto added = newLines(ChatManager::Family, lines, last);
    // Only the last of the lines that are left gets true. It is known by its address, so the loop
    // must go by reference.
    for (const ChatMsg& line : added) ChatManager::Instance()->AddFamilyChat(line, &line == &added.back(), false);
}

void NetworkManager::hearModules(const Message& message) {
    // The cast holds because RegisterAll pairs this handler with LiteResponse and the dispatch
    // compares exact types.
    auto& reply = static_cast<const LiteResponse&>(*message.data);
    for (const ChatMsg& line : newLines(ChatManager::World, reply.worldLines, reply.mSeq))
        ChatManager::Instance()->AddWorldChat(line, true, false);
    if (!reply.familyLines.empty()) addFamilyLines(reply.familyLines, reply.mSeq);
    // The lines above are taken in whatever the result; only SayAgain needs a success.
    if (reply.mResult) return;
    if (reply.msgCode == C_UI_ENTER_SERVER) SaidLines::Instance()->SayAgain(ChatManager::World);
    if (reply.msgCode == C_UI_ALLY_CHAT_OPEN) SaidLines::Instance()->SayAgain(ChatManager::Family);
}
void NetworkManager::hearGuild(const Message& message) {
    addFamilyLines(static_cast<const WorldChatCacheMessageResponse&>(*message.data).lines, message.data->mSeq);
}
void NetworkManager::hearPrivate(const Message& message) {
    ChatManager::Instance()->AddChat(static_cast<const ChatResponse&>(*message.data).line);
}
