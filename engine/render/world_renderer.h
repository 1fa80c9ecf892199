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

    void beginFrame();
    void leaveOut();  // instead of draw(), where the screen hides it all: panels may have been drawn elsewhere

    // All its cameras, into the window. `soft` gives soft edges where the window has none by itself,
    // at four times the work: for pictures that are kept.
    void draw(const Picture& picture, bool soft = false);

    // The same for who can do with a still one: it is kept, and drawAgain() shows it once more in the next frame.
    // False: there is none, or the window has another size by now.
    void drawAndKeep(const Picture& picture);
    bool drawAgain();

    // A picture with a clear background as a texture that lasts for this frame at least; call it each frame with the
    // same key. Nothing is drawn when nothing has changed: what moves a little as a whole takes its picture along, and
    // `place`, where that is to be shown, says so. Colours are premultiplied, the first row is the topmost.
    TextureId panel(uint64_t key, const Picture& picture, CameraView camera, Vec3 at, float pixelsPerPoint,
                    Box2& place);
    static constexpr float kAlong = 16;  // points that it goes at most before it is drawn anew

    Pixels still(const Picture& picture, int width, int height);  // by its first camera, on a clear background

private:
    struct Data;
    std::unique_ptr<Data> data;
};
