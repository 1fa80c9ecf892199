#pragma once
// What fights leave on the ground.
#include "engine/world/strokes.h"

// Keeps so many decals; the oldest goes when another comes.
class DecalPainter : public Component {
public:
    static Global<Ref<DecalPainter>> Instance;
    std::vector<std::string> PaintDecalPrefabs;  // each decal is one of them
    std::vector<std::string> heavyBlows;         // the effects of those that leave soot and paint
    ObjectRef DecalsParent;
    float MinScale = .75f, MaxScale = 3, SplashRange = 1.5f;
    int PoolSize = 300;
    void Paint(Vec3 location, Colour color, int drops, float scaleBonus);
    void onCreated() override;
    DESCRIBED

private:
    void PaintDecal(Vec3 at, Colour color, float scaleBonus);
    std::vector<ObjectRef> paintDecals;
    size_t currentPoolIndex = 0;
};

// Whoever taps the ground leaves paint there for a while.
class PainterScript : public Component {
public:
    std::string PaintPrefab;
    int MinSplashs = 5, MaxSplashs = 15;  // drops that fly in all directions
    float SplashRange = 2, MinScale = .25f, MaxScale = 2.5f;
    void Paint(Vec3 location);
    void onFrame() override;
    DESCRIBED
};

// Snow on the upper sides of things, and frost all over them, through the materials that they share.
class SnowManager : public Component {
public:
    bool setSnow = false;
    float snowLevel = 0, frostLevel = 0;
    std::vector<MaterialRef> snowList;
    void onFrame() override;
    void onDestroyed() override;
    DESCRIBED

private:
    void apply(float snow, float frost);
    bool _setSnow = false;
    float _snowLevel = 0, _frostLevel = 0;
};
