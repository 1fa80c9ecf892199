#pragma once
// The chat as it was before its panel: three pages above one input line. The game's own templates don't hold it any
// more.
#include "game/chat/chat_msg.h"
#include "game/core/single_mono.h"

class InputField;

class NewChatDialog : public Component {
public:
    static constexpr float TALK_CD_TIME = 1;
    void OnFamilyChatClicked();
    void OnWorldChatClicked() { MessageEditor->setActive(true); }
    void OnSystemInfoClicked() { MessageEditor->setActive(false); }
    void OnSend();                 // to the guild, with its page open; once a second
    void ClearAllFamilyMessage();  // from its page
    DESCRIBED

private:
    void ChatCDCall() {}
    ObjectRef WorldChatPage, FamilyChatPage, MessageEditor;
};

// On the guild's page: the room is entered when it opens.
class NewChatDiaog_FamilyChatHandler : public Component {
public:
    void onEnabled() override;
    void onDisabled() override;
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
