#include "engine/world/navigation.h"

namespace {

constexpr float kPlanEvery = .25f;  // seconds, while the straight way is barred
constexpr float kLookAhead = .5f;   // seconds within which a collision is avoided
constexpr float kThere = .05f;

struct Other {
    Vec3 position, velocity;
    float radius;
};

// Somebody in the way, as the walker sees him.
struct Hindrance {
    Vec3 between, velocity;
    float room;  // squared, between their edges
};

// Seconds until they touch
float untilTouch(Vec3 velocity, const Hindrance& h) {
    Vec3 closing = (velocity - h.velocity).flat();
    float approach = dot(h.between, closing);
    if (approach <= 0) return INFINITY;
    float square = dot(closing, closing), ahead = approach * approach - square * h.room;
    return ahead <= 0 ? INFINITY : std::max(0.f, (approach - std::sqrt(ahead)) / square);
}

// Of some ways to turn aside the one that costs least: turning off, turning back from the present way, and running into
// somebody soon all cost.
Vec3 around(const Walker& w, Vec3 wish, std::span<const Other> others) {
    std::vector<Hindrance> hindrances;
    hindrances.reserve(others.size());
    for (const Other& o : others) {
        float room = w.radius + o.radius;
        if (distance(w.destination->flat(), o.position.flat()) < room) continue;  // he wants to go there
        Vec3 between = (o.position - w.position).flat();
        hindrances.push_back({between, o.velocity, dot(between, between) - room * room});
    }
    auto soonest = [&](Vec3 velocity) {
        float time = kLookAhead;
        for (const Hindrance& h : hindrances) time = std::min(time, untilTouch(velocity, h));
        return time;
    };
    if (soonest(wish) >= kLookAhead) return wish;
    Vec3 best = wish;
    float least = INFINITY;
    for (int angle = -120; angle <= 120; angle += 15) {
        Vec3 way = Quat::about(Vec3::up(), float(angle)) * wish;
        float cost = std::abs(angle) / 180.f + angleBetween(way, w.velocity) / 180;
        if (cost < least) cost += 2 * (1 - soonest(way) / kLookAhead);
        if (cost < least) {
            least = cost;
            best = way;
        }
    }
    return best;
}

// Nobody walks into somebody; those who stand in each other can part.
Vec3 keepOut(const Walker& w, Vec3 way, std::span<const Other> others) {
    for (const Other& o : others) {
        Vec3 before = (w.position - o.position).flat(), after = before + way.flat();
        float least = std::min(before.length(), w.radius + o.radius), now = after.length();
        if (now < least && now > .001f) way += after * (least / now - 1);
    }
    return way;
}

void plan(const NavMesh& mesh, Walker& w, float seconds) {
    Vec3 goal = *w.destination;
    w.plannedAgo += seconds;
    if (mesh.clear(w.position, goal)) {
        w.corners = {goal};
        w.partial = false;
    } else if (w.corners.empty() || w.plannedAgo >= kPlanEvery || distance(w.plannedFor, goal) > 1) {
        auto path = mesh.path(w.position, goal);
        w.corners = path ? path->corners : std::vector<Vec3>{};
        w.partial = !path || path->partial;
        w.plannedAgo = 0;
    } else return;
    w.plannedFor = goal;
}

void walk(const NavMesh& mesh, Walker& w, std::span<const Other> others, float seconds) {
    plan(mesh, w, seconds);
    while (w.corners.size() > 1 && (w.corners[0] - w.position).flat().length() < kThere)
        w.corners.erase(w.corners.begin());
    w.remaining = 0;
    Vec3 last = w.position;
    for (Vec3 corner : w.corners) {
        w.remaining += (corner - last).flat().length();
        last = corner;
    }
    float left = w.remaining - std::max(w.stopping, kThere);
    if (left <= 0) return void(w.velocity = {});

    Vec3 next = (w.corners[0] - w.position).flat();
    float speed = std::min(w.speed, std::sqrt(2 * w.acceleration * left));  // it brakes in time
    Vec3 wish = around(w, next.normalized() * speed, others);
    w.velocity = moveTowards(w.velocity, wish, w.acceleration * seconds);
    Vec3 way = w.velocity * seconds;
    float most = std::min(next.length(), w.corners.size() == 1 ? left : INFINITY);
    if (way.length() > most) way = way.normalized() * most;
    w.position = mesh.step(w.position, keepOut(w, way, others));
}

}  // namespace

void stepWalkers(const NavMesh* mesh, std::span<Walker* const> walkers, std::span<const Standing> standing,
                 float seconds) {
    std::vector<Other> all, others;
    for (Walker* w : walkers) all.push_back({w->position, w->velocity, w->radius});
    for (const Standing& s : standing) all.push_back({s.position, {}, s.radius});
    for (size_t i = 0; i < walkers.size(); i++) {
        Walker& w = *walkers[i];
        if (!w.destination || !mesh || seconds <= 0) {
            w.velocity = {};
            if (!w.destination) {
                w.corners.clear();
                w.remaining = 0;
                w.partial = false;
            }
            continue;
        }
        others.clear();
        float reach = w.speed * kLookAhead * 2 + w.radius;
        for (size_t k = 0; k < all.size(); k++) {
            const float near = reach + all[k].radius;  // most are farther off in one direction alone
            if (std::abs(all[k].position.x - w.position.x) >= near) continue;
            if (std::abs(all[k].position.z - w.position.z) >= near || k == i) continue;
            if ((all[k].position - w.position).flat().length() < near) others.push_back(all[k]);
        }
        walk(*mesh, w, others, seconds);
        all[i] = {w.position, w.velocity, w.radius};
    }
}
