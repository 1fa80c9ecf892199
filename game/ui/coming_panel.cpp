#include "game/ui/coming_panel.h"

#include "game/ui/screens.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(ComingPanel, fields(Title))

void ComingPanel::_OnPanelCreated() { Title->text = screenTitle(CurrentPanelName); }

void ComingPanel::_OnPanelShown() {
    if (CurrentPanelName == PanelName::MainPanel) UIManagerBase::Instances()->CleanUIPanel();  // all ways begin here
}
