#pragma once
// The gateway, which sends everybody on to the chat server, and that server. One thread serves all: whoever is slow,
// silent or greedy waits alone.
#include <list>
#include <string>

#include "publisher/chat/chat_book.h"
#include "publisher/chat/visitor.h"

// Takes connections at an address of this machine.
class Entrance {
public:
    Entrance(const std::string& host, int port);  // 0: a free one. Throws a std::system_error
    ~Entrance();
    Entrance(const Entrance&) = delete;
    Entrance& operator=(const Entrance&) = delete;
    int next();  // a socket; -1: nobody waits

    int socket, port;
};

class ChatServer {
public:
    ChatServer(const std::string& host, int port) : gateway(host, port), entrance(host, port ? port + 1 : 0) {}
    int port() const { return gateway.port; }
    bool isEmpty() const { return visitors.empty(); }
    void step();  // does what there is to do, and waits up to a second for it

private:
    void wait();
    void admit();
    void makeRoom();
    void hear(Visitor& visitor);
    void answer(Visitor& visitor, const Request& request);
    void logIn(Visitor& visitor, const Request& request);
    void say(Visitor& visitor, int guild, const Line& line);
    void enter(Visitor& visitor, int guild);
    void tell(Visitor& visitor, int guild, Occasion occasion);
    void tellNews(Visitor& visitor);

    Entrance gateway, entrance;
    std::list<Visitor> visitors;  // the first is here longest
    std::list<Visitor> atTheGateway;
    ChatBook book;
};
