#pragma once
// The guild's shop: the day's goods, the week's gift, and who has bought the most of those.
#include "engine/screen/scroll.h"
#include "game/guild/guild_changes.h"
#include "game/guild/union_records.h"
#include "game/ui/base_panel.h"
#include "game/ui/live_page.h"

class GoodUI;
class PriceButton;
class Tile;

class UnionShopWindow : public BasePanel<UnionShopWindow> {
public:
    void ChangeToggle(int tab);
    DESCRIBED

private:
    enum Tab { Gift, Rank };
    void _OnPanelShown() override;
    void _OnPanelHidden() override { refreshGuild(); }
    void onFrame() override;
    void ShowUnionInfo(const UnionJsonSingle& reply);
    void showRankInfo(const UnionJsonSingle& reply);
    void fillRank(int place, ObjectRef row);
    std::vector<Ref<Toggle>> toggles;
    ObjectRef DiscountGift, ContributionRank, Nobody;
    Ref<RecyclingList> Buyers;
    Ref<Label> cutDownTime;
    std::vector<DiscountInfo> buyers;
};

// What can be bought in it
class UnionShelves : public LivePage {
public:
    void BtnOfClickBuyGod(int index);
    void BtnOfPurchaseGift();
    DESCRIBED

private:
    void refresh() override;
    void ShowGiftUI();
    std::vector<Ref<GoodUI>> LitmitGoodList;
    ObjectRef discountMark, sellOutGo;
    Ref<Label> discountTxt, giftLimit;
    Ref<PriceButton> purchaseGo;
    std::vector<Ref<Tile>> Contents;  // of the gift
};
