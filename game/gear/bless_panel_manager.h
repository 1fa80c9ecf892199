#pragma once
// Runes: the bless that finds them, the bag, and the eight places of a hero.
//     BlessPanelManager::role = hero;
//     ShowPanel(PanelName::BlessPanel);
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class PriceButton;
class Tile;
class TileList;
class Toggle;
struct HeroData;
struct RunesData;

class BlessPanelManager : public BasePanel<BlessPanelManager> {
public:
    static Global<Shared<HeroData>> role;  // whose places are shown; none: the first of the team

    // ---- The bless
    void BtnOfBless();
    void BlessByDiamond();
    void OnToggleValueChange(bool value);  // one after the other, until something is in the way

    // ---- The bag
    void chooseRune(int value);
    void LockButton();
    void SellOneKey();
    void ComPoundOneKey();
    void BtnOfUpgrade();  // the chosen rune, from the bag or a place

    // ---- The hero's places. After the equip button the next press on one of them puts the chosen rune there.
    void EquipButton();
    void CancelButton();
    void ChooseEquipRune(int id);
    void TakeOffButton();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void Bless();
    void stopAuto();
    bool hasRoom();
    void found(const Shared<RunesData>& rune);
    void present(const RunesData& rune);
    void refreshBlessPart();
    void refreshEquipPart();
    void refreshPackage();
    void showChosen();
    Shared<RunesData> chosen() const;
    void draw(int index, Ref<Tile> tile);

    std::vector<ObjectRef> equipPart, Luck;
    Ref<TileList> Package;
    Ref<PriceButton> BlessButton, DiamondButton;
    Ref<Toggle> checkAuto;
    Ref<Tile> Found;
    Ref<Label> Capacity, HeroName, Name, Describe, Attribute;
    ObjectRef Info, Equip, Cancel, TakeOff, Lock, Unlock, Upgrade, Sphere, Nobody;
    int selectInPackage = -1, selectInEquip = -1;
    bool equipKey = false, isAuto = false;
};
