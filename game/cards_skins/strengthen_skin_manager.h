#pragma once
// The six sockets of a skin and the power gems that fit into them.
//     StrengthenSkinManager::CurrentSkinID = 5103;
//     ShowPanel(PanelName::StrengthenSkinPanel_Window);
#include "engine/screen/widget.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/ui/base_panel.h"

class GemBag;
class Tile;

class StrengthenSkinManager : public BasePanel<StrengthenSkinManager> {
public:
    static Global<int> CurrentSkinID;

    void OnClickSlot(int socket);
    void OnClickEquipPowerGem();
    void OnClickUnloadPowerGem();
    void OnClickReallySellPowerGem();
    void OnClickConfirmSellPowerGems();
    void OnClickCancelSellPowerGems();
    void OnClickFusionPowerGem();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void refresh();
    void ShowSkinInfo();
    void ShowTotalAttribute();
    void press(Shared<SkinPowerGemData> gem);
    void gemMoved();

    Ref<Tile> skinIcon;
    std::vector<ObjectRef> slot, Totals;
    Ref<GemBag> Gems;
    Ref<Label> powergemSellPriceTxt;
    ObjectRef NormalBtn, SellBtn, Equip, Unload;
    int CurrentSelectedSlotIndex = 0, LastSkinID = 0;
    Shared<SkinPowerGemData> CurrentSelectedSkinPowerGem;
    Rows<SkinPowerGemData> InSalePowerGemsList;
    bool isReallySell = false;
};
