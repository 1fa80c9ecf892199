#pragma once
// What the skins of heroes are worth.
#include "game/core/data_manager.h"

class SkinDataManager : public SingleMono<SkinDataManager> {
public:
    static int getSkinRarity(int skinID);
    static int getSkinLevel(int skinID);
    static Shared<SkinLevelData> FindSkin(int skinID, int level);
    static float getSkinValue(int skinID, int level);
    static float getSkinRarityValue(int skinID);
    // A share of the hero's own attributes: 0.25 is a quarter more.
    static float getSkinFulllAttributeBonus(int skinID);
    static float getSkinFullAttributeBonusWithLevel(int skinID, int level);
    DESCRIBED
};
