#include "game/chat/new_chat_manager.h"

#include "game/chat/bars.h"
#include "game/chat/social_net.h"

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

static const std::vector<std::string> faceNames{"bqjx", "bqsx", "bqjy", "bqsb", "bqbq", "bqfh", "bqgl", "bqsmm"};

int NewChatManager::ParseFaceIndex(const std::string& text) {
    const auto parts = split(text, "#");
    const int index = parts.size() > 1 ? readInt(parts[1], 0) - 1 : 0;
    return index >= 0 && index < int(faceNames.size()) ? index : 0;
}
std::string NewChatManager::getBaseFaceName(const std::string& text) { return faceNames[ParseFaceIndex(text)]; }
