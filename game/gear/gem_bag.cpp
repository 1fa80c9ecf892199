/*
 * Lists the power gems of the bag and describes the one that is pressed. show takes a test for the
 * chosen gems and an action for a press; refresh then sorts the bag into sorted and has the tiles
 * drawn from it. draw and choose get an index into sorted, so the tiles must be shown again
 * whenever it changes. The drop-down handlers keep the new choice and refresh.
 */
#include "game/gear/gem_bag.h"

#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"

DESCRIBE_TYPE(GemBag, fields(Cells, powergemInfo, powAttribute, Nobody),
              calls(OnClickAttributeDropItem, OnClickLevelRarityDropItem))

std::string titleOf(const SkinPowerGemData& gem) {
    auto row = PowerGemDataManager::FindPowerGem(gem.ID);
    return fillIn("等级{0}({1}){2}", gem.Level, PowerGemDataManager::PowerGemRarityName(gem.Rarity),
                  row ? row->Name : "");
}
// .1534 becomes "+15.3%": one decimal at most.
std::string powerShare(float value) { return "+" + textOf(roundTo(value * 100, 1)) + "%"; }
std::string attributesOf(const SkinPowerGemData& gem) {
    std::string text = "战力：";
    for (auto& [id, value] : gem.Attribute)
        if (PowerGemDataManager::raisesPower(id))
            text += PowerGemDataManager::powGemAttributeName(id) + powerShare(value) + " ";
    return text;
}

void GemBag::show(std::function<bool(const Gem&)> chosen, Action<Gem> pressed) {
    isChosen = std::move(chosen);
    press = std::move(pressed);
    powergemInfo->text = "点一颗宝石看看";
    powAttribute->text = "";
    refresh();
}
void GemBag::refresh() {
    sorted = PowerGemDataManager::JointsortPowerGemList(PowerGemDataManager::Instance()->SkinPowerGemList,
                                                        AttributeType, RightSortIndex);
    Nobody->setActive(sorted.empty());
    Nobody->child("Text")->get<Label>()->text = AttributeType == PowerGemAttributeType::全部
                                                    ? "还没有宝石。打赢精英关卡的礼盒里会有。"
                                                    : "还没有加这种属性的宝石";
    powergemInfo->object()->setActive(!sorted.empty());
    Cells->object()->setActive(!sorted.empty());
    Cells->show(int(sorted.size()), {this, &GemBag::draw}, {this, &GemBag::choose});
}
void GemBag::draw(int index, Ref<Tile> tile) {
    auto& gem = sorted[size_t(index)];
    tile->showGoods(gem->ID, 1, gem->Rarity + 1);
    tile->showLevel(gem->Level);
    // An empty function would throw when called, so without a test no tile is chosen.
    tile->choose(isChosen && isChosen(gem));
}
void GemBag::choose(int index) {
    // A copy, because refresh replaces sorted and press may change the bag.
    auto gem = sorted.at(size_t(index));
    powergemInfo->text = titleOf(*gem);
    powAttribute->text = attributesOf(*gem);
    // Before refresh, so that the tiles are drawn with the choice that the press has made.
    press(gem);
    refresh();
}

void GemBag::OnClickAttributeDropItem(int value) {
    AttributeType = PowerGemAttributeType(value);
    refresh();
}
void GemBag::OnClickLevelRarityDropItem(int value) {
    RightSortIndex = value;
    refresh();
}
