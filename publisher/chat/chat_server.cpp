/*
 * Runs the chat in rounds on one thread. Each step() waits for the sockets, admits newcomers,
 * hears the visitors' requests, has the book store what was said, and then tells everybody the
 * news of the rooms they are in. Newcomers at the gateway only get the entrance's address and
 * connect again there. Lines for the world and guilds go through the book, while those for players
 * and groups are passed on directly and aren't kept. The visitor's uid, 0 before a login, decides
 * what he may ask for.
 */
#include "publisher/chat/chat_server.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <system_error>

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/chat.h"
#include "publisher/guild_book.h"
#include "publisher/server.h"

namespace {
// The 400 are those at the gateway and at the entrance together.
constexpr size_t kMostVisitors = 400, kMostOfOnePlayer = 4, kMostGroups = 16;
constexpr size_t kLongestFrame = 1 << 19;
// Whoever has sent more than this waits for the next round, so that the others get their turn.
constexpr int kFramesInTurn = 32;
constexpr std::chrono::seconds kPatience(10);     // with strangers
constexpr std::chrono::seconds kDiskPatience(1);  // with a disk that doesn't take what somebody said before he left
// Every frame costs .001 and speaking costs 1 on top, so a line costs 1.001 in all.
constexpr double kPriceOfSpeech = 1, kPriceOfFrame = .001;

[[noreturn]] void failWith(const std::string& doing) { throw std::system_error(errno, std::generic_category(), doing); }

// The address at which this visitor reached the machine, so he can reach the entrance there as
// well. The listening address wouldn't do if it were 0.0.0.0.
std::string hostOf(int socket) {
    sockaddr_in own{};
    socklen_t size = sizeof own;
    getsockname(socket, reinterpret_cast<sockaddr*>(&own), &size);
    return inet_ntoa(own.sin_addr);
}

// kWorld as the guild means that he has none.
struct Membership {
    int guild = kWorld;
    std::string name;
};
// Asked of the database each time, so whoever changes his guild needs no new login here.
Membership guildOf(int64_t uid) {
    const auto row =
        database().run("SELECT guild, name FROM guilds JOIN guild_members m USING (guild) WHERE m.uid = ?", uid);
    return row.empty() ? Membership() : Membership{readInt(row[0][0], kWorld), row[0][1]};
}

// What fails because of the database is left undone, and everybody else is served.
void tryTo(const std::function<void()>& work) {
    try {
        work();
    } catch (const DatabaseDamaged&) { throw; } catch (const std::exception& e) {
        logError(e.what());
    }
}

// What a player says of himself counts only where the publisher doesn't know better.
Line signedBy(int64_t uid, const Line& said) {
    return limited({
        .type = said.type == Line::Horn ? Line::Horn : Line::Normal,
        .sender = uid,
        .level = said.level,
        .icon = said.icon,
        .name = playerName(uid),
        .text = said.text,
        .guild = guildOf(uid).name,
        .vip = said.vip,
        .date = serverTime().text(),
    });
}
}

// ---- Who comes ----------------------------------------------------------------------------------------------------

Entrance::Entrance(const std::string& host, int wanted)
    : socket(::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
    // Has to be set before bind(): otherwise a restarted server may find its port refused while
    // old connections run out.
    const int on = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(wanted));
    socklen_t size = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    // The last call fills in the real port, which is needed when 0 was wanted and the system chose
    // one.
    if (!inet_aton(host.c_str(), &address.sin_addr) || bind(socket, any, size) || listen(socket, SOMAXCONN) ||
        getsockname(socket, any, &size))
        failWith("listening at " + host + ":" + std::to_string(wanted));
    port = ntohs(address.sin_port);
}
Entrance::~Entrance() { close(socket); }

int Entrance::next() {
    // On Linux an accepted socket doesn't inherit the non-blocking mode. Without the flag here,
    // one slow visitor could stop the whole round.
    const int made = accept4(socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (made < 0) return made;
    const int on = 1;
    setsockopt(made, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    setsockopt(made, SOL_SOCKET, SO_KEEPALIVE, &on, sizeof on);  // finds out who has gone without a word
    return made;
}

void ChatServer::admit() {
    for (int socket; (socket = gateway.next()) >= 0;) {
        // Before the newcomer is added, so that the limit holds and he can't be the one who gives
        // way.
        makeRoom();
        Connection& connection = atTheGateway.emplace_back(socket).connection;
        connection.send(redirectTo(hostOf(socket), entrance.port));
        connection.flush();  // its visitor may have to give way to the next one
    }
    for (int socket; (socket = entrance.next()) >= 0;) {
        makeRoom();
        visitors.emplace_back(socket);
    }
}

// Whoever has waited longest without a login gives way.
void ChatServer::makeRoom() {
    if (visitors.size() + atTheGateway.size() < kMostVisitors) return;
    // Those at the gateway go first: admit() has already tried to send them all they come for.
    if (!atTheGateway.empty()) return atTheGateway.pop_front();
    // Newcomers are added at the end, so the first with uid 0 is the oldest stranger. If everybody
    // is logged in, the oldest visitor goes.
    const auto stranger = std::ranges::find(visitors, 0, &Visitor::uid);
    visitors.erase(stranger == visitors.end() ? visitors.begin() : stranger);
}

// ---- The round ----------------------------------------------------------------------------------------------------

void ChatServer::wait() {
    const Moment now = std::chrono::steady_clock::now();
    std::vector<pollfd> asked{{gateway.socket, POLLIN, 0}, {entrance.socket, POLLIN, 0}};
    // At the latest after a second step() goes on, so that its time limits are checked even in
    // silence.
    int milliseconds = 1000;
    for (auto* all : {&atTheGateway, &visitors})
        for (Visitor& visitor : *all) {
            const Connection& connection = visitor.connection;
            const bool isHeard = visitor.mayAsk(now);
            // A whole frame already read wouldn't wake poll(), so there is no waiting then.
            // Whoever may not ask at the moment is looked at again after 50 milliseconds.
            if (connection.hasFrame() || !isHeard) milliseconds = std::min(milliseconds, isHeard ? 0 : 50);
            const int events = (isHeard ? POLLIN : 0) | (connection.isSending() ? POLLOUT : 0);
            // poll() passes over a negative socket. With the real one it would report a hang-up
            // even if asked for nothing, and return at once each round.
            asked.push_back({events ? connection.socket : -1, short(events), 0});
        }
    poll(asked.data(), asked.size(), milliseconds);
}

void ChatServer::step() {
    wait();
    admit();
    const Moment now = std::chrono::steady_clock::now();
    // Hearing all, keeping once and telling afterwards lets a line reach the others in the same
    // round, but not before it is stored.
    for (Visitor& visitor : visitors) hear(visitor);
    // If the disk refuses, the lines stay in the book and the marks stay set until a later round
    // succeeds.
    if (book.keep())
        for (Visitor& visitor : visitors) visitor.isUnkept = false;
    for (Visitor& visitor : visitors) {
        tryTo([&] { tellNews(visitor); });
        visitor.connection.flush();
    }
    for (Visitor& visitor : atTheGateway) {
        visitor.connection.flush();
        visitor.connection.receive();
        if (visitor.connection.hasFrame()) visitor.connection.end();  // there is nothing to say here
    }
    // Three reasons to go: the connection is over, no login came within ten seconds, or he hung up
    // while his line has waited more than a second for the disk. isLeft() comes last as it needs a
    // system call.
    const auto isGone = [&](const Visitor& visitor) {
        return visitor.connection.isOver() || (!visitor.uid && now - visitor.came > kPatience) ||
               (visitor.isUnkept && now - visitor.spoke > kDiskPatience && visitor.connection.isLeft());
    };
    visitors.remove_if(isGone);
    atTheGateway.remove_if(isGone);
}

void ChatServer::hear(Visitor& visitor) {
    const Moment now = std::chrono::steady_clock::now();
    if (visitor.mayAsk(now)) visitor.connection.receive();
    // Asked again before each frame, because answer() takes from the allowance.
    for (int i = 0; i < kFramesInTurn && visitor.mayAsk(now); i++) {
        std::optional<Request> request;
        // A frame with an impossible length or a body that Request refuses ends the connection.
        // Failures while answering go to tryTo(), and the visitor stays.
        try {
            const auto body = visitor.connection.nextFrame();
            if (!body) return;
            request.emplace(*body);
        } catch (const std::exception&) { return visitor.connection.end(); }
        tryTo([&] { answer(visitor, *request); });
    }
}

// ---- What they ask for --------------------------------------------------------------------------------------------

void ChatServer::answer(Visitor& visitor, const Request& request) {
    Connection& connection = visitor.connection;
    // Paid before the login is looked at, so strangers pay too.
    visitor.allowance.spend(kPriceOfFrame);
    if (request.wish == Request::Login) return logIn(visitor, request);
    if (!visitor.uid) return;
    switch (request.wish) {
        case Request::Unknown:
        case Request::Login: break;
        case Request::CheckServer: connection.send(serverAnswer()); break;
        case Request::StayInTouch: connection.send(touchAnswer()); break;
        case Request::Leave:
            // He stays logged in and can enter again without a ticket.
            visitor.rooms.clear();
            visitor.groups.clear();
            connection.send(leaveAnswer());
            break;
        case Request::EnterWorld: enter(visitor, kWorld); break;
        case Request::OpenGuild:
            // Without the first condition a player who has no guild could open the world as his
            // guild, since guildOf() gives kWorld for him.
            if (request.number != kWorld && request.number == guildOf(visitor.uid).guild)
                enter(visitor, request.number);
            else connection.send(guildRefusal());
            break;
        case Request::SayToWorld: say(visitor, kWorld, request.line); break;
        case Request::SayToGuild:
            // He must be a member now and also have opened the guild's room on this connection.
            if (const int guild = guildOf(visitor.uid).guild; guild != kWorld && visitor.rooms.contains(guild))
                say(visitor, guild, request.line);
            else connection.send(guildRefusal());
            break;
        case Request::SayToPlayer: {
            visitor.allowance.spend(kPriceOfSpeech);
            const std::string frame = privateLine(signedBy(visitor.uid, request.line));
            // Reaches each connection of that player. Whoever is behind or away misses it, as
            // private lines aren't in the book.
            for (Visitor& other : visitors)
                if (other.uid == request.player && !other.connection.isBehind()) other.connection.send(frame);
            break;
        }
        case Request::EnterGroup:
            if (visitor.groups.size() < kMostGroups) visitor.groups.insert(request.number);
            break;
        case Request::SayToGroup: {
            visitor.allowance.spend(kPriceOfSpeech);
            // Only those who entered the group may speak to it, but the price is paid either way.
            if (!visitor.groups.contains(request.number)) break;
            const std::string frame = groupLine(signedBy(visitor.uid, request.line));
            for (Visitor& other : visitors)
                if (other.groups.contains(request.number) && !other.connection.isBehind()) other.connection.send(frame);
            break;
        }
    }
}

void ChatServer::logIn(Visitor& visitor, const Request& request) {
    const int64_t uid = request.player;
    // The text has to be the ticket with the number behind it: for player 7, his ticket and then
    // "7".
    const bool isWelcome = request.text == chatTicket(uid) + std::to_string(uid);
    visitor.allowance.spend(kPriceOfSpeech);
    // A failed login also logs out whoever was logged in on this connection.
    visitor.uid = isWelcome ? uid : 0;
    visitor.rooms.clear();
    visitor.groups.clear();
    visitor.connection.send(loginAnswer(isWelcome));
    if (!isWelcome) return;
    visitor.connection.longestFrame = kLongestFrame;
    const auto isHe = [=](const Visitor& other) { return other.uid == uid; };
    // This connection already counts, as its uid is set above; the fifth makes the first in the
    // list end. It is only ended, not erased, because step() is still going through the list.
    if (size_t(std::ranges::count_if(visitors, isHe)) > kMostOfOnePlayer)  // his oldest connection gives way
        std::ranges::find_if(visitors, isHe)->connection.end();
}

// The line only joins the queue. The speaker gets it back from tellNews() like the others in the
// room, once it is stored.
void ChatServer::say(Visitor& visitor, int guild, const Line& line) {
    visitor.allowance.spend(kPriceOfSpeech);
    if (line.text.empty()) return;
    book.add(guild, signedBy(visitor.uid, line));
    visitor.isUnkept = true;
    visitor.spoke = std::chrono::steady_clock::now();
}

// ---- What they are told -------------------------------------------------------------------------------------------

void ChatServer::enter(Visitor& visitor, int guild) {
    visitor.allowance.spend(kPriceOfSpeech);
    // 0 makes tell() send everything that is remembered, up to a hundred lines, also to someone
    // who enters again.
    visitor.rooms[guild] = 0;
    tell(visitor, guild, Occasion::Entered);
}

void ChatServer::tell(Visitor& visitor, int guild, Occasion occasion) {
    const Channel& channel = book.channel(guild);
    // Read before the number is moved on: with 240 heard and 250 the last, ten lines are sent and
    // 250 is noted. The span points into the channel, so it must be used before the book changes.
    const auto lines = channel.after(visitor.rooms[guild]);
    visitor.rooms[guild] = channel.last;
    visitor.connection.send(guild == kWorld ? worldLines(occasion, lines, channel.last)
                                            : guildLines(occasion, guildOf(visitor.uid).name, lines, channel.last));
}

// Whoever is behind hears the last lines together when he has caught up.
void ChatServer::tellNews(Visitor& visitor) {
    if (visitor.connection.isBehind()) return;
    // A copy, because the loop may erase from the visitor's own rooms.
    const auto rooms = visitor.rooms;
    for (const auto& [guild, told] : rooms) {
        if (told == book.channel(guild).last) continue;
        // Membership is checked when there is news: whoever has left the guild gets a refusal
        // instead of the lines, and the room is closed for him.
        if (guild == kWorld || guildOf(visitor.uid).guild == guild) {
            tell(visitor, guild, Occasion::News);
        } else {
            visitor.rooms.erase(guild);
            visitor.connection.send(guildRefusal());
        }
    }
}
