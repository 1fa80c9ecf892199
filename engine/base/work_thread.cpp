#include "engine/base/work_thread.h"

#include <pthread.h>

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/log.h"
#include "engine/base/main_queue.h"

class WorkThread::Queue {
public:
    ~Queue() {
        {
            std::lock_guard hold(lock);
            isEnding = true;
        }
        wake.notify_one();
        thread.join();
    }
    void add(std::function<void()> work) {
        {
            std::lock_guard hold(lock);
            waiting.push_back(std::move(work));
        }
        wake.notify_one();
    }
    void finish() {
        std::unique_lock hold(lock);
        done.wait(hold, [&] { return waiting.empty() && !isWorking; });
    }

private:
    void run() {
        std::unique_lock hold(lock);
        while (true) {
            wake.wait(hold, [&] { return isEnding || !waiting.empty(); });
            if (waiting.empty()) return;
            std::function<void()> work = std::move(waiting.front());
            waiting.pop_front();
            isWorking = true;
            hold.unlock();
            try {
                work();
            } catch (const std::exception& e) {
                logError(std::string("work in the background failed: ") + e.what());
            } catch (...) { logError("work in the background failed"); }
            work = nullptr;  // what it holds may be the last of its kind
            hold.lock();
            isWorking = false;
            if (waiting.empty()) done.notify_all();
        }
    }

    std::mutex lock;
    std::condition_variable wake, done;
    std::deque<std::function<void()>> waiting;
    bool isWorking = false, isEnding = false;
    std::thread thread{[this] { run(); }};
};

// Never destroyed: threads end with whatever owns them, and that may be after this file's own values.
std::vector<WorkThread*>& WorkThread::all() {
    static auto& all = *new std::vector<WorkThread*>;
    // A forked process has only the thread that forked: what others are just doing would stay undone there, with the
    // locks that it takes. Nobody serves their queues, nor can they be taken down.
    static const int fork = pthread_atfork(finishWork, nullptr, [] {
        for (WorkThread* one : all) (void)one->queue.release();
    });
    (void)fork;
    return all;
}

WorkThread::WorkThread() { all().push_back(this); }
WorkThread::~WorkThread() { std::erase(all(), this); }

void WorkThread::add(std::function<void()> work) {
    // The values of a thread go before all static ones, which the work may still need.
    thread_local const struct Leaving {
        ~Leaving() { finishWork(); }
    } leaving;
    if (!queue) queue = std::make_unique<Queue>();
    queue->add(std::move(work));
}

void WorkThread::finish() {
    if (queue) queue->finish();
}

void settleWork() {
    if (framesWait()) finishWork();
}

using Time = std::chrono::steady_clock;
static std::atomic<Time::time_point> lateFrom{Time::time_point::max()};
void finishLastWork() {
    lateFrom = Time::now() + std::chrono::seconds(2);
    finishWork();
    lateFrom = Time::time_point::max();
}
bool isWorkLate() { return Time::now() > lateFrom.load(); }

void finishWork() {
    for (WorkThread* one : WorkThread::all()) one->finish();
}
