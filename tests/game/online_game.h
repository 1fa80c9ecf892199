#pragma once
// Games with the publisher: one that logs in, and one in a process of its own that is killed while it plays.
#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/scene.h"
#include "game/flow/player_load.h"
#include "game/sdk/server_save_manager.h"
#include "tests/game/game_fixture.h"

// From the login screen to the title, as often as it takes.
inline void logIn(bool asGuest = false) {
    for (int i = 0; i < 20000 && (!i || sceneName() != "start"); i++) {
        if (i % 300 == 0) PlayerLoad::isAsked = true, restartWorld(), loadScene("login");
        if (i % 300 == 5) asGuest ? findFirst<PlayerLoad>()->BtnOfSureTourists() : findFirst<PlayerLoad>()->BtnOfLoad();
        stepFrame(.1f);
    }
    ASSERT_EQ(sceneName(), "start");
    ASSERT_EQ(PlayerLoad::isUserLoad, !asGuest);
}

inline void waitForUploads() {
    for (int i = 0; i < 3000 && !ServerSaveManager::SendDataCache->empty(); i++) stepFrame(.1f);
    EXPECT_TRUE(ServerSaveManager::SendDataCache->empty());
}
inline void forgetThisDevice() {
    restartWorld();
    ASSERT_TRUE(settings().open("")) << settings().problem();
    forgetSaves();
}

// What the killed one tells: a number that its test finds again.
inline bool report(int value) { return write(STDIN_FILENO, &value, sizeof value) > 0; }

// Runs a disabled test on that player folder, with failures of the publisher, and kills it some time after its first
// report. Gives the last one.
inline int killWhilePlaying(const char* test, const std::string& data, const char* failures, int milliseconds) {
    int pipes[2], last = -1;
    if (pipe2(pipes, O_CLOEXEC)) return last;
    pid_t player = fork();
    if (!player) {
        alarm(600);  // if nobody ends it
        dup2(pipes[1], STDIN_FILENO);
        setenv("VANTORIX_DATA", data.c_str(), 1);
        setenv("FAILURES", failures, 1);
        unsetenv("GTEST_TOTAL_SHARDS");  // the test it plays isn't in every shard
        unsetenv("GTEST_SHARD_INDEX");
        std::string filter = std::string("--gtest_filter=") + test;
        execl("/proc/self/exe", "game_tests", "--gtest_also_run_disabled_tests", "--gtest_brief=1", filter.c_str(),
              nullptr);
        _exit(1);
    }
    close(pipes[1]);
    EXPECT_GT(read(pipes[0], &last, sizeof last), 0);
    usleep(useconds_t(milliseconds) * 1000);
    kill(player, SIGKILL);
    while (read(pipes[0], &last, sizeof last) > 0) {}
    close(pipes[0]);
    waitpid(player, nullptr, 0);
    return last;
}
