/*
 * Joins the game's chat session to ChatServers in one thread. The bridge classes tell the game the
 * gateway's address, the ticket, the player's id 7001 and his server 7. After openChat() the tests
 * advance both sides by pass() or reaches(); game frames alone would leave the servers deaf.
 */
#pragma once
// A player at the chat, whose servers the test plays.
#include "engine/base/bridge.h"
#include "game/chat/socket_manager.h"
#include "game/sdk/i_vyr.h"
#include "tests/game/chat_servers.h"
#include "tests/game/page_fixture.h"

struct ChatSession : PageTest {
    ChatServers servers;
    BridgeClass chat{"com.vantorix.publisher.Chat",
                     {{"gateway", [this] { return "127.0.0.1:" + std::to_string(servers.gateway.port); }},
                      {"ticket", [] { return std::string("ticket-"); }}}};
    BridgeClass account{"com.kalv.gamecenter.sdk.offline.api.SdkAPI", {{"getUid", [] { return std::string("7001"); }}}};
    BridgeClass guilds{"com.kalv.gamecenter.sdk.offline.api.AllianceAPI",
                       {{"queryChatServerId", [](std::string asks) {
                             sendReply({asks, IVyr::METHOD_CALLBACK, R"({"status":1,"data":{"serverId":7}})"});
                         }}}};
    The<SocketManager> session;

    // The game's time goes slower than that of the network, so that a busy machine spoils nothing.
    bool reaches(const std::function<bool()>& isSo) {
        // At most 9000 rounds make 9 seconds of game time, and at least as much real time.
        for (int i = 0; i < 9000 && !isSo(); i++, usleep(1000)) pass(.001f);
        return isSo();
    }
    void pass(float seconds, int frames = 1) {
        for (int i = 0; i < frames; i++) {
            // The seconds are shared out among the frames, with a look after each: pass(190, 190)
            // gives the servers a turn every second.
            game.frames(1, seconds / float(frames));
            servers.look();
        }
    }
    bool getsOnline() {
        return reaches([&] { return session->isLoggedIn(); });
    }
    void openChat() {
        open(Chat_Window);
        session->SocketCollect();
    }
};
