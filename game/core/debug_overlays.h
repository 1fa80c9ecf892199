#pragma once
// Read-outs that developers put over a scene, each in a widget as large as the screen.
#include "engine/screen/widget.h"

// Lines of text, shown as soon as there is one.
class UIDebug : public Widget {
public:
    static void Debug(const std::string& content);
    static Global<std::string> debugContent;
    static Global<bool> openGUI;

    void onFrame() override;
    void draw(Paint& paint, Box2 box, const Look& look) override;
    bool stopsPress() const override;  // that on its button
    DESCRIBED

private:
    Box2 closeButton;  // where it was drawn last, on the screen
};

// Frames in the last second.
class DebugScreen : public Widget {
public:
    static Global<int64_t> mLastFps;
    static int64_t TickToMilliSec(int64_t tick) { return tick / 10000; }

    void onFrame() override;
    void draw(Paint& paint, Box2 box, const Look& look) override;
    DESCRIBED

private:
    int64_t mFrameCount = 0, mLastFrameTime = 0;  // the time in milliseconds; 0: no frame yet
};

class ShowMemory : public Widget {
public:
    void draw(Paint& paint, Box2 box, const Look& look) override;
    DESCRIBED
};

class ShowFPS1 : public Component {
    DESCRIBED
};
