#pragma once
// Five pieces of one quality become one of the next. The player puts them in one by one, or has them chosen.
#include "engine/core/component.h"
#include "game/core/table_reader.h"

class Label;
class PriceButton;
class Tile;
struct EquipmentData;

class GearCompound : public Component {
public:
    Rows<EquipmentData> candidates() const;               // once a piece is in: those of its quality
    void BtnOfPutIn(const Shared<EquipmentData>& piece);  // or takes it back
    void BtnOfTakeOut(int place);
    void BtnOfOneKeyPutIn();
    void BtnOfCompound();
    void ResetCompoundData();
    void UpdateCompoundBox();
    DESCRIBED

private:
    std::vector<ObjectRef> Compound;
    Ref<Tile> NewEquipment;
    Ref<Label> Info;
    ObjectRef Unknown;
    Ref<PriceButton> Merge;
    Shared<EquipmentData> made, latest;  // latest: that was put in
};
