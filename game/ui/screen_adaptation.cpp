#include "game/ui/screen_adaptation.h"

#include "engine/screen/screen.h"
#include "game/core/single_mono_once.h"

template class SingleMono<ScreenCoordinateConvertTool>;
DESCRIBE_TYPE(UIFollow, fields(camera))
DESCRIBE_TYPE(ThreeDUIFollow)
DESCRIBE_TYPE(CorrectPos, fields(root, rootY, myY))
DESCRIBE_TYPE(GrowOnHighScreen)
DESCRIBE_TYPE(AdaptNotchScreen, fields(OffsetLeft, adaptType), calls(BtnOfTest))

DESCRIBE_TYPE(ScreenCoordinateConvertTool)

ScreenInfo ScreenCoordinateConvertTool::GetScreenInfo(ObjectRef element) const {
    Box2 box = element->worldBox();
    float scale = Screen::pixelsPerPoint();
    Vec2 screen = Screen::pixels(), b = Screen::fromWorld(box.low) * scale, t = Screen::fromWorld(box.high) * scale;
    ScreenInfo info;
    info.Top = screen.y - t.y;
    info.Left = b.x;
    info.Bottom = b.y;
    info.Right = screen.x - t.x;
    info.Width = screen.x - info.Left - info.Right;
    info.Height = screen.y - info.Top - info.Bottom;
    info.CenterPos = (b + t) * .5f;
    info.TopLeftPos = {b.x, t.y};
    return info;
}

void UIFollow::onFrame() {
    if (camera) object()->setWorldRotation(camera->object()->worldRotation());
}
void ThreeDUIFollow::onFrame() {
    if (auto camera = Camera::main()) object()->setWorldRotation(camera->object()->worldRotation());
}

void CorrectPos::onFrame() {
    Vec3 p = object()->position();
    float up = root->position().y;
    object()->setPosition({p.x, up > rootY ? up : myY, p.z});
}

void GrowOnHighScreen::grow() {
    constexpr float kUsual = 720, kMost = 1.2f;  // the height of a wide screen in points
    constexpr float kMargin = 32;
    const float room = (Screen::size().x - 2 * kMargin) / std::max(1.f, object()->size().x);
    object()->setScale(clamp(std::sqrt(Screen::size().y / kUsual), 1, std::max(1.f, std::min(kMost, room))));
}
