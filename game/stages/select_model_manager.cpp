// Asks once how the player likes to steer: with the stick or by pointing at the ground. The fight waits.
#include "game/core/player_prefs.h"
#include "game/stages/fighting_panel_manager.h"

class SelectModelManager : public BasePanel<SelectModelManager> {
    void BtnOfChangeControl(bool beClick) {
        if (auto fight = FightingPanelManager::Instance())
            fight->BtnOfChangeControl(beClick);  // else it was only looked at
        HidePanelSelf();
    }
    void _OnPanelHidden() override { MPlayerPrefs::SetInt("SelectModel", 1); }
    DESCRIBE(SelectModelManager, calls(BtnOfChangeControl))
};
