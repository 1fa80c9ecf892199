#include "game/core/panel_name.h"

bool isWindowName(std::string_view name) { return name.ends_with(kWindowEnding); }
bool isWindow(PanelName id) { return isWindowName(enumName(id)); }
