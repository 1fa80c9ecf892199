// Plays at random and tells what went wrong: error lines, screens without a way on, screens shown twice, goods below
// nothing. What is seldom pressed is pressed more often. A new way to play is one line in `deeds`.
#include <cstdio>
#include <fstream>
#include <map>
#include <mutex>

#include "engine/app/script.h"
#include "engine/base/bridge.h"
#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"
#include "engine/core/world.h"
#include "engine/screen/controls.h"
#include "engine/screen/screen.h"
#include "game/items/items_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/players/frame_watch.h"
#include "tests/players/play.h"
#include "tests/temporary_folder.h"

static const Option actions("actions", "N", "how often the random player does something; 20000 if not given");
static const Option harsh("harsh", "", "he also resizes and hides the window and turns the clock");
static const Option nonsense("nonsense", "", "the publisher sends him nonsense");
static const Option data("data", "FOLDER", "");
static const Option panel("panel", "NAME", "");
static const Option script("script", "TEXT", "");

namespace {
// Each repetition raises the count, while the text stays that of the first time.
struct Fault {
    int count = 0;
    std::string first;
};

class RandomPlayer {
public:
    RandomPlayer() {
        // Replaces the default, which would restart without a trace in the trail. The game's wish
        // to end is met with a restart too, since his run goes on until the number of actions is
        // reached.
        play.onWish = [this](const Device::Wishes& wishes) {
            did(wishes.exit ? "<the game ended>" : "<the game started again>");
            play.restart();
        };
    }
    int run();

private:
    // One thing he can do, and how often. Weights are relative to the sum of those in play, and a
    // deed whose option is missing counts as 0.
    struct Deed {
        int weight;
        std::string (RandomPlayer::*run)();  // tells what it did
        const Option* only = nullptr;        // with this option
    };
    static const std::vector<Deed> deeds;

    std::string press();
    std::string pressAnywhere();
    std::string drag();
    std::string goBack();
    std::string pressKeys();
    std::string holdKeys();
    std::string type();
    std::string turnWheel();
    std::string resize();
    std::string hideWindow();
    std::string turnClock();
    std::string hearNonsense();

    void did(const std::string& what);
    void fault(const std::string& kind, const std::string& what);
    void look();
    void startAgain(const std::string& screen);
    std::string screenName();
    size_t choices();
    bool changesAnything();
    void report();

    PlayedGame play;
    int done = 0;
    std::vector<std::string> trail;  // the latest deeds
    // presses counts by the path of a target and steers press() to what is new; screens counts
    // looks by the name of the screen.
    std::map<std::string, int> presses, screens;
    std::map<std::string, Fault> faults;
    // The number from choices() at the last comparison, which is made at every tenth look.
    size_t lastChoices = 0;
    int sameChoices = 0, sameScreen = 0, away = 0;  // for how many looks
    std::string lastScreen;
    std::mutex lock;  // the log speaks from all threads
};

// Without options the weights add up to 1010, so press is chosen about 65 times in 100. With
// nonsense the sum is 1170 and its share falls to about 56.
const std::vector<RandomPlayer::Deed> RandomPlayer::deeds{
    {660, &RandomPlayer::press},
    {60, &RandomPlayer::pressAnywhere},
    {100, &RandomPlayer::drag},
    {80, &RandomPlayer::goBack},
    {40, &RandomPlayer::pressKeys},
    {20, &RandomPlayer::holdKeys},
    {30, &RandomPlayer::type},
    {20, &RandomPlayer::turnWheel},
    {3, &RandomPlayer::resize, &harsh},
    {3, &RandomPlayer::hideWindow, &harsh},
    {2, &RandomPlayer::turnClock, &harsh},
    {160, &RandomPlayer::hearNonsense, &nonsense},
};

// ---- What he does ---------------------------------------------------------------------------------------------------

Vec2 anywhere() {
    Vec2 screen = Screen::size();
    // roll stays below the size, so the point lies inside the screen.
    return {float(roll(int(screen.x))), float(roll(int(screen.y)))};
}
std::string nameOf(Vec2 point) { return textOf(int(point.x)) + " " + textOf(int(point.y)); }

// Presses one of the things within reach, preferring those he has seldom pressed, and falls back
// to any point when nothing is left.
std::string RandomPlayer::press() {
    auto all = targets();
    // Whoever leaves at every chance sees little
    std::erase_if(all, [](auto& target) { return target.path.ends_with("/Exit") && !oneIn(20); });
    if (all.empty()) return pressAnywhere();
    std::vector<double> weights;
    // What was never pressed weighs 1, what was pressed nine times weighs 0.1, so the first is ten
    // times as likely. The weight never reaches 0, and old buttons still get their turn.
    for (auto& target : all) weights.push_back(1. / (1 + presses[target.path]));
    Target& chosen = all[size_t(std::discrete_distribution<int>(weights.begin(), weights.end())(dice))];
    presses[chosen.path]++;
    tapAt(chosen.at);
    // No frame runs between the two presses, so the game gets both at once.
    if (oneIn(6)) tapAt(chosen.at);
    return "tap " + chosen.path;
}

std::string RandomPlayer::pressAnywhere() {
    Vec2 point = anywhere();
    tapAt(point);
    return "tap " + nameOf(point);
}

std::string RandomPlayer::drag() {
    constexpr int kSteps = 10;
    Vec2 from = anywhere(), to = anywhere();
    // Half of the drags start on something that can be pressed, if there is anything; the others
    // start at any point.
    if (auto all = targets(); !all.empty() && oneIn(2)) from = oneOf(all).at;
    postInput({InputEvent::Press, from, ""});
    for (int i = 1; i <= kSteps; i++) {
        postInput({InputEvent::Move, mix(from, to, float(i) / kSteps), ""});
        // A frame follows about a third of the moves, so the game sees sometimes one and sometimes
        // several of them in a frame.
        if (oneIn(3)) play.frames();
    }
    // One drag in ten is left without its Release, and whatever he does next happens with that
    // press still open.
    if (!oneIn(10)) postInput({InputEvent::Release, to, ""});
    return "drag " + nameOf(from) + " " + nameOf(to);
}

std::string RandomPlayer::goBack() {
    pressKey("escape");
    return "key escape";
}

std::string RandomPlayer::pressKeys() {
    static const char* const keys[]{"space",  "return", "left", "right", "backspace",
                                    "delete", "home",   "end",  "f11",   "tab"};
    std::string key = oneOf(keys);
    pressKey(key);
    return "key " + key;
}

// As one who walks and strikes.
std::string RandomPlayer::holdKeys() {
    static const char* const keys[]{"w", "a", "s", "d", "space"};
    std::string key = oneOf(keys);
    postInput({InputEvent::KeyDown, {}, key});
    // 10 to 69 frames, from a sixth of a second to a little over one. The key has to stay down
    // across frames, or it would be a mere press.
    play.frames(10 + roll(60));
    postInput({InputEvent::KeyUp, {}, key});
    return "hold " + key;
}

std::string RandomPlayer::type() {
    // Among these are an empty text, a line break, a number beyond 32 bits, marks that formatting
    // would read, and characters that take four bytes in UTF-8.
    static const char* const texts[]{"星尘", "a",  "0",  "-1",  ";=?", "999999999999",
                                     "𠀀😀",  "\n", "%s", "<b>", "",    "一二三四五六七八九十一二三四五六七八九十"};
    std::string text = oneOf(texts);
    postInput({InputEvent::Text, {}, text});
    return "type " + text;
}

std::string RandomPlayer::turnWheel() {
    // From -3 to 3, so he turns it both ways and now and then by nothing.
    postInput({InputEvent::Wheel, {0, float(roll(7) - 3)}, ""});
    return "wheel";
}

std::string RandomPlayer::resize() {
    static const Vec2 sizes[]{{1280, 720}, {960, 720}, {640, 480}, {2560, 1080}, {1920, 1080}, {720, 1280}, {320, 200}};
    Vec2 size = oneOf(sizes);
    Screen::setPixels(size);
    return "size " + nameOf(size);
}

std::string RandomPlayer::hideWindow() {
    // Focus goes before the pause and returns after it. Between them 0 to 4 frames run, so the
    // game may also be paused and woken with no frame at all.
    appFocused(false);
    appPaused(true);
    play.frames(roll(5));
    appPaused(false);
    appFocused(true);
    return "minimise";
}

std::string RandomPlayer::turnClock() {
    // From -24 to 71 hours: the clock can go back by a day or ahead by almost three.
    int hours = roll(96) - 24;
    // The device's clock is read from played, so the jump takes effect without a frame. The hours
    // played in the report contain these jumps too.
    play.played += hours * 3600.;
    return "clock +" + textOf(hours) + " h";
}

std::string RandomPlayer::hearNonsense() {
    static const auto requests = split(
        "checkHeartT getPacksListT getGameParamWithCallback getNotice getCDKeyT getAllMailListT "
        "delMailT gameArchiveT getgameArchiveT doInit loginUI modifyNickName getSensitivityResult "
        "delSensitivity checkInvalidContentT getActivityPageData updateUserT getPvpUserListT getPvpRankT "
        "getPvpUserDataT addPvpScoreT get3V3RandomByRangeT save3V3ScoreT get3V3RankT get3V3Top10T getAllRanksT "
        "queryUserAllianceId getAllAlliance queryAllianceById queryAllianceByName getAllianceUsers createAlliance "
        "intentJoinAlliance getIntentJoinAllianceDatas changeAlliancePosition getIntentAlliancePresidentInfo "
        "modifyAllianceInfo updateAllianceInfo queryAllianceRedPackInfo uploadOpenAllianceRedPack "
        "getAllianceOnlineInfo getAllianceDynamicInfo getAllianceSystemMessages",
        " ");
    static const auto messages = split(
        "giveUserReward reduceUserItems ShowPage SDKDialogShow CertificatioinCallback "
        "OnGuestPlayTimeLimit JumpActivity OnCheckHeartResult onGotPackageListData OnGetMailResult "
        "OnGotCDKeyData NoSuchThing",
        " ");
    // The texts range from what is no JSON at all, through JSON of the wrong type, to answers of a
    // likely shape whose numbers and ids are impossible. One has 200000 open brackets, for readers
    // that go down a level with each.
    static const std::string texts[]{
        "", "null", "[]", "{", "{}", "-5", "1e999", "1_-5", "2_99999999999", "2_2147483647", "2_-2147483648",
        "\xff\xfe\x80", "<html>502</html>", std::string(200000, '['), R"({"status":"x"})", R"({"status":1})",
        R"({"status":1,"data":null})", R"({"status":1,"data":[1,{"a":[]}]})", R"({"status":99999999999999})",
        R"({"status":1,"data":["1_1_99999999999","1_2_-500","1_2_2147483647","1_20_-2147483648",)"
        R"("9_9_9","1_-1_3","__","2_6003_5","3_0_2"]})",
        R"({"status":1,"data":{"mail":[{"id":"x","title":5,"value":[]},7]}})",
        R"({"status":1,"data":{"date":"0000-99-99 77:00:00","time":-1,"has_mail":7}})",
        R"({"status":1,"param":{"datetimes":"9999-12-31 23:59:59"}})",
        R"({"status":1,"data":[{"content":"a","is_sensitivity":77,"msg":1,"type":99}]})",
        R"({"status":1,"data":{"add_score":2147483647,"still_win_score":-2147483648}})",
        // Players and a team that can't be
        R"({"status":1,"data":{"type":6,"count":-1,"my_info":{"score":2147483647,"wins":-4,"total":9,"rank":1e99},)"
        R"("role_info":[{"role1":"x","role3":99}],"list":[{"uid":"7","score":-2147483648,"level":99,"base":"x++9_9",)"
        R"("pvp":{"ids":[5003,5003,-7],"lvs":[999999999],"sts":[-5,99],"p":-1}},{"uid":"8","rank":1},{}]}})",
        // A guild, its people and its packets
        R"({"status":1,"data":{"id":-7,"alliance":{"id":2147483647,"level":-3,"ownerId":"","create_time":"x",)"
        R"("update_time":"","current_count":-1,"total_count":0,"contribution":-5,"money":2147483647,"daily_money":0,)"
        R"("update_money":-1,"update_contribution":0,"prefix":"{","discount":900,"icon":"x"},"redPacks":[{"uid":"",)"
        R"("name":"","redPackName":"x","diamond":-500,"number":-1,"remainNum":99,"time":"x"}],"ranks":[]}})",
        R"({"status":1,"data":[{"id":"-1","type":-1,"message":"5","time":"","uid":"","name":"<b>","role_name":"","role_id":-5,)"
        R"("level":99999,"fighting":-1,"allianceId":0,"post":-9,"contribution":-1,"week_contribution":2147483647,)"
        R"("crystal":0,"exit_time":"","leave_time":"","ownerId":"","create_time":"","update_time":"","current_count":9,)"
        R"("total_count":1}]})",
        R"({"status":1,"data":{"2":{"ids":[5003,5003,9],"lvs":[99999]},"3":{"ids":[5010,0,5010],"sts":[-1],"skl":"_9"},)"
        R"("role_data":{"5003":"5010_999999999_99","5010":"5010_-5_-5_x"},"user":"+++","score":2147483647}})"};
    constexpr size_t kShownLength = 60;
    AndroidClass publisher("com.vantorix.publisher.Script");
    const std::string& text = oneOf(texts);
    // Half of the time he prepares the answer to a request, otherwise he sends a message that
    // nobody asked for. Each kind takes its name from its own list, but the text is drawn from the
    // same one, so it seldom fits the name.
    bool answers = oneIn(2);
    std::string name = answers ? oneOf(requests) : oneOf(messages);
    if (answers) publisher.call("forget", name);  // with hundreds of them waiting nobody would ever get in again
    publisher.call(answers ? "answer" : "send", name, text);
    // The text is cut for the trail, since the longest would fill the output with its 200000
    // brackets.
    return "hear " + name + " " + text.substr(0, kShownLength);
}

// ---- What he notices ------------------------------------------------------------------------------------------------

void RandomPlayer::did(const std::string& what) {
    constexpr size_t kRemembered = 14;
    trail.push_back(what);
    // The oldest deed goes first, so a fault is printed with the last 14 at most, in the order he
    // did them.
    if (trail.size() > kRemembered) trail.erase(trail.begin());
}

void RandomPlayer::fault(const std::string& kind, const std::string& what) {
    std::lock_guard guard(lock);
    Fault& fault = faults[kind];
    // The count is raised before leaving, but just the first fault of a kind gets past this line.
    // Later ones show up as a number in the report.
    if (fault.count++) return;
    fault.first = what;
    std::printf("FAULT after %d: %s\n  %s\n  he did: %s\n", done, kind.c_str(), what.c_str(),
                join(trail, "; ").c_str());
    // Written out at once, so the line is there even if the program dies right after it.
    std::fflush(stdout);
}

// Lines that differ only in their numbers are one kind.
std::string kindOf(std::string line) {
    constexpr size_t kLength = 160;
    std::string kind;
    // A run of digits becomes one mark: "hero 5003 at 12" and "hero 7 at 345" both give "hero # at
    // #". The cast is needed because isdigit must not be given a negative char, as bytes of UTF-8
    // can be.
    for (char c : line)
        if (!std::isdigit(static_cast<unsigned char>(c))) kind += c;
        else if (!kind.ends_with('#')) kind += '#';
    return kind.substr(0, kLength);
}

// Builds the name from the scene and the active panels, and on the way reports a panel that is
// there twice. The map sorts the panels, so the same ones give the same name in whatever order
// they were opened.
std::string RandomPlayer::screenName() {
    std::map<std::string, int> shown;
    for (auto& [id, object] : UIManagerBase::Instances()->Panel)
        if (object && object->active()) shown[object->name()]++;
    std::string name = sceneName();
    for (auto& [panel, count] : shown) {
        name += " " + panel;
        if (count > 1) fault(panel + " is shown twice", name);
    }
    return name;
}

// Of all that can be done: the same number means that nothing has changed.
size_t RandomPlayer::choices() {
    std::string text = screenName();
    for (auto& target : targets()) {
        auto toggle = target.thing->get<Toggle>();
        // The state of a toggle is added because flipping one changes neither the screen nor any
        // path, and would otherwise look as if nothing had happened.
        text += target.path + (toggle && toggle->isOn() ? "1" : "0");
    }
    return std::hash<std::string>()(text);
}

// Tries everything before a screen is called stuck: each target in turn, then the back key, then a
// long wait. It leaves with true at the first change, so the list of targets made at the start
// still fits for as long as it is used.
bool RandomPlayer::changesAnything() {
    constexpr int kLongWait = 60 * 25;
    size_t before = choices();
    for (auto& target : targets()) {
        tapAt(target.at);
        // 90 frames are one and a half seconds, enough time for a press to show its effect before
        // the comparison.
        play.frames(90);
        if (choices() != before) return true;
    }
    goBack();
    play.frames(90);
    // The wait of 1500 frames, 25 seconds, comes last because something may still be running that
    // opens the way by itself.
    if (choices() == before) play.frames(kLongWait);
    return choices() != before;
}

void RandomPlayer::startAgain(const std::string& screen) {
    play.restart();
    if (!play.getReady()) fault("a new start leads nowhere after " + screen, screenName());
    // The counts belong to the screen he has left. If they stayed, the next look could find him
    // stuck again and restart at once.
    sameChoices = sameScreen = away = 0;
}

// Runs after each deed and keeps three counts: choices that don't change, the same screen for
// long, and being away from where he should play. Each has its own limit, and passing it can lead
// to a new start.
void RandomPlayer::look() {
    constexpr int kLookEvery = 10, kOftenTheSame = 12, kLongOnOneScreen = 1500, kLongAway = 150;
    std::string screen = screenName();
    screens[screen]++;
    sameScreen = screen == lastScreen ? sameScreen + 1 : 0;
    lastScreen = screen;
    // The goods are checked in the hub alone, and an amount of exactly 0 is no fault.
    if (PlayedGame::isInHub())
        for (int currency : {1, 2, 3, 21})
            if (int held = ItemsManager::Instances()->GetItems(currency); held < 0)
                fault("goods " + textOf(currency) + " are below 0", textOf(held));
    // Compared at every tenth deed, so more than 12 equal results in a row mean about 130 deeds
    // without effect.
    if (done % kLookEvery == 0) {
        size_t now = choices();
        sameChoices = now == lastChoices ? sameChoices + 1 : 0;
        lastChoices = now;
    }
    if (sameChoices > kOftenTheSame) {
        // Set back before the trial, so that if something does help, he gets the full number of
        // looks again before the next one.
        sameChoices = 0;
        if (changesAnything()) return;
        fault("nothing helps on " + screen, "no button, no back key, no waiting");
        return startAgain(screen);
    }
    // This catches what the check above can't: a screen where something keeps changing but no way
    // leads out. In the hub he may stay as long as he likes.
    if (sameScreen > kLongOnOneScreen && !PlayedGame::isInHub()) {
        fault("he doesn't get away from " + screen, "though something changes there");
        return startAgain(screen);
    }
    // He is to play where the options lead
    bool isAway = panel    ? !findShown(panel.text())
                  : script ? PlayedGame::isInHub()
                           : sceneName() == "login" || sceneName() == "start";
    // With a panel given he is away when it isn't shown, with a script when he is in the hub, and
    // otherwise at the login or start. One look in the right place sets the count back, so short
    // detours are allowed.
    away = isAway ? away + 1 : 0;
    if (away > kLongAway) startAgain(screen);
}

int RandomPlayer::run() {
    // Lines from the log become faults from here on, those of the start included. The kind leaves
    // the numbers out, while the text keeps them.
    LogListener listener([this](LogLevel level, const std::string& text) {
        constexpr size_t kLength = 400;
        LogLevel worst = nonsense ? LogLevel::Error : LogLevel::Warning;  // nonsense deserves its warnings
        if (level >= worst) fault("log: " + kindOf(text), text.substr(0, kLength));
    });
    std::vector<int> weights;
    // A deed whose option is missing gets 0 instead of being dropped, so that the number drawn
    // below still fits its place in deeds.
    for (auto& deed : deeds) weights.push_back(!deed.only || *deed.only ? deed.weight : 0);
    std::discrete_distribution<size_t> choose(weights.begin(), weights.end());

    play.begin();
    if (!play.getReady()) {
        std::printf("he never came to the hub, only to %s\n", screenName().c_str());
        return 1;
    }
    // Made after the way to the hub, and given the latest deed to name beside what it notices.
    FrameWatch watch(play, [this] { return trail.empty() ? "" : trail.back(); });
    const int wanted = actions.integer(20000);
    for (done = 0; done < wanted; done++) {
        if (done % 2500 == 0) {
            std::printf("%d actions, %.0f MB, %.1f hours played\n", done, megabytes(), play.played / 3600);
            std::fflush(stdout);
        }
        // The choice comes from the player's own dice, so the same seed makes the same throws
        // again.
        did((this->*deeds[choose(dice)].run)());
        // After one deed in five no frame runs, and the next meets the game in the same state.
        // Otherwise it is 1 to 15 frames, or a full second once in five times.
        if (!oneIn(5)) play.frames(oneIn(5) ? 60 : 1 + roll(15));
        look();
    }
    report();
    watch.tell();
    // The exit code tells a caller whether there was any fault, without reading the report.
    return faults.empty() ? 0 : 1;
}

void RandomPlayer::report() {
    std::printf("%d actions, %.0f MB, %.1f hours played; %zu screens, %zu buttons, %zu kinds of faults\n", done,
                megabytes(), play.played / 3600, screens.size(), presses.size(), faults.size());
    // The kinds come out sorted by name and not by count, since the map keeps them that way.
    for (auto& [kind, fault] : faults) std::printf("%6d x %s\n", fault.count, kind.c_str());
}
}

int playAtRandom() {
    // Declared before the player, so it is destroyed after him, when nothing of his writes there
    // any longer. With --data it stays empty and no folder is made.
    std::optional<TemporaryFolder> folder;
    if (!data) folder.emplace();
    RandomPlayer player;  // his clock runs until the game has ended
    int result = player.run();
    appQuits();
    // What quitting has changed in the settings is written out while the folder still exists.
    settings().flush();
    return result;
}
