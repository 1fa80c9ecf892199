/*
 * Runs the program from its command line to its exit code. Options are read first, then the
 * player's folder is claimed, the window opened and the first scene loaded. After that each round
 * of the loop steps the script, waits for its time, takes input, steps the world, draws, and
 * carries out what the game has asked of the device. Runs for a picture or without a window end
 * with their script and, unless told to follow real time, don't wait between frames. Progress is
 * saved last of all.
 */
#include "engine/app/app.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "engine/app/display.h"
#include "engine/app/script.h"
#include "engine/base/dates.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/main_queue.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/base/work_thread.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"
#include "engine/sound/sound.h"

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
std::string readScript() {
    std::string text = scriptOption.text();
    if (picture && text.empty()) return "wait 3";  // until the screen stands
    // The text is tried as a file name first; only if no such file opens is it taken as the script
    // itself.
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
    // Without an x the whole text is the width: "800" gives 800x720, while "1600x900" gives both.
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
void measureDrawing(Display& display, const std::string& name) {
    constexpr size_t kFrames = 120;
    std::vector<double> times;
    std::clock_t worked = 0;
    while (times.size() < kFrames) {
        stepFrame();
        auto start = Time::now();
        // std::clock counts processor time, on POSIX systems that of all threads together, so it
        // can exceed the time that passed. The step of the world stays outside both.
        const std::clock_t before = std::clock();
        display.draw();
        display.show();
        worked += std::clock() - before;
        times.push_back(std::chrono::duration<double, std::milli>(Time::now() - start).count());
    }
    std::ranges::sort(times);
    // Once sorted, entry 60 of 120 is the middle one, and the 12 from entry 108 on are the slowest
    // tenth.
    std::printf("%s: a picture takes %.1f ms, one in ten %.1f ms, all processors together %.1f ms\n", name.c_str(),
                times[kFrames / 2], times[kFrames * 9 / 10], double(worked) * 1e3 / CLOCKS_PER_SEC / kFrames);
}

int run(const FirstScene& first) {
    std::optional<UserFolderClaim> folder;
    // The workbench claims no folder, so it can open beside a running game. The claim is held
    // until run returns.
    if (!workbench) folder.emplace();
    bool isInUse = folder && !*folder;
    if (isInUse) {
        std::fprintf(stderr, "Vantorix is already running on %s. --data FOLDER plays in another folder.\n",
                     userPath("").c_str());
        // Nobody is there to see a notice in such runs, so they end here. Otherwise the window
        // still opens and begin shows openInUse.
        if (picture || noWindow || scriptOption) return 1;
    }
    std::unique_ptr<Display> display;
    if (!noWindow) display = std::make_unique<Display>(windowSettings());
    // A script in a window isn't counted here: it follows real time, is drawn, and the game plays
    // on after it.
    const bool byScript = picture || noWindow, isHurrying = byScript && !realTime;  // no frame waits for its time
    letFramesWait(isHurrying);
    // Static, because the clock set below reads it and may be asked after run has returned.
    static double played = 0;
    // The device's time moves with the frames: 60 of them put it one second ahead, however fast
    // they were worked out.
    if (isHurrying) setDeviceClock([start = DateTime::now()] { return start + TimeSpan::ofSeconds(played); });
    if (display && !byScript) useSoundDevice();
    if (display && !byScript && !scriptOption)
        Device::hasGraphicsCard = display->isDrawnByCard();  // scripts see the same
    if (display) display->takeInput();

    // Also called after a restart, so the same choice of scene is made again.
    auto begin = [&] {
        if (isInUse) first.openInUse();
        else if (workbench) loadScene("workbench");
        else if (sceneOption) loadScene(sceneOption.text());
        else first.open();
    };
    begin();

    Script script(readScript());
    // These draw or change the window, so they are only set when there is one.
    if (display) {
        script.takePicture = [&](const std::string& file) { display->save(file); };
        script.measure = [&](const std::string& name) { measureDrawing(*display, name); };
        script.resizeWindow = [&](int width, int height) { display->resize(width, height); };
    }
    constexpr std::chrono::microseconds kFrame(16500);  // at most 60 a second
    // One frame back, so the first round doesn't wait and still gets a sensible length.
    auto last = Time::now() - kFrame;
    for (;;) {
        script.step();
        if (!script.failure.empty()) {
            std::fprintf(stderr, "%s\n", script.failure.c_str());
            return 1;
        }
        if (byScript && script.over()) break;

        float seconds = 1 / 60.f;
        if (!isHurrying) {
            // When a frame is late this returns at once, and the next step is as long as the time
            // that really passed: 0.04 seconds after 40 ms.
            std::this_thread::sleep_until(last + kFrame);
            auto now = Time::now();
            seconds = std::chrono::duration<float>(now - last).count();
            last = now;
        }
        if (display) display->takeInput();
        played += seconds;
        stepFrame(seconds);
        // Runs by script draw only when a picture or a measurement asks for it.
        if (display && !byScript) {
            display->draw();
            display->show();
        }

        Device::Wishes wishes = Device::takeWishes();
        for (const std::string& page : wishes.pages) Device::showInBrowser(page);
        if (wishes.restart) {
            // Saved before the world goes. The script and the window stay, and the loop goes on
            // with the new scene.
            settings().flush();
            restartWorld();
            begin();
        }
        if (wishes.exit || (display && display->closing)) break;
    }
    if (picture) {
        // Three more frames before the picture, which shows the world after the script's end.
        for (int i = 0; i < 3; i++) stepFrame();
        display->save(picture.text());
    }
    // The order counts: quitting and the last work may still change settings, so saving comes
    // after both.
    appQuits();
    finishLastWork();  // what the player has paid for
    // Saving is tried first in either case; a folder in use gives 1 even if it worked.
    return saveLast() && !isInUse ? 0 : 1;
}
}

int runApp(int count, char** words, const FirstScene& first) {
    // Returns within the first round, so only the first mistake is printed. Code 2 stands for
    // wrong options, 1 for a run that failed.
    for (const std::string& mistake : readOptions(count, words)) {
        std::fprintf(stderr, "%s\n", mistake.c_str());
        return 2;
    }
    if (help) {
        std::printf("%s", optionHelp().c_str());
        return 0;
    }
    // Has to be refused before run, which uses the display for the picture without asking whether
    // there is one.
    if (noWindow && picture) {
        std::fprintf(stderr, "--picture needs a window: leave out --no-window\n");
        return 2;
    }
    try {
        return run(first);
    } catch (const std::exception& e) {
        logError(e.what());
        return 1;
    }
}
