#pragma once
// Packs of single heroes, each had once: the two brothers, alone or together; the member pack, which also brings the
// day's supplies; and the last form of a hero whom the player has. Their goods are bundles, so that mail and codes can
// bring them as well, and the packs count as had then.
#include "game/core/goods_ids.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_info.h"

class HeroStage;
class Tile;

class JingHuanGiftDataManager {
public:
    enum Pack { Chengjun, Jinghuan, Both };
    static bool CheckChengJunGift();  // they were had
    static bool CheckJingHuanGift();
    static bool CheckBrotherBuy();  // both together
    static bool BuyAllGift();
    static bool isAnyOpen();  // one can be had now
    // Each gives its heroes, greets the new ones, and remembers that it was had.
    static std::vector<GoodsInfo> BuyChengjunGift();
    static std::vector<GoodsInfo> BuyJinghuanGift();
    static std::vector<GoodsInfo> BtnOfBuyBrotherGift();
};

class JingHuanChengjunGiftWindow : public BasePanel<JingHuanChengjunGiftWindow> {
public:
    static Global<bool> toNext;  // the sign-in comes after it
    static void OnShow(bool next) { toNext = next; }
    void BtnOfBuyChengjunGift();
    void BtnOfJinghuanGift();
    void BtnOfBrotherGift();
    void BtnOfExit();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void take(JingHuanGiftDataManager::Pack pack, GoodsId bundle);
    ObjectRef ChengjunGift, JinghuanGift, BrotherGift, ChengjunMask, JinghuanMask, BrotherMask;
};

class IOSLegendMemberGift : public BasePanel<IOSLegendMemberGift> {
public:
    static bool isOffered();
    static bool isBought();
    static void SaveBuy();
    static bool hasSupplies();  // they wait, once, until he takes them
    static void DeleteKey();    // for developers: he was never a member
    void BtnOfBuy();
    void BtnOfGet();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void refresh();
    std::vector<int> MonthItemsID, MonthItemsNum;
    std::vector<Ref<Tile>> DayItems;
    ObjectRef buyButton, getButton, yetGetButton, offers, waitingWindow;
};

class YingcheFinalGiftPanel : public BasePanel<YingcheFinalGiftPanel> {
public:
    static bool isWanted();      // the player has her, but not this form
    static void giveLastForm();  // with all its stars
    void BtnOfPurchaseGift();
    void BtnOfOnClose() { BaseReturn(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    ObjectRef purchaseBtn, yetBuyBtn;
    Ref<HeroStage> Stage;
};
