#pragma once
// The shop: a tab each for summons, limited goods, packs, and what honour and star sources buy. Others open it on a tab
// of their choice:
//     ShowPanel<WShopManager>(WShopManager::Packs);
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

class TabPages;

class WShopManager : public BasePanel<WShopManager> {
public:
    enum Tab { Summons, LimitedGoods, Packs, GloryMall, StarShop };
    static Global<int> GetInShopIndex;  // where it opens
    static const PanelName kPanel;
    static void OnShow(int shopIndex);

    void ChoiceShop(int shopIndex);  // also the number of the shop that the tab shows
    int CurShopIndex() const;
    void ShowHorCountUI();
    void BtnRecharge();
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void showHeader(int tab);

    Ref<TabPages> Shelves;
    Ref<Label> CountDownTime, Honour;
    ObjectRef GloryMoneyBg;
};
