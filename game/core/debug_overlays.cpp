#include "game/core/debug_overlays.h"

#include <malloc.h>

#include "engine/base/dates.h"
#include "engine/base/device.h"
#include "engine/base/text.h"
#include "engine/screen/input.h"

Global<std::string> UIDebug::debugContent;
Global<bool> UIDebug::openGUI;
Global<int64_t> DebugScreen::mLastFps;
DESCRIBE_TYPE(UIDebug)
DESCRIBE_TYPE(DebugScreen)
DESCRIBE_TYPE(ShowMemory)
DESCRIBE_TYPE(ShowFPS1)

namespace {
// A rectangle that is told from the upper left corner.
Box2 part(Box2 all, float x, float y, float width, float height) {
    Vec2 low{all.low.x + x, all.high.y - y - height};
    return {low, low + Vec2{width, height}};
}

void write(Paint& paint, Box2 box, const std::string& text, Colour colour = {1, 1, 1, 1}) {
    TextStyle style;
    style.size = 18;
    style.colour = colour;
    paint.text(layoutText(text, style, box.size()), box.low);
}
}

void UIDebug::Debug(const std::string& content) {
    *debugContent += "\n" + content;
    openGUI = true;
}

void UIDebug::onFrame() {
    if (openGUI && Pointer::pressed() && closeButton.contains(Pointer::place())) openGUI = false;
}

bool UIDebug::stopsPress() const { return openGUI && closeButton.contains(Pointer::place()); }

void UIDebug::draw(Paint& paint, Box2 box, const Look& look) {
    if (!openGUI) return;
    float width = box.size().x, height = box.size().y;
    Box2 close = part(box, 0, 0, width * .1f, height * .1f);
    closeButton = {look.at * close.low, look.at * close.high};
    Box2 text = part(box, 0, height * .1f, width * .3f, height * .05f * split(*debugContent, "\n").size());
    for (Box2 back : {text, close}) paint.box(back, BoxStyle(Colour{0, 0, 0, .8f}));
    write(paint, text, *debugContent);
    write(paint, close, "关闭");
}

void DebugScreen::onFrame() {
    int64_t now = TickToMilliSec(DateTime::now().ticks);
    mFrameCount++;
    if (!mLastFrameTime) mLastFrameTime = now;
    if (now - mLastFrameTime < 1000) return;
    mLastFps = int64_t(mFrameCount / (float(now - mLastFrameTime) / 1000));
    mFrameCount = 0;
    mLastFrameTime = now;
}

void DebugScreen::draw(Paint& paint, Box2 box, const Look&) {
    Colour colour = mLastFps > 50 ? Colour{0, 1, 0, 1} : mLastFps > 40 ? Colour{1, 1, 0, 1} : Colour{1, 0, 0, 1};
    write(paint, part(box, 50, 32, 64, 24), "fps: " + textOf(*mLastFps), colour);
}

void ShowMemory::draw(Paint& paint, Box2 box, const Look&) {
    struct mallinfo2 heap = mallinfo2();
    auto line = [](const char* name, size_t bytes) { return name + textOf(bytes * (1 / 1048576.f)) + " MB\n"; };
    write(paint, part(box, 40, 40, 400, 400),
          line("Allocated ", heap.uordblks + heap.hblkhd) + line("Reserved ", heap.arena + heap.hblkhd) +
              line("Reserved, unused ", heap.fordblks) + line("Heap ", heap.arena) +
              line("Heap, used ", heap.uordblks));
    write(paint, part(box, 400, 400, 600, 600), "Device " + textOf(Device::memory()) + " MB");
}
