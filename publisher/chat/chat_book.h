#pragma once
// The last lines of the world and of each guild. A line is kept before anybody is told.
#include <map>
#include <span>
#include <vector>

#include "publisher/chat/wire.h"

constexpr int kWorld = 0;  // among the guilds' numbers

struct Channel {
    uint64_t last = 0;  // the number of its last line; they are numbered from 1, without gaps
    std::vector<Line> lines;
    std::span<const Line> after(uint64_t number) const;  // as far as they are known
};

class ChatBook {
public:
    ChatBook();
    Channel& channel(int guild) { return channels.try_emplace(guild, Channel{numbersLost}).first->second; }
    void add(int guild, Line line) { unkept.push_back({guild, std::move(line)}); }
    bool keep();  // what was added; false: the disk doesn't take it now, try again

private:
    struct NewLine {
        int guild;
        Line line;
    };
    uint64_t numbersLost;  // games may have heard them before the database was damaged: new lines are numbered above
    std::map<int, Channel> channels;
    std::vector<NewLine> unkept;
    std::string trouble;  // why it wasn't kept the last time
};
