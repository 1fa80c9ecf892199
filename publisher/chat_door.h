#pragma once
// Where the chat server of a publisher's folder and the games that need it find each other. All of it is locks on one
// file there: the system takes them back however a program ends, so nothing is ever left behind.
//     game:    ChatDoor door(folder);  door.enter() && !door.isServed() -> start a server;  connect to door.address()
//     server:  ChatDoor door(folder);  if (!door.serve()) return;  door.open(address);  ... until door.isDeserted()
#include <string>

class ChatDoor {
public:
    explicit ChatDoor(const std::string& folder);
    ~ChatDoor();
    ChatDoor(const ChatDoor&) = delete;
    ChatDoor& operator=(const ChatDoor&) = delete;

    bool isThere() const;  // else the file couldn't be made, or somebody has removed it: others don't find this door

    // ---- For a game
    bool enter();                 // and stay; false: a server that nobody needed is just ending, ask again
    bool isServed() const;        // somebody serves, or is about to
    std::string address() const;  // "127.0.0.1:4711", or "" while no server is up

    // ---- For the server
    bool serve();                           // false: another one does
    void open(const std::string& address);  // again and again: the disk may be full, or the file spoiled
    bool isDeserted();  // no game is there any more. From then on nobody can enter until this server has ended

private:
    enum Place { Server, Address, Games };
    std::string text() const;
    bool take(Place place, short kind);
    bool isTaken(Place place) const;
    int file;
};
