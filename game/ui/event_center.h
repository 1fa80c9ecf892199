#pragma once
// The bus on which features say that something happened, by name. All listeners of a key take the same arguments;
// misuse throws EventError.
#include <map>
#include <memory>
#include <string>

#include "engine/core/action.h"
#include "engine/core/global.h"

template <class... Args>
using CallBack = Action<Args...>;
template <class T>
using EventClick = Event<T>;

struct EventError : std::logic_error {
    using std::logic_error::logic_error;
};

class EventCenter {
public:
    template <class... Args>
    static void AddListener(const std::string& key, CallBack<Args...> listener) {
        auto& entry = m_EventTable.get()[key];
        if (!entry) entry = std::make_shared<Listeners<Args...>>();
        auto* same = dynamic_cast<Listeners<Args...>*>(entry.get());
        if (!same) wrongKindAdded(key, *entry, kindName<Args...>());
        same->event.add(std::move(listener));
    }
    template <class T, class Base, class R, class... Args>
    static void AddListener(const std::string& key, T* owner, R (Base::*operation)(Args...)) {
        AddListener(key, CallBack<std::remove_cvref_t<Args>...>(owner, operation));
    }
    template <class... Args>
    static void RemoveListener(const std::string& key, const CallBack<Args...>& listener) {
        auto* same = dynamic_cast<Listeners<Args...>*>(&registered(key));
        if (!same) wrongKindRemoved(key, registered(key), kindName<Args...>());
        same->event.remove(listener);
        if (!same->event.size()) m_EventTable->erase(key);
    }
    template <class T, class Base, class R, class... Args>
    static void RemoveListener(const std::string& key, T* owner, R (Base::*operation)(Args...)) {
        RemoveListener(key, CallBack<std::remove_cvref_t<Args>...>(owner, operation));
    }
    template <class... Args>
    static void Broadcast(const std::string& key, const Args&... args) {
        auto found = m_EventTable->find(key);
        if (found == m_EventTable->end()) return;
        auto entry = found->second;  // a listener may clear the whole table
        auto* same = dynamic_cast<Listeners<Args...>*>(entry.get());
        if (!same) wrongKindSent(key);
        same->event(args...);
    }
    static bool HasEventKey(const std::string& key) { return m_EventTable->contains(key); }
    static void ClearAllEvents() { m_EventTable->clear(); }

private:
    struct AnyListeners {
        virtual ~AnyListeners() = default;
        std::string kind;
    };
    template <class... Args>
    struct Listeners : AnyListeners {
        Listeners() { kind = kindName<Args...>(); }
        Event<Args...> event;
    };
    template <class... Args>
    static std::string kindName() {
        std::string types;
        ((types += (types.empty() ? "" : ", ") + valueType<Args>().name), ...);
        return types.empty() ? "CallBack" : "CallBack<" + types + ">";
    }
    static AnyListeners& registered(const std::string& key);
    [[noreturn]] static void wrongKindAdded(const std::string& key, const AnyListeners& there, const std::string& kind);
    [[noreturn]] static void wrongKindRemoved(const std::string& key, const AnyListeners& there,
                                              const std::string& kind);
    [[noreturn]] static void wrongKindSent(const std::string& key);
    static Global<std::map<std::string, std::shared_ptr<AnyListeners>>> m_EventTable;
};

// A map of maps. Reading an absent first key makes an empty inner map there.
template <class First, class Second, class Value>
class MultiKeyDictionary : public std::map<First, std::map<Second, Value>> {
public:
    bool ContainsKey(const First& first, const Second& second) const {
        auto inner = this->find(first);
        return inner != this->end() && inner->second.contains(second);
    }
};
