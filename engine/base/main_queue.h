#pragma once
// The only way other threads reach the game: they leave an action here, and the main thread runs it.
#include <deque>
#include <functional>
#include <mutex>

class MainQueue {
public:
    void add(std::function<void()> action);
    void runAll();  // what is waiting now; what an action adds waits for the next call
    bool runOne();  // false if nothing is waiting
    void clear();

private:
    std::mutex lock;
    std::deque<std::function<void()>> waiting;
};

MainQueue& mainQueue();  // the engine runs all of it in each frame

// Frames that follow real time go on while another thread works. All others, like those of tests, wait for it when they
// need its answer: so every run takes the same number of frames.
bool framesWait();
void letFramesWait(bool wait);  // they do until then
