#pragma once
// The hub of the modes that can be played every day. Each mode tells it how many tries are left, in its own source:
//     static const DailyMode tower(PanelName::WPlasmaTowerPanel, [] { return DailyMode::Tries{2, 3}; });
#include "engine/screen/scroll.h"
#include "game/flow/hub_entries.h"
#include "game/ui/base_panel.h"

struct DailyMode {
    struct Tries {
        int left = 0, all = 0;   // all 0: as often as one likes
        bool staysOpen = false;  // something is there to be fetched when none is left
    };
    DailyMode(PanelName screen, std::function<Tries()> tries, HubCheck redDot = {});
};

class DailyTask_Window : public BasePanel<DailyTask_Window> {
public:
    static bool CanShowRedpoint();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void refresh();
    void fill(int index, ObjectRef row);
    Ref<RecyclingList> Modes;
};

// The same in short: five of them, and what is chosen is named beside them. Only the developers' page leads here.
class DailyTaskPanelManager : public BasePanel<DailyTaskPanelManager> {
public:
    void ShowTaskInfo();
    void ButtonOfClickJoin(int flag);
    DESCRIBED

private:
    void _OnPanelShown() override;
    std::vector<Ref<Toggle>> toggles;
    Ref<Label> infoText;
};
