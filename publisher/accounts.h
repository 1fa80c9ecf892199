#pragma once
// Who plays. An account has a name. The guest of a phone is called like the phone (folder.h): empty, or with a blank in
// front, as no name is that somebody types.
#include <cstdint>
#include <string>

class Database;

// For the work of a request: the account of whoever asks. Throws a Refusal if nobody is logged in on this phone, or if
// the account has been logged in elsewhere since.
int64_t player();

struct Login;
Login loginOf(int64_t uid);  // as if he were logged in; a number that nobody has becomes an account

int64_t accountFor(int64_t uid);  // itself, or the one that a guest would log in with

constexpr size_t kLongestName = 18;  // of players and guilds, in letters, as the game lets a player write
std::string nicknameOf(int64_t uid);
std::string ownNickname();  // of who is logged in on this phone, without a look into the database
void setNickname(int64_t uid, const std::string& nickname);

// For new accounts, within a transaction: each number is given once, each name is there once.
int64_t nextNumber(Database& database);
std::string freeName(Database& database, const std::string& wanted);  // or with a number behind it
