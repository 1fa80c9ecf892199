#include "engine/app/app.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "engine/app/script.h"
#include "engine/base/dates.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"
#include "engine/render/panel_models.h"
#include "engine/render/png.h"
#include "engine/render/screen_painter.h"
#include "engine/render/window.h"
#include "engine/render/world_renderer.h"
#include "engine/screen/controls.h"
#include "engine/screen/input.h"
#include "engine/screen/screen.h"
#include "engine/sound/sound.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"

static const Option help("help", "", "list these options");
static const Option picture("picture", "FILE",
                            "write a picture of the game as PNG and end; with a script, of its last frame");
static const Option scriptOption(
    "script", "TEXT", "play by this script, by the file of this name, or - by what comes in (see engine/app/script.h)");
static const Option workbench("workbench", "", "open the engine's own test ground instead of the game");
static const Option sceneOption("scene", "NAME", "open this scene instead of the first one");
static const Option sizeOption("size", "WxH", "the window's size; 1280x720 if not given");
static const Option fullScreen("fullscreen", "", "fill the screen (F11 switches)");
static const Option noWindow("no-window", "", "run without a window, as fast as it goes; needs a script");
static const Option realTime("real-time", "", "follow real time also without a window, or for a picture");

using Time = std::chrono::steady_clock;

namespace {
// Everything that is seen: the 3D picture, and the screen over it.
class Shop {
public:
    explicit Shop(const Window::Settings& settings) : window(settings), world(window), models(world) {
        Screen::modelPicture = [this](Object& model, Box2& place) {
            return models.draw(model, Screen::pixelsPerPoint(), place);
        };
        drawPortrait = [this](const FigureLook& look, int size) { return world.portrait(look, size); };
    }
    ~Shop() { Screen::modelPicture = nullptr, drawPortrait = nullptr; }

    void takeInput() {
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

    void draw(bool soft = false) {
        seen.clear();
        showWorld(seen);
        world.draw(seen, soft);
        Screen::draw(paint);
        painter.draw(paint);
    }
    void show() { window.swap(); }
    void resize(int width, int height) { window.resize(width, height), window.swap(); }  // what is drawn on grows then
    void save(const std::string& file) {
        draw(true);
        Pixels seen = window.picture();
        if (isEmpty(seen)) throw std::runtime_error("the picture is empty");
        writePng(file, seen);
    }

    bool closing = false;

private:
    void askForText() {  // only while something is written: else input methods take the keys that walk and strike
        Ref<InputField> field = InputField::current();
        if (field == writing) return;
        writing = field;
        if (!field) return window.type(false);
        Box2 box = field->object()->worldBox();
        window.type(true, {Screen::fromWorld(box.low) * Screen::pixelsPerPoint(),
                           Screen::fromWorld(box.high) * Screen::pixelsPerPoint()});
    }
    static bool isEmpty(const Pixels& p) {  // of one colour, but for a few dots
        size_t others = 0;
        for (size_t i = 4; i + 3 < p.rgba.size(); i += 4) others += !std::equal(&p.rgba[i], &p.rgba[i] + 3, &p.rgba[0]);
        return others * 100 < p.rgba.size() / 4;
    }
    Window window;
    WorldRenderer world;
    PanelModels models;
    ScreenPainter painter;
    Paint paint;
    Picture seen;
    Ref<InputField> writing;
};

std::string readScript() {
    std::string text = scriptOption.text();
    if (std::ifstream file(text); file) {
        std::ostringstream all;
        all << file.rdbuf();
        return all.str();
    }
    return text;
}

Window::Settings windowSettings() {
    Window::Settings wanted;
    std::string size = sizeOption.text("1280x720");
    size_t by = size.find('x');
    wanted.width = readInt(size.substr(0, by), 1280);
    wanted.height = by == size.npos ? 720 : readInt(size.substr(by + 1), 720);
    wanted.fullScreen = bool(fullScreen);
    return wanted;
}

bool saveLast() {
    if (settings().flush()) return true;
    std::fprintf(stderr, "The last progress isn't saved: %s: %s\n", settings().file().c_str(),
                 settings().writeError().message().c_str());
    return false;
}

// Two seconds of play with every frame drawn
void measureDrawing(Shop& shop, const std::string& name) {
    constexpr size_t kFrames = 120;
    std::vector<double> times;
    while (times.size() < kFrames) {
        stepFrame();
        auto start = Time::now();
        shop.draw();
        shop.show();
        times.push_back(std::chrono::duration<double, std::milli>(Time::now() - start).count());
    }
    std::ranges::sort(times);
    std::printf("%s: a picture takes %.1f ms, one in ten %.1f ms\n", name.c_str(), times[kFrames / 2],
                times[kFrames * 9 / 10]);
}

int run(const FirstScene& first) {
    std::optional<UserFolderClaim> folder;
    if (!workbench) folder.emplace();
    bool isInUse = folder && !*folder;
    if (isInUse) {
        std::fprintf(stderr, "Vantorix is already running on %s. --data FOLDER plays in another folder.\n",
                     userPath("").c_str());
        if (picture || noWindow || scriptOption) return 1;
    }
    std::unique_ptr<Shop> shop;
    if (!noWindow) shop = std::make_unique<Shop>(windowSettings());
    const bool byScript = picture || noWindow, isHurrying = byScript && !realTime;  // no frame waits for its time
    static double played = 0;
    if (isHurrying) setDeviceClock([start = DateTime::now()] { return start + TimeSpan::ofSeconds(played); });
    if (shop && !byScript) useSoundDevice();
    if (shop) shop->takeInput();

    auto begin = [&] {
        if (isInUse) first.openInUse();
        else if (workbench) loadScene("workbench");
        else if (sceneOption) loadScene(sceneOption.text());
        else first.open();
    };
    begin();

    Script script(readScript());
    if (shop) {
        script.takePicture = [&](const std::string& file) { shop->save(file); };
        script.measure = [&](const std::string& name) { measureDrawing(*shop, name); };
        script.resizeWindow = [&](int width, int height) { shop->resize(width, height); };
    }
    auto last = Time::now();
    for (;;) {
        script.step();
        if (!script.failure.empty()) {
            std::fprintf(stderr, "%s\n", script.failure.c_str());
            return 1;
        }
        if (byScript && script.over()) break;

        float seconds = 1 / 60.f;
        if (!isHurrying) {
            std::this_thread::sleep_until(last + std::chrono::microseconds(16500));  // at most 60 frames a second
            auto now = Time::now();
            seconds = std::chrono::duration<float>(now - last).count();
            last = now;
        }
        if (shop) shop->takeInput();
        played += seconds;
        stepFrame(seconds);
        if (shop && !byScript) {
            shop->draw();
            shop->show();
        }

        Device::Wishes wishes = Device::takeWishes();
        for (const std::string& page : wishes.pages) Device::showInBrowser(page);
        if (wishes.restart) {
            settings().flush();
            restartWorld();
            begin();
        }
        if (wishes.exit || (shop && shop->closing)) break;
    }
    if (picture) {
        for (int i = 0; i < 3; i++) stepFrame();
        shop->save(picture.text());
    }
    appQuits();
    return saveLast() && !isInUse ? 0 : 1;
}
}

int runApp(int count, char** words, const FirstScene& first) {
    mallopt(M_MMAP_THRESHOLD, 1 << 20);  // pictures and tunes give their memory back when they go
    for (const std::string& mistake : readOptions(count, words)) {
        std::fprintf(stderr, "%s\n", mistake.c_str());
        return 2;
    }
    if (help) {
        std::printf("%s", optionHelp().c_str());
        return 0;
    }
    try {
        return run(first);
    } catch (const std::exception& e) {
        logError(e.what());
        return 1;
    }
}
