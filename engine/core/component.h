#pragma once
// The base of everything that can sit on an object. Override the hooks you need.
#include "engine/core/action.h"
#include "engine/core/clock.h"
#include "engine/core/global.h"
#include "engine/core/object.h"
#include "engine/core/routine.h"

class Component : public Thing {
public:
    ObjectRef object() const { return owner; }
    const TypeInfo& type() const { return *info; }
    bool enabled() const { return isEnabled; }
    void enable(bool on = true);
    void disable() { enable(false); }
    bool active() const { return isEnabled && owner && owner->active(); }
    void destroy();
    void destroyNow();

    // ---- Hooks, in this order. An exception in one is logged and the game goes on.
    virtual void onCreated() {}  // once, when its object is first active
    virtual void onEnabled() {}  // each time it becomes active and enabled, inside the call that does it
    virtual void onStarted() {}  // once, before its first frame
    virtual void onFrame() {}
    virtual void onLateFrame() {}  // after all frame hooks, routines and animations
    virtual void onDisabled() {}
    virtual void onDestroyed() {}
    virtual void onResized() {}                               // its widget's size has changed
    virtual void onContact(ObjectRef other) { (void)other; }  // with a trigger volume, its own or the other's
    virtual void onContactEnd(ObjectRef other) { (void)other; }
    virtual void onPause(bool paused) { (void)paused; }
    virtual void onFocus(bool focused) { (void)focused; }
    virtual void onQuit() {}
    // A text message to its object whose name is none of its operations'
    virtual void onMessage(const std::string& operation, const std::string& text) { (void)operation, (void)text; }

    // ---- For the engine
    // A template has set its fields; it may make children for others to use.
    virtual void onAuthored() {}
    virtual void onShowing() {}                           // each time its object is shown, before any enabled hook
    virtual std::string_view grip() const { return {}; }  // how an animator on its object holds a weapon

    // ---- Routines (see routine.h) end when the object is hidden
    RoutineRef start(Routine routine);
    void stopRoutines();

    // ---- Hears a class-wide event until it is disabled: who is shown again listens again, as in onEnabled
    //     listen(ItemsManager::onAddItems, &Purse::showCounts);
    template <class... Args, class R, class B, class... P>
    void listen(Global<Event<Args...>>& event, R (B::*operation)(P...)) {
        Action<Args...> handler(static_cast<B*>(this), operation);
        event->add(handler);
        heard.push_back([&event, handler] { event->remove(handler); });
    }

    // ---- Delayed and repeating calls count game time, go on while the object is hidden, and are cancelled by
    // operation or by destruction
    template <class R, class B>
    void callLater(float seconds, R (B::*operation)()) {
        schedule(Action<>(static_cast<B*>(this), operation), seconds, -1);
    }
    template <class R, class B>
    void callEvery(float first, float period, R (B::*operation)()) {
        schedule(Action<>(static_cast<B*>(this), operation), first, period);
    }
    template <class R, class B>
    void cancelCall(R (B::*operation)()) {
        cancel(Action<>(static_cast<B*>(this), operation));
    }
    template <class R, class B>
    bool isCalling(R (B::*operation)()) const {
        return scheduled(Action<>(static_cast<B*>(const_cast<Component*>(this)), operation));
    }
    void cancelCalls();

    // ---- Short forms for its object
    template <class T>
    Ref<T> get() const {
        return owner->get<T>();
    }
    template <class T>
    Ref<T> getOrAdd() {
        return owner->getOrAdd<T>();
    }
    ObjectRef child(std::string_view path) const { return owner->child(path); }

    static const TypeInfo& typeInfo();

protected:
    Component() = default;
    ~Component() override = default;

private:
    friend struct World;
    friend struct HookList;
    friend class Object;
    friend class TreeCopier;
    void schedule(Action<> action, float first, float period);
    void cancel(const Action<>& action);
    bool scheduled(const Action<>& action) const;

    std::vector<std::function<void()>> heard;  // ends what it listens to
    Object* owner = nullptr;
    const TypeInfo* info = nullptr;
    uint32_t serial = 0;
    int frameAt = -1, lateAt = -1, liveAt = -1;  // its places in the lists of the world
    bool isEnabled = true, hasRoutines = false;
    bool created = false, running = false, started = false;  // which hooks have run; running: enabled, not yet disabled
    bool isDying = false, isDead = false;
};

// Every live component of a type whose object is active, walked over a copy of the list. Switched-off ones are
// included.
std::vector<Component*> liveComponents(const TypeInfo& type);
template <class T, class F>
void forEach(F&& visit) {
    for (Component* c : liveComponents(typeOf<T>())) visit(*static_cast<T*>(c));
}
// The oldest live component of a type on an active object.
Component* firstComponent(const TypeInfo& type);
template <class T>
Ref<T> findFirst() {
    return Ref<T>(static_cast<T*>(firstComponent(typeOf<T>())));
}
