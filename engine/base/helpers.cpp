/*
 * Shares jobs between up to three worker threads and the thread that waits for them. Jobs go into
 * one queue under one mutex, and workers and the caller of finish take them from its front by the
 * same step. A count of running jobs beside the queue tells when all is done: nothing waits and
 * nobody works.
 */
#include "engine/base/helpers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/log.h"

namespace {
struct Crew {
    std::mutex mutex;
    std::condition_variable hasWork, isDone;
    std::deque<std::function<void()>> waiting;
    int running = 0;
    bool isEnding = false;
    std::vector<std::thread> threads;

    static Crew& get() {
        static Crew crew;
        return crew;
    }
    Crew() {
        // One processor is left to the caller: 8 give 3 threads, 2 give 1. An unknown number comes
        // as 0 and gives none; finish then does all the work itself.
        const int count = std::clamp(int(std::thread::hardware_concurrency()) - 1, 0, 3);
        try {
            for (int i = 0; i < count; i++) threads.emplace_back([this] { help(); });
        } catch (const std::system_error& error) { logWarning(std::string("too few helpers: ") + error.what()); }
    }
    ~Crew() {
        {
            std::lock_guard lock(mutex);
            // Jobs still waiting are dropped; a running one ends before join returns.
            isEnding = true;
        }
        hasWork.notify_all();
        for (auto& thread : threads) thread.join();
    }

    void help() {
        std::unique_lock lock(mutex);
        while (true) {
            hasWork.wait(lock, [this] { return isEnding || !waiting.empty(); });
            if (isEnding) return;
            doNext(lock);
        }
    }

    // Needs the lock held and a job waiting; the lock is held again on return.
    void doNext(std::unique_lock<std::mutex>& lock) {
        auto work = std::move(waiting.front());
        waiting.pop_front();
        // Counted before the lock goes, or finish could take the empty queue for the end.
        running++;
        lock.unlock();
        try {
            work();
        } catch (const std::exception& error) { logError(error.what()); }
        // What the job holds is freed outside the lock, yet before the job counts as done.
        work = nullptr;
        lock.lock();
        if (--running == 0 && waiting.empty()) isDone.notify_all();
    }
};
}

void Helpers::add(std::function<void()> work, bool isLong) {
    Crew& crew = Crew::get();
    size_t count;
    {
        std::lock_guard lock(crew.mutex);
        crew.waiting.push_back(std::move(work));
        count = crew.waiting.size();
    }
    // One or two short jobs wake nobody: finish gets to them.
    if (isLong || count > 2) crew.hasWork.notify_one();
}

bool Helpers::finish(Time until) {
    Crew& crew = Crew::get();
    std::unique_lock lock(crew.mutex);
    // Who has little time leaves it to the others: a large picture alone can take longer.
    if (until != Time::max() && !crew.threads.empty()) crew.hasWork.notify_all();
    else
        while (!crew.waiting.empty() && std::chrono::steady_clock::now() < until) crew.doNext(lock);
    const auto isDone = [&] { return crew.waiting.empty() && crew.running == 0; };
    if (until == Time::max()) crew.isDone.wait(lock, isDone);
    else crew.isDone.wait_until(lock, until, isDone);
    return isDone();
}
