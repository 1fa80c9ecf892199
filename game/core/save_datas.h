#pragma once
// Turns what the player owns into the texts of the save slots, and back. Each feature has a block; its source lies with
// it.
#include "game/core/table_reader.h"

struct CardData;
struct EquipmentData;
struct GoodsSaveData;
struct HeroData;
struct KyvexsData;
struct RunesData;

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

    // ---- Gear and cards from their entries, also those of other players' heroes (gear/gear_saves.cpp). None for an
    // empty entry; they throw if the tables have no such thing.
    static Shared<EquipmentData> ReadEquipment(const GoodsSaveData& saved);
    static Shared<RunesData> ReadRune(const GoodsSaveData& saved);
    static Shared<KyvexsData> ReadKyvex(const GoodsSaveData& saved);
    static Shared<CardData> ReadCard(const GoodsSaveData& saved);
    static Rows<CardData> ReadEquipCardList();  // the five of the account, which all heroes have
};
