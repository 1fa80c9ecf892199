#pragma once
// Turns what the player owns into the texts of the save slots, and back. Each feature has a block here, and its source
// in its own folder.
#include "game/core/table_reader.h"

struct Achievement;
struct CardData;
struct EquipmentData;
struct GoodsSaveData;
struct HeroData;
struct KyvexsData;
struct RunesData;
struct SkinPowerGemData;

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
    static void SaveSkinInfo(const Rows<HeroData>& list = {});      // how far the forms of heroes have grown
    static Rows<HeroData> ReadSkinList();
    static Rows<HeroData> ReadSkinLevelList();
    static Rows<HeroData> ReadSkinInfoList();  // needs the roster
    static constexpr std::array skineInfoIds{5040, 5136, 5137, 5138, 5139, 5140};

    // ---- Gear (gear/gear_saves.cpp). Each Save... writes the bag of the manager, each Read...List reads it anew.
    // Without `send` it is also written after a cloud archive was restored.
    static void SaveEquipmentList(bool send = true);
    static void SaveRuneList();
    static void SaveKyvexList(bool send = true);
    static void SaveSkinPowerGemList();
    static Rows<EquipmentData> ReadEquipmentList();
    static Rows<RunesData> ReadRuneList();
    static Rows<KyvexsData> ReadKyvexList();
    static Rows<SkinPowerGemData> ReadSkinPowerGemList();

    // One entry and back, also for what heroes wear, and for other players' heroes. No gear is an empty entry; what the
    // tables don't have, or not like this, throws.
    static GoodsSaveData entryOf(const Shared<EquipmentData>& piece);
    static GoodsSaveData entryOf(const Shared<RunesData>& rune);
    static GoodsSaveData entryOf(const Shared<KyvexsData>& device);
    static Shared<EquipmentData> ReadEquipment(const GoodsSaveData& saved);
    static Shared<RunesData> ReadRune(const GoodsSaveData& saved);
    static Shared<KyvexsData> ReadKyvex(const GoodsSaveData& saved);
    static Shared<SkinPowerGemData> ReadGem(const SkinPowerGemData& saved);

    // ---- Cards (cards_skins/card_saves.cpp)
    static void SaveCardList();       // the bag
    static void SaveEquipCardList();  // the five places of the account, whose cards all heroes have
    static Rows<CardData> ReadCardList();
    static Rows<CardData> ReadEquipCardList();
    static void ClearHeroCardList();  // each hero of the roster takes them over as they are saved
    static GoodsSaveData entryOf(const Shared<CardData>& card);
    static Shared<CardData> ReadCard(const GoodsSaveData& saved);

    // ---- Achievements (tasks/achievement_saves.cpp): how far the player is, from and into the table's rows
    static void SaveAchievementList(bool send);
    static const Rows<Achievement>& ReadAchievementList();
};
