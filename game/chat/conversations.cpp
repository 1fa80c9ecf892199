// ChatManager's private side: conversations with single players, and lines to a group.
#include <filesystem>

#include "engine/base/files.h"
#include "engine/base/paths.h"
#include "game/chat/bars.h"
#include "game/chat/chat_manager.h"
#include "game/chat/heard.h"
#include "game/chat/net/requests.h"
#include "game/chat/social_net.h"
#include "game/chat/socket_manager.h"

// A file holds seven values about the other one, then five about each line.
constexpr char kBetween = '|';
constexpr size_t kOfTheOther = 7, kOfALine = 5;

// Several accounts may play on one device.
static std::string conversationFolder() { return userPath("chat/" + textOf(uint64_t(SocialNet::UserID)) + "/"); }
static std::string conversationFile(uint64_t otherId) { return conversationFolder() + textOf(otherId); }

std::string ChatManager::MakeChatDataStr(const ChatMsgData& talk) {
    std::string text =
        joinValues(kBetween, talk.otherId, talk.name, talk.icon, talk.level, talk.unreadNum, talk.face, talk.vip);
    for (const ChatMsgContent& line : talk.msgs)
        text += kBetween + joinValues(kBetween, line.srcUserId, line.type, line.time, line.content, line.redPacketOpen);
    return text;
}

void ChatManager::SaveChat(const ChatMsgData& talk) {
    replaceFileLater(conversationFile(talk.otherId), MakeChatDataStr(talk));
}

static std::optional<ChatMsgData> readConversation(const std::vector<std::string>& parts) {
    ChatMsgData talk;
    talk.name = parts[1];
    talk.icon = parts[2];
    if (!readPart(talk.otherId, parts[0]) || !readPart(talk.level, parts[3]) || !readPart(talk.unreadNum, parts[4]) ||
        !readPart(talk.face, parts[5]) || !readPart(talk.vip, parts[6]))
        return {};
    for (size_t at = kOfTheOther; at + kOfALine <= parts.size(); at += kOfALine) {
        ChatMsgContent line{.content = parts[at + 3], .time = parts[at + 2]};
        if (readPart(line.srcUserId, parts[at]) && readPart(line.type, parts[at + 1]) &&
            readPart(line.redPacketOpen, parts[at + 4]))
            talk.msgs.push_back(line);
    }
    return talk;
}
std::optional<ChatMsgData> ChatManager::LoadFromFile(uint64_t uid) {
    finishFiles();
    const std::string path = conversationFile(uid);
    std::error_code missing;
    if (!std::filesystem::file_size(path, missing) || missing) return {};
    const std::string text = readFile(path);
    const auto parts = split(text, std::string_view(&kBetween, 1));
    if (parts.size() < kOfTheOther) {
        std::filesystem::remove(path);
        return {};
    }
    std::optional<ChatMsgData> talk = readConversation(parts);
    if (!talk || MakeChatDataStr(*talk) != text) keepBytes(path, damagedName(path));  // the next line writes it anew
    return talk;
}

void ChatManager::LoadAll() {
    for (auto& file : std::filesystem::directory_iterator(conversationFolder())) {
        uint64_t uid;
        if (!readPart(uid, file.path().filename())) continue;
        std::optional<ChatMsgData> talk = LoadFromFile(uid);
        if (!talk) continue;
        talk->unreadNum = 0;
        chatMsgDatas[talk->otherId] = *talk;
    }
}

int ChatManager::UnReadNum() const {
    int sum = 0;
    for (auto& [uid, talk] : chatMsgDatas) sum += talk.unreadNum;
    return sum;
}

// ---- Lines that come, and the player's own ------------------------------------------------------------------------

// What has been said before is only read when it goes on.
ChatMsgData& ChatManager::conversationWith(uint64_t otherId) {
    auto [place, isNew] = chatMsgDatas.try_emplace(otherId);
    if (isNew) place->second = LoadFromFile(otherId).value_or(ChatMsgData());
    place->second.otherId = otherId;
    return place->second;
}

void ChatManager::AddChat(const ChatMsg& line) {
    const uint64_t player = SocialNet::UserID;
    const bool isOwn = line.srcUserId == player;
    const bool isForHim = !line.dstUserId || line.dstUserId == player;  // the server names no receiver to himself
    if (isOwn ? !line.dstUserId : !isForHim) return;

    ChatMsgData& talk = conversationWith(isOwn ? line.dstUserId : line.srcUserId);
    if (!isOwn) {  // what the player's own lines say of their writer isn't about the other one
        talk.hearWriter(line);
        talk.unreadNum++;
    }
    const bool isFace = line.msg.find("[表情]") != line.msg.npos && !line.srcIcon.empty();
    talk.msgs.push_back(
        {.srcUserId = line.srcUserId,
         .type = line.type == 1 ? ChatMsgContent::CHAT_TYPE_RED_PACKET : ChatMsgContent::CHAT_TYPE_NORMAL,
         .content = heardLine(isFace ? "[表情]#" + line.srcIcon : line.msg)});
    SaveChat(talk);
    talk.AddMsgCall(&talk);
}

void ChatManager::SendPrivate(bool, const ChatMsg& line) { SendPrivateChat(line); }
void ChatManager::SendPrivateChat(const ChatMsg& line) {
    SocketManager::Instance()->TrySend({this, [this, line](const std::string& problem) {
                                            if (!problem.empty()) return;
                                            if (ChatRequest(line).Send()) AddChat(line);
                                        }});
}

void ChatManager::SendWorld(const ChatMsg& line) {
    SocketManager::Instance()->TrySend({this, [this, line](const std::string& problem) {
                                            if (problem.empty()) ChatBroardcastRequest(groupId, line).Send();
                                        }});
}
void ChatManager::GroupId(const std::string& id) {
    groupId = id;
    if (!groupId.empty()) GetGroupIdCall();
}
