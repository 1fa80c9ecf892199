#pragma once
// Transformation devices: the one that the hero of the hero page wears, the bag, and how devices feed on others.
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class Tile;
class TileList;
struct HeroData;
struct KyvexsData;

class SpecialEquipPanelManager : public BasePanel<SpecialEquipPanelManager> {
public:
    void Select(int pos);  // of the bag; in the improve face it becomes food, or no longer
    void SelectWorn();
    void BtnOfEquipSE();
    void BtnOfTakeOffSE();

    void BtnOfImprove();  // the shown one
    void BtnOfAutoSelect();
    void BtnOfCancelAutoSelect();
    void BtnOfTakeOut(int place);
    void BtnOfSureImprove();
    void BtnOfCancelImprove();

    void BtnOfSelectSell();
    void BtnOfSureSell();
    void BtnOfCancelSell();
    DESCRIBED

private:
    enum class Face { Info, Improve, Sell };
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void refresh();
    void showDevice();
    void showFood();
    void draw(int index, Ref<Tile> tile);
    Shared<KyvexsData> worn() const;

    Shared<HeroData> role;
    Shared<KyvexsData> shown;  // worn, or from the bag
    Face face = Face::Info;

    ObjectRef SEquipment, Thing, Empty, Worn, InfoFace, ImproveFace, SelectSellFace, SellButton, Equip, TakeOff,
        Improve, AutoSelect, CancelAutoSelect, SureImprove;
    std::vector<ObjectRef> Facts, ConsumableSEBox;
    Ref<Tile> Device;
    Ref<TileList> Backpack;
    Ref<Label> HeroName, Name, Describe, ExpValue, SellSum;
    Ref<Box> ExpSlider;
};
