#pragma once
// The horn bar in the chat: what was said last through a horn, and a line to answer it at once.
#include "game/chat/chat_panel.h"

class Toggle;

class WorldMsgUI : public Component {
public:
    void SendMsg();  // where the chat is; through a horn, if that is switched on
    void ShowWorldMsg();
    void ShowBighornMsg(const ChatMsgData& line);
    void onStarted() override;
    DESCRIBED

private:
    Ref<InputField> msgInput;
    Ref<Toggle> isHorn;
    ObjectRef Hornhead;  // all that shows the line
    Ref<Label> HornText;
};
