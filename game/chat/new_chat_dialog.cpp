#include "game/chat/new_chat_dialog.h"

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/screen/controls.h"
#include "game/chat/chat_manager.h"
#include "game/chat/net/net_protocols.h"
#include "game/chat/net/requests.h"
#include "game/chat/new_chat_manager.h"
#include "game/core/time_data_manager.h"

DESCRIBE_TYPE(NewChatDialog, fields(WorldChatPage, FamilyChatPage, MessageEditor),
              calls(OnFamilyChatClicked, OnWorldChatClicked, OnSystemInfoClicked, OnSend, ClearAllFamilyMessage))
DESCRIBE_TYPE(NewChatDiaog_FamilyChatHandler, fields(dialog))
DESCRIBE_TYPE(TestSendWorldMsg, fields(Input), calls(Enter, SendMsg))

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
    MessageEditor->setActive(true);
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

void TestSendWorldMsg::Enter() { NewChatManager::Instance()->EnterFamilyChat(); }
void TestSendWorldMsg::SendMsg() {
    if (Input->text.empty()) return;
    logDebug(Input->text);
    nextLine(Input->text, 100);
}
