#pragma once
// The chat: what the world and the guild say, an input line, and horns for what everybody should hear. The head beside
// a line leads to its writer's profile. Lines are shown when the server tells them, the player's own, too.
#include "game/chat/chat_manager.h"
#include "game/ui/base_panel.h"

class Button;
class InputField;
class Label;
class PlayerFace;
class PriceButton;
class RecyclingList;

ENUM(ChatType, World, Family, System, Nono)

// Who says something, and what. Others stand at the left, the player at the right.
class ChatBubble : public Component {
public:
    void show(const ChatMsgData& line);
    DESCRIBED

private:
    void fit();
    Ref<PlayerFace> H;
    Ref<Label> name, text;
    ObjectRef HornMark;
    float widest = 680;  // of a text; longer ones wrap
};

// A line of the list: a bubble, or news of the guild
class ChatElement : public Component {
public:
    void ScrollCellContent(const ChatMsgData& line);
    void ShowInfo();
    DESCRIBED

private:
    std::string id;  // its writer
    std::vector<ObjectRef> looks;
    Ref<ChatBubble> Other, Own;
    Ref<Label> News;
};

class WChatPanel : public BasePanel<WChatPanel> {
public:
    // The player says something to the world or his guild. False if there is no connection, or no horn for a horn's line.
    static bool Say(ChatType channel, const std::string& text, int type);

    // ---- Tabs
    ChatType chatType = ChatType::Nono;
    void EnterServer();
    void EnterFamily();
    void EnterSystem();
    void ShowWorldMsg() { isNews = true; }  // a line has come: the list shows it with the next picture
    void Rebuild(int type);                 // 0: the world's lines, else the guild's; the newest at the bottom

    void SendMsg();
    void ShowEmoji();
    void HideEmoji();
    void InoutEmoji(const std::string& emoji);  // adds this picture to the text

    // ---- Horns
    void ShowLaba();
    void CloseLaba();
    void LabaSendMsg();
    void BuyWdmsg();

    // ---- For the developers' page "Chat"
    void Addmsg();     // a long line in the world's list
    void SendInput();  // what stands in the input as a line that nobody else gets
    void Test();       // pictures in a text, under those to choose from
    void LogMsg();

    void onFrame() override;
    void onLateFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void choose(ChatType type);
    bool isRoom() const { return chatType == ChatType::World || chatType == ChatType::Family; }  // where players talk
    void show(std::vector<ChatMsgData> all);
    void showNewLines();
    void fill(int i, ObjectRef row);
    void learnGuild(bool isClosed);
    void forgetGuild();
    void showNews(const EventInfoJson& news);
    void stayConnected();
    void comeIn();
    void showHorns();
    void makeEmoji();
    void addOwnLine(const std::string& text);

    float cd = 3, tempcd = 10;  // how long the next line has to wait, and how long ago the last one was
    int isHorn = 0;             // what lines are sent as
    Ref<InputField> InputBox, labaInput;
    Ref<Label> Cdshow, worldmsgcountTex, emojiTx;
    std::vector<ObjectRef> choseImage;  // by tab
    std::vector<Ref<Label>> choseText;
    Ref<RecyclingList> m_scrollRect;
    ObjectRef Connecting, Quiet, labaUI, EmojiUI, EmojiCells;
    Ref<PriceButton> BuyHorn;

    std::vector<ChatMsgData> lines;  // that the list shows
    bool isNews = false;
    double enteredAt = 0;  // when the server was last asked to let the player in
};
