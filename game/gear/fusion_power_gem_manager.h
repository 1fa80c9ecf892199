#pragma once
// Three power gems of one level and rarity become another one.
#include "engine/screen/widget.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/ui/base_panel.h"

class GemBag;
class PriceButton;
class Tile;

class FusionPowerGemManager : public BasePanel<FusionPowerGemManager> {
public:
    static int getFusionPrice(int Level, int Rarity);  // gold

    void OnClickSlot(int slot);
    void OnClickOneKeySelected();
    void OnClickFusionNewPowerGem();
    void OnClose();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void refresh();
    void toggle(Shared<SkinPowerGemData> gem);
    Shared<SkinPowerGemData> FusionPowerGem();
    static int getNewCreatedPowerGemID(const PowerGemData& from);

    std::vector<ObjectRef> stones;
    Ref<GemBag> Gems;
    Ref<PriceButton> Fuse;
    std::array<Shared<SkinPowerGemData>, 3> FusionPowerGemDic;
};

// Shows the new one for a moment.
class GetPowerGemRewardManager : public BasePanel<GetPowerGemRewardManager> {
public:
    static Global<Shared<SkinPowerGemData>> Skindata;
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override { cancelCall(&GetPowerGemRewardManager::Close); }
    void Close() { HidePanelSelf(); }

    Ref<Tile> icon;
    Ref<Label> powergemInfoTxt, AttributeTxt;
};
