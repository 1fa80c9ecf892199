#include "engine/app/display.h"

#include <malloc.h>

#include <stdexcept>

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "engine/render/png.h"
#include "engine/screen/input.h"
#include "engine/screen/screen.h"
#include "engine/world/camera.h"
#include "engine/world/still.h"

// Pictures, meshes and tunes give their memory back when they go. What a closed screen leaves is kept for the next one:
// to ask the system for it again takes longer than all that is done with it. But not in a store for each thread.
void Display::tuneMemory() {
    mallopt(M_ARENA_MAX, 2);
    mallopt(M_MMAP_THRESHOLD, 1 << 17);
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
    mallopt(M_TOP_PAD, 2 << 20);
}

// Memory first: with the window come threads.
Display::Display(const Window::Settings& settings) : window((tuneMemory(), settings)), world(window), models(world) {
    Screen::modelPicture = [this](Object& model, Box2& place) {
        return models.draw(model, Screen::pixelsPerPoint(), place);
    };
    drawStill = [this](const Picture& still, int width, int height) { return world.still(still, width, height); };
}
Display::~Display() { Screen::modelPicture = nullptr, drawStill = nullptr; }

void Display::askForText() {  // only while something is written: else input methods take the keys that walk and strike
    Ref<InputField> field = InputField::current();
    if (field == writing) return;
    writing = field;
    if (!field) return window.type(false);
    Box2 box = field->object()->worldBox();
    window.type(true, {Screen::fromWorld(box.low) * Screen::pixelsPerPoint(),
                       Screen::fromWorld(box.high) * Screen::pixelsPerPoint()});
}

void Display::takeInput() {
    for (const WindowEvent& e : window.events()) {
        Vec2 point = e.at / Screen::pixelsPerPoint();
        switch (e.kind) {
            case WindowEvent::PointerMoved: postInput({InputEvent::Move, point, ""}); break;
            case WindowEvent::PointerDown:
                if (e.button == 1) postInput({InputEvent::Press, point, ""});
                break;
            case WindowEvent::PointerUp:
                if (e.button == 1) postInput({InputEvent::Release, point, ""});
                break;
            case WindowEvent::Wheel: postInput({InputEvent::Wheel, e.turned, ""}); break;
            case WindowEvent::KeyDown: postInput({InputEvent::KeyDown, {}, lowerCase(e.text)}); break;
            case WindowEvent::KeyUp: postInput({InputEvent::KeyUp, {}, lowerCase(e.text)}); break;
            case WindowEvent::Text: postInput({InputEvent::Text, {}, e.text}); break;
            case WindowEvent::Focused: appFocused(true); break;
            case WindowEvent::Unfocused:
                appFocused(false);
                settings().flush();
                break;
            case WindowEvent::Hidden:
                appPaused(true);
                settings().flush();
                break;
            case WindowEvent::Shown: appPaused(false); break;
            case WindowEvent::Close: closing = true; break;
            case WindowEvent::Resized: break;
        }
    }
    Screen::setPixels(window.size());
    askForText();
}

void Display::draw(bool soft) {
    constexpr int kStillsAFrame = 4;              // some 8 ms without a graphics card
    stillsLeft = soft ? 1 << 30 : kStillsAFrame;  // who saves a picture wants all that is on it
    world.beginFrame();
    // Where a picture takes long by itself, another one would come later than the letters it waits for.
    Screen::draw(paint, soft ? INFINITY : std::max(Screen::kPatience, Clock::unscaledDelta() / 4));
    if (!paint.hidesWorld()) {
        // A card has the time, and soft edges that a kept picture would lose.
        const bool rests = std::exchange(*Camera::resting, false) && !soft && !isDrawnByCard();
        if (!rests || !world.drawAgain()) {
            showWorld(seen);
            if (rests) world.drawAndKeep(seen);
            else world.draw(seen, soft);
        }
    } else world.leaveOut();
    painter.draw(paint);
}

static bool isEmptyPicture(const Pixels& p) {  // of one colour, but for a few dots
    size_t others = 0;
    for (size_t i = 4; i + 3 < p.rgba.size(); i += 4) others += !std::equal(&p.rgba[i], &p.rgba[i] + 3, &p.rgba[0]);
    return others * 100 < p.rgba.size() / 4;
}
void Display::save(const std::string& file) {
    draw(true);
    Pixels seen = window.picture();
    if (isEmptyPicture(seen)) throw std::runtime_error("the picture is empty");
    writePng(file, seen);
}
