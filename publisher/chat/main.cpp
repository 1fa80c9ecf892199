// The chat server: one for each publisher's folder. The first game that needs it starts it (publisher/chat.cpp), and it
// ends when the last one has gone.
#include <cstdio>
#include <filesystem>

#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/socket.h"
#include "publisher/chat.h"
#include "publisher/chat/chat_server.h"
#include "publisher/chat_door.h"
#include "publisher/server.h"

static int serveChat() {
    ChatDoor door(userPath(""));
    if (!door.serve()) return 0;
    workHere();
    database();
    if (databaseState().isTemporary) return 1;  // lines must last

    const auto wanted = readAddress(chatListen ? chatListen.text() : "127.0.0.1:0");
    if (!wanted) throw std::invalid_argument("the option chat-listen names no ADDRESS:PORT");
    ChatServer server(wanted->host, wanted->port);
    const std::string host = wanted->host == "0.0.0.0" ? "127.0.0.1" : wanted->host;
    const std::string address = host + ":" + std::to_string(server.port());
    logInfo("games meet at " + address);
    while (door.isThere() && (!server.isEmpty() || !door.isDeserted())) {
        door.open(address);
        server.step();
    }
    return 0;
}

int main(int count, char** words) {
    for (const std::string& mistake : readOptions(count, words)) {
        std::fprintf(stderr, "%s\n", mistake.c_str());
        return 2;
    }
    try {
        return serveChat();
    } catch (const std::exception& e) {
        logError(e.what());
        return 1;
    }
}
