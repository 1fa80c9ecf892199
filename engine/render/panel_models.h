#pragma once
// Draws what stands in a panel: figures, effects and trails below widgets, each group with a small camera of its own.
#include "engine/world/picture.h"

class Object;
class WorldRenderer;

class PanelModels {
public:
    explicit PanelModels(WorldRenderer& renderer) : renderer(renderer) {}
    // The picture of all that is visible below an object, and where it belongs: in points from the middle of the
    // screen. 0 if there is nothing to see.
    TextureId draw(Object& model, float pixelsPerPoint, Box2& place);

private:
    WorldRenderer& renderer;
    Picture picture;
};
