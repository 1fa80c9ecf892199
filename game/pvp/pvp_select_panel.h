#pragma once
// The gate to the fights against other players: one against one, or three against three.
#include "game/ui/base_panel.h"

class Label;
class Tile;

class PvpSelectPanelManager : public BasePanel<PvpSelectPanelManager> {
public:
    // Gifts of Xieyuedai's that were opened today, on this device
    static constexpr const char* RECORD_OPEN_XIEYUEDAI_GIFT_NUM = "5ds453ahdijaskdh";
    static int GetOpenXieyuedaiGiftNum();
    static void SaveOpenXieyuedaiGiftNum();
    static void ClearData();

    void BtnOfSeletPVP(int id);  // 0: one against one
    DESCRIBED

private:
    void _OnPanelShown() override;
    void refresh();
    Ref<Label> FightsLeft, HonourDay;
};

// Introduces the honour battle.
class HonourBattleWindow : public BasePanel<HonourBattleWindow> {
public:
    void BtnOfToMultiPvp();
    void BtnOfNextPage() { HidePanelSelf(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    std::vector<Ref<Tile>> goods;
};
