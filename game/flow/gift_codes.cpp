// The window for gift codes on the title screen.
#include "game/flow/cover.h"

void CoverManager::ShowCDKeyWindow(bool Open) { CDKeyWindow->setActive(Open); }
void CoverManager::GetCDKey() {}
