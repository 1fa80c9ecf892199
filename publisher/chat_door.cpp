/*
 * Lets games and their server find each other through locks on three single bytes of one open
 * file. Games share the last byte; the server holds the first alone, and the second once its
 * address is written. The locks belong to the open file, so they last until it is closed, and
 * taking one again succeeds.
 */
#include "publisher/chat_door.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

// Each place is a byte of the file. What stands in those bytes doesn't matter to the locks.
static struct flock lockOf(int place, short kind) {
    struct flock lock {};
    lock.l_type = kind;
    lock.l_whence = SEEK_SET;
    lock.l_start = place;
    lock.l_len = 1;
    return lock;
}

ChatDoor::ChatDoor(const std::string& folder)
    : file(::open((folder + "/chat-server").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {}
ChatDoor::~ChatDoor() {
    if (file >= 0) close(file);
}

bool ChatDoor::take(Place place, short kind) {
    struct flock lock = lockOf(place, kind);
    return !fcntl(file, F_OFD_SETLK, &lock);
}
// Asks for a write lock, as that conflicts with shared locks, too. Locks taken through this same
// door don't count.
bool ChatDoor::isTaken(Place place) const {
    struct flock lock = lockOf(place, F_WRLCK);
    return !fcntl(file, F_OFD_GETLK, &lock) && lock.l_type != F_UNLCK;
}

bool ChatDoor::isThere() const {
    struct stat state;
    // A removed file stays open here, but has no links left.
    return !fstat(file, &state) && state.st_nlink;
}
std::string ChatDoor::text() const {
    char text[100];
    const ssize_t length = pread(file, text, sizeof text, 0);
    return {text, size_t(length > 0 ? length : 0)};
}

bool ChatDoor::enter() { return take(Games, F_RDLCK); }
bool ChatDoor::isServed() const { return isTaken(Server); }
std::string ChatDoor::address() const {
    const std::string line = isTaken(Address) ? text() : "";
    return line.substr(0, line.find(' '));
}

bool ChatDoor::serve() { return take(Server, F_WRLCK); }
// The lock comes after the whole line is written, because address() trusts the text only while
// that lock is held.
void ChatDoor::open(const std::string& address) {
    const std::string line = address + " is the chat server, process " + std::to_string(getpid()) + "\n";
    if (text() == line || (!ftruncate(file, 0) && pwrite(file, line.data(), line.size(), 0) == ssize_t(line.size())))
        take(Address, F_WRLCK);
}
bool ChatDoor::isDeserted() { return take(Games, F_WRLCK); }
