#include "game/ui/coming_panel.h"

#include "game/core/page_jumps.h"

void ComingPanel::_OnPanelCreated() { Title->text = screenTitle(CurrentPanelName); }
