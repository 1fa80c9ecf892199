/*
 * Plays the game from the program's start to the hub and gives the other players their frames,
 * targets and measurements. The constructor sets up dice, log and clock, begin() loads the first
 * scene, and getReady() presses its way to the hub and runs the script. After that the caller
 * alternates presses with frames(). Each frame adds its seconds to played, from which the device's
 * clock is read, so game time follows the frames and not the speed of the machine.
 */
#include "tests/players/play.h"

#include <ctime>
#include <fstream>

#include "engine/app/display.h"
#include "engine/app/script.h"
#include "engine/base/dates.h"
#include "engine/base/log.h"
#include "engine/base/main_queue.h"
#include "engine/base/options.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"
#include "engine/core/world.h"
#include "engine/screen/controls.h"
#include "engine/screen/screen.h"
#include "engine/world/camera.h"
#include "engine/world/visible.h"
#include "game/flow/panel_preview.h"
#include "game/flow/player_load.h"
#include "game/heroes/fight_team.h"
#include "game/stages/tutorial_step_analy.h"
#include "tests/game/full_save.h"

static const Option seed("seed", "N", "the same number plays the same game");
static const Option full("full", "", "play with every hero and full bags");
static const Option account("account", "NAME", "");
static const Option script("script", "TEXT", "");
static const Option pictures("pictures", "", "put together what a window would draw, too");
static const Option realTime("real-time", "", "");
static const Option inWindow("window", "N", "draw every Nth frame in a window, and count its memory");

// roll gives 0 for anything below 2, so oneIn(1) and oneIn(0) are true each time.
bool oneIn(int times) { return roll(times) == 0; }

// The clock set by the constructor reads this object, so it has to be taken back before the object
// is gone.
PlayedGame::~PlayedGame() { setDeviceClock(nullptr); }
PlayedGame::PlayedGame() {
    dice.seed(unsigned(seed.integer(1)));
    // The game's own generator starts from the first throw of the player's dice, so one seed fixes
    // both.
    Random::seed(dice());
    quietLog(true);
    letFramesWait(!realTime);  // else saves and requests go on beside them, as for players
    if (pictures) Display::tuneMemory();
    if (inWindow) display = std::make_unique<Display>(Window::Settings{.width = 1280, .height = 720});
    // start is read once, before the new clock is in place. With played at 90 the device shows
    // start plus 90 seconds.
    setDeviceClock([this, start = DateTime::now()] { return start + TimeSpan::ofSeconds(played); });
}

double workingTime() {
    timespec now;
    // This counts the processor time of the calling thread, so time spent asleep is left out. 2 s
    // and 500000000 ns give 2500 ms.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// What the renderer gets, and what finding that out takes
static void putPictureTogether() {
    static Paint paint;
    static Picture seen, model;
    // Models inside the screens are gathered like the world is, but an empty TextureId goes back,
    // because here nothing is rendered.
    Screen::modelPicture = [](Object& object, Box2&) {
        model.clear();
        for (auto& thing : object.allBelow<Visible>())
            if (thing->enabled()) thing->show(model);
        return TextureId();
    };
    seen.clear();
    showWorld(seen);
    Screen::draw(paint, Screen::kPatience);
}

void PlayedGame::drawInWindow() {
    display->takeInput();
    display->draw();
    display->show();
}

// Runs frames one by one and passes on what the game wished for in each. The default onWish
// restarts, which calls frames() again from inside this loop; afterwards the outer call goes on
// with the rest of its count.
void PlayedGame::frames(int count, float seconds) {
    while (count-- > 0) {
        played += seconds;
        const double before = workingTime();
        stepFrame(seconds);
        if (pictures) putPictureTogether();
        // frame grows just while there is a display. With N at 3 the frames 0, 3 and 6 are drawn.
        if (display && frame++ % inWindow.integer(1) == 0) drawInWindow();
        if (onFrame) onFrame(workingTime() - before);
        Device::Wishes wishes = Device::takeWishes();
        if (wishes.exit || wishes.restart) onWish(wishes);
    }
}

void PlayedGame::begin() {
    TutorialStepAnaly::noTutorial = !hasGuides;
    PlayerLoad::isAsked = true;
    if (!previewPanel()) loadScene("login");
    frames(30);
}

void PlayedGame::restart() {
    // Settings are written out before the world is torn down and the new start begins.
    settings().flush();
    restartWorld();
    begin();
}

// MainPanel alone is not enough: while LoadingPanel is still shown he hasn't arrived.
bool PlayedGame::isInHub() { return findShown("MainPanel") && !findShown("LoadingPanel"); }

// Many modes want all three.
static void fillTeam() {
    auto team = FightTeam::Instance();
    auto own = RoleDataManager::Instance()->ScreenRole(AttributeEnum::RoleIsOwn);
    for (int place = 0; place < 3; place++) {
        // The search starts over for each place, since the hero put in just before must not be
        // taken twice. Places already filled stay as they are.
        auto next = std::ranges::find_if(own, [&](auto& hero) { return !std::ranges::count(team->ToPlayRole, hero); });
        if (!team->ToPlayRole[size_t(place)] && next != own.end()) team->ChangeToPlayList(place, *next, false);
    }
}

bool PlayedGame::getReady() {
    static const Option panel("panel", "NAME", "");
    if (panel) frames(200);  // it opens by itself
    else if (!reachHub()) return false;
    // Owning this hero counts as having been given everything, so a later call after a restart
    // skips both steps.
    if (full && !RoleDataManager::Instance()->IsOwnRole(5046)) {
        giveEverything();
        fillTeam();
    }
    return runScript();
}

bool PlayedGame::beginInTown() {
    // This has to come before begin(), which reads it, and it holds for later restarts too.
    hasGuides = false;
    begin();
    const bool isReady = getReady();
    if (!isReady) std::puts("he never came to the hub");
    return isReady;
}

// Whatever a new or an old player meets on his way. When the next step seems covered he presses something else.
bool PlayedGame::reachHub() {
    // The order is a ranking: of several steps shown at once, the earliest in this list is
    // pressed.
    static const char* const steps[]{"GuestTip/Sure", "GetHero/Exit", "SelectDefaultRole/Sure", "FightPanel/Exit",
                                     "Skip",          "Understood",   "NoticeWindow/Close",     "startButton"};
    // 600 tries of 30 frames at a 60th of a second make 300 seconds of game time before he gives
    // up.
    for (int tries = 0; tries < 600; tries++) {
        if (isInHub()) return true;
        ObjectRef agreed = findShown("Agreed");
        const char* next = nullptr;
        for (auto step : steps)
            if (!next && findShown(step)) next = step;
        bool isLoggingIn = sceneName() == "login";  // as the one he was before
        if (tries % 8 == 7 && !isLoggingIn) {
            auto all = targets();  // an archive would bring back another save
            std::erase_if(all, [](auto& target) { return target.path.find("Archive") != target.path.npos; });
            if (!all.empty()) tapAt(oneOf(all).at);
        } else if (isLoggingIn && tries % 60 == 59 && findShown("Restart")) {
            tap("Restart");  // the server's answer was lost
        } else if (isLoggingIn && !findShown("GuestTip")) {
            // Pressed at tries 0, 60, 120 and so on, which leaves the login 30 seconds to answer.
            // Restart above gets its turn on the try just before.
            if (tries % 60 == 0) tap(account ? "Account" : "Guest");
        } else if (agreed && !agreed->get<Toggle>()->isOn()) {
            tap("Agreed");
        } else if (findShown("Hero_1") && tries % 2) {
            // Just on odd tries, so that on even ones the steps below, such as the button that
            // confirms the choice, get their turn.
            tap("Hero_1");
        } else if (next) {
            tap(next);
        }
        frames(30);
    }
    return false;
}

bool PlayedGame::runScript() {
    Script steps(script.text());
    while (!steps.over()) {
        steps.step();
        // One frame passes after each step, so the next one meets what the last has changed.
        frames();
    }
    if (!steps.failure.empty()) logError("the script stopped: " + steps.failure);
    return steps.failure.empty();
}

// ---- What can be pressed ------------------------------------------------------------------------------------------

std::string pathOf(const Object& thing) {
    constexpr int kParents = 4;
    std::string path = thing.name();
    ObjectRef up = thing.parent();
    // Parents are put in front one at a time, at most four: a/b/c/d/e/Sure becomes b/c/d/e/Sure.
    for (int i = 0; up && i < kParents; i++, up = up->parent()) path = up->name() + "/" + path;
    return path;
}

static void addTargets(Object& thing, std::vector<Target>& all) {
    // What is inactive or dying is left out together with everything below it.
    if (!thing.active() || thing.dying()) return;
    bool isPressed = thing.hasRect() && thing.get<Touch>();
    Vec2 middle = isPressed ? middleOf(ObjectRef(&thing)) : Vec2(), screen = Screen::size();
    // A thing counts when the topmost widget at its middle is itself or lies below it. A button
    // hit on its own label is kept, while one covered by another window is not.
    if (isPressed && middle.x >= 0 && middle.y >= 0 && middle.x < screen.x && middle.y < screen.y)
        for (ObjectRef hit = widgetAt(middle); hit; hit = hit->parent())
            if (hit == ObjectRef(&thing)) {
                all.push_back({hit, middle, pathOf(thing)});
                break;
            }
    for (Object* child : thing.rawChildren()) addTargets(*child, all);
}

std::vector<Target> targets() {
    std::vector<Target> all;
    for (Object* root : World::get().roots) addTargets(*root, all);
    return all;
}

double megabytes() {
    long all, resident = 0;
    // The second number is the resident size in pages: 25000 pages of 4096 bytes give 102.4.
    std::ifstream("/proc/self/statm") >> all >> resident;
    return double(resident) * 4096 / 1e6;
}
