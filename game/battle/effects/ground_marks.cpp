/*
 * Lays decals on the floor and puts snow and frost on materials. DecalPainter and PainterScript
 * both send short rays from a point in random directions, and layDecal sets a copy of a template
 * where a ray meets the floor layer. The first keeps its decals in a ring of fixed size; the
 * second gives each a time to live. SnowManager works apart from them and touches its materials
 * only when a setting has changed or when it goes.
 */
#include "game/battle/effects/ground_marks.h"

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"

DESCRIBE_TYPE(DecalPainter,
              fields(PaintDecalPrefabs, heavyBlows, DecalsParent, MinScale, MaxScale, SplashRange, PoolSize))
DESCRIBE_TYPE(PainterScript, fields(PaintPrefab, MinSplashs, MaxSplashs, SplashRange, MinScale, MaxScale))
DESCRIBE_TYPE(SnowManager, fields(setSnow, snowLevel, frostLevel, snowList))

// ---- Soot and paint -----------------------------------------------------------------------------------------------

Global<Ref<DecalPainter>> DecalPainter::Instance;

static float sway() { return Random::forPictures() * 2 - 1; }

static ObjectRef layDecal(const std::string& name, ObjectRef parent, Vec3 at, Colour colour, float size) {
    // Made hidden, so that it isn't seen before it has its place, size and tint.
    ObjectRef made = makeFrom("Prefab/" + name, {.parent = parent, .hidden = true});
    made->setWorldPosition(at);
    made->setWorldRotation(Quat::about(Vec3::up(), Random::forPictures() * 359));
    // Size and colour multiply what the template has: a scale of 2 with a size of .75 gives 1.5.
    made->setScale(made->scale() * size);
    for (auto& decal : made->allBelow<Decal>(Hidden::With)) decal->tint = decal->tint * colour;
    made->show();
    return made;
}

void DecalPainter::onCreated() {
    if (*Instance) logError("A second painter was created in this scene.");
    // A second painter is only logged; it still takes the place of the first.
    Instance = this;
}

void DecalPainter::Paint(Vec3 location, Colour color, int drops, float scaleBonus) {
    constexpr int kMostMisses = 8;  // for each drop: beside the edge of an island there is no ground
    // Five drops have 40 rays between them, not 8 each. When these run out, fewer decals are left.
    for (int tries = drops * kMostMisses; drops > 0 && tries > 0; tries--) {
        // The height is never positive, so no ray goes upwards.
        Vec3 way = Vec3{sway(), -Random::forPictures(), sway()}.normalized();
        auto hit = physics().ray(location, way, SplashRange, onLayer(kFloorLayer));
        // A normal below .7 means a slope steeper than about 45 degrees; such a hit costs a try
        // but no drop.
        if (!hit || hit->normal.y < .7f) continue;
        PaintDecal(hit->point, color, scaleBonus);
        drops--;
    }
}

void DecalPainter::PaintDecal(Vec3 at, Colour color, float scaleBonus) {
    if (PaintDecalPrefabs.empty()) return;
    auto& name =
        PaintDecalPrefabs[size_t(Random::forPictures() * float(PaintDecalPrefabs.size())) % PaintDecalPrefabs.size()];
    ObjectRef made =
        layDecal(name, DecalsParent, at, color, mix(MinScale, MaxScale, Random::forPictures()) * scaleBonus);
    // The slots must exist before one is indexed. A PoolSize of 0 still gives one, which also
    // keeps the remainder below from dividing by zero.
    paintDecals.resize(size_t(std::max(1, PoolSize)));
    ObjectRef& slot = paintDecals[currentPoolIndex];
    // With 300 slots the 301st decal comes to slot 0 again and removes the first.
    if (slot) slot->destroy();
    slot = made;
    currentPoolIndex = (currentPoolIndex + 1) % paintDecals.size();
}

void PainterScript::onFrame() {
    if (!Pointer::pressed() || Pointer::overWidget() || !Camera::main()) return;
    Ray ray = Camera::main()->rayThrough(Pointer::place());
    // The start is lifted off the ground, by .5 for a SplashRange of 2, so that drops can fall
    // around the place.
    if (auto hit = physics().ray(ray.from, ray.way, Physics::kUnlimited, onLayer(kFloorLayer)))
        Paint(hit->point + hit->normal * (SplashRange / 4));
}
void PainterScript::Paint(Vec3 location) {
    constexpr float kDries = 25;
    static constexpr std::array kPaints{Colour{1, .42f, .36f}, Colour{1, .8f, .25f}, Colour{.3f, .78f, .5f},
                                        Colour{.35f, .6f, 1},  Colour{.7f, .5f, 1},  Colour{1, .55f, .8f}};
    const Colour paint = kPaints[size_t(Random::forPictures() * kPaints.size()) % kPaints.size()];
    const int more = int(Random::forPictures() * float(std::max(0, MaxSplashs - MinSplashs)));
    // With 5 and 15 and a random .5, more is 5 and 12 rays go out. Those that miss the floor leave
    // nothing and aren't repeated.
    for (int drops = MinSplashs + more + 2; drops > 0; drops--) {
        const Vec3 way = Vec3{sway(), sway(), sway()}.normalized();
        if (auto hit = physics().ray(location, way, SplashRange, onLayer(kFloorLayer)))
            layDecal(PaintPrefab, object(), hit->point, paint, mix(MinScale, MaxScale, Random::forPictures()))
                ->destroyAfter(kDries);
    }
}

// ---- Snow ---------------------------------------------------------------------------------------------------------

void SnowManager::onFrame() {
    // The remembered values start as off and 0, so the materials stay untouched until a setting
    // differs.
    if (setSnow == _setSnow && snowLevel == _snowLevel && frostLevel == _frostLevel) return;
    _setSnow = setSnow;
    _snowLevel = snowLevel;
    _frostLevel = frostLevel;
    // Switching snow off applies zeros but keeps both levels for when it is switched on again.
    apply(setSnow ? snowLevel : 0, setSnow ? frostLevel : 0);
}
void SnowManager::onDestroyed() { apply(0, 0); }  // other scenes may use them, too
void SnowManager::apply(float snow, float frost) {
    constexpr Colour kFrost{.78f, .9f, 1};
    for (auto& material : snowList) {
        if (!material) continue;
        material->surface.snow = snow;
        material->surface.cover = kFrost.withAlpha(frost);
    }
}
