#include "engine/world/collider.h"

#include "engine/core/frame.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"

DESCRIBE_TYPE(Collider, fields(shape, size, centre, trigger))
DESCRIBE_TYPE(Mover, fields(radius, height, centre, skin, step))

namespace {

Physics& world() {
    static Physics one;
    return one;
}

Placement placeOf(const Object& object) {
    return {object.worldPosition(), object.worldRotation(), object.worldScale()};
}

void tell(ObjectRef who, ObjectRef other, bool entered) {
    if (!who) return;
    for (auto& c : who->components())
        if (c && other && c->active())
            guarded(c.get(), "contact hook", [&] { entered ? c->onContact(other) : c->onContactEnd(other); });
}

// A handler may hide or destroy either side: the body is then gone, and nobody hears more of that contact.
void tellContacts() {
    Physics& p = physics();
    auto all = p.contacts();
    if (!all.empty()) runStartedHooks();  // of those who have just come: nobody hears of a contact before
    for (auto& c : all) {
        auto bothThere = [&] { return !c.entered || (p.has(c.trigger) && p.has(c.other)); };
        if (bothThere()) tell(c.triggerOwner, c.otherOwner, c.entered);
        if (bothThere()) tell(c.otherOwner, c.triggerOwner, c.entered);
    }
}
const AtPhase contacts(Phase::Contacts, [] {
    guarded(nullptr, "walking agents", stepAgents);
    tellContacts();
});

}  // namespace

Physics& physics() {
    forEach<Bodily>([](Bodily& b) { b.follow(); });
    return world();
}

void Bodily::onEnabled() {
    Body made = body();
    made.at = placeOf(*object());
    made.layer = object()->layer;
    made.owner = object();
    auto character = object()->above<Mover>();
    made.family = character ? character->object().get() : object().get();
    shape = made.shape;
    id = world().add(made);
}

void Bodily::onDisabled() {
    world().remove(id);
    id = 0;
}

void Bodily::follow() {
    if (!id) return;
    world().place(id, placeOf(*object()), object()->layer);
    if (Shape now = body().shape; !(now == shape)) world().reshape(id, shape = now);
}

Body Collider::body() const {
    return {.kind = trigger ? Body::Trigger : Body::Solid, .shape = {shape, size, centre, mesh}};
}

Body Mover::body() const {
    return {.kind = Body::Mover,
            .shape = {.size = {radius * 2, height, radius * 2}, .centre = centre},
            .skin = skin,
            .step = step};
}

void Mover::move(Vec3 way) {
    stoppers.clear();
    if (!id) return;
    follow();
    object()->translate(world().move(id, way, &stoppers));
}

// Who runs squarely into a gate's post means the gate.
void Mover::walk(Vec3 way) {
    constexpr float kGoesOn = .2f, kStep = .5f, kFarthest = 3.5f;  // of the way, and of his radius
    const Vec3 start = object()->worldPosition();
    move(way);
    const Vec3 ahead = way.flat().normalized(), right = cross(Vec3::up(), ahead), now = object()->worldPosition();
    const bool isAtWall = std::any_of(stoppers.begin(), stoppers.end(), [](auto& o) { return o->layer == kWallLayer; });
    if (!isAtWall || dot(now - start, ahead) > kGoesOn * way.length()) return;
    const float wide = radius * object()->worldScale().x;
    const Vec3 next = now + centre * object()->worldScale() + ahead * wide;
    for (float aside = kStep; aside <= kFarthest; aside += kStep)
        for (Vec3 side : {right, -right})
            if (world().within(next + side * (aside * wide), wide, onLayer(kWallLayer)).empty())
                return move(side * way.length());
}

bool Mover::grounded() const {
    if (!id) return false;
    const_cast<Mover*>(this)->follow();
    return world().grounded(id);
}
