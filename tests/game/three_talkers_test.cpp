// Three games, each a program of its own in real time, whose players talk while their server is killed again and again.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <set>

#include "engine/base/files.h"
#include "engine/base/text.h"
#include "tests/temporary_folder.h"

namespace {
// A game without a window that does what it is told, and tells what it shows: see engine/app/script.h
class Program {
public:
    Program(const std::string& data, const std::string& publisher) {
        int in[2], out[2];
        EXPECT_EQ(pipe2(in, O_CLOEXEC) + pipe2(out, O_CLOEXEC), 0);
        process = fork();
        if (!process) {
            dup2(in[0], STDIN_FILENO);
            dup2(out[1], STDOUT_FILENO);
            dup2(open((data + ".log").c_str(), O_WRONLY | O_CREAT, 0600), STDERR_FILENO);
            const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "vantorix";
            execl(program.c_str(), "vantorix", "--mute", "--no-window", "--real-time", "--data", data.c_str(),
                  "--publisher", publisher.c_str(), "--panel", "Chat_Window", "--script", "-", nullptr);
            _exit(1);
        }
        close(in[0]);
        close(out[1]);
        commands = fdopen(in[1], "w");
        answers = fdopen(out[0], "r");
        tell("until InputBox; gone Connecting");
    }
    ~Program() {
        fclose(commands);  // it ends when it has done all
        fclose(answers);
        waitpid(process, nullptr, 0);
    }
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    void tell(const std::string& script) {
        fputs((script + "\n").c_str(), commands);
        fflush(commands);
    }
    // As a person does it, who looks whether his words stand there, and whether they went out: the server may end at
    // any moment.
    void say(const std::string& text) {
        while (!hasEnded && written() != text) tell("gone Connecting; tap InputBox; type " + text);
        while (!hasEnded && !written().empty()) tell("gone Connecting; tap Send; wait .2");
    }
    // What the chat shows once there are so many lines
    std::vector<std::string> lines(size_t expected) {
        std::vector<std::string> all;
        for (int looks = 0; looks < 100 && !hasEnded && (!looks || all.size() < expected); looks++)
            all = read("gone Connecting; wait .5; read m_scrollRect");
        return all;
    }

private:
    std::vector<std::string> read(const std::string& script) {
        tell(script);
        std::vector<std::string> all;
        char text[4096];
        while (!(hasEnded = !fgets(text, sizeof text, answers)) && text[0] != '\n') all.push_back(trim(text));
        EXPECT_FALSE(hasEnded) << script;
        return all;
    }
    std::string written() { return join(read("read InputBox"), ""); }

    bool hasEnded = false;
    pid_t process;
    FILE *commands, *answers;
};
}

TEST(ThreeTalkers, SeeEachLineOnceThoughTheirServerIsKilled) {
    TemporaryFolder folder;
    std::filesystem::create_directories(folder / "games");
    const std::string place = folder / "games/", publisher = place + "together";
    Program ann(place + "Ann", publisher), bob(place + "Bob", publisher), cid(place + "Cid", publisher);
    Program* const games[] = {&ann, &bob, &cid};
    constexpr size_t kRounds = 3, kLines = 3 * kRounds;
    for (size_t round = 0; round < kRounds; round++) {
        for (Program* game : games) EXPECT_EQ(game->lines(3 * round).size(), 3 * round);  // all are back
        const std::string note = trim(readFile(publisher + "/chat-server"));
        const pid_t server = std::stoi(note.substr(note.rfind(' ')));
        if (round + 1 < kRounds) kill(server, SIGSTOP);  // it takes to its grave what is said now
        for (int i = 0; i < 3; i++) games[i]->say(std::to_string(round) + "-" + std::to_string(i));
        kill(server, SIGKILL);
    }

    Program late(place + "Late", publisher);  // sees what the server has kept
    const auto kept = late.lines(kLines);
    EXPECT_EQ(kept.size(), kLines);
    EXPECT_EQ(std::set(kept.begin(), kept.end()).size(), kept.size());
    for (Program* game : games) EXPECT_EQ(game->lines(kLines), kept);
}
