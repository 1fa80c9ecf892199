#pragma once
// Skins at half their price: two for each player in a festival.
#include "game/events/festival_page.h"

class Label;
class PriceButton;
class Tile;

class DiscountSkinUI : public Component {
public:
    void show(int skin, int price, bool isBought);
    DESCRIBED

private:
    Ref<Tile> Face;
    Ref<Label> SkinName;
    ObjectRef YetBuy, IsOwn;
    Ref<PriceButton> ReayBuy;
};

class SummerActivity_HalfSkinPurchase : public FestivalPage {
public:
    static constexpr int kMost = 2;
    static constexpr std::array DiscountSkinID{5121, 5113, 5120, 5123, 5110, 5111, 5112, 5133};
    static constexpr std::array SkinPrice{500, 500, 500, 375, 375, 375, 375, 375};
    void BuySkin(int id);  // its place in the lists
    DESCRIBED

private:
    void refresh() override;
    void buy(int id);
    std::vector<Ref<DiscountSkinUI>> SkinUI;
    Ref<Label> Left;
};
