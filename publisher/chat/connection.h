#pragma once
// A game's connection: what has come and isn't read yet, and what isn't sent yet. Nothing here waits.
#include <optional>
#include <string>

class Connection {
public:
    explicit Connection(int socket) : socket(socket) {}
    ~Connection();
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    void receive();
    bool hasFrame() const;
    std::optional<std::string> nextFrame();  // its body; throws a std::runtime_error if its length is out of bounds
    void send(const std::string& frame) { toSend += frame; }
    void flush();
    bool isBehind() const { return toSend.size() > 1 << 16; }  // the game takes more slowly than it is told

    void end();
    bool isOver() const { return hasEnded && !hasFrame(); }  // what came before the end still counts
    bool isLeft() const;                                     // by the other side, whatever it has still to say
    bool isSending() const { return !toSend.empty(); }

    const int socket;
    size_t longestFrame = 4096;

private:
    std::optional<size_t> length() const;  // of the next frame's body
    std::string received, toSend;
    bool hasEnded = false;
};
