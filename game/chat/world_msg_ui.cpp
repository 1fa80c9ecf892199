#include "game/chat/world_msg_ui.h"

#include "engine/screen/controls.h"

DESCRIBE_TYPE(WorldMsgUI, fields(msgInput, isHorn, Hornhead, HornText), calls(SendMsg))

void WorldMsgUI::onStarted() { ChatManager::Instance()->GetWorldMsgEvent.add(this, &WorldMsgUI::ShowWorldMsg); }

void WorldMsgUI::ShowWorldMsg() {
    const auto& lines = ChatManager::Instance()->worldMsgDatas;
    if (!lines.empty() && lines.back().type == ChatMsg::Horn) ShowBighornMsg(lines.back());
}
void WorldMsgUI::ShowBighornMsg(const ChatMsgData& line) {
    Hornhead->show();
    HornText->text = line.text();
}

void WorldMsgUI::SendMsg() {
    const ChatType channel = object()->above<WChatPanel>()->chatType;
    if (channel != ChatType::World && channel != ChatType::Family) return;
    if (msgInput->text.empty()) return;
    if (WChatPanel::Say(channel, msgInput->text, isHorn->isOn() ? ChatMsg::Horn : ChatMsg::Normal)) msgInput->set("");
}
