#pragma once
// What this player has said, and hasn't come back yet: the server tells each line to its writer, too, once it is kept.
// A server that ends takes along what it has heard last. Back in the room, whose last lines are told first, the game
// says again what is missing there.
#include "game/chat/chat_manager.h"

class SaidLines : public SingleMono<SaidLines> {
public:
    bool Say(ChatManager::Channel channel, const ChatMsg& line);   // false without a connection
    void Hear(ChatManager::Channel channel, const ChatMsg& line);  // a new one
    void SayAgain(ChatManager::Channel channel);                   // he is in the room, and has heard its last lines

    void onCreated() override;
    DESCRIBED

private:
    struct Said {
        ChatManager::Channel channel;
        ChatMsg line;
        double at;
        bool isDoubtful = false;  // the connection has ended since
    };
    std::vector<Said> all;
};
