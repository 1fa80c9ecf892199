#pragma once
// What is true of a single screen stands in its row of content/texts/screens.xml, and nowhere in code:
//
//     <Screen id="WPrisonPanel" name="宇宙监狱" opensAt="6" notice="3" needsServer="true" musicOver="战斗准备场景"/>
#include "engine/base/math.h"
#include "game/ui/audio_manager.h"

enum class PanelName : int;

struct ScreenRow {
    std::string name;       // what players call it
    bool reported = false;  // reports on the ways between screens use that name, too

    Colour colour{1, 1, 1, 0};  // of its feature, laid over the backdrop

    // ---- What it needs
    int opensAt = 0;           // progress in the story; until then the player is told so:
    int notice = -1;           // by the feature of that number in CueNotOpen_Window,
    std::string toast;         // or by a line of its own
    bool freeJumps = false;    // only the hub's own ways ask for the progress, jumps lead there at any time
    bool needsTeam = false;    // three heroes, and the server that finds their opponents; guides lead there without
    bool needsServer = false;  // can't be opened at all without
    int untilVip = 0;          // a gift that is no longer offered from that level of VIP on; 0: always
    int announced = -1;        // its picture in OpenNewFunctions_Window, which tells that it has opened

    // ---- Its music. None: that of the town. Windows leave it as it is.
    AudioName music = AudioName::None;
    AudioName musicOver = AudioName::None;  // laid over the main music, which waits
    bool keepsMusic = false;                // whatever plays goes on

    DESCRIBED
};

const ScreenRow& screenRow(PanelName id);
bool isUnlocked(PanelName id);                   // the player has come far enough in the story
const ScreenRow* announcedScreen(int progress);  // what has opened with just this progress; none: nothing new
std::string screenTitle(PanelName id);           // its name without a closing "界面"
