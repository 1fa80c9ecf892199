#pragma once
// A piece of equipment: what it gives, compared with the worn one, and what its next level takes.
#include "engine/screen/layout.h"
#include "game/core/table_reader.h"

class GoodsCost;
class PriceButton;
class Tile;
struct EquipmentData;
struct HeroData;

class GearDetail : public Component {
public:
    void show(const Shared<HeroData>& hero, const Shared<EquipmentData>& piece);  // none: an empty place
    void BtnOfCoinLevelUp();
    void BtnOfDiamondLevelUp();
    void BtnOfBreak();
    void BtnOfRemould();
    DESCRIBED

private:
    void showFacts(const EquipmentData* worn);
    bool showGrowth();  // whether the player has what the next level takes
    void tellResult(int levels);
    Action<> tellPower();  // once what has changed it has been seen

    Ref<Tile> CurrentEquip;
    Ref<Label> CurrentEquipName, EquipmentsInfo, successRate, MaxTip;
    ObjectRef Thing, Nobody, Worn, Growing, BtnEquiped, BtnCoinLvUp, BtnBreak, BtnResetAttribute;
    std::vector<ObjectRef> Facts;
    Ref<Grid> Extras;  // those after the first two
    std::vector<Ref<GoodsCost>> Material;
    Ref<Row> Costs;  // all of them
    Ref<PriceButton> BtnDiamondLvUp;
    Shared<HeroData> role;
    Shared<EquipmentData> beUpgreadeEquip;
};
