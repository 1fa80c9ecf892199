// What the town shows to whom. Ways that somebody new doesn't need yet come with the stages, and a red dot says that
// something of worth waits behind its button. A few call at once, the others when those have been answered; where the
// player has looked, it is quiet until something new waits or a day begins.
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/flow/main_panel.h"
#include "game/flow/open_new_functions.h"
#include "game/flow/screen_parts.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/fold.h"
#include "game/ui/screens.h"
#include "game/ui/ui_manager.h"

// On a way out of town: it comes when this stage is reached. One that has a sign, too, is there while both say so.
class ComesLater : public Component {
public:
    int stage = 1;
    DESCRIBE(ComesLater, fields(stage))
};

// ---- Where the player has looked, today ---------------------------------------------------------------------------

static constexpr const char* kAnswered = "townAnswered";  // with a + for each further day that a name stays quiet
static std::vector<std::string> answered() {
    std::string names = MPlayerPrefs::GetString(kAnswered);
    return names.empty() ? std::vector<std::string>() : split(names, ",");
}
static void keepAnswered(const std::vector<std::string>& names) {
    if (names != answered()) MPlayerPrefs::SetString(kAnswered, join(names, ","));
}
static const AtReset newDay("MainPanelManager::ForgetAnswered", [] {
    auto names = answered();
    std::erase_if(names, [](auto& name) { return !name.ends_with('+'); });
    for (auto& name : names) name.pop_back();
    keepAnswered(names);
});

bool MainPanelManager::isAnswered(const std::string& call) {
    return std::ranges::any_of(answered(), [&](auto& name) { return name.substr(0, name.find('+')) == call; });
}
void MainPanelManager::answer(const std::string& call, int days) {
    if (isAnswered(call)) return;
    auto names = answered();
    names.push_back(call + std::string(size_t(days - 1), '+'));
    keepAnswered(names);
}

// ---- Red dots -----------------------------------------------------------------------------------------------------

bool MainPanelManager::holds(const std::string& name, const HubCheck& check) {
    bool on = false;
    if (check) guarded(this, name, [&] { on = check(); });  // a failing feature costs its own sign only
    return on;
}

std::vector<MainPanelManager::Call> MainPanelManager::calls() {
    std::vector<Call> all;
    auto& signs = HubEntries::all().signs;
    for (auto& [name, waits] : signs)
        if (isDot(name)) all.push_back({name, object()->below(name), &waits});
    for (auto& [name, entry] : HubEntries::all().buttons) {
        ObjectRef button = object()->below(name);
        const bool isSign = !entry.redDot && signs.contains(name);
        if (button) all.push_back({name, button->below("Dot"), isSign ? &signs.at(name) : &entry.redDot});
    }
    std::erase_if(all, [](auto& call) { return !call.dot; });
    std::ranges::stable_sort(all, {}, [this](auto& call) { return std::ranges::find(CallsFirst, call.name); });
    return all;
}

// So many signs call in town. On a card that a sign lays out, all are marked that wait.
void MainPanelManager::showCalls() {
    constexpr size_t kAtOnce = 4;
    std::vector<ObjectRef> calling;  // those in a fold call as one
    auto quiet = answered();
    for (auto& call : calls()) {
        // Asked in quiet stages, too: the hero's journey notices only then that a step is reached
        const bool waits = holds(call.name, *call.waits);
        if (!waits) std::erase(quiet, call.name);  // what comes next is new
        const bool wants = waits && !isQuiet() && !contains(quiet, call.name);
        auto fold = call.dot->above<Fold>();
        ObjectRef place = fold ? fold->Sign->child("Dot") : call.dot;
        if (wants && Fold::canBeGone(call.dot->parent()) && calling.size() < kAtOnce && !contains(calling, place))
            calling.push_back(place);
        call.dot->setActive(wants && (fold || contains(calling, place)));
    }
    for (auto& fold : object()->allBelow<Fold>(Hidden::With)) {
        ObjectRef dot = fold->Sign->child("Dot");
        dot->setActive(contains(calling, dot));
    }
    keepAnswered(quiet);
}

// ---- Ways that come with the stages -------------------------------------------------------------------------------

void MainPanelManager::showWays() {
    auto& signs = HubEntries::all().signs;
    auto hasCome = [this](const ComesLater& way) { return isTest || stageReached() >= way.stage; };
    for (auto& way : object()->allBelow<ComesLater>(Hidden::With))
        if (!signs.contains(way->object()->name())) way->object()->setActive(hasCome(*way));
    for (auto& [name, shows] : signs) {
        ObjectRef sign = isDot(name) ? ObjectRef() : object()->below(name);
        if (!sign) continue;
        auto way = sign->get<ComesLater>();
        sign->setActive((!way || hasCome(*way)) && holds(name, shows));
    }
    for (auto& [name, entry] : HubEntries::all().buttons)
        if (ObjectRef button = object()->below(name))
            if (ObjectRef lock = button->below("Lock")) lock->setActive(!isUnlocked(entry.target));
    greetNewWays();
}

// They stand out for a moment as soon as nothing lies over them.
void MainPanelManager::greetNewWays() {
    constexpr const char* kKnown = "townKnown";  // the stage up to which he knows the town
    const int known = MPlayerPrefs::GetInt(kKnown, 1);
    if (known == stageReached()) return;
    if (ScreenParts::Instance()->LoadingPanel->shown() || TutorialStepAnaly::isLeading()) return;
    if (!UIManagerBase::Instances()->JudgeHavePopUpWindow().empty()) return;
    MPlayerPrefs::SetInt(kKnown, stageReached());
    for (auto& way : object()->allBelow<ComesLater>(Hidden::With)) {
        if (way->stage <= known || !way->object()->shown()) continue;
        auto fold = way->object()->above<Fold>();
        scaleTo(fold ? fold->Sign : way->object(), {1.3f, 1.3f, 1}, .2f).delay(.8f).loops(4, Loop::ThereAndBack);
    }
}
