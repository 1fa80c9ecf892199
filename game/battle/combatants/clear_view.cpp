/*
 * Fades whatever stands between the camera and the roles it must show. gather() fills the list of
 * things for a scene and add() appends later ones; watch() then runs each frame. Every tenth of a
 * second it draws lines from the eye to four parts of each role and tests each thing, first by its
 * box, then by its triangles. A hit only stamps clearUntil, and the fade of tint.a follows that
 * stamp frame by frame.
 */
#include "game/battle/combatants/clear_view.h"

#include "engine/core/clock.h"
#include "engine/core/object.h"
#include "game/battle/combatants/role_base.h"

// Cuts the line by the box's three pairs of planes. Fractions run from 0 at the eye to 1 at the
// part: with a step of 10 in x and a box from 2 to 4 ahead, it is inside from .2 to .4. It misses
// if the latest entry comes after the earliest exit.
static bool passes(const Span3& room, Vec3 from, Vec3 way) {
    float enters = 0, leaves = 1;
    for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        float step = way.*axis, low = room.low.*axis - from.*axis, high = room.high.*axis - from.*axis;
        // A line parallel to these planes can't be divided by its step: it misses if it starts
        // outside them, otherwise this axis sets no limit.
        if (std::abs(step) < 1e-6f) {
            if (low > 0 || high < 0) return false;
            continue;
        }
        enters = std::max(enters, std::min(low / step, high / step));
        leaves = std::min(leaves, std::max(low / step, high / step));
    }
    return enters <= leaves;
}

// u and v place the hit within the triangle, far along the line; both ends are excluded. Either
// sign of volume counts, so back faces hide too.
static bool meets(Vec3 a, Vec3 b, Vec3 c, Vec3 from, Vec3 way) {
    Vec3 ab = b - a, ac = c - a, p = cross(way, ac);
    float volume = dot(ab, p);
    if (std::abs(volume) < 1e-9f) return false;
    Vec3 s = from - a, q = cross(s, ab);
    float u = dot(s, p) / volume, v = dot(way, q) / volume, far = dot(ac, q) / volume;
    return u >= 0 && v >= 0 && u + v <= 1 && far > 0 && far < 1;
}

static Picture pictureOf(const Visible& thing) {
    Picture shown;
    thing.show(shown);
    return shown;
}
static Span3 roomOf(const Visible& thing) {
    Span3 room;
    for (const RenderItem& item : pictureOf(thing).items) {
        room.add(item.around.low);
        room.add(item.around.high);
    }
    if (room.empty()) room.add({0, -1e6f, 0});  // light hides nobody
    return room;
}

// The room that a hill takes is much larger than the hill: its triangles tell.
static bool isMet(const Visible& thing, Vec3 from, Vec3 way) {
    const Picture shown = pictureOf(thing);
    for (const RenderItem& item : shown.items) {
        auto place = [&](uint16_t corner) {
            const Vertex& vertex = item.mesh->vertices[corner];
            return shown.joints[size_t(item.joint + vertex.joint)] * vertex.at;
        };
        const auto& corners = item.mesh->corners;
        for (size_t i = 0; i + 2 < corners.size(); i += 3)
            if (meets(place(corners[i]), place(corners[i + 1]), place(corners[i + 2]), from, way)) return true;
    }
    return false;
}

void ClearView::gather(const Object& scene) {
    things.clear();
    for (auto& seen : scene.allBelow<Visible>(Hidden::With))
        if (!seen->object()->above<RoleBase>()) things.push_back({.seen = seen});
}

// A second entry for the same thing would save an already faded alpha as its own.
void ClearView::add(const Object& thing) {
    for (auto& seen : thing.allBelow<Visible>(Hidden::With))
        if (std::ranges::none_of(things, [&](const Thing& one) { return one.seen == seen; }))
            things.push_back({.seen = seen, .isFixed = false});
}

// What has to be seen of him: head, knees, and both sides between them
static void addParts(std::vector<Vec3>& parts, const RoleBase& who, Vec3 eye) {
    constexpr float kKnees = 1, kChest = 2.1f, kHead = 3.2f, kLeast = .8f;
    const Vec3 up = Vec3::up(), at = who.place();
    const Vec3 side = cross(up, at - eye).normalized() * std::max(kLeast, who.roleInfo->radius());
    parts.insert(parts.end(), {at + up * kHead, at + up * kKnees, at + up * kChest - side, at + up * kChest + side});
}

void ClearView::look(Thing& thing, Vec3 eye, const std::vector<Vec3>& parts) const {
    if (!thing.seen->object()->active()) return;
    if (thing.room.empty() || !thing.isFixed) thing.room = roomOf(*thing.seen);
    // One hidden part is enough. watch() has already moved nextLook on, so the stamp lasts exactly
    // until the next test can renew it.
    for (Vec3 part : parts)
        if (passes(thing.room, eye, part - eye) && isMet(*thing.seen, eye, part - eye))
            return void(thing.clearUntil = nextLook);
}

void ClearView::watch(Vec3 eye, const std::vector<Ref<RoleBase>>& seen) {
    constexpr float kPause = .1f, kClearest = .75f;
    const double now = Clock::real();
    const bool looks = !seen.empty() && now >= nextLook;
    if (looks) nextLook = now + kPause;
    std::vector<Vec3> parts;
    if (looks)
        for (auto& who : seen) addParts(parts, *who, eye);
    std::erase_if(things, [](const Thing& thing) { return !thing.seen; });
    const float change = Clock::unscaledDelta() * 4;
    for (Thing& thing : things) {
        if (looks) look(thing, eye, parts);
        const bool isInWay = now < thing.clearUntil;
        if (!isInWay && !thing.faded) continue;
        // The own alpha is read only while nothing is faded yet. From 1 it goes down to .25 in a
        // quarter of a second, and back to exactly 1.
        if (!thing.faded) thing.own = thing.seen->tint.a;
        thing.faded = clamp01(thing.faded + (isInWay ? change : -change));
        thing.seen->tint.a = thing.own * (1 - kClearest * thing.faded);
    }
}
