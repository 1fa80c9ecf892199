#pragma once
// The player's power gems: the bag with those that sit in no skin.
//     auto gems = PowerGemDataManager::Instance();
//     gems->AddPowerGemToPackage(gems->CreateNewPowerGem(15003));
#include "game/core/data_manager.h"
#include "game/core/goods_ids.h"
#include "game/gear/power_gem_data.h"

// By which value gems are listed. Rows of the attribute table carry these names.
ENUM(PowerGemAttributeType, 全部, 攻击力, 生命值, 闪避, 魔法防御, 物理防御, 暴击率, 暴击伤害)

class PowerGemDataManager : public SavedManager<PowerGemDataManager> {
public:
    Rows<SkinPowerGemData> SkinPowerGemList;  // the bag, in the order in which they came

    // ---- Gems. None if there is no such thing.
    static Shared<PowerGemData> FindPowerGem(GoodsId id) { return DataManager::Instance()->PowGems[id]; }
    static Shared<PowerGemAttributeXML> FindPowerGemAttribute(int id);
    static Shared<SkinPowerGemData> CreatePowerGem(GoodsId id);             // without attributes
    static Shared<SkinPowerGemData> CreateNewPowerGem(GoodsId ID);          // with drawn ones
    static float getRandomMainAttribute(const std::string& AttributeProb);  // "2,3.5": from 2 to 3.5
    static int GetPowerGemSellPrice(const SkinPowerGemData& gem);
    static std::vector<int> GetSameLevelID(int level);

    // ---- The bag
    void AddPowerGemToPackage(const Shared<SkinPowerGemData>& gem);
    void RemovePowerGems(const Shared<SkinPowerGemData>& gem);

    // ---- What screens say of them
    static std::string PowerGemRarityName(int rarity);
    static std::string powGemAttributeName(int id);
    static bool raisesPower(int id) { return id >= 1 && id <= 7; }  // the same ones of higher rows don't count
    static std::vector<int> FindPowGemAttributeWithType(PowerGemAttributeType type);
    static float FindTotalPowerGemAttributeValue(const SkinPowerGemData& gem, PowerGemAttributeType type);
    // The best first: by the value of that type, then by level and rarity, or with rightIndex by rarity and level.
    static Rows<SkinPowerGemData> JointsortPowerGemList(Rows<SkinPowerGemData> list, PowerGemAttributeType type,
                                                        int rightIndex);

    void Init() override;
    DESCRIBED
};
