#include "game/battle/combatants/clear_view.h"

#include "engine/core/clock.h"
#include "engine/core/object.h"
#include "engine/world/figure.h"
#include "game/battle/enemies/enemy.h"

static bool passes(const Span3& room, Vec3 from, Vec3 way) {
    float enters = 0, leaves = 1;
    for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        float step = way.*axis, low = room.low.*axis - from.*axis, high = room.high.*axis - from.*axis;
        if (std::abs(step) < 1e-6f) {
            if (low > 0 || high < 0) return false;
            continue;
        }
        enters = std::max(enters, std::min(low / step, high / step));
        leaves = std::min(leaves, std::max(low / step, high / step));
    }
    return enters <= leaves;
}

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
        if (!seen->object()->above<RoleBase>()) things.push_back({seen});
}

static constexpr float kKnees = 1, kHead = 3.2f;  // of heroes

void ClearView::watch(Vec3 eye, Vec3 hero) {
    constexpr float kPause = .1f, kClearest = .75f;
    const bool looks = Clock::real() >= nextLook;
    if (looks) nextLook = Clock::real() + kPause;
    const float change = Clock::unscaledDelta() * 5;
    for (Thing& thing : things) {
        if (!thing.seen || !thing.seen->object()->active()) continue;
        if (thing.room.empty()) thing.room = roomOf(*thing.seen);
        auto hides = [&](float height) {
            const Vec3 way = hero + Vec3{0, height, 0} - eye;
            return passes(thing.room, eye, way) && isMet(*thing.seen, eye, way);
        };
        if (looks) thing.isInWay = hides(kHead) || hides(kKnees);
        if (!thing.isInWay && !thing.faded) continue;
        if (!thing.faded) thing.own = thing.seen->tint.a;
        thing.faded = clamp01(thing.faded + (thing.isInWay ? change : -change));
        thing.seen->tint.a = thing.own * (1 - kClearest * thing.faded);
    }
}

// Both move all the time. Who is clear takes more room than others and stays so for a while, or he would flicker.
static bool hides(const Figure& foe, Vec3 eye, Vec3 hero, bool isClear) {
    constexpr float kCorners = .2f, kMargin = .8f;  // the part of his width that is only air
    const Vec3 at = foe.object()->worldPosition();
    if (dot((at - hero).flat(), (hero - eye).flat().normalized()) > (isClear ? kMargin : 0))
        return false;  // behind him
    Span3 room = roomOf(foe);
    const Vec3 less = room.size().flat() * (kCorners / 2) - (isClear ? Vec3{kMargin, kMargin, kMargin} : Vec3());
    room = {room.low + less, room.high - less};
    return passes(room, eye, hero + Vec3{0, kHead, 0} - eye) || passes(room, eye, hero + Vec3{0, kKnees, 0} - eye);
}

void ClearView::watchFoes(const std::vector<Ref<Enemy>>& present, Vec3 eye, Vec3 hero, bool isFight) {
    constexpr float kLarge = 1.25f * kHead, kClearest = .55f, kPause = .1f, kLeast = 1;
    const bool looks = Clock::real() >= nextLookAtFoes;
    if (looks) nextLookAtFoes = Clock::real() + kPause;
    for (auto& foe : present)
        if (foe && std::ranges::find(foes, foe, &Foe::who) == foes.end()) foes.push_back({foe});
    std::erase_if(foes, [](const Foe& foe) { return !foe.who || (!foe.who->object()->active() && !foe.faded); });
    const float change = Clock::unscaledDelta() * 4;
    for (Foe& foe : foes) {
        const Enemy& who = *foe.who;
        const bool canHide = isFight && !who.isDead && who.object()->active();
        if (!canHide) foe.clearUntil = 0;
        else if (auto figure = looks ? who.object()->below<Figure>() : Ref<Figure>();
                 figure && figure->height() > kLarge && hides(*figure, eye, hero, foe.faded > 0))
            foe.clearUntil = Clock::real() + kLeast;
        const bool isClear = Clock::real() < foe.clearUntil;
        if ((!isClear && !foe.faded) || who.ski.empty() || !who.ski[0]) continue;
        if (!foe.faded) foe.own = who.ski[0]->tint.a;
        foe.faded = clamp01(foe.faded + (isClear ? change : -change));
        for (auto& piece : who.ski)
            if (piece) piece->tint.a = foe.own * (1 - kClearest * foe.faded);
    }
}
