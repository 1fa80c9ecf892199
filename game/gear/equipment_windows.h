#pragma once
// What the equipment screen opens over itself: how a strengthening went, the break that turns a finished piece into one
// of the best, and the change of extra attributes.
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/gear/equipment_data_manager.h"
#include "game/ui/base_panel.h"

class GoodsCost;
class PriceButton;
class Tile;
class TileList;

const char* attributeInk(const EquipmentResetAttribute& attribute);  // by its rank

class EquipUpgradeResult : public BasePanel<EquipUpgradeResult> {
public:
    static Global<Shared<EquipmentData>> equip;
    static Global<bool> type;   // it has risen
    static Global<int> levels;  // by so many
    static Global<Action<>> onSeen;
    static const PanelName kPanel;
    static void OnShow(const Shared<EquipmentData>& piece, bool isSuccess, Action<> then = {}, int gained = 1) {
        equip = piece;
        type = isSuccess;
        levels = gained;
        onSeen = std::move(then);
    }
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override { std::exchange(onSeen.get(), {})(); }
    Ref<Tile> Piece;
    Ref<Label> Verdict, Name, Comfort;
    std::vector<ObjectRef> Facts;
};

class EquipBreakManager : public BasePanel<EquipBreakManager> {
public:
    static Global<Shared<EquipmentData>> mainEquipment;
    static Global<Action<>> onSuccess;  // when the new piece has been seen
    static const PanelName kPanel;
    static void OnShow(const Shared<EquipmentData>& piece, Action<> then) {
        mainEquipment = piece;
        onSuccess = std::move(then);
    }
    void BtnOfSelectMaterial(int i);
    void BtnOfTakeOut(int place);
    void BtnOfBreak();
    void OnEffectOver();  // the new piece has been seen, or a press goes on
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override { cancelCall(&EquipBreakManager::OnEffectOver); }
    void refresh();
    void draw(int index, Ref<Tile> tile);

    Ref<Tile> Main, Result;
    std::vector<ObjectRef> Materials;
    Ref<TileList> Candidates;
    Ref<GoodsCost> Price;
    ObjectRef Break, Nobody, Moment;
    Rows<EquipmentData> fitting, chosen;
};

class EquipmentRemouldManager : public BasePanel<EquipmentRemouldManager> {
public:
    static Global<Shared<EquipmentData>> equip;
    static Global<Action<>> onClose;
    static constexpr int kPrice = 300;  // diamonds
    static const PanelName kPanel;
    static void OnShow(const Shared<EquipmentData>& piece, Action<> then) {
        equip = piece;
        onClose = std::move(then);
    }
    void BtnOfSelect(int pos);
    void BtnOfChange();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override { onClose.get()(); }

    Ref<Tile> Piece;
    std::vector<ObjectRef> Rolled, Possible;
    Ref<PriceButton> Change;
    int chosen = 0;
};
