#pragma once
// Draws what a Picture holds: into the window, into textures for panels, or as pixels for icons.
#include <memory>

#include "engine/world/picture.h"

class Window;
struct Pixels;

class WorldRenderer {
public:
    explicit WorldRenderer(Window& window);
    ~WorldRenderer();

    void draw(const Picture& picture);  // all its cameras, into the window

private:
    struct Data;
    std::unique_ptr<Data> data;
};
