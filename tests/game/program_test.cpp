// The program as its player starts it.
#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/files.h"
#include "tests/game/game_fixture.h"

namespace {
// Runs the real program from the folder of the test's own executable, with a data folder inside
// the test's temporary one. start() leaves it running, play() waits for its exit code.
struct ProgramTest : testing::Test {
    TemporaryFolder folder;
    std::string data = folder / "player", log = folder / "log";

    pid_t start(std::string script) {
        std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "vantorix";
        std::string noWindow = "--no-window", words = "--script=" + script, place = "--data=" + data;
        char* all[] = {program.data(), noWindow.data(), words.data(), place.data(), nullptr};
        posix_spawn_file_actions_t streams;
        posix_spawn_file_actions_init(&streams);
        // O_TRUNC empties the log at each start, so a test reads the words of the latest one.
        posix_spawn_file_actions_addopen(&streams, STDERR_FILENO, log.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        pid_t child = 0;
        EXPECT_EQ(posix_spawn(&child, program.c_str(), &streams, nullptr, all, environ), 0) << program;
        posix_spawn_file_actions_destroy(&streams);
        return child;
    }
    static int endOf(pid_t child) {
        int status = 0;
        waitpid(child, &status, 0);
        // -1 stands for an end by a signal, so a crash can't be taken for an exit code.
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
    int play(const std::string& script) { return endOf(start(script)); }
};
const std::string kEnterAsGuest = "wait 1; tap Guest; wait .5; tap GuestTip/Sure; until startButton";
}

TEST_F(ProgramTest, ASecondOneLeavesThePlayersFolderAlone) {
    pid_t first = start(kEnterAsGuest + "; wait 100000000");
    while (!std::filesystem::exists(data + "/guest.xml")) usleep(10000);
    EXPECT_EQ(play("wait 1"), 1);
    EXPECT_NE(readFile(log).find("already running on " + data), std::string::npos);
    // SIGKILL gives the first one no chance to tidy up, and endOf waits until it is gone. The
    // folder must be free again all the same.
    kill(first, SIGKILL);
    endOf(first);
    EXPECT_EQ(play("wait 1"), 0) << readFile(log);
}

TEST_F(ProgramTest, EndsWithAnErrorIfProgressIsNotOnDisk) {
    // A folder in the file's place stops the writing even for a user whom permissions don't hold
    // back.
    std::filesystem::create_directories(data + "/guest.xml.new");  // the file can't be written
    EXPECT_EQ(play(kEnterAsGuest), 1);
    EXPECT_NE(readFile(log).find("The last progress isn't saved"), std::string::npos);
    std::filesystem::remove(data + "/guest.xml.new");
    EXPECT_EQ(play("until startButton"), 0) << "who was here last comes back by himself";
}
