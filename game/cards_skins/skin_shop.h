#pragma once
// The skin shop: whole skins, fragments of the day, the tailor's draw and the month card, each on a page of its own
// (skin_shop_pages.h).
//     ShowPanel<SkinShopManager>(SkinShopManager::MonthCard);  // else it begins with the skins
#include "game/ui/base_panel.h"

class TabPages;

class SkinShopManager : public BasePanel<SkinShopManager> {
public:
    enum Tab { Skins, Fragments, Draw, MonthCard };
    static const PanelName kPanel;
    static void OnShow(int tab) { nextTab = tab; }
    void SelectGift(int tab);
    static bool hasGift(int tab);   // something free is there
    static bool CanShowRedpoint();  // so it is, or the player was never here
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    static Global<int> nextTab;
    Ref<TabPages> Pages;
};
