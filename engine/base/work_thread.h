#pragma once
// A thread that does what it is given, one after the other, so that the game needn't wait for a disk:
//     WorkThread keeper;
//     keeper.add([=] { write(text); });
// A game that follows real time never waits for it. Where frames come as fast as they can, as in tests and scripts,
// each of them first waits for all that was given before it: so every run goes like the last one.
#include <functional>
#include <memory>

class WorkThread {
public:
    WorkThread();
    ~WorkThread();  // does what is left
    WorkThread(const WorkThread&) = delete;
    WorkThread& operator=(const WorkThread&) = delete;
    void add(std::function<void()> work);
    void finish();  // waits until all of it is done

private:
    friend void finishWork();
    class Queue;
    static std::vector<WorkThread*>& all();
    std::unique_ptr<Queue> queue;  // there is no thread before the first work
};

void finishWork();  // waits until all that these threads were given is done
void settleWork();  // the same if frames wait (main_queue.h)
// The same before the program ends. Its window stands still meanwhile: after two seconds it is late, and whoever waits
// for another program gives up.
void finishLastWork();
bool isWorkLate();
