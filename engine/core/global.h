#pragma once
// A class-wide value: `static inline Global<int> score = 0;`. It outlives scenes, and a restart of the game
// (also in a test) sets it back to what it was declared with.
#include <functional>
#include <memory>
#include <vector>

class GlobalBase {
public:
    static void resetAll();

protected:
    GlobalBase();
    ~GlobalBase();
    virtual void reset() = 0;
};

template <class T>
class Global final : GlobalBase {
public:
    Global() : Global(T{}) {}
    template <class V>
    requires std::convertible_to<V, T> Global(V&& initial) : first(std::forward<V>(initial)), value(first) {}
    Global(const Global&) = delete;
    template <class V>
    Global& operator=(V&& v) {
        value = std::forward<V>(v);
        return *this;
    }

    operator T&() { return value; }
    operator const T&() const { return value; }
    T& operator*() { return value; }
    auto operator->() {  // of a handle straight to its thing: `score->get()` would go round the handle's own check
        if constexpr (requires { value.operator->(), value.get(); }) return value.operator->();
        else return &value;
    }
    T& get() { return value; }
    template <class Key>
    requires requires(T& t, const Key& key) { t[key]; }
    decltype(auto) operator[](const Key& key) { return value[key]; }
    auto begin() requires requires(T& t) { t.begin(); }
    { return value.begin(); }
    auto end() requires requires(T& t) { t.end(); }
    { return value.end(); }

private:
    void reset() override {  // a copy, so that an event loses its listeners
        std::destroy_at(&value);
        std::construct_at(&value, first);
    }
    T first, value;
};
