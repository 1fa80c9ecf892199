#pragma once
// All lines that this game has heard: of the world, of the player's guild, and private ones. What others have written
// comes out of here fit to be shown: forbidden words are masked, markup is what the chat allows, and no text is
// endless.
#include <map>
#include <set>
#include <vector>

#include "game/chat/chat_msg.h"
#include "game/core/single_mono.h"
#include "game/guild/union_records.h"

struct ChatMsgContent {
    enum Kind { CHAT_TYPE_NORMAL = 0, CHAT_TYPE_RED_PACKET = 1 };
    uint64_t srcUserId = 0;
    int type = CHAT_TYPE_NORMAL;
    std::string content, time;
    int redPacketOpen = 0;
};

// One line of a channel, or a whole private conversation.
struct ChatMsgData {
    uint64_t otherId = 0;  // who wrote the line; with whom the player talks
    std::string name, icon;
    int level = 0, unreadNum = 0;
    std::vector<ChatMsgContent> msgs;
    Action<ChatMsgData*> AddMsgCall;  // a private line has come
    int face = 0, vip = 0;
    std::string allyName;
    int allyLevel = 0;
    std::string date;
    int type = ChatMsg::Normal;
    std::string birthday;
    int charmValue = 0;
    std::string constellation, signature, city;

    const std::string& text() const { return msgs.front().content; }  // of a line
    void ZeroUnReadNum() { unreadNum = 0; }
    void hearWriter(const ChatMsg& line);  // what it says of him who wrote it
};

class ChatManager : public SingleMono<ChatManager> {
public:
    static constexpr size_t MAX_WORLD_CHAT_COUNT = 100, MAX_FAMILY_CHAT_COUNT = 100;

    // ---- Lines that come. The server numbers those of a channel; it tells the last ones again after each break.
    enum Channel { World, Family };
    bool isNew(Channel channel, uint64_t number);  // and takes note; always, if they have no numbers (0)
    void AddWorldChat(const ChatMsg& line, bool local, bool cacheMsg);
    // `local` is the last one of those that come together: only then the listeners hear of them.
    void AddFamilyChat(const ChatMsg& line, bool local, bool cacheMsg);
    void AddEventInfo(const EventInfo& event);  // once each
    void AddChat(const ChatMsg& line);          // a private one

    // ---- To be shown, the oldest first
    std::vector<ChatMsgData> worldMsgDatas, familyMsgDatas;
    Event<bool> GetWorldMsgCall;           // a line has come, whichever channel; true: out of a cache
    Event<> GetWorldMsgEvent;              // the same, afterwards
    std::vector<EventInfo> eventInfoList;  // the guild's news as they were fetched last
    void ForgetFamilyChat();               // the guild's channel is entered anew: its lines come again, its news stay
    void ClearChatData();                  // the world's

    // ---- Private conversations, each in a file of its own
    std::map<uint64_t, ChatMsgData> chatMsgDatas;
    void SendPrivate(bool online, const ChatMsg& line);
    void SendPrivateChat(const ChatMsg& line);
    void LoadAll();
    int UnReadNum() const;

    // ---- To a group
    void SendWorld(const ChatMsg& line);
    const std::string& GroupId() const { return groupId; }
    void GroupId(const std::string& id);
    Action<> GetGroupIdCall;
    DESCRIBED

private:
    ChatMsgData& conversationWith(uint64_t otherId);
    static std::optional<ChatMsgData> LoadFromFile(uint64_t uid);
    static void SaveChat(const ChatMsgData& talk);
    static std::string MakeChatDataStr(const ChatMsgData& talk);

    void addFamilyLine(ChatMsgData line);
    void tellListeners(bool cacheMsg);
    std::string groupId;
    std::set<uint64_t> heard[2];  // the last numbers, by channel
    std::set<std::string> EventMsgs;
};
