#pragma once
// The chat as it was before its panel: three pages above one input line. The developers' page "Chat" opens it, and has
// small tests of today's chat.
#include "game/chat/chat_msg.h"
#include "game/core/single_mono.h"

class DataStream;
class InputField;

class NewChatDialog : public Component {
public:
    static constexpr float TALK_CD_TIME = 1;
    void OnFamilyChatClicked();
    void OnWorldChatClicked() { open(WorldChatPage, true); }
    void OnSystemInfoClicked() { open(SystemInfoPage, false); }
    void OnSend();                 // to the guild, with its page open; once a second
    void ClearAllFamilyMessage();  // from its page
    void OnClose() { object()->destroy(); }
    void AftGetWorldMsg(bool cacheMsg);  // a line has come: its page says how many there are
    DESCRIBED

private:
    void open(ObjectRef page, bool canWrite);
    void ChatCDCall() {}
    ObjectRef WorldChatPage, FamilyChatPage, SystemInfoPage, MessageEditor;
};

// On the guild's page: the room is entered when it opens.
class NewChatDiaog_FamilyChatHandler : public Component {
public:
    void onEnabled() override;
    void onDisabled() override;
    Ref<NewChatDialog> dialog;
    DESCRIBED
};

// On the world's page: the dialog hears of its lines.
class NewChatDiaog_WorldChatHandler : public Component {
public:
    void onStarted() override;
    Ref<NewChatDialog> dialog;
    DESCRIBED
};

// Fills what the player would say next, to look at it.
class TestSendWorldMsg : public Component {
public:
    void Enter();
    void SendMsg();
    DESCRIBED

private:
    Ref<InputField> Input;
};

// Beside the chat's panel: its lists by turns, each for two seconds.
class ChatPanelExample : public Component {
public:
    Routine DebugChat();
    DESCRIBED
};

// Bodies of messages that nothing sends
struct TestChatMsg {
    int first = 1, second = 2;
    std::string third = "3";
    void Serialize(DataStream& out) const;
    void Deserialize(DataStream& in) const;  // only reads on behind them
};
struct TestChatBroadcastMsg : TestChatMsg {
    TestChatBroadcastMsg() : TestChatMsg{4, 5, "6"} {}
};
