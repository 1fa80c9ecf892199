#pragma once
// Turns what the player owns into the texts of the save slots, and back. Each feature has a block; its source lies with
// it.
#include "game/core/table_reader.h"

struct HeroData;

class SaveDatas {
public:
    // ---- Heroes (heroes/hero_saves.cpp). A trial battle saves nothing.
    static void SaveRole(HeroData& hero, bool setPower, bool send = true);  // setPower: the player has seen his power
    static void SaveRole(int id, bool send = true);
    static void SaveRoleInCache(HeroData& hero, bool setPower);  // also after a cloud archive was restored
    static Rows<HeroData> ReadRoleList();                        // the roster

    // ---- Skins (heroes/skin_saves.cpp)
    static void SaveSkinList();
    static void SaveSkinInfo();
    static Rows<HeroData> ReadSkinList();
    static Rows<HeroData> ReadSkinLevelList();
    static Rows<HeroData> ReadSkinInfoList();
};
