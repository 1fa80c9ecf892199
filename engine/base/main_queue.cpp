/*
 * Collects actions under a lock and runs them in the order they came, on the thread that calls
 * runAll or runOne. An action runs with the lock released, so it may itself add more.
 */
#include "engine/base/main_queue.h"

#include <string>
#include <utility>

#include "engine/base/log.h"

static void run(const std::function<void()>& action) {
    try {
        // An exception ends only its own action; those behind it still run.
        action();
    } catch (const std::exception& e) { logError("an action for the main thread failed: " + std::string(e.what())); }
}

void MainQueue::add(std::function<void()> action) {
    std::lock_guard hold(lock);
    waiting.push_back(std::move(action));
}

void MainQueue::runAll() {
    std::unique_lock hold(lock);
    // Taking the whole queue gives runAll a fixed end.
    auto now = std::exchange(waiting, {});
    hold.unlock();
    for (auto& action : now) run(action);
}

bool MainQueue::runOne() {
    std::unique_lock hold(lock);
    if (waiting.empty()) return false;
    auto action = std::move(waiting.front());
    waiting.pop_front();
    hold.unlock();
    run(action);
    return true;
}

void MainQueue::clear() {
    std::lock_guard hold(lock);
    waiting.clear();
}

MainQueue& mainQueue() {
    static MainQueue one;
    return one;
}

static bool doFramesWait = true;
bool framesWait() { return doFramesWait; }
void letFramesWait(bool wait) { doFramesWait = wait; }
