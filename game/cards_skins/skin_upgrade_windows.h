#pragma once
// Raises the level of a skin, step by step for materials, or to a star at once with a ticket.
//     ShowPanel<UpgradeSkinPanelManager>(5103, Action<>(this, &Panel::Refresh));
#include "engine/core/action.h"
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

class GoodsCost;
class PriceButton;
class Tile;

class UpgradeSkinPanelManager : public BasePanel<UpgradeSkinPanelManager> {
public:
    static Global<int> CurrentSkinID;
    static Global<Action<>> onUpgradeAction;  // after each level
    static const PanelName kPanel;
    static void OnShow(int skinID, Action<> then) {
        CurrentSkinID = skinID;
        onUpgradeAction = std::move(then);
    }
    void ShowSkinInfo();
    void OnClickUpdateBtn();
    void OnClickPormoteAStar();
    DESCRIBED

private:
    void _OnPanelShown() override;

    Ref<Tile> roleIcon;
    ObjectRef fiveStarRoot, promoteAStar, FullLevelGo, Costs;
    std::vector<ObjectRef> Facts;  // level, bonus, power
    std::vector<Ref<GoodsCost>> materials;
    Ref<PriceButton> UpgradeBtn;
};

class ParticularUpgradeSkinManager : public BasePanel<ParticularUpgradeSkinManager> {
public:
    void OnClickMaterialDown(int ticket);  // 1 to 3
    void OnClickUpgrade();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void lifted();

    std::vector<ObjectRef> materials, Facts;
    ObjectRef Use;
    int upgradeType = 0;
};

// Says why something couldn't be done.
class UpgradeSkinFailManager : public BasePanel<UpgradeSkinFailManager> {
public:
    static Global<std::string> tips;
    DESCRIBED

private:
    void _OnPanelShown() override { tipsTxt->text = tips; }
    Ref<Label> tipsTxt;
};
