/*
 * Keeps what was released on a stack, hands out the latest first and makes a new element only when
 * the stack is empty. ListPool has one such pool for each element type, behind static functions;
 * its lists are emptied on release but keep their capacity.
 */
#pragma once
// Things that are used for a while, given back, and used again.
//     Shared<Spark> spark = sparks.Get();
//     sparks.Release(spark);
#include "engine/base/log.h"
#include "engine/core/shared.h"

template <class T>
class ObjectPool {
public:
    using Act = std::function<void(T&)>;
    explicit ObjectPool(Act onGet = {}, Act onRelease = {})
        : onGet(std::move(onGet)), onRelease(std::move(onRelease)) {}

    Shared<T> Get() {
        if (free.empty()) {
            // A new element takes the way over `free` too, so that both cases go on alike.
            free.push_back(Shared<T>::blank());
            made++;
        }
        Shared<T> element = std::move(free.back());
        free.pop_back();
        if (onGet) onGet(*element);
        return element;
    }
    void Release(const Shared<T>& element) {
        // Compares only with the element released last, so callers have to give each one back just
        // once.
        if (!free.empty() && free.back() == element)
            return logError("Internal error. Trying to destroy object that is already released to pool.");
        if (onRelease) onRelease(*element);
        free.push_back(element);
    }

    int countAll() const { return made; }
    int countInactive() const { return int(free.size()); }
    // Three made and one given back leave 3 - 1 = 2 in use.
    int countActive() const { return countAll() - countInactive(); }

private:
    std::vector<Shared<T>> free;
    int made = 0;
    Act onGet, onRelease;
};

// Lists that keep their memory.
template <class T>
class ListPool {
public:
    using List = Shared<std::vector<T>>;
    static List Get() { return pool().Get(); }
    static void Release(const List& list) { pool().Release(list); }

private:
    static ObjectPool<std::vector<T>>& pool() {
        // Clearing at release, not at the next Get, also drops the Shared elements that the list
        // held.
        static ObjectPool<std::vector<T>> lists({}, [](std::vector<T>& list) { list.clear(); });
        return lists;
    }
};
