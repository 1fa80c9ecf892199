#pragma once
// Asks how many of an item to sell, and tells the gold that they bring.
#include "engine/core/shared.h"
#include "game/ui/base_panel.h"

class Label;
class Slider;
class Tile;
struct ItemData;

class BackpackSelectSell : public BasePanel<BackpackSelectSell> {
public:
    static Global<Shared<ItemData>> item;
    static Global<int> maxValue;
    static const PanelName kPanel;
    static void OnShow(const Shared<ItemData>& _item, int _maxValue) {
        item = _item;
        maxValue = _maxValue;
    }

    void BtnOfDragSlider() { Refresh(); }
    void BtnOfSelectSell(int num);  // so many more
    void BtnOfSelectMax();
    void BtnOfSureSell();
    void BtnOfCancelSell();
    DESCRIBED

private:
    void _OnPanelShown() override { InitUI(); }
    void InitUI();
    void Refresh();

    Ref<Tile> iconImg;
    Ref<Label> nameText, numText, numGoldText;
    Ref<Slider> slider;
};
