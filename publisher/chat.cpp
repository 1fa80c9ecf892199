// The game asks here where the chat's gateway is. The server behind it is a program of its own (publisher/chat); it
// serves all games that share this publisher's folder.
#include "publisher/chat.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>

#include "engine/base/bridge.h"
#include "engine/base/cipher.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "publisher/accounts.h"
#include "publisher/chat_door.h"
#include "publisher/server.h"

// The game doesn't listen here itself: start() hands this text on to the program as its own
// --chat-listen.
const Option chatListen("chat-listen", "ADDRESS:PORT",
                        "the chat server takes games of other machines, too, at this address of this one, if they "
                        "share the publisher's folder; the port after it must be free as well");

namespace {
// Holds at most one child process. The number is -1 while there is none, and nextTry is moved only
// by a child that ended with an error.
class ChatServerProgram {
public:
    // One last look collects a child that has already ended; one that still runs is left running.
    ~ChatServerProgram() { isRunning(); }
    bool isRunning() {
        int status = 0;
        if (process <= 0) return false;
        // With WNOHANG, 0 means that it still runs. Otherwise it has ended and is collected here,
        // so its number must be forgotten: the system may give it to another process.
        if (!waitpid(process, &status, WNOHANG)) return true;
        process = -1;
        // After exit code 0 or death by a signal it may be started again at once; only another
        // exit code brings the pause.
        if (!WIFEXITED(status) || !WEXITSTATUS(status)) return false;
        constexpr std::chrono::seconds kPause(30);  // its port may be taken, or the disk full
        nextTry = std::chrono::steady_clock::now() + kPause;
        logError("the chat server can't work: chat-server.log in the publisher's folder says why");
        return false;
    }
    // isRunning() has to come first, as it may set nextTry: a server just found to have ended with
    // code 1 isn't started by this same call, but 30 seconds later at the earliest.
    bool canStart() { return !isRunning() && std::chrono::steady_clock::now() >= nextTry; }

    // In a session of its own, so that it stays for the other games when this one's terminal closes
    void start(const std::string& folder, const std::string& timeShift) {
        const std::filesystem::path program =
            std::filesystem::read_symlink("/proc/self/exe").parent_path() / "chat_server";
        std::string words[] = {program, "--data=" + folder, "--publisher=", "--server-time=" + timeShift,
                               "--chat-listen=" + chatListen.text()};
        // One place more than there are words stays null and ends the list. The pointers lead into
        // words, which must live until the spawn.
        char* arguments[std::size(words) + 1] = {};
        for (size_t i = 0; i < std::size(words); i++) arguments[i] = words[i].data();
        const std::string log = folder + "/chat-server.log";

        posix_spawn_file_actions_t files;
        posix_spawn_file_actions_init(&files);
        posix_spawn_file_actions_addopen(&files, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
        posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, log.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_APPEND,
                                         0600);
        // These actions run in the order they are added: the log is open before errors are sent
        // there too, and then all from 3 upwards is closed, so that the child inherits none of the
        // game's files or sockets.
        posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
        posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
        posix_spawnattr_t manner;
        posix_spawnattr_init(&manner);
        posix_spawnattr_setflags(&manner, POSIX_SPAWN_SETSID);
        // The error is the returned value, not errno. After a failure process has no reliable
        // value, hence the -1 below.
        const int error = posix_spawn(&process, program.c_str(), &files, &manner, arguments, environ);
        posix_spawnattr_destroy(&manner);
        posix_spawn_file_actions_destroy(&files);
        if (!error) return;
        process = -1;
        logError(program.string() + ": " + std::generic_category().message(error));
    }

private:
    pid_t process = -1;
    std::chrono::steady_clock::time_point nextTry;
};

// The door is made from the folder, so folder must stay declared before it.
struct ChatVisit {
    std::string folder;
    ChatDoor door{folder};
    std::shared_ptr<ChatServerProgram> server = std::make_shared<ChatServerProgram>();  // of the publisher's thread
};

const AtOnce meetingPlace([] {
    database();
    return databaseState().isTemporary ? "" : databaseState().folder;
});
const AtOnce ticket([] { return chatTicket(player()); });

// The door is no more than some locks. To load a program can take its time.
std::string gateway() {
    if (meetingPlace().empty()) inTurn(tellPhone);
    const std::string folder = meetingPlace();
    if (folder.empty() || !Device::isOnline()) return "";
    static std::unique_ptr<ChatVisit> visit;
    if (!visit || visit->folder != folder || !visit->door.isThere()) visit.reset(new ChatVisit{folder});
    if (!visit->door.enter()) return "";
    if (!visit->door.isServed()) {
        // The check and the start are one piece of work: a second request that runs after a
        // successful start finds the server running and does nothing.
        const auto startServer = [](auto& server, const std::string& folder, const std::string& timeShift) {
            if (server->canStart()) server->start(folder, timeShift);
        };
        inTurn(startServer, visit->server, folder, (serverTime() - DateTime::now()).text());  // there as here
    }
    return visit->door.address();
}

const BridgeClass chat("com.vantorix.publisher.Chat", {{"gateway", gateway}, {"ticket", ticket}});
}

// The ticket is the player's number signed with a secret from the database. The secret is made at
// the first need and then read again, so what counts is what the table holds, also if another
// process was quicker to store one.
std::string chatTicket(int64_t uid) {
    const auto secret = [] { return database().run("SELECT value FROM secrets WHERE name = 'chat'"); };
    if (secret().empty()) database().run("INSERT OR IGNORE INTO secrets VALUES ('chat', lower(hex(randomblob(32))))");
    return hmacSha256(std::to_string(uid), secret().at(0)[0]);
}
