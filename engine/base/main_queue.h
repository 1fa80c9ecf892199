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
