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

    // ---- Skins (heroes/skin_saves.cpp). Without a list they write that of RoleDataManager.
    static void SaveSkinList(const Rows<HeroData>& list = {});      // which are owned
    static void SaveSkinLeveList(const Rows<HeroData>& list = {});  // how far each is strengthened
    static void SaveSkinInfo(const Rows<HeroData>& list = {});      // how far the forms of hero 5040 have grown
    static Rows<HeroData> ReadSkinList();
    static Rows<HeroData> ReadSkinLevelList();
    static Rows<HeroData> ReadSkinInfoList();  // needs the roster
    static constexpr std::array skineInfoIds{5040, 5136, 5137, 5138, 5139, 5140};

    // ---- Gear and cards from their entries, also those of other players' heroes (gear/gear_saves.cpp). None for an
    // empty entry; they throw if the tables have no such thing.
    static Shared<EquipmentData> ReadEquipment(const GoodsSaveData& saved);
    static Shared<RunesData> ReadRune(const GoodsSaveData& saved);
    static Shared<KyvexsData> ReadKyvex(const GoodsSaveData& saved);

    // ---- Cards (cards_skins/card_saves.cpp)
    static void SaveCardList();       // the bag
    static void SaveEquipCardList();  // the five places of the account, whose cards all heroes have
    static Rows<CardData> ReadCardList();
    static Rows<CardData> ReadEquipCardList();
    static void ClearHeroCardList();  // each hero of the roster takes them over as they are saved
    static GoodsSaveData entryOf(const Shared<CardData>& card);
    static Shared<CardData> ReadCard(const GoodsSaveData& saved);
};
