#pragma once
// The screen where a hero is equipped: his four places, the pieces of the bag that fit, and the chosen one with all
// that makes it better. Its second tab makes one piece of five.
//     EquipmentPanelManager::role = hero;
//     EquipmentPanelManager::SelectedInEquipBox = 2;
//     ShowPanel(PanelName::EquipmentPanel);
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class GearCompound;
class GearDetail;
class Label;
class Tile;
class TileList;
class Toggle;
struct EquipmentData;
struct HeroData;

class EquipmentPanelManager : public BasePanel<EquipmentPanelManager> {
public:
    static Global<Shared<HeroData>> role;   // whom it shows; none: the first of the team
    static Global<int> SelectedInEquipBox;  // and which place, from 0
    static const PanelName kPanel;
    static void OnShow(Shared<HeroData> hero);  // where there is something to do for him

    void BtnOfSelectPanel(int i);
    void BtnOfSelectEquipment(int ID);
    void BtnOfSelectInBackpack(int Pos);  // -1: the worn piece again
    void BtnOfEquipEquipment();
    void BtnOfTakeOff();
    void BtnOfSelectToSell();
    void BtnOfSell();
    void BtnOfCancelSell();
    void Refresh();
    void onFrame() override;
    DESCRIBED

private:
    enum { Growth, Compound };
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void ItemsManager_onAddItems() { isStale = true; }
    void UpdateEquipBox();
    void UpdateBackpacks();
    void UpdateButtonShow();
    void draw(int index, Ref<Tile> tile);
    Shared<EquipmentData>& worn() const;

    std::vector<Ref<Toggle>> Tabs;
    std::vector<ObjectRef> Equipments;
    Ref<TileList> Bag;
    Ref<GearDetail> LevelUpBox;
    Ref<GearCompound> CompoundBox;
    Ref<Label> HeroName, SellSum;
    ObjectRef Empty, Ways, BtnEquiped, TakeOff, SelectSell, Selling;
    Rows<EquipmentData> EquipInBackpack;
    Shared<EquipmentData> chosen;  // from the bag; none: the worn one
    int tab = Growth;
    bool isSelling = false, isStale = false;
};
