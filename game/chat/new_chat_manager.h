#pragma once
// What the player is about to send, and the rooms he enters.
#include "game/chat/chat_msg.h"
#include "game/core/single_mono.h"

class NewChatManager : public SingleMono<NewChatManager> {
public:
    // Keeps what the last sender wrote into it: set each value that is to be sent.
    ChatMsg& playerChatMsg();
    void EnterFamilyChat();  // the server answers with what was said last in the guild
    void LeaveFamilyChat() {}
    void TryEnterWorldChatRoom(bool force);

    static int ParseFaceIndex(const std::string& text);  // "[表情]#3" is 2
    static std::string getBaseFaceName(const std::string& text);
    DESCRIBED

private:
    std::optional<ChatMsg> _chatMsg;
};
