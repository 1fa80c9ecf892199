#pragma once
// A scene object: a name, a place in the tree, a placement in space, and components that make it do something.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/core/describe.h"
#include "engine/core/ref.h"

class Component;
class Object;
struct World;
using ObjectRef = Ref<Object>;

enum class Hidden { Without, With };  // whether a search looks at hidden objects too
enum class Sizing : char {
    Fixed,    // as given
    Content,  // as large as its text or its children need
    Fill      // what is left of its row or column, else the whole parent
};

class Object final : public Thing {
public:
    static ObjectRef make(std::string name = "", ObjectRef parent = {});
    static ObjectRef makeHidden(std::string name = "", ObjectRef parent = {});  // runs no hook until first shown
    static ObjectRef find(std::string_view name);  // in the loaded scenes; a shown one before a hidden one

    // ---- What it is
    const std::string& name() const { return itsName; }
    void rename(std::string name) { itsName = std::move(name); }
    std::string tag;
    int layer = 0;
    void setLayers(int number);  // its own and those of all below

    // ---- Where it hangs. Searches by path and index see hidden children, never dying ones.
    ObjectRef parent() const { return up; }
    void setParent(ObjectRef parent);         // keeps its placement relative to the parent
    void moveUnder(ObjectRef parent);         // keeps its placement in the world
    std::vector<ObjectRef> children() const;  // a copy, safe to walk while destroying
    int childCount() const;
    ObjectRef child(int index) const;              // none if there is no such child
    ObjectRef child(std::string_view path) const;  // "Head/Icon"
    ObjectRef below(std::string_view name) const;  // the first of that name in the tree below
    int index() const;
    void setIndex(int index);
    void toFront() { setIndex(1 << 30); }  // the last sibling is drawn over the others
    void toBack() { setIndex(0); }

    // ---- Shown or hidden. Hooks run inside these calls, and only when the effective state changes.
    bool active() const { return isActive; }  // in the whole parent chain
    bool shown() const { return isShown; }    // its own flag
    void setActive(bool on);
    void show() { setActive(true); }
    void hide() { setActive(false); }
    void prepare();  // of a hidden object: runs its created hooks as a first showing would, and no others

    // ---- Components
    template <class T>
    Ref<T> add() {
        return Ref<T>(static_cast<T*>(addComponent(typeOf<T>())));
    }
    Ref<Component> add(std::string_view type);  // by its described name
    template <class T>
    Ref<T> get() const {
        return as<T>(findHere(fits<T>));
    }
    template <class T>
    Ref<T> getOrAdd() {
        Ref<T> there = get<T>();
        return there ? there : add<T>();
    }
    // Both look at the object itself first.
    template <class T>
    Ref<T> above() const {
        return as<T>(findAbove(fits<T>));
    }
    template <class T>
    Ref<T> below(Hidden hidden = Hidden::Without) const {
        return as<T>(findBelow(fits<T>, hidden));
    }
    template <class T>
    std::vector<Ref<T>> allBelow(Hidden hidden = Hidden::Without) const {
        std::vector<Ref<T>> all;
        for (Component* c : findAll(fits<T>, hidden)) all.push_back(as<T>(c));
        return all;
    }
    std::vector<Ref<Component>> components() const;

    // ---- Its end
    void destroy();                    // at the end of the frame; no search or count finds it from now on
    void destroyAfter(float seconds);  // of game time
    void destroyNow();
    bool dying() const { return isDying; }
    void surviveScenes();  // it and all below stay when another scene is loaded; it leaves its parent for that

    // ---- Placement, relative to the parent
    Vec3 position() const;
    void setPosition(Vec3 p);
    Quat rotation() const { return turn; }
    void setRotation(Quat q) { turn = q; }
    void setAngles(Vec3 degrees) { turn = Quat::euler(degrees); }
    Vec3 angles() const { return turn.euler(); }
    Vec3 scale() const { return size3; }
    void setScale(Vec3 s) { size3 = s; }
    void setScale(float s) { size3 = {s, s, s}; }
    // In the world. For widgets one unit is a reference point, counted from the middle of the screen.
    Vec3 worldPosition() const;
    void setWorldPosition(Vec3 p);
    Quat worldRotation() const;
    void setWorldRotation(Quat q);
    Vec3 worldScale() const;
    Vec3 toWorld(Vec3 local) const;
    Vec3 toLocal(Vec3 world) const;
    Vec3 forward() const { return worldRotation() * Vec3::forward(); }
    Vec3 right() const { return worldRotation() * Vec3::right(); }
    void lookAt(Vec3 point);
    void faceTo(Vec3 point);                               // turns about the upright only
    void turnAbout(Vec3 point, Vec3 axis, float degrees);  // goes around the point, too
    void translate(Vec3 way) { setWorldPosition(worldPosition() + way); }

    // ---- What only pictures show
    Vec3 shift;  // relative to the parent, on top of its place: shakes
    // Where an animated part stands while nothing moves it. A figure tells it for its joints; other parts rest where
    // their first animation found them. A move of 1 goes `unit` far.
    struct Rest {
        Vec3 place;
        Quat turn;
        Vec3 scale{1, 1, 1};
        float unit = 1;
        bool operator==(const Rest&) const = default;
    };
    const Rest* rest() const { return rest_.get(); }
    void setRest(const Rest& rest) { rest_ = std::make_unique<Rest>(rest); }

    // ---- The rectangle of a widget. Anchors are fractions of the parent's rectangle; sizes are right at any moment.
    bool hasRect() const { return rect_ != nullptr; }
    void giveRect();
    Vec2 size() const;
    void setSize(Vec2 size);  // whatever the anchors
    Vec2 pivot() const { return rect().pivot; }
    void setPivot(Vec2 pivot) { rect().pivot = pivot; }
    Vec2 offset() const { return rect().offset; }  // of the pivot from its anchor
    void setOffset(Vec2 offset) { rect().offset = offset; }
    Vec2 anchorLow() const { return rect().anchorLow; }
    Vec2 anchorHigh() const { return rect().anchorHigh; }
    void setAnchors(Vec2 low, Vec2 high) { rect().anchorLow = low, rect().anchorHigh = high; }
    Vec2 grow() const { return rect().grow; }  // what the size adds to the distance of the anchors
    void setGrow(Vec2 grow) { rect().grow = grow; }
    Sizing sizingX() const { return rect().sizingX; }  // obeyed when layout is settled
    Sizing sizingY() const { return rect().sizingY; }
    void setSizing(Sizing x, Sizing y) { rect().sizingX = x, rect().sizingY = y; }
    bool floats() const { return rect().floats; }  // its row, column or grid leaves it alone
    void setFloats(bool on) { rect().floats = on; }
    // It fills its parent, less these edges.
    void stretch(float left = 0, float bottom = 0, float right = 0, float top = 0);
    Box2 box() const;       // relative to its own pivot
    Box2 worldBox() const;  // the upright box around it, in points from the middle of the screen

    // ---- For the engine's own walks, which run no hooks meanwhile
    const std::vector<Object*>& rawChildren() const { return down; }
    const std::vector<Component*>& rawComponents() const { return parts; }
    struct Laid {
        Vec2 pivotAt, size;  // relative to the parent's pivot
    };
    Laid laidIn(Vec2 parentSize, Vec2 parentPivot) const;

private:
    friend struct World;
    friend class Component;
    friend class TreeCopier;
    struct Rect {
        Vec2 anchorLow{.5f, .5f}, anchorHigh{.5f, .5f}, pivot{.5f, .5f}, offset, grow{100, 100};
        Sizing sizingX = Sizing::Fixed, sizingY = Sizing::Fixed;
        bool floats = false;
    };
    using Fits = bool (*)(const TypeInfo*, Component*);
    template <class T>
    static bool fits(const TypeInfo* type, Component* c) {
        enum : char { Unknown, No, Yes };
        static std::vector<char> known;  // by the type's number: a dynamic_cast takes longer than all else in a search
        if (size_t(type->number) >= known.size()) known.resize(TypeInfo::all().size());
        char& isOne = known[size_t(type->number)];
        if (isOne == Unknown) isOne = dynamic_cast<T*>(c) ? Yes : No;
        return isOne == Yes;
    }
    template <class T>
    static Ref<T> as(Component* c) {
        return c ? Ref<T>(static_cast<T*>(c)) : Ref<T>();
    }

    explicit Object(std::string name) : itsName(std::move(name)) {}
    ~Object() override;
    Component* addComponent(const TypeInfo& type);
    Component* findHere(Fits fits) const;
    Component* findAbove(Fits fits) const;
    Component* findBelow(Fits fits, Hidden hidden) const;
    std::vector<Component*> findAll(Fits fits, Hidden hidden) const;
    Rect& rect();
    const Rect& rect() const { return const_cast<Object*>(this)->rect(); }
    Vec2 anchorPoint() const;

    std::string itsName;
    Object* up = nullptr;
    std::vector<Object*> down;
    std::vector<Component*> parts;
    bool isShown = true, isActive = false;
    bool isDying = false, destroyAsked = false;  // the second marks the root of what dies
    bool isDoomed = false;                       // its disabled hooks run or have run: it can't be shown again
    bool isRoot = false, survives = false;       // a root of the loaded scenes
    Vec3 place;
    Quat turn;
    Vec3 size3{1, 1, 1};
    std::unique_ptr<Rect> rect_;
    std::unique_ptr<Rest> rest_;
};
