#pragma once
// An Action is an operation of somebody, kept for later. It knows whose it is: once its owner is destroyed it does
// nothing. Two actions are equal when owner and operation are. An Event is a list of actions.
#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/guard.h"
#include "engine/core/ref.h"

template <class... Args>
class Action {
public:
    Action() = default;
    Action(std::nullptr_t) {}
    // One of the owner's operations: Action<int>(this, &Shop::Buy). It may take fewer arguments than the action.
    template <class T, class R, class Base, class... P>
    requires std::derived_from<T, Base> Action(T* owner, R (Base::*operation)(P...))
        : Action(owner, operation, [owner, operation](const Args&... args) {
              callWith<sizeof...(P)>([&](const auto&... some) { (owner->*operation)(some...); }, args...);
          }) {}
    // A function or lambda that lives as long as the owner.
    template <class T, class F>
    requires std::invocable<F, Args...> Action(T* owner, F function)
        : kept(std::make_shared<Kept>(Kept{Ref<Thing>(owner), true, {}, nullptr, std::move(function)})) {}
    // A function or lambda without an owner. It equals only its own copies.
    template <class F>
    requires(std::invocable<F, Args...> && !std::same_as<std::remove_cvref_t<F>, Action>) Action(F function)
        : kept(std::make_shared<Kept>(Kept{{}, false, {}, nullptr, std::move(function)})) {}

    explicit operator bool() const { return kept && (!kept->owned || kept->owner); }
    void operator()(const Args&... args) const {
        auto hold = kept;  // the call may replace this very action
        if (hold && (!hold->owned || hold->owner)) hold->function(args...);
    }
    bool operator==(const Action& o) const {
        if (kept == o.kept) return true;
        return kept && o.kept && kept->type && o.kept->type && *kept->type == *o.kept->type &&
               kept->owner.hash() == o.kept->owner.hash() && kept->operation == o.kept->operation;
    }
    Ref<Thing> owner() const { return kept ? kept->owner : Ref<Thing>(); }

private:
    using Bytes = std::array<char, 16>;
    struct Kept {
        Ref<Thing> owner;
        bool owned;
        Bytes operation;
        const std::type_info* type;
        std::function<void(const Args&...)> function;
    };
    template <class T, class M, class F>
    Action(T* owner, M operation, F function) {
        static_assert(sizeof(M) <= sizeof(Bytes));
        kept = std::make_shared<Kept>(Kept{Ref<Thing>(owner), true, {}, &typeid(M), std::move(function)});
        std::memcpy(kept->operation.data(), &operation, sizeof(M));
    }
    template <size_t count, class F, class... All>
    static void callWith(F&& f, const All&... all) {
        [&]<size_t... i>(std::index_sequence<i...>) {
            [[maybe_unused]] auto tuple = std::tie(all...);
            f(std::get<i>(tuple)...);
        }
        (std::make_index_sequence<count>());
    }
    std::shared_ptr<Kept> kept;
};

// What all events share: the bindings that come from authored files. "Remove all" leaves them alone.
class EventBase {
public:
    struct Binding {
        Ref<Component> target;
        const Call* call;
        std::shared_ptr<void> argument;  // none: the event's own value is passed on, if the operation takes one
    };
    std::vector<Binding> authored;
    virtual const ValueType* parameter() const = 0;  // of the value it passes on

protected:
    void callAuthored(const void* value, bool guardEach) const;
};

// Handlers run in the order added, over a copy of the list. One added twice runs twice; removing takes away the last
// equal one; handlers of a destroyed owner are never called. What is drawn anew, like a list's row, says `only`.
template <class... Args>
class Event : public EventBase {
public:
    Event() = default;
    Event(const Event& other) : EventBase(other) {}  // a copied thing starts without the listeners of its original
    Event& operator=(const Event& other) {
        authored = other.authored;
        return *this;
    }

    void add(Action<Args...> handler) { handlers.push_back(std::move(handler)); }
    template <class T, class F>
    void add(T* owner, F operation) {
        add(Action<Args...>(owner, operation));
    }
    void only(Action<Args...> handler) { handlers.assign(1, std::move(handler)); }  // in place of all added before
    template <class T, class F>
    void only(T* owner, F operation) {
        only(Action<Args...>(owner, operation));
    }
    void remove(const Action<Args...>& handler) {
        for (size_t i = handlers.size(); i-- > 0;)
            if (handlers[i] == handler) return void(handlers.erase(handlers.begin() + i));
    }
    template <class T, class F>
    void remove(T* owner, F operation) {
        remove(Action<Args...>(owner, operation));
    }
    bool has(const Action<Args...>& handler) const {
        return std::find(handlers.begin(), handlers.end(), handler) != handlers.end();
    }
    void removeAll() { handlers.clear(); }
    size_t size() const { return handlers.size(); }

    // Raised by game code: a failing handler fails the caller.
    void operator()(const Args&... args) const { raise(false, args...); }
    // Raised by the engine: a failing handler is logged, the others run.
    void send(const Args&... args) const { raise(true, args...); }

    const ValueType* parameter() const override {
        if constexpr (sizeof...(Args) == 1) return &valueType<std::remove_cvref_t<Args>...>();
        else return nullptr;
    }

private:
    void raise(bool guardEach, const Args&... args) const {
        auto list = handlers;
        if constexpr (sizeof...(Args) == 1) callAuthored((&args, ...), guardEach);
        else callAuthored(nullptr, guardEach);
        for (const auto& handler : list) {
            if (guardEach) guarded(handler.owner().get(), "an event handler", [&] { handler(args...); });
            else handler(args...);
        }
    }
    std::vector<Action<Args...>> handlers;
};
