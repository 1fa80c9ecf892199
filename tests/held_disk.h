#pragma once
// A disk that takes nothing until it is let go: other threads wait there, and frames go on.
//     HeldDisk disk;
//     game.frames(60);
//     disk.letGo();
#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/base/main_queue.h"

class HeldDisk {
public:
    HeldDisk() { hold(true); }
    ~HeldDisk() { letGo(); }
    HeldDisk(const HeldDisk&) = delete;
    HeldDisk& operator=(const HeldDisk&) = delete;
    void letGo() { hold(false); }

    static void wait() {
        constexpr auto kPause = std::chrono::milliseconds(1);
        constexpr int kMost = 5000;  // if the test itself waits for it, it fails, but it ends
        if (gettid() == getpid()) return;
        for (int i = 0; isHeld && i < kMost; i++) std::this_thread::sleep_for(kPause);
    }

private:
    static void hold(bool on) {
        isHeld = on;
        letFramesWait(!on);
    }
    static inline std::atomic<bool> isHeld = false;
};

// In place of the system's
extern "C" [[gnu::weak]] int fsync(int file) {
    HeldDisk::wait();
    return int(syscall(SYS_fsync, file));
}
