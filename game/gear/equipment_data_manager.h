#pragma once
// The player's equipment: the bag with what no hero wears, and all that can be done with a piece.
//     auto gear = EquipmentDataManager::Instance();
//     auto sword = gear->CreateEquipment(6003, 1, true);
//     gear->AddToPackage(sword);
//     gear->PutOnEquipment(*hero, sword, 0);
// What a piece gives always follows from its row, its level and its extra attributes. Nothing here asks a price except
// by name: whoever calls has been paid.
#include "game/core/data_manager.h"
#include "game/core/goods_ids.h"
#include "game/gear/equipment_data.h"

enum class AttributeEnum;

class EquipmentDataManager : public SavedManager<EquipmentDataManager> {
public:
    Rows<EquipmentData> EquipmentList;  // the bag: by quality and level, the best first

    // ---- Pieces. None if there is no such thing, or no such level.
    static Shared<EquipmentData> getEquipmentData(GoodsId id);  // the row, which all share
    // In nobody's hands yet. isCount: the achievements count it.
    static Shared<EquipmentData> CreateEquipment(GoodsId id, int level, bool isCount, bool send = true);
    static Shared<EquipmentData> CreateEquipmentInCache(GoodsId id, int level, bool isCount) {
        return CreateEquipment(id, level, isCount, false);
    }
    static void refresh(EquipmentData& piece);                                             // what it gives
    static std::array<float, 2> getAttrbuteOfPart(const EquipmentData& piece, int level);  // its two main values
    static std::array<int, 2> shownOfPart(const EquipmentData& piece, int level);          // as pages show them

    // ---- The bag
    void AddToPackage(const Shared<EquipmentData>& piece, bool send = true);
    void SortEquipmentList();
    Rows<EquipmentData> ScreenEquipments(AttributeEnum by, int value) const;  // EquipmentQuality or EquipmentPart
    static bool isBetter(const EquipmentData& piece, const Shared<EquipmentData>& worn);  // by quality, then level
    bool HaveBetterPartEquip(int part, const Shared<EquipmentData>& worn) const;
    // Shows the player a new piece that the first of his team could use, and sets the flag then.
    static void CheckNewEqu(const Shared<EquipmentData>& piece, bool& IsGetNewEqu);

    // ---- What heroes wear. Places are numbered from 0: part 1 belongs on place 0.
    static std::array<Shared<EquipmentData>, 4>& getRoleEquipmentList(HeroData& hero);
    void PutOnEquipment(const HeroData& hero, Shared<EquipmentData> piece, int id);
    void TakeOffEquipment(const HeroData& hero, int id);
    static FightAttribute getAttribute(const HeroData& hero);  // all that he wears

    // ---- Levels (equipment_growth.cpp)
    static constexpr std::array materialIDArray{18, 19, 2032};  // what a level costs beside gold, and how many of each:
    static std::vector<int> getLevelUpMaterial(const Shared<EquipmentData>& piece);
    static int getLevelUpGold(const EquipmentData& piece);
    static int getLevelUpProb(const EquipmentData& piece);          // percent
    static int getCostDiamond(const Shared<EquipmentData>& piece);  // of all levels that are open; 0: not offered
    bool TryLevelUp(const Shared<EquipmentData>& piece);            // by that chance
    void EquipmentLevleUp(const Shared<EquipmentData>& piece, bool breakMaxLevel = false);
    void EquipmentLevelUpOneKey(const Shared<EquipmentData>& piece);

    // ---- Extra attributes of quality 6
    struct AttributeShow {
        int attributeID = 0, minValue = 0, maxValue = 0;
    };
    static std::vector<AttributeShow> GetAttributeShowList(int part);  // what a remould can bring
    static std::vector<int> SelectPart(int part, bool selectBest);  // those to draw from; the best tier only if wanted
    static int SelectAttribute(int part, bool selectBest);
    void RemouldAttribute(const Shared<EquipmentData>& piece, int changePos);

    // ---- Turning pieces into better ones
    Rows<EquipmentData> ScreenBreakEquip(int part) const;  // what can be used up in a break
    // Gives the new piece, in the place of the old one; none if nothing could be made, and nothing is used up then.
    Shared<EquipmentData> BreakEquip(Shared<EquipmentData> piece, Rows<EquipmentData> materials);

    std::array<Shared<EquipmentData>, 5> EquipmentCompoundList;
    int PutInCompoundList(const Shared<EquipmentData>& piece);  // gives its place, or -1
    void RemoveFromCompoundList(int id) { EquipmentCompoundList.at(id) = nullptr; }
    bool isCompoundListEmpty() const;
    bool hasEmpty() const;
    bool PutInCompoundListOneKey();
    Shared<EquipmentData> EquipmentCompound();  // none if the five aren't there

    // ---- Selling
    Rows<EquipmentData> EquipmentSellList;
    bool RefeshSellList(Shared<EquipmentData> piece, bool key);  // key: whether it is to be sold
    void ClearSellList() { EquipmentSellList.clear(); }
    void SellEquipment();

    void Init() override;
    DESCRIBED

private:
    void put(const Shared<EquipmentData>& piece, bool send);
    void keep(int wearer = 0);  // saves the bag, and the hero if it isn't 0
    void addLevels(Shared<EquipmentData> piece, int levels);
};
