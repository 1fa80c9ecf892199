/*
 * Keeps the latest chat lines of each channel in the database and in memory. New lines only queue
 * up until keep() writes them all in one transaction; after that they join their channels, from
 * which readers take whatever follows the number they heard last. At the start the channels are
 * filled again from the table. Numbers in a channel only rise, because readers remember them.
 */
#include "publisher/chat/chat_book.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "publisher/server.h"

static constexpr uint64_t kRemembered = 100;

// Who joins another publisher leaves them behind: they are numbered for those who have heard them.
static const Table linesTable("chat_lines",
                              "guild INTEGER, number INTEGER, type INTEGER, sender INTEGER, level INTEGER, icon TEXT, "
                              "name TEXT, text TEXT, guild_name TEXT, vip INTEGER, date TEXT, "
                              "PRIMARY KEY (guild, number)");

static void insertLine(int guild, uint64_t number, const Line& line) {
    database().run("INSERT OR REPLACE INTO chat_lines VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)", guild, int64_t(number),
                   line.type, line.sender, line.level, line.icon, line.name, line.text, line.guild, line.vip,
                   line.date);
}

static void remember(Channel& channel, Line line) {
    if (channel.lines.size() == kRemembered) channel.lines.erase(channel.lines.begin());
    channel.lines.push_back(std::move(line));
    channel.last++;
}

std::span<const Line> Channel::after(uint64_t number) const {
    const size_t wanted = size_t(last - std::min(number, last));
    return std::span(lines).last(std::min(wanted, lines.size()));
}

// A user_version of 2 lets new channels begin at 2000000, so their first line is 2000001.
static uint64_t numbersBeforeLosses() {
    constexpr int64_t kBetweenLosses = 1000000;
    return uint64_t(kBetweenLosses * parseInt64(database().run("PRAGMA user_version").at(0)[0]));
}

ChatBook::ChatBook() : numbersLost(numbersBeforeLosses()) {
    database().run("PRAGMA busy_timeout = 100");  // nobody is served while a line waits for the games' requests
    for (auto& row :
         database().run("SELECT guild, number, type, sender, level, icon, name, text, guild_name, vip, date "
                        "FROM chat_lines WHERE typeof(guild) = 'integer' AND typeof(number) = 'integer' "
                        "ORDER BY guild, number")) {
        Channel& channel = this->channel(readInt(row[0], kWorld));
        remember(channel, limited({readInt(row[2], Line::Normal), readInt64(row[3], 0), readInt(row[4], 0), row[5],
                                   row[6], row[7], row[8], readInt(row[9], 0), row[10]}));
        // Replaces the number remember() has counted, since the stored ones needn't begin at 1.
        channel.last = uint64_t(parseInt64(row[1]));
    }
}

bool ChatBook::keep() {
    if (unkept.empty()) return true;
    try {
        Database::Transaction change(database());
        // Counts on a copy: if last is 40, two new lines are written as 41 and 42, while the
        // channel stays at 40 in case the transaction fails.
        std::map<int, uint64_t> numbers;
        for (const NewLine& added : unkept) {
            uint64_t& number = numbers.try_emplace(added.guild, channel(added.guild).last).first->second;
            insertLine(added.guild, ++number, added.line);
        }
        // After number 250 all up to 150 go, which leaves the same hundred as in memory.
        for (const auto& [guild, number] : numbers)
            database().run("DELETE FROM chat_lines WHERE guild = ? AND number <= ?", guild,
                           int64_t(number) - int64_t(kRemembered));
        change.commit();
    } catch (const DatabaseDamaged&) { throw; } catch (const std::exception& e) {
        if (trouble != e.what()) logError(trouble = e.what());  // it may last for days
        return false;
    }
    trouble.clear();
    // Only after the commit, and in the order of writing, so that remember() counts up to the very
    // numbers in the table.
    for (NewLine& added : unkept) remember(channel(added.guild), std::move(added.line));
    unkept.clear();
    return true;
}
