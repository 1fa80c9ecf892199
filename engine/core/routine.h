#pragma once
// A routine is a function that can wait:
//
//     Routine Blink() {
//         lamp->hide();
//         co_await seconds(.2f);      // game time, at least one frame
//         co_await nextFrame();
//         co_await until([this] { return ready; });
//         co_await FadeOut();         // another routine; stopping the outer one stops it too
//         lamp->show();
//     }
//
// A component starts it: `start(Blink())`. It runs at once up to its first wait, and ends for good when the
// component's object is hidden. Write routines as member functions or free functions: a lambda's captures are gone
// after its first wait.
#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

class Component;

// What a routine waits for. `ready` is asked once a frame, from the next frame on.
struct Wait {
    float time = -1;  // seconds of game time
    std::function<bool()> ready;
    bool real = false;  // seconds of real time, also while the game stands still
};
inline Wait nextFrame() { return {}; }
inline Wait seconds(float time) { return {time}; }
inline Wait realSeconds(float time) { return {time, {}, true}; }
template <std::predicate F>
Wait until(F&& ready) {
    static_assert(
        std::is_lvalue_reference_v<F> || std::is_trivially_destructible_v<F>,
        "Give this condition a name before waiting for it: GCC 12 destroys what a nameless one captures twice.");
    return {-1, std::forward<F>(ready)};
}

class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;
    struct Run {  // one started routine with all that it waits for
        Handle inner;
        Wait wait;
        double since = 0, sinceReal = 0;
        long frame = 0;
        bool running = false, stopped = false;
    };
    struct promise_type {
        Run* run = nullptr;
        Handle outer;
        std::exception_ptr failure;

        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        struct Final {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(Handle h) noexcept {
                auto& p = h.promise();
                if (!p.outer) return std::noop_coroutine();
                p.run->inner = p.outer;
                return p.run->stopped ? std::coroutine_handle<>(std::noop_coroutine()) : p.outer;
            }
            void await_resume() noexcept {}
        };
        Final final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }

        struct Pause {
            Wait wait;
            bool await_ready() { return false; }
            void await_suspend(Handle h) { h.promise().run->wait = std::move(wait); }
            void await_resume() {}
        };
        Pause await_transform(Wait wait) { return {std::move(wait)}; }
        template <class T>
        struct Answer : Pause {
            T request;
            auto await_resume() { return request.result(); }
        };
        struct Inner {
            Handle handle;
            bool await_ready() { return !handle; }
            Handle await_suspend(Handle outer) {
                auto& p = handle.promise();
                p.outer = outer;
                p.run = outer.promise().run;
                return p.run->inner = handle;
            }
            void await_resume() {
                if (handle && handle.promise().failure) std::rethrow_exception(handle.promise().failure);
            }
        };
        Inner await_transform(Routine&& inner) { return {inner.handle}; }
        // Loads and requests: anything with done() can be waited for; it must outlive the wait. What has a result()
        // gives it.
        template <class T>
        requires requires(T& t) {
            { t->done() } -> std::convertible_to<bool>;
        }
        Pause await_transform(T request) {
            auto done = [request] { return request->done(); };
            return {until(done)};
        }
        template <class T>
        requires requires(T& t) {
            { t.done() } -> std::convertible_to<bool>;
        }
        auto await_transform(T request) {
            auto done = [request] { return request.done(); };
            if constexpr (requires { request.result(); }) return Answer<T>{{until(done)}, request};
            else return Pause{until(done)};
        }
    };

    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

private:
    friend class Routines;
    explicit Routine(Handle h) : handle(h) {}
    Handle handle;
};

// A started routine. It can be stopped at any time, also from inside: it then runs on to its next wait and is dropped.
class RoutineRef {
public:
    RoutineRef() = default;
    bool done() const { return !run.lock(); }
    void stop() const;

private:
    friend class Routines;
    std::weak_ptr<Routine::Run> run;
};
