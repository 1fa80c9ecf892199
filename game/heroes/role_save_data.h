#pragma once
// One hero as the save archive holds him, in a slot that has his id:
//     "5003_25_3_120_0_1_0_5103_2;gear;runes;device;skills;ties;cards;"
// If there are power gems in his skins, they follow as "1@0@gem,1@3@gem;": place of the skin, socket, gem.
// Other players' heroes come from the server as the same text. It is read here, refused as a whole if it is wrong, and
// made into a hero by RoleDataManager::CreatRoleFromRoleSave; nothing of it can get into the player's own save.
#include "game/gear/power_gem_data.h"
#include "game/items/goods_save_data.h"

struct HeroData;

struct SocketSaveData {
    int skin = 0, socket = 0;
    SkinPowerGemData gem;

    std::string ToString() const;
    static SocketSaveData Parse(const std::string& text);
};

struct RoleSaveData {
    int ID = 0, useSkinId = 0;  // the hero's own id, and that of what he wears
    int Level = 1, Quality = 0, Exp = 0, breakExp = 0;
    bool isOwn = false, isNew = false;
    int SkinLevel = 0;
    std::vector<GoodsSaveData> Equipments, Runes;  // by place; ID -1 is an empty one
    GoodsSaveData Kyvex;
    std::vector<GoodsSaveData> Cards;
    std::vector<AttributeSaveData> Skills;  // with the level as value
    std::vector<int> tiesLevel{0, 0, 0};
    std::vector<SocketSaveData> Gems;
    int curSkineleve = 1;

    static RoleSaveData of(const HeroData& hero);

    // Entries of the player's own heroes that this game can't read or doesn't know stay in the text: see
    // save_entries.h. `slot` is then that of the hero; for all others it is "".
    std::string ToString(const std::string& slot = "") const;
    static RoleSaveData Parse(const std::string& text, const std::string& slot = "");  // throws if it can't be read
    void giveTo(HeroData& hero, const std::string& slot = "") const;  // to one made at that quality and level
    DESCRIBED
};
