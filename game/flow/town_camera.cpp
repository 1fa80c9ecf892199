// Where the hub looks at the town from, until the player drags it.
#include "engine/screen/screen.h"
#include "game/flow/main_panel.h"

Vec3 MainPanelManager::JudegeCamreaPos() {
    Vec2 screen = Screen::size();
    bool isWide = screen.x / screen.y > 1.5f;
    return isWide ? Vec3{13, 6, 40} : Vec3{13, 7, 46};  // a narrow one would cut off the castle or the stand
}
