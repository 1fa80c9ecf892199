#pragma once
// Packs that turn up along the stages, each had once: heroes with their goods, and a knight's new cape.
#include "game/ui/base_panel.h"
#include "game/ui/goods_info.h"
#include "game/ui/live_page.h"

class HeroStage;
class Tile;

// The element of the same name has the first hero's stage, and tiles for all that is in the pack.
class HeroPack : public LivePage {
public:
    std::vector<int> heroes, goods, goodsNum;
    int stars = 1;
    void BtnOfBuyGift();
    void onEnabled() override;
    DESCRIBED

private:
    std::vector<GoodsInfo> content() const;  // fragments of those who are there already
    void refresh() override;
    Ref<HeroStage> Stage;
    std::vector<Ref<Tile>> Gifts;
    ObjectRef Take, Taken;
};

// A value pack of the shop, on a window of its own
class XieyuedaiGiftWindow : public BasePanel<XieyuedaiGiftWindow> {
public:
    static void OnShow(Action<> whenClosed) { onClose = whenClosed; }
    void BtnOfBuyGift();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    static Global<Action<>> onClose;
    Ref<HeroStage> Stage;
    std::vector<Ref<Tile>> Gifts;
    ObjectRef Take, Taken;
};
