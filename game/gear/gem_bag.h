#pragma once
// The power gems of the bag, sorted as the player likes, and what the last pressed one is.
//     Gems->show([this](auto& gem) { return contains(chosen, gem); }, {this, &Panel::press});
#include "engine/screen/controls.h"
#include "game/gear/power_gem_data_manager.h"

class TileList;

std::string titleOf(const SkinPowerGemData& gem);  // "等级3(史诗)晨曦"
// What gems add to the power rating, and to nothing else.
std::string powerShare(float value);                    // "+15%" for .15
std::string attributesOf(const SkinPowerGemData& gem);  // "战力：攻击+15% 闪避+10% "

class GemBag : public Component {
public:
    using Gem = Shared<SkinPowerGemData>;
    void show(std::function<bool(const Gem&)> isChosen, Action<Gem> press);
    void refresh();
    const Rows<SkinPowerGemData>& gems() const { return sorted; }
    void OnClickAttributeDropItem(int value);
    void OnClickLevelRarityDropItem(int value);
    DESCRIBED

private:
    void draw(int index, Ref<class Tile> tile);
    void choose(int index);

    Ref<TileList> Cells;
    Ref<Label> powergemInfo, powAttribute;
    ObjectRef Nobody;
    Rows<SkinPowerGemData> sorted;
    PowerGemAttributeType AttributeType = PowerGemAttributeType::全部;
    int RightSortIndex = 0;  // 1: by rarity before level
    std::function<bool(const Gem&)> isChosen;
    Action<Gem> press;
};
