#pragma once
// A small disk, seen by a child process only: for what must hold when no byte fits any more.
//     int result = onSmallDisk(folder / "small", [] { EXPECT_FALSE(write()); });
#include <gtest/gtest.h>
#include <sched.h>
#include <sys/mount.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <functional>

inline void overwrite(const std::string& file, const std::string& bytes) {
    std::ofstream(file, std::ios::binary) << bytes;
}
inline void fillDisk(const std::string& place) { overwrite(place + "/filler", std::string(1 << 20, 'x')); }

enum class OnDisk { Passed, Failed, Impossible };  // the last: this system lets nobody mount a disk

inline OnDisk onSmallDisk(const std::string& place, const std::function<void()>& check, int kilobytes = 512) {
    std::filesystem::create_directories(place);
    pid_t child = fork();
    if (child == 0) {
        std::string user = "0 " + std::to_string(geteuid()) + " 1", group = "0 " + std::to_string(getegid()) + " 1";
        if (unshare(CLONE_NEWUSER | CLONE_NEWNS)) _exit(int(OnDisk::Impossible));
        overwrite("/proc/self/uid_map", user);
        overwrite("/proc/self/setgroups", "deny");  // without it nobody may map his group
        overwrite("/proc/self/gid_map", group);
        const std::string size = "size=" + std::to_string(kilobytes) + "k";
        if (mount("tmpfs", place.c_str(), "tmpfs", 0, size.c_str())) _exit(int(OnDisk::Impossible));
        check();
        _exit(int(testing::Test::HasFailure() ? OnDisk::Failed : OnDisk::Passed));
    }
    int status = 0;
    waitpid(child, &status, 0);
    return WIFEXITED(status) ? OnDisk(WEXITSTATUS(status)) : OnDisk::Failed;
}
