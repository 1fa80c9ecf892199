#include "game/chat/chat_manager.h"

#include "game/chat/heard.h"
#include "game/core/single_mono_once.h"

template class SingleMono<ChatManager>;
DESCRIBE_TYPE(ChatManager)

void ChatMsgData::hearWriter(const ChatMsg& line) {
    name = heardName(line.srcName);
    icon = heardIcon(line.srcIcon);
    level = line.srcLevel;
    face = line.srcFace;
    vip = line.vip;
}

static ChatMsgData heardMsg(const ChatMsg& line) {
    ChatMsgData data;
    data.otherId = line.srcUserId;
    data.hearWriter(line);
    data.allyName = heardName(line.allyName);
    data.allyLevel = line.allyLevel;
    data.date = line.date;
    data.type = line.type == ChatMsg::Horn ? ChatMsg::Horn : ChatMsg::Normal;  // nobody else speaks for the system
    data.birthday = heardName(line.birthday);
    data.charmValue = line.charmValue;
    data.constellation = heardName(line.constellation);
    data.signature = heardLine(line.signature);
    data.city = heardName(line.city);
    data.msgs = {{.srcUserId = line.srcUserId, .content = heardLine(line.msg)}};
    return data;
}

// ---- Lines that come ----------------------------------------------------------------------------------------------

// They may come out of order: a new one can be faster than those that were asked for before it.
bool ChatManager::isNew(Channel channel, uint64_t number) {
    constexpr size_t kRemembered = 4 * MAX_WORLD_CHAT_COUNT;  // more than the server ever tells again
    std::set<uint64_t>& numbers = heard[channel];
    if (number && !numbers.insert(number).second) return false;
    if (numbers.size() > kRemembered) numbers.erase(numbers.begin());
    return true;
}

void ChatManager::tellListeners(bool cacheMsg) {
    GetWorldMsgCall(cacheMsg);
    GetWorldMsgEvent();
}

void ChatManager::AddWorldChat(const ChatMsg& line, bool local, bool cacheMsg) {
    if (!local) return;
    if (worldMsgDatas.size() >= MAX_WORLD_CHAT_COUNT) worldMsgDatas.erase(worldMsgDatas.begin());
    worldMsgDatas.push_back(heardMsg(line));
    tellListeners(cacheMsg);
}

// The guild's news stand among its lines, so these are kept in the order of their dates.
void ChatManager::addFamilyLine(ChatMsgData line) {
    auto isEarlier = [](const ChatMsgData& a, const ChatMsgData& b) { return a.date < b.date; };
    familyMsgDatas.insert(std::upper_bound(familyMsgDatas.begin(), familyMsgDatas.end(), line, isEarlier), line);
    if (familyMsgDatas.size() > MAX_FAMILY_CHAT_COUNT) familyMsgDatas.erase(familyMsgDatas.begin());
}
void ChatManager::AddFamilyChat(const ChatMsg& line, bool local, bool cacheMsg) {
    addFamilyLine(heardMsg(line));
    if (!local) return;
    for (const EventInfo& event : eventInfoList) AddEventInfo(event);
    tellListeners(cacheMsg);
}
void ChatManager::AddEventInfo(const EventInfo& event) {
    if (event.realmsg.empty() || !EventMsgs.insert(event.id).second) return;
    ChatMsgData line;
    line.type = ChatMsg::System;
    line.date = event.time;
    line.msgs = {{.content = heardLine(event.realmsg)}};  // players' names stand in it
    addFamilyLine(line);
}

void ChatManager::ForgetFamilyChat() {
    heard[Family].clear();
    EventMsgs.clear();
    familyMsgDatas.clear();
    for (const EventInfo& event : eventInfoList) AddEventInfo(event);
}
void ChatManager::ClearChatData() { worldMsgDatas.clear(); }
