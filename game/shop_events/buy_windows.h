#pragma once
// The windows that ask before something is bought for game currency. They take the price, give the goods and tell the
// shop, all in one write; who has too little is asked whether he wants to go where there is more. A shop first tests
// its limits, then hands over what the player pressed:
//     PurchaseConfirmManager::Discount = .7f;  // only if there is one: it is 1 again once the window closes
//     ShowPanel<PurchaseConfirmManager>(row, nullptr);
// It counts the buy where it keeps its counts:
//     static const AtPurchase fragments(ShopData::SkinFragments, SkinOffers::RecordYeyBuyNum);
// Pages that are LivePages show it at once.
#include "engine/base/dates.h"
#include "engine/core/shared.h"
#include "game/core/goods_ids.h"
#include "game/ui/base_panel.h"

class Label;
class PriceButton;
class Tile;
struct GroupShop;
struct ShopData;

// What a shop does when something of it was bought. The guild's shop has rows of its own.
struct AtPurchase {
    AtPurchase(int shopID, std::function<void(const ShopData&)> count);
    explicit AtPurchase(std::function<void(const GroupShop&)> count);
};

struct Purchase {
    int goods = 0, count = 0;
    GoodsId currency = AllItems::钻石;
    int price = 0;
};

class BuyWindow : public AnyPanel {
public:
    void ClickBtnSure();
    void ClickBtnCancel();
    DESCRIBED

protected:
    virtual Purchase wanted() const = 0;  // nothing, if the window wasn't told
    virtual void tellShop() const = 0;
    virtual bool showsGoods() const { return true; }    // when they are bought
    virtual bool changesDaily() const { return true; }  // the shelf: what is asked at midnight isn't sold any more
    virtual GoodsId filmed(const Purchase& asked) const {
        return asked.currency;
    }  // what a film gives who has too little
    virtual void refresh();
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

private:
    DateTime opened;
    std::string countWords, question;  // "数量:{0}", "确定花费{0}{1}购买?" with price and currency
    Ref<Label> godName, goodNum, makeSureBuy;
    Ref<Tile> godQuality;
    Ref<PriceButton> godPrice;
};

// Limited goods
class MackSureBuyGodManager : public BuyWindow {
public:
    static Global<Shared<ShopData>> CurrentData;
    DESCRIBED

private:
    Purchase wanted() const override;
    void tellShop() const override;
};

// The skin shop's fragments, and the guild's shop
class PurchaseConfirmManager : public BuyWindow {
public:
    static Global<Shared<ShopData>> currentData;
    static Global<Shared<GroupShop>> shopData;
    static Global<float> Discount;  // for the guild, and for offers with the order -1
    static const PanelName kPanel;
    static void OnShow(Shared<ShopData> currentData, Shared<GroupShop> shopData);
    static int price();  // with the discount
    static int discounted(int price, float discount);
    DESCRIBED

private:
    static bool isLegendOffer();
    Purchase wanted() const override;
    void tellShop() const override;
    bool showsGoods() const override { return !isLegendOffer(); }
    GoodsId filmed(const Purchase&) const override { return AllItems::钻石; }  // also for gold
    void _OnPanelHidden() override;
};

// The glory mall, where the player says how many
class MakeSureBuyHorner : public BuyWindow {
public:
    static constexpr int MAX_BUY_NUM = 50;
    static Global<Shared<ShopData>> CurrentData;
    int buyTimes = 1;
    void BtnOfAddBuy(int step);
    DESCRIBED

private:
    Purchase wanted() const override;
    void tellShop() const override;
    bool changesDaily() const override { return false; }
    void refresh() override;
    void _OnPanelShown() override;
    Ref<Label> showBuyNum;
};
