/*
 * Keeps a table, keyed by screen, of the tries a mode has left and whether something waits there,
 * and draws two lists from it. Modes enter themselves by constructing a DailyMode in their own
 * sources. Both windows let showTries fill a row's state. The long list then adds icon, name, red
 * dot and the jump, while the short one names the chosen toggle's mode.
 */
#include "game/tasks/daily_modes.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/screens.h"

DESCRIBE_TYPE(DailyTask_Window, fields(Modes))
DESCRIBE_TYPE(DailyTaskPanelManager, fields(toggles, infoText), calls(ShowTaskInfo, ButtonOfClickJoin))

namespace {
struct ModeEntry {
    std::function<DailyMode::Tries()> tries;
    HubCheck redDot;
};
// The map sits inside the function so that it exists on first use. DailyMode objects are
// constructed during static initialisation of other sources, whose order against this one isn't
// fixed.
std::map<PanelName, ModeEntry>& modes() {
    static std::map<PanelName, ModeEntry> all;
    return all;
}
// The order here is the order of the rows, since fill takes its index straight from this table.
// Each screen needs a registered DailyMode: showTries calls its tries once the mode is open, and
// an empty std::function throws.
const struct {
    PanelName screen;
    const char *icon, *name = nullptr;  // usually that of the screen
    bool calls = true;                  // its red dot is also the hub's
} kShown[]{{PanelName::WPrisonPanel, "bars"},
           {PanelName::WPlasmaTowerPanel, "tower"},
           {PanelName::WPolicePanel, "shield"},
           {PanelName::AirportPanel, "plane", "宇宙航空港", false},
           {PanelName::HomeDisplayPanel, "home", nullptr, false},
           {PanelName::ZhengLuLevelSelect, "mountain"},
           {PanelName::UniverseChaseOrdersPanel, "drum"}};
}

// A second registration for the same screen replaces the first.
DailyMode::DailyMode(PanelName screen, std::function<Tries()> tries, HubCheck redDot) {
    modes()[screen] = {std::move(tries), std::move(redDot)};
}

// An empty result means open. ZhengLuLevelSelect asks for its hero first and, once he is owned,
// falls back on the ordinary condition of its screen.
static std::string whatOpens(PanelName mode) {
    const bool isHis = mode == PanelName::ZhengLuLevelSelect;
    return isHis && !RoleDataManager::Instance()->IsOwnRole(HeroId::峥麓) ? "拥有峥麓后开放" : whenItOpens(mode);
}

static bool doesWait(PanelName screen) {
    auto& redDot = modes()[screen].redDot;
    // The order counts: a mode may have no check at all, and a closed one doesn't wait whatever
    // its check would say.
    return redDot && whatOpens(screen).empty() && redDot();
}
bool DailyTask_Window::CanShowRedpoint() {
    return TimeDataManager::isServerTime &&
           std::ranges::any_of(kShown, [](auto& mode) { return mode.calls && doesWait(mode.screen); });
}

void DailyTask_Window::_OnPanelShown() {
    listen(TimeDataManager::ClearData, &DailyTask_Window::refresh);
    refresh();
}
void DailyTask_Window::refresh() { Modes->setRows(int(std::size(kShown)), {this, &DailyTask_Window::fill}); }

// Whether it is open, and what is left of it today. Gives the button that leads there.
static Ref<Button> showTries(PanelName screen, ObjectRef row) {
    const std::string closed = whatOpens(screen);
    const DailyMode::Tries tries = closed.empty() ? modes()[screen].tries() : DailyMode::Tries();
    auto text = row->below("Text")->get<Label>();
    // A closed mode says what opens it, a limited one shows for instance 2/3, and one with all at
    // 0 shows nothing, so its label is hidden.
    text->text = !closed.empty() ? closed : tries.all ? fillIn("{0}/{1}", tries.left, tries.all) : "";
    text->object()->setActive(!text->text.empty());
    row->below("Closed")->setActive(!closed.empty());
    auto go = row->below("Go")->get<Button>();
    go->object()->setActive(closed.empty());
    // With 0 of 3 left the button is off unless staysOpen is set; with all at 0 it stays on.
    go->on = !tries.all || tries.left || tries.staysOpen;
    return go;
}

void DailyTask_Window::fill(int index, ObjectRef row) {
    auto& [screen, icon, name, calls] = kShown[index];
    row->below("Icon")->get<Image>()->sprite = Lookups::GetSprite(std::string(icon));
    row->below("Name")->get<Label>()->text = name ? name : screenTitle(screen);
    auto go = showTries(screen, row);
    go->object()->child("Dot")->setActive(doesWait(screen));
    Action<> join(this, [this, target = screen] {
        HidePanelSelf();
        ShowPanel(target);
    });
    go->click.only(join);
    ObjectRef joinArea = row->child("joinArea");
    // The touch area follows the button, so a tap beside it can't enter a mode that is closed or
    // used up.
    joinArea->setActive(go->object()->shown() && go->on);
    joinArea->get<Touch>()->click.only(join);
}

// ---- The short form -----------------------------------------------------------------------------------------------

static constexpr struct {
    PanelName screen;
    const char* info;
} kInShort[]{{PanelName::WPlasmaTowerPanel, "能量塔"},
             {PanelName::WPolicePanel, "苍穹护卫营"},
             {PanelName::AirportPanel, "宇宙航空港"},
             {PanelName::WPrisonPanel, "宇宙监狱"},
             {PanelName::ZhengLuLevelSelect, "峥麓试炼"}};

void DailyTaskPanelManager::_OnPanelShown() {
    // Toggles and kInShort share their index, so there may be at most five toggles, in that order.
    for (size_t i = 0; i < toggles.size(); i++) showTries(kInShort[i].screen, toggles[i]->object());
    ShowTaskInfo();
}
void DailyTaskPanelManager::ShowTaskInfo() {
    for (size_t i = 0; i < toggles.size(); i++)
        if (toggles[i]->isOn()) infoText->text = kInShort[i].info;
}
// The flag is an index into kInShort, from 0 for the tower to 4 for ZhengLuLevelSelect.
void DailyTaskPanelManager::ButtonOfClickJoin(int flag) {
    HidePanelSelf();
    ShowPanel(kInShort[flag].screen);
}
