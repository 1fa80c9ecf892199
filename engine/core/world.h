#pragma once
// Inside the engine core: everything that is alive, and the order in which its hooks run.
#include <list>

#include "engine/core/component.h"
#include "engine/core/frame.h"

// Components with a frame hook, in the order of their types' numbers, then of their creation.
struct HookList {
    explicit HookList(int Component::*place) : place(place) {}
    void add(Component* c);
    void remove(Component* c);
    template <class Hook>
    void run(Hook&& hook);

private:
    void tidy();
    struct Entry {
        Component* component;  // none: removed
        int order;
        uint32_t serial;
        bool operator<(const Entry& o) const { return order != o.order ? order < o.order : serial < o.serial; }
    };
    std::vector<Entry> entries, added;
    int Component::*place;
    bool holes = false, busy = false;
};

struct World {
    static World& get();

    // ---- Objects
    std::vector<Object*> roots;
    Object* make(std::string name);               // hangs nowhere and is inactive
    void attach(Object* object, Object* parent);  // none: a root of the scenes
    void detach(Object* object);
    void hang(Object* loose, Object* parent);  // in a tree that is still being built: no hook can run
    void updateActive(Object* object);         // brings the tree's effective state in line, running the hooks
    void destroyLater(Object* object);
    void destroyTrees(std::vector<Object*> trees);
    void setDying(Object* object);
    void leaveScene();  // destroys all that doesn't survive scene changes

    // ---- Components
    Component* addComponent(Object* object, const TypeInfo& type);
    void wake(Component* c);          // its created hook, if it is due
    void settle(Component* c);        // created, enabled or disabled hook, as its state asks for
    void run(Component* c, bool on);  // the enabled or the disabled one
    void removeComponent(Component* c);
    static bool isOlder(Component* a, Component* b) { return a->serial < b->serial; }
    std::vector<Component*>& live(const TypeInfo& type);
    void setLive(Component* c, bool live);

    // ---- The frame
    std::vector<Ref<Component>> toStart;
    HookList frames{&Component::frameAt}, lateFrames{&Component::lateAt};
    void runStarted();
    void runDestruction();
    void takeDown();
    void emptyGraveyard(size_t most);

    std::vector<Ref<Object>> dyingObjects;
    std::vector<Ref<Component>> dyingComponents;
    struct Timed {
        Ref<Object> object;
        double at;
    };
    std::vector<Timed> timedDeaths;
    std::vector<Thing*> graveyard;  // destroyed, but their code may still be running
    std::unordered_map<const TypeInfo*, std::vector<Component*>> lives;
    std::vector<std::pair<const TypeInfo*, std::vector<Component*>*>> kinds;  // the same, in the order they came
    uint32_t serial = 0;
    int depth = 0;  // of hooks and frames that are running
    bool quitting = false;

    // ---- Calls and routines
    struct DelayedCall {
        Ref<Component> owner;
        Action<> action;
        double at;
        float period;
    };
    std::list<DelayedCall> calls;
    void runCalls();

    // ---- Clocks
    float delta = 0, unscaledDelta = 0, scale = 1;
    bool isHalted = false;
    double now = 0, real = 0;
    long frame = 0;

private:
    template <class F>
    void hook(Component* c, const char* doing, F&& call);
    static void collect(Object* object, std::vector<Ref<Component>>& into);
};

Object* looseCopy(ObjectRef original);  // hangs nowhere yet
class XmlDocument;
ObjectRef buildTree(const XmlDocument& document);  // from an authored file; hangs nowhere

class Routines {
public:
    static RoutineRef start(Component* owner, Routine routine);
    static void stopOf(Component* owner);
    static void run();
    static void clear();
};
