// The developers' page on the chat: tests of its panel, and the dialog that was there before.
#include "game/core/developer_page.h"

#include "engine/base/data_stream.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "game/chat/chat_panel.h"
#include "game/chat/new_chat_dialog.h"
#include "game/chat/new_chat_manager.h"
#include "game/chat/socket_manager.h"
#include "game/core/panel_name.h"
#include "game/ui/ui_manager.h"

static std::string bytesOf(const TestChatMsg& body) {
    DataStream stream(true);
    body.Serialize(stream);
    std::string text;
    for (unsigned char byte : stream.ToByteArray()) text += " " + textOf(int(byte));
    stream.Position(0);
    body.Deserialize(stream);  // throws if it finds less than was written
    return text;
}

static std::string chatText(const std::string&) {
    auto store = ChatManager::Instance();
    return fillIn("{0}. Lines of the world: {1}, of the guild: {2}\nWhat is said next: {3}\n",
                  SocketManager::Instance()->isLoggedIn() ? "Connected" : "Not connected", store->worldMsgDatas.size(),
                  store->familyMsgDatas.size(), NewChatManager::Instance()->playerChatMsg().ToString()) +
           "\nBytes of the test messages:" + bytesOf(TestChatMsg()) + " and" + bytesOf(TestChatBroadcastMsg());
}

static std::function<void(const std::string&)> inPanel(std::function<void(WChatPanel&)> test) {
    return [test](const std::string&) {
        Object::find("Developer")->hide();
        UIManagerBase::Instances()->OpenPanel(PanelName::Chat_Window);
        if (auto panel = WChatPanel::Instance(); panel && panel->active()) test(*panel);
    };
}

static const DeveloperPage chatPage("Chat", chatText,
                                    {{"Long line", inPanel(&WChatPanel::Addmsg)},
                                     {"Input as a line", inPanel(&WChatPanel::SendInput)},
                                     {"Pictures", inPanel(&WChatPanel::Test)},
                                     {"Log", inPanel(&WChatPanel::LogMsg)},
                                     {"Lists by turns", inPanel([](WChatPanel& panel) {
                                          auto turns = panel.object()->getOrAdd<ChatPanelExample>();
                                          panel.HideEmoji();
                                          turns->start(turns->DebugChat());
                                      })},
                                     {"Old dialog", [](const std::string&) {
                                          Object::find("Developer")->hide();
                                          if (!findFirst<NewChatDialog>()) makeFrom("OldChat");
                                      }}});
