#include "game/chat/said_lines.h"

#include "engine/core/clock.h"
#include "game/chat/net/net_protocols.h"
#include "game/chat/net/requests.h"
#include "game/chat/social_net.h"
#include "game/chat/socket_manager.h"
#include "game/core/single_mono_once.h"

template class SingleMono<SaidLines>;
DESCRIBE_TYPE(SaidLines)

void SaidLines::onCreated() {
    SocketManager::Instance()->OnDisconnect.add(this, [this] {
        for (Said& one : all) one.isDoubtful = true;
    });
}

static bool sendLine(ChatManager::Channel channel, const ChatMsg& line) {
    const bool isGuild = channel == ChatManager::Family;
    return FmChatRequest(isGuild ? NetProtocols::C_UI_ALLY_CHAT : NetProtocols::C_UI_CHAT, line).Send();
}

bool SaidLines::Say(ChatManager::Channel channel, const ChatMsg& line) {
    if (!sendLine(channel, line)) return false;
    all.push_back({channel, line, Clock::real()});
    return true;
}

void SaidLines::Hear(ChatManager::Channel channel, const ChatMsg& line) {
    if (line.srcUserId != SocialNet::UserID) return;
    const auto isIt = [&](const Said& one) {
        return one.channel == channel && one.line.msg.starts_with(line.msg);  // the server cuts long ones
    };
    if (const auto found = std::ranges::find_if(all, isIt); found != all.end()) all.erase(found);
}

void SaidLines::SayAgain(ChatManager::Channel channel) {
    constexpr double kTopical = 60;  // seconds; who comes back later talks of something else
    std::erase_if(all, [](const Said& one) { return Clock::real() - one.at > kTopical; });
    for (Said& one : all)
        if (one.channel == channel && one.isDoubtful) one.isDoubtful = !sendLine(channel, one.line);
}
