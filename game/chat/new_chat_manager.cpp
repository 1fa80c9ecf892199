#include "game/chat/new_chat_manager.h"

#include "engine/base/text.h"
#include "game/chat/net/net_protocols.h"
#include "game/chat/net/requests.h"
#include "game/chat/social_net.h"
#include "game/core/single_mono_once.h"
#include "game/guild/union_manager.h"

template class SingleMono<NewChatManager>;
DESCRIBE_TYPE(NewChatManager)

ChatMsg& NewChatManager::playerChatMsg() {
    constexpr int kUsualFace = 14;
    if (!_chatMsg)
        _chatMsg = {.srcUserId = SocialNet::UserID,
                    .srcLevel = 1,
                    .srcName = "玩家名字",
                    .srcFace = kUsualFace,
                    .birthday = "..",
                    .charmValue = 1,
                    .constellation = "..",
                    .signature = "..",
                    .city = "..",
                    .familyRedpackId = 1};
    return *_chatMsg;
}

void NewChatManager::EnterFamilyChat() {
    const int guild = UnionManager::MyUnionID();
    if (guild > 0) FmRequest::Send(NetProtocols::C_UI_ALLY_CHAT_OPEN, "ii", {SocialNet::serverId(), guild});
}
void NewChatManager::TryEnterWorldChatRoom(bool) { FmRequest::Send(NetProtocols::C_UI_CHAT_GROUP_ENTER, "i", {1}); }

static const std::vector<std::string> faceNames{"bqjx", "bqsx", "bqjy", "bqsb", "bqbq", "bqfh", "bqgl", "bqsmm"};

int NewChatManager::ParseFaceIndex(const std::string& text) {
    const auto parts = split(text, "#");
    const int index = parts.size() > 1 ? readInt(parts[1], 0) - 1 : 0;
    return index >= 0 && index < int(faceNames.size()) ? index : 0;
}
std::string NewChatManager::getBaseFaceName(const std::string& text) { return faceNames[ParseFaceIndex(text)]; }
