#pragma once
// The shop's value packs, one below the other, and above them the packs of single heroes.
#include "game/ui/goods_info.h"
#include "game/ui/live_page.h"

enum class PanelName : int;
class Button;
class Label;
class PriceButton;
class RecyclingList;
class Tile;

// One pack: what is in it, and what it costs.
class ItemAllValue : public Component {
public:
    void show(int pack, Action<> buy);
    DESCRIBED

private:
    Ref<Label> Title, num, describ;
    std::vector<Ref<Tile>> Contents;
    Ref<PriceButton> price;
    ObjectRef Free, SoldOut;
};

class AllValuePromotionUI : public LivePage {
public:
    void BtnOfBuyGift(int pack);
    void OpenOffer(PanelName window);
    DESCRIBED

private:
    void refresh() override;
    Ref<RecyclingList> ShopListUI;
    std::vector<int> packs;
    ObjectRef Brothers, Member, LastForm;
};
