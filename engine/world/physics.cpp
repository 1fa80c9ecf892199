/*
 * Keeps bodies in a tree of bounding boxes and answers rays, overlaps, moves and contacts from it,
 * borrowing Bullet's shapes and distance tests without simulating anything. Adding, placing,
 * reshaping and moving a body all end in settle(), which brings its box in the tree up to date. A
 * question first gathers candidates by box, then measures them exactly. Movers advance in small
 * steps and are pushed out of what they meet. Triggers remember where they were at the last
 * contacts(), which tests the whole way since then and reports only what changed.
 */
#include "engine/world/physics.h"

#include <btBulletCollisionCommon.h>
#include <BulletCollision/BroadphaseCollision/btDbvt.h>
#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include <stdexcept>

namespace {

constexpr float kLongestFlight = 30;  // of a trigger in one frame; further is a teleport
constexpr float kTouch = .001f;       // gaps are measured that exactly
constexpr float kWalkable = .64f;     // least upward part of the normal of a floor: slopes up to 50 degrees
constexpr float kGroundProbe = .1f;   // how far below the skin the ground may be

btVector3 bt(Vec3 v) { return {v.x, v.y, v.z}; }
Vec3 vec(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

// A convex shape drawn out along the way it came.
struct Swept final : btConvexInternalShape {
    // `localWay` is in the shape's own axes. The shape is only referred to, so it must outlive
    // this one.
    Swept(const btConvexShape& shape, const btVector3& localWay) : shape(shape), way(localWay) {
        // Bullet's non-virtual support functions switch on the type; a custom one makes them call
        // the overrides below.
        m_shapeType = CUSTOM_CONVEX_SHAPE_TYPE;
        setMargin(shape.getMargin());
    }
    // The farthest point in direction v of the shape here and the same shape at its start, `way`
    // back. A box reaching 1 to each side that came by (2, 0, 0) gives x = 1 to the right, but -1
    // - 2 = -3 to the left.
    btVector3 localGetSupportingVertexWithoutMargin(const btVector3& v) const override {
        btVector3 p = shape.localGetSupportVertexWithoutMarginNonVirtual(v);
        return v.dot(way) < 0 ? p - way : p;
    }
    void batchedUnitVectorGetSupportingVertexWithoutMargin(const btVector3* v, btVector3* p, int n) const override {
        for (int i = 0; i < n; i++) p[i] = localGetSupportingVertexWithoutMargin(v[i]);
    }
    void calculateLocalInertia(btScalar, btVector3&) const override {}
    const char* getName() const override { return "Swept"; }
    const btConvexShape& shape;
    btVector3 way;
};

struct Gap {
    float distance;   // below 0: how deep they are in each other
    btVector3 away;   // from the other to the one asked for
    btVector3 point;  // on the other
};

// Measures between the shapes without their margins first and takes the margins off afterwards.
// Two balls of radius .5 with centres .8 apart thus have a gap of -.2, without the costlier
// penetration test. Only when the bare shapes themselves meet does `howDeep` matter.
Gap gapTo(const btConvexShape& one, const btTransform& at, const btConvexShape& other, const btTransform& otherAt,
          bool howDeep) {
    btGjkEpaSolver2::sResults r;
    btVector3 guess = at.getOrigin() - otherAt.getOrigin();
    // The guess is a direction to start searching in, which two equal centres don't give.
    if (guess.fuzzyZero()) guess.setValue(0, 1, 0);
    if (btGjkEpaSolver2::Distance(&one, at, &other, otherAt, guess, r) && r.distance > 1e-5f) {
        btVector3 away = (r.witnesses[0] - r.witnesses[1]) / r.distance;
        return {r.distance - one.getMargin() - other.getMargin(), away, r.witnesses[1] + away * other.getMargin()};
    }
    // The answer when the depth is not wanted or can't be found: just touching, pushed upwards.
    // Its distance is below 0, so overlap() still counts it as a touch.
    Gap deep{-kTouch, {0, 1, 0}, at.getOrigin()};
    if (!howDeep || !btGjkEpaSolver2::Penetration(&one, at, &other, otherAt, guess, r)) return deep;
    // The penetration test includes the margins already, so they are not taken off again here.
    btVector3 out = r.witnesses[1] - r.witnesses[0];
    if (out.fuzzyZero()) return deep;
    return {-out.length(), out.normalized(), r.witnesses[1]};
}

}  // namespace

// `layer` and `isMover` belong to the body in the way, `moverLayer` to the one that moves. Movers
// stop each other only if both are enemies or players. Walls and floors stop even ghosts; anything
// else lets ghosts through, and as a ghost stops nobody.
bool stops(int layer, bool isMover, int moverLayer) {
    auto fighter = [](int l) { return l == kEnemyLayer || l == kPlayerLayer; };
    if (isMover) return fighter(layer) && fighter(moverLayer);
    if (layer == kWallLayer || layer == kFloorLayer) return true;
    return layer != kGhostLayer && moverLayer != kGhostLayer;
}

struct Physics::World {
    struct Entry {
        Body body;
        std::unique_ptr<btCollisionShape> shape;
        // The mesh shape points to these, so they have to stay with the entry as long as it does.
        btTriangleMesh triangles;  // of a mesh
        btTransform at;            // of the shape's centre
        btVector3 low, high;       // the box around it
        btDbvtNode* leaf = nullptr;
        uint32_t slot = 0, generation = 1;
        btVector3 before;            // where a trigger was when contacts were last asked for, or it was added
        float radius = 0, half = 0;  // of a mover; half the height of its straight part

        bool isMesh() const { return !shape->isConvex(); }
        const btConvexShape& convex() const { return static_cast<const btConvexShape&>(*shape); }
        // Slot 3 in its second generation is 0x200000003. Generations begin at 1, so that 0 can
        // mean no body.
        Id id() const { return Id(generation) << 32 | slot; }
        // Bodies of one family ignore each other; a family that is not set makes no kin.
        bool isKin(const Entry& o) const { return &o == this || (body.family && body.family == o.body.family); }
    };
    struct Pair {
        Id trigger, other;
        Ref<Object> triggerOwner, otherOwner;
        float when;
        // Only the ids count: contacts() compares pairs of two calls, in which `when` differs.
        bool operator<(const Pair& o) const { return trigger != o.trigger ? trigger < o.trigger : other < o.other; }
    };

    btDbvt tree;
    // Held by pointer because the tree's leaves and the mesh shapes keep addresses into the
    // entries, which must not move when the list grows.
    std::vector<std::unique_ptr<Entry>> entries;
    std::vector<uint32_t> free;
    std::vector<Id> triggers;
    std::vector<Pair> touching;

    Entry* find(Id id) const {
        uint32_t slot = uint32_t(id), generation = uint32_t(id >> 32);
        if (!id || slot >= entries.size()) return nullptr;
        Entry* e = entries[slot].get();
        // A removed body has no leaf, and a slot used again has another generation, so an old id
        // finds nothing.
        return e->leaf && e->generation == generation ? e : nullptr;
    }
    Entry& need(Id id) const {
        if (Entry* e = find(id)) return *e;
        throw std::logic_error("there is no such body");
    }

    // Builds the shape from size and scale; settle() must follow, as the box is still the old one.
    static void shape(Entry& e) {
        const Body& body = e.body;
        Vec3 scale = body.at.scale;
        // A mirrored object has a negative scale, but extents can't be negative. Mesh points take
        // the scale with its sign, so that they are mirrored too.
        Vec3 size = body.shape.size * Vec3{std::fabs(scale.x), std::fabs(scale.y), std::fabs(scale.z)};
        float across = std::max(size.x, size.z);
        // Movers are capsules whatever shape was authored: pushOut() relies on `radius` and
        // `half`.
        switch (body.kind == Body::Mover ? ShapeKind::Capsule : body.shape.kind) {
            case ShapeKind::Box: e.shape = std::make_unique<btBoxShape>(bt(size / 2)); break;
            // Bullet keeps the radius of balls and capsules as their margin, so these two cases
            // return before the margin is set to 0.
            case ShapeKind::Sphere: e.shape = std::make_unique<btSphereShape>(std::max(across, size.y) / 2); return;
            case ShapeKind::Capsule:
                e.radius = across / 2;
                // A mover wider than tall becomes a ball: 2 across and 1 high gives radius 1 and
                // no straight part.
                e.half = std::max(0.f, size.y / 2 - e.radius);
                e.shape = std::make_unique<btCapsuleShape>(e.radius, e.half * 2);
                return;
            case ShapeKind::Cylinder:
                e.shape = std::make_unique<btCylinderShape>(btVector3(across / 2, size.y / 2, across / 2));
                break;
            case ShapeKind::Mesh: {
                static const Triangles none;
                const Triangles& mesh = body.shape.mesh ? *body.shape.mesh : none;
                // Triggers have to be convex, since findTouching() draws their shape out along
                // their way. A mesh without points still gets one, so that there is always a
                // shape.
                if (body.kind == Body::Trigger || mesh.corners.empty()) {  // a volume: its hull
                    auto hull = std::make_unique<btConvexHullShape>();
                    for (Vec3 p : mesh.points) hull->addPoint(bt(p * scale), false);
                    if (mesh.points.empty()) hull->addPoint({0, 0, 0}, false);
                    hull->recalcLocalAabb();
                    e.shape = std::move(hull);
                    break;
                }
                auto corner = [&](size_t i) { return bt(mesh.points.at(size_t(mesh.corners[i])) * scale); };
                // Reshaping comes through here with the same entry; without this the new triangles
                // would join the old ones.
                e.triangles = btTriangleMesh();
                for (size_t i = 0; i + 2 < mesh.corners.size(); i += 3)
                    e.triangles.addTriangle(corner(i), corner(i + 1), corner(i + 2));
                e.shape = std::make_unique<btBvhTriangleMeshShape>(&e.triangles, true);
            }
        }
        // Without a margin, corners and edges are measured where they are and not rounded.
        e.shape->setMargin(0);
    }

    // To be called after each change of placement or shape: it works out the shape's place and box
    // again and tells the tree.
    void settle(Entry& e) {
        const Placement& at = e.body.at;
        // Movers stay upright however their object turns; the rotation still carries the offset of
        // their centre.
        Quat turn = e.body.kind == Body::Mover ? Quat() : at.rotation;
        e.at.setOrigin(bt(at.position + at.rotation * (e.body.shape.centre * at.scale)));
        e.at.setRotation(btQuaternion(turn.x, turn.y, turn.z, turn.w));
        e.shape->getAabb(e.at, e.low, e.high);
        btDbvtVolume box = btDbvtVolume::FromMM(e.low, e.high);
        // An updated leaf gets .1 to spare, and while the box stays within it the tree needs no
        // change. That is why near() compares with the exact box again.
        if (e.leaf) tree.update(e.leaf, box, .1f);
        else e.leaf = tree.insert(box, &e);
    }

    // Everybody whose box touches this one.
    std::vector<Entry*> near(const btVector3& low, const btVector3& high) const {
        struct Collect : btDbvt::ICollide {
            const btVector3 &low, &high;
            std::vector<Entry*> found;
            Collect(const btVector3& low, const btVector3& high) : low(low), high(high) {}
            void Process(const btDbvtNode* leaf) {  // whose own box is a little larger
                auto* e = static_cast<Entry*>(leaf->data);
                if (TestAabbAgainstAabb2(low, high, e->low, e->high)) found.push_back(e);
            }
        } collect(low, high);
        const_cast<btDbvt&>(tree).collideTV(tree.m_root, btDbvtVolume::FromMM(low, high), collect);
        return std::move(collect.found);
    }

    // Visits each convex piece of a body near the box, until told to stop.
    template <class F>
    static void pieces(const Entry& e, const btVector3& low, const btVector3& high, F&& visit) {
        // The box only narrows down the triangles of a mesh; a convex body is visited even if it
        // lies outside.
        if (!e.isMesh()) return void(visit(e.convex(), e.at));
        struct Each : btTriangleCallback {
            Each(F& visit, const btTransform& at) : visit(visit), at(at) {}
            void processTriangle(btVector3* p, int, int) override {
                btTriangleShape triangle(p[0], p[1], p[2]);
                triangle.setMargin(0);
                // Bullet goes on through the triangles regardless, so after a stop the rest are
                // passed over here.
                if (on) on = visit(triangle, at);
            }
            F& visit;
            const btTransform& at;
            bool on = true;
        } each(visit, e.at);
        btVector3 localLow, localHigh;
        btTransform middle(btQuaternion::getIdentity(), (low + high) / 2);
        // The box is brought into the mesh's own axes. Turned, it needs a larger box around it, so
        // a few triangles further off may be visited as well.
        btTransformAabb((high - low) / 2, 0, e.at.inverse() * middle, localLow, localHigh);
        static_cast<const btBvhTriangleMeshShape&>(*e.shape).processAllTriangles(&each, localLow, localHigh);
    }

    static bool overlap(const btConvexShape& shape, const btTransform& at, const btVector3& low, const btVector3& high,
                        const Entry& other) {
        bool touch = false;
        pieces(other, low, high, [&](const btConvexShape& piece, const btTransform& pieceAt) {
            // The sign is enough here, so the depth is not asked for. Bodies that just touch do
            // overlap.
            touch = gapTo(shape, at, piece, pieceAt, false).distance <= 0;
            return !touch;
        });
        return touch;
    }

    // Tests a trigger along its whole way since the last call, so that a fast one can't skip a
    // thin body between two frames. Layers play no part.
    void findTouching(Entry& e, std::vector<Pair>& pairs) {
        btVector3 centre = e.at.getOrigin(), way = centre - e.before, low = e.low, high = e.high;
        float flown = way.length();
        // Hardly moved, or teleported: only the place where it is now counts, not what lies
        // between.
        if (flown < .01f || flown > kLongestFlight) {
            way.setZero();
            flown = 0;
        }
        e.before = centre;
        low.setMin(low - way);
        high.setMax(high - way);
        // Multiplying by the matrix from the right turns the way back into the shape's own axes,
        // as Swept needs it.
        Swept path(e.convex(), way * e.at.getBasis());
        for (Entry* other : near(low, high)) {
            if (e.isKin(*other) || !overlap(flown > 0 ? path : e.convex(), e.at, low, high, *other)) continue;
            // How far along the way the other lies, counted from its end: after flying from x = 0
            // to 10, bodies at 3 and 7 get -7 and -3, so the one passed first sorts first.
            float when = flown > 0 ? (other->at.getOrigin() - centre).dot(way) / flown : 0;
            Entry &a = e, &b = *other;
            // Both triggers find each other; with the smaller id always in front the two finds are
            // equal and contacts() can drop one.
            bool swap = b.body.kind == Body::Trigger && b.id() < a.id();  // two triggers are one pair
            if (swap) pairs.push_back({b.id(), a.id(), b.body.owner, a.body.owner, when});
            else pairs.push_back({a.id(), b.id(), a.body.owner, b.body.owner, when});
        }
    }

    // ---- Movers: go a little, push out of what is in the way, go on

    struct Obstacle {
        Entry* body;
        float least;  // movers may stay as near as they were; they only don't come nearer
        bool met = false;
    };
    static float besides(const Entry& b, const btVector3& at) {  // of two movers, seen from above
        btVector3 d = at - b.at.getOrigin();
        return std::sqrt(d.x() * d.x() + d.z() * d.z());
    }
    // Gathers once what could be in the way, for all the steps of a move; `reach` therefore has to
    // cover every place the mover may get to.
    std::vector<Obstacle> obstacles(const Entry& e, const btVector3& way, float reach) const {
        btVector3 low = e.low, high = e.high, more(reach, reach, reach);
        low.setMin(low + way);
        high.setMax(high + way);
        std::vector<Obstacle> list;
        for (Entry* other : near(low - more, high + more)) {
            bool isMover = other->body.kind == Body::Mover;
            if (other->body.kind == Body::Trigger || e.isKin(*other)) continue;
            if (!stops(other->body.layer, isMover, e.body.layer)) continue;
            // Two movers of radius .5 that stand .8 apart already keep .8 and are not thrown
            // apart; from further away they may come as near as 1.
            list.push_back(
                {other, isMover ? std::min(besides(*other, e.at.getOrigin()), e.radius + other->radius) : 0});
        }
        return list;
    }

    // Pushes the mover at `at` out of one obstacle; says how far.
    static float pushOut(const Entry& e, btVector3& at, const Obstacle& from) {
        const Entry& other = *from.body;
        if (other.body.kind == Body::Mover) {
            // Movers push each other only sideways, and not at all when one is entirely above the
            // other.
            btVector3 d = at - other.at.getOrigin();
            float distance = besides(other, at), tall = e.half + e.radius + other.half + other.radius;
            if (distance >= from.least - kTouch || std::fabs(d.y()) >= tall) return 0;
            d.setY(0);
            // Right on top of each other there is no direction to go, so any level one will do.
            btVector3 away = distance > kTouch ? d / distance : btVector3(1, 0, 0);
            at += away * (from.least - distance);
            return from.least - distance;
        }
        float pushed = 0;
        // `skin` is the gap kept to other bodies, so the box has to reach that much further.
        btVector3 reach(e.radius + e.body.skin, e.half + e.radius + e.body.skin, e.radius + e.body.skin);
        btVector3 low = at - reach, high = at + reach;
        if (!TestAabbAgainstAabb2(low, high, other.low, other.high)) return 0;
        pieces(other, low, high, [&](const btConvexShape& piece, const btTransform& pieceAt) {
            // `at` changes with each piece, so the next one is measured from where the last push
            // left the mover.
            Gap gap = gapTo(e.convex(), btTransform(btQuaternion::getIdentity(), at), piece, pieceAt, true);
            float missing = e.body.skin - gap.distance;
            if (missing < kTouch) return true;
            btVector3 push = gap.away * missing;
            float feet = at.y() - e.half - e.radius, up = gap.away.y();
            // For walls, dividing by the square of this part's length makes up for pushing level
            // instead of along the normal: with .8 of it level and .04 missing, the push is .05,
            // of which .04 counts along the normal. The upward part is below .64 there, so the
            // length can't be 0.
            btVector3 level(gap.away.x(), 0, gap.away.z());
            if (up >= kWalkable) push.setValue(0, missing / up, 0);  // floors carry: nobody slides down a slope
            else if (up > .01f && gap.point.y() - feet <= e.body.step) {
                // An edge low enough to step on: lifts the mover until the round end of the
                // capsule rests on it. With radius .5, no skin, and an edge .2 above the feet and
                // .3 aside, the ball's centre must be sqrt(.25 - .09) = .4 above the edge, so the
                // lift is .2 + .4 - .5 = .1.
                btVector3 aside = at - gap.point;
                float room = e.radius + e.body.skin, side = aside.x() * aside.x() + aside.z() * aside.z();
                float lift = gap.point.y() + std::sqrt(std::max(0.f, room * room - side)) - (at.y() - e.half);
                push.setValue(0, std::max(lift, 0.f), 0);
            } else if (up > -kWalkable) push = level * (missing / level.length2());  // walls stop, they don't lift
            // Ceilings, whose normal points down more steeply than any wall's, keep the push along
            // the normal.
            at += push;
            pushed = std::max(pushed, push.length());
            return true;
        });
        return pushed;
    }
};

// ---- Bodies -------------------------------------------------------------------------------------------------------

Physics::Physics() : world(std::make_unique<World>()) {}
// Defined here because destroying the World takes its full type.
Physics::~Physics() = default;

// Uses a removed body's slot again if there is one, else makes a new one.
Physics::Id Physics::add(const Body& body) {
    World& w = *world;
    if (w.free.empty()) {
        w.free.push_back(uint32_t(w.entries.size()));
        w.entries.push_back(std::make_unique<World::Entry>());
        w.entries.back()->slot = w.free.back();
    }
    World::Entry& e = *w.entries[w.free.back()];
    e.body = body;
    World::shape(e);
    w.settle(e);
    // The slot is taken only now: shape() throws if a mesh corner names a missing point, and the
    // slot then stays free for the next body.
    w.free.pop_back();
    // A new trigger has no way behind it, even if its slot was used elsewhere before.
    e.before = e.at.getOrigin();
    if (body.kind == Body::Trigger) w.triggers.push_back(e.id());
    return e.id();
}

// An id that is unknown or already removed is ignored. Pairs this body was touching stay in
// `touching`, so the next contacts() reports them as ended.
void Physics::remove(Id id) {
    World::Entry* e = world->find(id);
    if (!e) return;
    if (e->body.kind == Body::Trigger) std::erase(world->triggers, id);
    world->tree.remove(e->leaf);
    e->leaf = nullptr;
    e->generation++;
    world->free.push_back(e->slot);
}

bool Physics::has(Id id) const { return world->find(id); }

void Physics::place(Id id, const Placement& at, int layer) {
    World::Entry& e = world->need(id);
    // The layer is taken over even if the body stays where it is and the rest is skipped.
    e.body.layer = layer;
    if (e.body.at == at) return;
    // Building a shape costs much more than moving it, above all for meshes, so only a new scale
    // does it.
    bool resized = !(e.body.at.scale == at.scale);
    e.body.at = at;
    if (resized) World::shape(e);
    world->settle(e);
}

void Physics::reshape(Id id, const Shape& shape) {
    World::Entry& e = world->need(id);
    e.body.shape = shape;
    World::shape(e);
    world->settle(e);
}

// ---- Questions ----------------------------------------------------------------------------------------------------

std::optional<Physics::Hit> Physics::ray(Vec3 from, Vec3 direction, float length, LayerMask layers) const {
    direction = direction.normalized();
    const btDbvtNode* root = world->tree.m_root;
    // Written this way round, the test also turns away a length that is not a number.
    if (!root || direction == Vec3{} || !(length > 0)) return {};
    // An unlimited ray ends where everything ends: short rays are exact ones.
    btVector3 start = bt(from), farthest = root->volume.Center() - start;
    // Extents are half sizes, so the distance to the middle of everything plus half its diagonal
    // reaches past the farthest corner.
    length = std::min(length, farthest.length() + root->volume.Extents().length());

    // Serves both Bullet interfaces: the tree hands it each leaf the ray may cross, and the exact
    // test of that leaf reports its hits back to it.
    struct Closest : btDbvt::ICollide, btCollisionWorld::RayResultCallback {
        LayerMask layers;
        btTransform from, to;
        World::Entry *current = nullptr, *best = nullptr;
        btVector3 normal;
        // Bullet wants an object with each shape; one empty one does for all, as `current` says
        // whose shape it is.
        btCollisionObject anybody;
        void Process(const btDbvtNode* leaf) {
            current = static_cast<World::Entry*>(leaf->data);
            if (current->body.kind == Body::Trigger || !(layers & onLayer(current->body.layer))) return;
            btCollisionObjectWrapper body(nullptr, current->shape.get(), &anybody, current->at, -1, -1);
            btCollisionWorld::rayTestSingleInternal(from, to, &body, *this);
        }
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool normalInWorld) override {
            best = current;
            normal = normalInWorld ? result.m_hitNormalLocal : current->at.getBasis() * result.m_hitNormalLocal;
            // Storing the fraction makes Bullet report only nearer hits from then on, so the last
            // one reported is the closest, in whatever order the leaves come.
            return m_closestHitFraction = result.m_hitFraction;
        }
    } closest;
    closest.layers = layers;
    closest.from = btTransform(btQuaternion::getIdentity(), start);
    closest.to = btTransform(btQuaternion::getIdentity(), bt(from + direction * length));
    btDbvt::rayTest(root, start, closest.to.getOrigin(), closest);
    if (!closest.best) return {};
    float distance = closest.m_closestHitFraction * length;
    return Hit{from + direction * distance, vec(closest.normal), distance, closest.best->body.owner};
}

// Gives one entry for each body, so an owner with two bodies in the ball is named twice. Triggers
// are left out.
std::vector<Ref<Object>> Physics::within(Vec3 centre, float radius, LayerMask layers) const {
    btSphereShape ball(radius);
    btTransform at(btQuaternion::getIdentity(), bt(centre));
    btVector3 low, high;
    ball.getAabb(at, low, high);
    std::vector<Ref<Object>> owners;
    for (World::Entry* e : world->near(low, high))
        if (e->body.kind != Body::Trigger && (layers & onLayer(e->body.layer)) &&
            World::overlap(ball, at, low, high, *e))
            owners.push_back(e->body.owner);
    return owners;
}

// ---- Movers -------------------------------------------------------------------------------------------------------

Vec3 Physics::move(Id id, Vec3 way, std::vector<Ref<Object>>* met) {
    // Even a way of 0 takes one step, which pushes the mover out of anything that was placed into
    // it.
    World::Entry& e = world->need(id);
    btVector3 start = e.at.getOrigin(), at = start;
    // Sliding along walls and up slopes it can end anywhere within the length of its way.
    auto obstacles = world->obstacles(e, {0, 0, 0}, way.length() + e.body.skin + e.body.step);
    if (obstacles.empty()) at += bt(way);
    else {
        // A step is at most half the radius, or .05 for very thin movers, so that no wall is
        // jumped over: 1 m with radius .4 takes 5 steps of .2.
        int steps = std::max(1, int(std::ceil(way.length() / std::max(e.radius / 2, .05f))));
        for (int i = 0; i < steps; i++) {
            btVector3 free = at;
            at += bt(way / float(steps));
            float pushed = 1;
            // Being pushed out of one body can lead into another, as in a corner, so all are gone
            // through again until nothing pushes, five times at most.
            for (int round = 0; round < 5 && pushed > kTouch; round++) {
                pushed = 0;
                for (World::Obstacle& o : obstacles) {
                    float by = World::pushOut(e, at, o);
                    if (by > 0) o.met = true;
                    pushed = std::max(pushed, by);
                }
            }
            if (pushed > .05f) {  // wedged in: there is no room further on
                at = free;
                break;
            }
            // Up against a wall. Whoever is pressed on and on, hundreds of times, slips through in the end.
            if ((at - free).length() < .05f * way.length() / float(steps)) break;
        }
        // Adds to the list without clearing it; a body touched in several steps is added once.
        if (met)
            for (World::Obstacle& o : obstacles)
                if (o.met) met->push_back(o.body->body.owner);
    }
    Vec3 gone = vec(at - start);
    // settle() works out the centre from the placement, so the way gone has to be written there
    // first.
    e.body.at.position += gone;
    world->settle(e);
    return gone;
}

// Tries the mover a little lower, by its skin and the probe, and looks for something there that
// faces up.
bool Physics::grounded(Id id) const {
    const World::Entry& e = world->need(id);
    btVector3 down(0, -e.body.skin - kGroundProbe, 0);
    btTransform below(btQuaternion::getIdentity(), e.at.getOrigin() + down);
    bool ground = false;
    for (const World::Obstacle& o : world->obstacles(e, down, 0)) {
        if (o.body->body.kind == Body::Mover) continue;
        World::pieces(*o.body, e.low + down, e.high, [&](const btConvexShape& piece, const btTransform& at) {
            Gap gap = gapTo(e.convex(), below, piece, at, true);
            // More generous than kWalkable: up to about 72 degrees count, so that a mover on an
            // edge or a steep slope is still on the ground.
            ground = gap.distance <= 0 && gap.away.y() > .3f;
            return !ground;
        });
        if (ground) return true;
    }
    return false;
}

// ---- Triggers -----------------------------------------------------------------------------------------------------

std::vector<Physics::Contact> Physics::contacts() {
    World& w = *world;
    std::vector<World::Pair> now, entered, left;
    for (Id id : w.triggers) w.findTouching(w.need(id), now);
    // Removing doubles and the set differences below both need the pairs sorted by id.
    std::sort(now.begin(), now.end());
    now.erase(std::unique(now.begin(), now.end(), [](auto& a, auto& b) { return !(a < b) && !(b < a); }), now.end());
    std::set_difference(now.begin(), now.end(), w.touching.begin(), w.touching.end(), std::back_inserter(entered));
    std::set_difference(w.touching.begin(), w.touching.end(), now.begin(), now.end(), std::back_inserter(left));
    // What was passed first on the way is reported first; equal ones stay in order of their ids.
    std::stable_sort(entered.begin(), entered.end(), [](auto& a, auto& b) { return a.when < b.when; });
    w.touching = std::move(now);

    std::vector<Contact> changes;
    // Ends come before beginnings. The owners are those stored with the pair, as the body itself
    // may be gone by now.
    for (auto& p : left) changes.push_back({p.trigger, p.other, p.triggerOwner, p.otherOwner, false});
    for (auto& p : entered) changes.push_back({p.trigger, p.other, p.triggerOwner, p.otherOwner, true});
    return changes;
}
