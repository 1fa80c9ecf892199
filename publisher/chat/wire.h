#pragma once
// What games and the chat server say to each other. A frame is its length, in four bytes, and that many bytes more; of
// all numbers the highest byte comes first.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

struct Line {
    enum Type { Normal = 0, Horn = 1 };
    int type = Normal;
    int64_t sender = 0;
    int level = 0;
    std::string icon, name, text, guild;
    int vip = 0;
    std::string date;
};
Line limited(Line line);  // its texts without broken characters, and as short as they may be

// What a game asks for, and the values that come with it.
struct Request {
    enum Wish {
        Unknown,      // or nothing that this server does
        Login,        // player, text: his ticket and his number
        CheckServer,  // is it the one that the game has in mind?
        StayInTouch,
        Leave,
        EnterWorld,
        SayToWorld,   // line
        OpenGuild,    // number: of the guild
        SayToGuild,   // line
        SayToPlayer,  // player, line
        EnterGroup,   // number
        SayToGroup,   // number, line
    };
    Wish wish = Unknown;
    int64_t player = 0;
    int number = 0;
    std::string text;
    Line line;

    explicit Request(std::string_view body);  // throws a std::runtime_error if it is damaged
};

// Frames for the games. Lines of a channel are numbered from 1: `last` is the number of the last one that is told.
std::string redirectTo(const std::string& host, int port);
std::string loginAnswer(bool isWelcome);
std::string serverAnswer();
std::string touchAnswer();
std::string leaveAnswer();
enum class Occasion { Entered, News };
std::string worldLines(Occasion occasion, std::span<const Line> lines, uint64_t last);
std::string guildLines(Occasion occasion, const std::string& guild, std::span<const Line> lines, uint64_t last);
std::string guildRefusal();  // he isn't in that room: his guild is another one, or he has none any more
std::string privateLine(const Line& line);
std::string groupLine(const Line& line);
