/*
 * Declares three panels that take their state from MedalDataManager and hold mostly references to
 * controls. Only ReviewBonusPanel keeps data between calls, the totals from which its rows are
 * filled.
 */
#pragma once
// What the medal page opens: the two unlocks, the tasks that give experience, and all that the season gives.
#include "engine/screen/controls.h"
#include "engine/screen/scroll.h"
#include "game/tasks/medal_data_manager.h"
#include "game/ui/base_panel.h"

class Tile;

class UpgradeMedalPanel : public BasePanel<UpgradeMedalPanel> {
public:
    void Advance(bool super);
    DESCRIBED

private:
    void _OnPanelShown() override { RefreshUI(); }
    void RefreshUI();
    // Tile i shows entry i of the reward text; goods beyond the last tile get no mark.
    std::vector<Ref<Tile>> normalBonusFream, advancedBonusFream;
    ObjectRef advanceMedalBtn, superAdvanceMedalBtn, purchasedBtn1, purchasedBtn2;
};

class GetExpPanel : public BasePanel<GetExpPanel> {
public:
    DESCRIBED

private:
    void _OnPanelShown() override;
    void UpdateInfos();
    void fill(int index, ObjectRef row);
    void go(PanelName screen);
    Ref<RecyclingList> medalTaskScroll;
    Ref<Label> tipText;
};

class ReviewBonusPanel : public BasePanel<ReviewBonusPanel> {
public:
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void UpdateInfos(bool isNormal);
    void showUnlock();
    void fill(int index, ObjectRef row);
    Ref<Toggle> normalMedalToggle, advanceMedalToggle;
    Ref<RecyclingList> Totals;
    ObjectRef upgradeMedalBtn;
    Ref<Image> medalIcon;
    // Replaced by UpdateInfos before it sets the row count, and read by fill. The key is the goods
    // type, so each type has one row.
    OrderedMap<int, MedalRewardData> totals;
};
