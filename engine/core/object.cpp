/*
 * Walks and changes the tree of objects, and works out placements and sizes from it on demand.
 * World placements and sizes aren't stored: they are computed through the parents at each call, so
 * a change further up counts at once. World holds the roots, attaches, updates what is active and
 * destroys; setIndex reorders the sibling list itself. Hooks of the game can run inside a search
 * or prepare(), so walks either gather first and run hooks afterwards, or stop at the component
 * whose hook ran.
 */
#include "engine/core/object.h"

#include <algorithm>

#include "engine/core/world.h"

static World& world() { return World::get(); }

// ---- Making and finding -------------------------------------------------------------------------------------------

Object::~Object() = default;

ObjectRef Object::make(std::string name, ObjectRef parent) {
    Object* made = world().make(std::move(name));
    if (made) world().attach(made, parent.get());
    return made;
}

ObjectRef Object::makeHidden(std::string name, ObjectRef parent) {
    Object* made = world().make(std::move(name));
    if (!made) return {};
    // Cleared before attaching, so that the object enters the tree already hidden.
    made->isShown = false;
    world().attach(made, parent.get());
    return made;
}

// Goes depth first and skips a dying object with all below it. The first hidden match is only
// remembered, outside the recursion's result, so it can't end the search before a shown one turns
// up.
ObjectRef Object::find(std::string_view name) {
    Object* hidden = nullptr;
    auto search = [&](auto& self, const std::vector<Object*>& among) -> Object* {
        for (Object* o : among) {
            if (o->isDying) continue;
            if (o->itsName == name) {
                if (o->isActive) return o;
                if (!hidden) hidden = o;
            }
            if (Object* found = self(self, o->down)) return found;
        }
        return nullptr;
    };
    Object* found = search(search, world().roots);
    return found ? found : hidden;
}

void Object::setLayers(int number) {
    layer = number;
    for (Object* child : down) child->setLayers(number);
}

// ---- The tree -----------------------------------------------------------------------------------------------------

void Object::setParent(ObjectRef parent) {
    // Starts at the new parent itself, so hanging an object below itself is caught too. It throws
    // before attach, which leaves the tree as it was.
    for (Object* o = parent.get(); o; o = o->up)
        if (o == this) throw std::logic_error("\"" + itsName + "\" can't hang below itself");
    world().attach(this, parent.get());
}

// The world values must be read before setParent, as they depend on the old parents. World scale 2
// below a parent of scale 4 becomes an own scale of 0.5; a parent scale of 0 can't be divided out,
// so the world scale is taken as it is.
void Object::moveUnder(ObjectRef parent) {
    Vec3 p = worldPosition(), s = worldScale();
    Quat q = worldRotation();
    setParent(parent);
    setWorldRotation(q);
    Vec3 above = up ? up->worldScale() : Vec3{1, 1, 1};
    auto part = [](float whole, float by) { return by == 0 ? whole : whole / by; };
    setScale(Vec3{part(s.x, above.x), part(s.y, above.y), part(s.z, above.z)});
    setWorldPosition(p);
}

std::vector<ObjectRef> Object::children() const {
    std::vector<ObjectRef> all;
    all.reserve(down.size());
    // Dying children are left out unless this object is dying as well: then they stay reachable
    // from it. childCount, child and below keep the same rule.
    for (Object* child : down)
        if (!child->isDying || isDying) all.push_back(child);
    return all;
}

int Object::childCount() const {
    return int(std::count_if(down.begin(), down.end(), [this](Object* o) { return !o->isDying || isDying; }));
}

ObjectRef Object::child(int index) const {
    // A dying child doesn't use up the index: with A dying, then B and C, index 1 gives C. A
    // negative index finds nothing.
    for (Object* o : down)
        if ((!o->isDying || isDying) && index-- == 0) return o;
    return {};
}

// Takes the first match at each level and never goes back to try a namesake. For "Head/Icon" the
// first round looks for "Head" and leaves "Icon" for the second. An empty path gives none, not
// this object.
ObjectRef Object::child(std::string_view path) const {
    const Object* at = this;
    while (at && !path.empty()) {
        size_t slash = path.find('/');
        std::string_view name = path.substr(0, slash);
        path = slash == path.npos ? std::string_view() : path.substr(slash + 1);
        auto found = std::find_if(at->down.begin(), at->down.end(),
                                  [&](Object* o) { return (!o->isDying || at->isDying) && o->itsName == name; });
        at = found == at->down.end() ? nullptr : *found;
    }
    return at == this ? ObjectRef() : ObjectRef(at);
}

ObjectRef Object::below(std::string_view name) const {
    for (Object* o : down) {
        if (o->isDying && !isDying) continue;
        if (o->itsName == name) return o;
        if (ObjectRef found = o->below(name)) return found;
    }
    return {};
}

// Counts the living siblings before it; -1 if it isn't in the list.
int Object::index() const {
    auto& siblings = up ? up->down : world().roots;
    int at = 0;
    for (Object* o : siblings) {
        if (o == this) return at;
        if (!o->isDying) at++;
    }
    return -1;
}

void Object::setIndex(int index) {
    auto& siblings = up ? up->down : world().roots;
    auto at = std::find(siblings.begin(), siblings.end(), this);
    if (at == siblings.end()) return;
    siblings.erase(at);
    // The index counts living siblings without this object, which is already out of the list. With
    // A, a dying D and B left, index 1 passes A, then D, and inserts before B. Too large an index
    // ends up last, a negative one acts like 0.
    size_t place = 0;
    while (place < siblings.size() && (index > 0 || siblings[place]->isDying)) index -= !siblings[place++]->isDying;
    siblings.insert(siblings.begin() + place, this);
}

// ---- Shown and hidden, the end ------------------------------------------------------------------------------------

void Object::setActive(bool on) {
    if (isShown == on) return;
    isShown = on;
    world().updateActive(this);
}

void Object::prepare() {
    if (isActive || isDoomed) return;
    std::vector<Ref<Component>> all;
    // Gathers before any hook runs, because a hook may change the tree. Hidden children are left
    // out with all below them, but the object itself is taken although hidden.
    auto collect = [&](auto& self, Object* o) -> void {
        for (Component* c : o->parts)
            if (!c->created) all.push_back(c);
        for (Object* child : o->down)
            if (child->isShown) self(self, child);
    };
    collect(collect, this);
    for (auto& c : all)
        if (c && !c->created) {
            // Set before the call, so that a search from within the hook doesn't start it a second
            // time.
            c->created = true;
            guarded(c.get(), "created hook", [&] { c->onCreated(); });
        }
}

void Object::destroy() { world().destroyLater(this); }
// Only notes a time; the object isn't marked as dying here.
void Object::destroyAfter(float seconds) { world().timedDeaths.push_back({this, world().now + seconds}); }
void Object::destroyNow() { world().destroyTrees({this}); }
void Object::surviveScenes() {
    if (survives) return;
    // moveUnder rather than setParent, so it stays where it was in the world.
    if (up) moveUnder(nullptr);
    survives = true;
}

// ---- Components ---------------------------------------------------------------------------------------------------

Component* Object::addComponent(const TypeInfo& type) { return world().addComponent(this, type); }

Ref<Component> Object::add(std::string_view type) {
    const TypeInfo* info = TypeInfo::find(type);
    if (!info) throw std::invalid_argument("there is no component type \"" + std::string(type) + "\"");
    return addComponent(*info);
}

// Unlike the typed searches, this runs no created hooks.
std::vector<Ref<Component>> Object::components() const {
    std::vector<Ref<Component>> all;
    for (Component* c : parts)
        if (!c->isDying) all.push_back(c);
    return all;
}

// A search that meets a component still waiting for its created hook runs that hook first.
Component* Object::findHere(Fits fits) const {
    for (Component* c : parts)
        if (!c->isDying && !c->isDead && fits(c->info, c)) {
            // The hook may change the list of parts, but the walk returns right after and doesn't
            // touch it again.
            if (!c->created) world().wake(c);
            return c;
        }
    return nullptr;
}

Component* Object::findAbove(Fits fits) const {
    for (const Object* o = this; o; o = o->up)
        if (Component* c = o->findHere(fits)) return c;
    return nullptr;
}

Component* Object::findBelow(Fits fits, Hidden hidden) const {
    // Active means the whole parent chain is shown, so nothing below an inactive object can match
    // either.
    if (hidden == Hidden::Without && !isActive) return nullptr;
    if (Component* c = findHere(fits)) return c;
    for (size_t i = 0; i < down.size(); i++) {
        if (down[i]->isDying && !isDying) continue;
        if (Component* c = down[i]->findBelow(fits, hidden)) return c;
    }
    return nullptr;
}

std::vector<Component*> Object::findAll(Fits fits, Hidden hidden) const {
    std::vector<Component*> all;
    auto visit = [&](auto& self, const Object* o) -> void {
        if (hidden == Hidden::Without && !o->isActive) return;
        for (Component* c : o->parts)
            if (!c->isDying && !c->isDead && fits(c->info, c)) all.push_back(c);
        for (Object* child : o->down)
            if (!child->isDying || o->isDying) self(self, child);
    };
    visit(visit, this);
    // Hooks wait until the walk is over. The references show which components an earlier hook has
    // destroyed, so those aren't woken.
    std::vector<Ref<Component>> found(all.begin(), all.end());
    for (auto& c : found)
        if (c && !c->created) world().wake(c.get());
    std::erase_if(all, [&, i = 0](Component*) mutable { return !found[i++]; });
    return all;
}

// ---- Placement ----------------------------------------------------------------------------------------------------

Vec3 Object::position() const {
    // With a rectangle, only z comes from place; x and y follow the parent's size through the
    // anchors.
    if (!rect_) return place;
    Vec2 at = anchorPoint() + rect_->offset;
    return {at.x, at.y, place.z};
}

void Object::setPosition(Vec3 p) {
    place = p;
    // In a parent 200 wide with its pivot in the middle, anchors at the right edge stand at 100,
    // so x = 80 is kept as offset -20. If the parent grows to 300, the position becomes 130.
    if (rect_) rect_->offset = p.xy() - anchorPoint();
}

Vec3 Object::worldPosition() const { return up ? up->toWorld(position()) : position(); }
Quat Object::worldRotation() const {
    if (!up) return turn;
    return turn == Quat() ? up->worldRotation() : up->worldRotation() * turn;
}
Vec3 Object::worldScale() const { return up ? up->worldScale() * size3 : size3; }
void Object::setWorldPosition(Vec3 p) { setPosition(up ? up->toLocal(p) : p); }
// Takes the parent's turn out first, so that worldRotation() multiplies back to q.
void Object::setWorldRotation(Quat q) { turn = up ? up->worldRotation().inverse() * q : q; }

Vec3 Object::toWorld(Vec3 local) const {
    for (const Object* o = this; o; o = o->up) {
        // Scale, then turn, then move, one level at a time up to the root; toLocal undoes these in
        // reverse. The shift isn't included.
        local = o->size3 * local;
        local = o->position() + (o->turn == Quat() ? local : o->turn * local);  // most aren't turned
    }
    return local;
}

Vec3 Object::toLocal(Vec3 world) const {
    // Outer parents are undone first. With position 10 and scale 2, world 16 becomes (16 - 10) / 2
    // = 3. An axis scaled to 0 gives 0 instead of a division by zero.
    Vec3 p = turn.inverse() * ((up ? up->toLocal(world) : world) - position());
    auto part = [](float v, float by) { return by == 0 ? 0 : v / by; };
    return {part(p.x, size3.x), part(p.y, size3.y), part(p.z, size3.z)};
}

void Object::lookAt(Vec3 point) {
    Vec3 way = point - worldPosition();
    // A point at the object's own place gives no direction, so the rotation is kept.
    if (way.length() > 1e-6f) setWorldRotation(Quat::look(way));
}

void Object::faceTo(Vec3 point) {
    Vec3 way = (point - worldPosition()).flat();
    if (way.length() > 1e-6f) setWorldRotation(Quat::look(way));
}

void Object::turnAbout(Vec3 point, Vec3 axis, float degrees) {
    Quat by = Quat::about(axis, degrees);
    // Turns the way from the point to the object: half a turn about the origin, with the axis at
    // right angles, takes (5, 0, 0) to (-5, 0, 0).
    setWorldPosition(point + by * (worldPosition() - point));
    setWorldRotation(by * worldRotation());
}

// ---- Rectangles ---------------------------------------------------------------------------------------------------

void Object::giveRect() {
    if (rect_) return;
    rect_ = std::make_unique<Rect>();
    // With the default middle anchors and a parent pivot in the middle, the anchor point is zero,
    // so the object stays where it was.
    rect_->offset = place.xy();
}

Object::Rect& Object::rect() {
    if (!rect_) throw std::logic_error("\"" + itsName + "\" has no rectangle");
    return *rect_;
}

Vec2 Object::size() const {
    if (!rect_) return {};
    // Anchors .25 and .75 in a parent 400 wide with grow -20 give 200 - 20 = 180. A parent without
    // a rectangle counts as size zero, which leaves just grow.
    return rect_->grow + (up ? up->size() : Vec2{}) * (rect_->anchorHigh - rect_->anchorLow);
}

void Object::setSize(Vec2 size) {
    Rect& r = rect();
    r.grow = size - (up ? up->size() : Vec2{}) * (r.anchorHigh - r.anchorLow);
}

// Where the pivot stands without offset, in the parent's space.
Vec2 Object::anchorPoint() const {
    // Without a parent rectangle, offsets count from the parent's origin. Callers must have made
    // sure that this object has a rectangle.
    if (!up || !up->rect_) return {};
    const Rect& r = *rect_;
    return up->size() * (r.anchorLow + (r.anchorHigh - r.anchorLow) * r.pivot - up->rect_->pivot);
}

// Same arithmetic as position() and size(), but the parent's measures are handed in, which spares
// the climb, and the shift is added.
Object::Laid Object::laidIn(Vec2 parentSize, Vec2 parentPivot) const {
    if (!rect_) return {(place + shift).xy(), {}};
    const Rect& r = *rect_;
    Vec2 between = r.anchorHigh - r.anchorLow;
    return {parentSize * (r.anchorLow + between * r.pivot - parentPivot) + r.offset + shift.xy(),
            r.grow + parentSize * between};
}

void Object::stretch(float left, float bottom, float right, float top) {
    Rect& r = rect();
    r.anchorLow = {0, 0};
    r.anchorHigh = {1, 1};
    r.grow = {-left - right, -bottom - top};
    // Needs grow to be set already. Left 10, right 30 and pivot .5 give grow -40 and offset 10 -
    // 20 = -10: in a parent 200 wide the width is 160, from -90 to 70.
    r.offset = Vec2{left, bottom} + r.grow * r.pivot;
}

Box2 Object::box() const {
    Vec2 s = size(), low = -(s * pivot());
    return {low, low + s};
}

Box2 Object::worldBox() const {
    // Starts inside out, so that the first corner sets both ends. All four corners are needed
    // because a turned rectangle may have its extremes at any of them.
    Box2 b = box(), around{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (Vec2 corner : {b.low, b.high, Vec2{b.low.x, b.high.y}, Vec2{b.high.x, b.low.y}}) {
        Vec3 p = toWorld({corner.x, corner.y, 0});
        around.low = {std::min(around.low.x, p.x), std::min(around.low.y, p.y)};
        around.high = {std::max(around.high.x, p.x), std::max(around.high.y, p.y)};
    }
    return around;
}
