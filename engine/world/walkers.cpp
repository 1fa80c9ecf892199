#include "engine/world/navigation.h"

namespace {

constexpr float kPlanEvery = .25f;  // seconds, while the straight way is barred
constexpr float kLookAhead = .5f;   // seconds within which a collision is avoided
constexpr float kThere = .05f;

struct Other {
    Vec3 position, velocity;
    float radius;
};

// The way to go so as to pass the first of the others that would be run into: along its edge, on the nearer side.
Vec3 around(const Walker& w, Vec3 wish, std::span<const Other> others) {
    const Other* first = nullptr;
    float soonest = kLookAhead;
    for (const Other& o : others) {
        Vec3 between = (o.position - w.position).flat(), closing = (wish - o.velocity).flat();
        float room = w.radius + o.radius, speed = closing.length(), approach = dot(between, closing);
        if (approach <= 0 || (*w.destination - o.position).flat().length() < room) continue;  // it is the goal itself
        float aside = (between - closing * (approach / speed / speed)).length();
        if (aside >= room) continue;
        float when = approach / speed / speed - std::sqrt(room * room - aside * aside) / speed;
        if (when < soonest) soonest = when, first = &o;
    }
    if (!first) return wish;
    Vec3 between = (first->position - w.position).flat();
    float angle = std::asin(std::min(1.f, (w.radius + first->radius) / std::max(between.length(), .001f))) / kDegrees;
    float side = cross(between, wish).y >= 0 ? 1 : -1;
    return Quat::about(Vec3::up(), angle * side) * between.normalized() * wish.length();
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
    for (Vec3 corner : w.corners) w.remaining += (corner - last).flat().length(), last = corner;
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
            if (!w.destination) w.corners.clear(), w.remaining = 0, w.partial = false;
            continue;
        }
        others.clear();
        float reach = w.speed * kLookAhead * 2 + w.radius;
        for (size_t k = 0; k < all.size(); k++)
            if (k != i && (all[k].position - w.position).flat().length() < reach + all[k].radius)
                others.push_back(all[k]);
        walk(*mesh, w, others, seconds);
        all[i] = {w.position, w.velocity, w.radius};
    }
}
