#include "tests/players/frame_watch.h"

#include <algorithm>
#include <cstdio>

#include "engine/app/script.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "engine/core/template.h"
#include "engine/screen/scroll.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/flow/screen_parts.h"
#include "game/heroes/fight_team.h"
#include "game/ui/ui_manager.h"
#include "tests/players/fight.h"
#include "tests/temporary_folder.h"

static const Option visit("visit", "PLACES",
                          "tell what frames take on each of these screens, scrolled through, and in fights in stages: "
                          "MailShow_Window,12,901; all: how long each screen takes to open for the first time; "
                          "--script can lead elsewhere: here");
static const Option data("data", "FOLDER", "");

FrameWatch::FrameWatch(PlayedGame& play, std::function<std::string()> doing) : doing(std::move(doing)) {
    play.onFrame = [this](double milliseconds) { see(milliseconds); };
}

void FrameWatch::see(double milliseconds) {
    constexpr double kSlow = 4, kSlowWhileLoading = 16;
    const PanelName screen = UIManagerBase::Instances()->GetCurrentOpenPanel();
    const GameState state = GameManager::Instance()->gamestate;
    const bool isBeginning = screen == PanelName::FightPanel && state != GameState::GameRun;
    const bool isLoading =
        isBeginning || GameManager::Instance()->isLoading || ScreenParts::Instance()->SceneLoadingPanel->active();
    const bool countsAsLoading = isLoading || wasLoading;
    wasLoading = isLoading;
    const std::string done = doing();
    if (milliseconds < (countsAsLoading ? kSlowWhileLoading : kSlow)) return;
    auto& slow = slowFrames[enumName(screen) + (countsAsLoading ? ", loading" : "")];
    slow.count++;
    if (milliseconds > slow.longest) slow.longest = milliseconds, slow.doing = done;
}

void FrameWatch::tell() const {
    for (auto& [screen, slow] : slowFrames)
        std::printf("slow frames: %d on %s, up to %.1f ms: %s\n", slow.count, screen.c_str(), slow.longest,
                    slow.doing.c_str());
}

// ---- Visits -------------------------------------------------------------------------------------------------------

static void tellTimes(const std::string& name, std::vector<double> times) {
    const double first = times[0];
    std::vector<std::pair<double, size_t>> later;
    for (size_t i = 1; i < times.size(); i++) later.push_back({times[i], i + 1});
    std::ranges::sort(later, std::greater());
    std::printf("%-34s %5.2f ms, one in ten %5.2f, the first %5.1f, then up to", name.c_str(),
                later[later.size() / 2].first, later[later.size() / 10].first, first);
    for (int i = 0; i < 3; i++) std::printf(" %4.1f (%zu)", later[size_t(i)].first, later[size_t(i)].second);
    std::puts("");
    std::fflush(stdout);
}

static void goHome(PlayedGame& play) {
    constexpr int kUntilFaded = 30;
    auto ui = UIManagerBase::Instances();
    for (auto& [id, panel] : std::vector(ui->Panel.begin(), ui->Panel.end()))
        if (id != PanelName::MainPanel) ui->HidePanel(id);
    ui->OpenPanel(PanelName::MainPanel);
    play.frames(kUntilFaded);
}

static void scrollThrough(PlayedGame& play) {
    constexpr int kTurns = 10, kFrames = 6;
    std::vector<Vec2> places;
    forEach<ScrollArea>([&](ScrollArea& area) { places.push_back(middleOf(area.object())); });
    for (Vec2 place : places)
        for (int turn = 0; turn < kTurns; turn++) {
            postInput({InputEvent::Move, place, ""});
            postInput({InputEvent::Wheel, {0, -3}, ""});
            play.frames(kFrames);
        }
}

static double timeToOpen(PlayedGame& play, PanelName id) {
    const double before = workingTime();
    UIManagerBase::Instances()->OpenPanel(id);
    play.frames();
    return workingTime() - before;
}

static void openEachOnce(PlayedGame& play) {
    constexpr int kUntilThere = 12;
    std::vector<double> times;
    double slowest = 0;
    play.onFrame = [&](double milliseconds) { slowest = std::max(slowest, milliseconds); };
    for (PanelName id : enumValues<PanelName>()) {
        if (!hasTemplate(enumName(id))) continue;
        goHome(play);
        slowest = 0;
        const double first = timeToOpen(play, id);
        play.frames(kUntilThere);
        times.push_back(std::max(first, slowest));
        if (times.back() > 4) std::printf("%5.1f ms  %s\n", times.back(), enumName(id).c_str());
    }
    std::ranges::sort(times);
    auto above = [&](double limit) { return int(times.end() - std::ranges::upper_bound(times, limit)); };
    std::printf("%zu screens, first opening: median %.1f ms, worst %.1f; %d above 4, %d above 16\n", times.size(),
                times[times.size() / 2], times.back(), above(4), above(16));
}

static void fightThere(PlayedGame& play, int stage) {
    CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
    Levels::Instance()->EnterChallengeTowerLevel(stage, FightTeam::Instance()->ToPlayRole, GameType::Normal);
    fightToTheEnd(play);
    leaveFight(play);
}

int visitScreens() {
    constexpr int kWhile = 120;
    std::optional<TemporaryFolder> folder;
    if (!data) folder.emplace();
    PlayedGame play;
    play.begin();
    if (!play.getReady()) return std::puts("he never came to the hub"), 1;
    if (visit.text() == "all") {
        openEachOnce(play);
        appQuits();
        return 0;
    }
    std::vector<double> times;
    play.onFrame = [&](double milliseconds) { times.push_back(milliseconds); };
    for (auto& name : split(visit.text(), ",")) {
        goHome(play);
        times.clear();
        if (auto stage = readInt(name)) fightThere(play, *stage);
        else if (auto id = enumValue<PanelName>(name)) {
            const double first = timeToOpen(play, *id);
            times = {first};  // with the press that leads there
        }
        play.frames(kWhile);
        scrollThrough(play);
        tellTimes(name, times);
    }
    appQuits();
    return 0;
}
