#include "game/chat/new_chat_dialog.h"

#include "engine/base/data_stream.h"
#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/routine.h"
#include "engine/screen/controls.h"
#include "game/chat/chat_panel.h"
#include "game/chat/net/net_protocols.h"
#include "game/chat/net/requests.h"
#include "game/chat/new_chat_manager.h"
#include "game/core/time_data_manager.h"

DESCRIBE_TYPE(NewChatDialog, fields(WorldChatPage, FamilyChatPage, SystemInfoPage, MessageEditor),
              calls(OnFamilyChatClicked, OnWorldChatClicked, OnSystemInfoClicked, OnSend, ClearAllFamilyMessage,
                    OnClose))
DESCRIBE_TYPE(NewChatDiaog_FamilyChatHandler, fields(dialog))
DESCRIBE_TYPE(NewChatDiaog_WorldChatHandler, fields(dialog))
DESCRIBE_TYPE(TestSendWorldMsg, fields(Input), calls(Enter, SendMsg))
DESCRIBE_TYPE(ChatPanelExample)

static ChatMsg& nextLine(const std::string& text, int usualVip) {
    ChatMsg& line = NewChatManager::Instance()->playerChatMsg();
    line.msg = text;
    line.srcIcon = "";
    line.vip = settings().integer("QtmVip", usualVip);
    line.date = TimeDataManager::NowTime().text();
    return line;
}

void NewChatDialog::OnFamilyChatClicked() {
    for (ChatMsgData& line : ChatManager::Instance()->familyMsgDatas) line.ZeroUnReadNum();
    open(FamilyChatPage, true);
}
void NewChatDialog::open(ObjectRef page, bool canWrite) {
    for (ObjectRef one : {WorldChatPage, FamilyChatPage, SystemInfoPage}) one->setActive(one == page);
    MessageEditor->setActive(canWrite);
}
void NewChatDialog::AftGetWorldMsg(bool) {
    WorldChatPage->below<Label>()->text = fillIn("世界频道有{0}条消息", ChatManager::Instance()->worldMsgDatas.size());
}

void NewChatDialog::OnSend() {
    if (isCalling(&NewChatDialog::ChatCDCall)) return;
    callLater(TALK_CD_TIME, &NewChatDialog::ChatCDCall);
    const ChatMsg& line = nextLine("输入的聊天信息", 0);
    if (!WorldChatPage->active() && FamilyChatPage->active())
        FmRequest::Send(NetProtocols::C_UI_ALLY_CHAT, "w", {line.ToString()});
}
void NewChatDialog::ClearAllFamilyMessage() {
    for (ObjectRef line : FamilyChatPage->children()) line->destroy();
}

void NewChatDiaog_FamilyChatHandler::onEnabled() { NewChatManager::Instance()->EnterFamilyChat(); }
void NewChatDiaog_FamilyChatHandler::onDisabled() { dialog->ClearAllFamilyMessage(); }

void NewChatDiaog_WorldChatHandler::onStarted() {
    ChatManager::Instance()->GetWorldMsgCall.add(dialog.get(), &NewChatDialog::AftGetWorldMsg);
    dialog->AftGetWorldMsg(true);
}

void TestSendWorldMsg::Enter() { NewChatManager::Instance()->EnterFamilyChat(); }
void TestSendWorldMsg::SendMsg() {
    if (Input->text.empty()) return;
    logDebug(Input->text);
    nextLine(Input->text, 100);
}

Routine ChatPanelExample::DebugChat() {
    for (int type : {1, 0, 2, 0}) {
        get<WChatPanel>()->Rebuild(type);
        co_await realSeconds(2);
    }
}

void TestChatMsg::Serialize(DataStream& out) const {
    out.WriteSInt32(first);
    out.WriteSInt32(second);
    out.WriteString16(third);
}
void TestChatMsg::Deserialize(DataStream& in) const {
    for (int i = 0; i < 2; i++) in.ReadSInt32();
    in.ReadString16();
}
