// The screens after a fight: who has won, and the way home.
#include "game/flow/levels.h"
#include "game/ui/base_panel.h"

class FightEnd : public AnyPanel {
    void Leave() {
        if (CurrentPlay::isInGame) return Levels::Instance()->ExitLevel(false);
        ShowPanel(PanelName::MainPanel);  // it was only looked at
    }
    DESCRIBE(FightEnd, calls(Leave))
};
