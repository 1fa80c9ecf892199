#pragma once
// Draws a recorded Paint in the current GL context, over what is there. It leaves the GL state as it found it:
// the scene is drawn in the same context by somebody who remembers that state.
#include <memory>

class Paint;

class ScreenPainter {
public:
    ScreenPainter();  // needs a current GL 3.3 context, also at its end
    ~ScreenPainter();
    void draw(const Paint& paint);  // from the lower left corner of the current frame buffer

private:
    struct Work;
    std::unique_ptr<Work> work;
};
