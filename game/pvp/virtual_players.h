#pragma once
// Fills fresh servers with players whom nobody plays: line-ups for the arena, and heroes for the board of the
// strongest. For those who make the game; they find it among the pages for developers.
#include "engine/base/json.h"
#include "game/core/single_mono.h"

class PVPVirtualDataSend : public SingleMono<PVPVirtualDataSend> {
public:
    std::vector<std::string> testuids;  // who gets a hero on the board
    PVPVirtualDataSend();

    static Json SetPlayerData(int row, const std::string& lineUp);  // of the table VirtualData, and the line-up's slot
    void SendPlayerData() { start(sendAll()); }
    void SendHightRoleNPC();
    void SendPlayerDataBack(bool ok, std::string reply);
    DESCRIBED

private:
    Routine sendAll();
};

struct VritualRankInfo {
    static void SendVritualData();
    static void GetVritualData();  // the arena's board, into the log
    static void DebugString(const std::string& text);
};
