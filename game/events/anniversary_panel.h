/*
 * Declares a window with tabs and the pages that belong in them. The gift pages share one base
 * class, which draws cells for tiers, and differ in the AnniversaryGifts they are bound to; the
 * wheel, the wishes and the packs are pages of their own. Pages put their display together in
 * refresh(), which their buttons call after a change.
 */
#pragma once
// The window of the town's birthday party, and its pages. What they show and do stands in the manager.
#include "engine/screen/controls.h"
#include "game/events/anniversary_center_manager.h"
#include "game/ui/base_panel.h"
#include "game/ui/live_page.h"

class PrizeWheel;
class TabPages;
class Tile;

class AnniversaryUIPanel : public BasePanel<AnniversaryUIPanel> {
public:
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelShown() override;
    void SetRedPoint() override;
    Ref<TabPages> Gifts;
    // Shown in place of Gifts while there is no party; SetRedPoint keeps the two opposite.
    ObjectRef Quiet;
    // Limits the look at the party to its ticks, though onFrame is called much more often.
    PageClock clock;
};

// Gifts for what is reached, a cell for each
class AnniversaryGiftPage : public LivePage {
public:
    void BtnOfGetAward(int tier);
    DESCRIBED

protected:
    explicit AnniversaryGiftPage(const AnniversaryGifts& gifts) : gifts(gifts) {}
    void refresh() override;
    // A reference, so progress made elsewhere shows at the next refresh. The object must outlive
    // the page; the derived classes pass static members of the manager.
    const AnniversaryGifts& gifts;
    std::vector<ObjectRef> GiftItems;
};

class AnniversaryLoginGift : public AnniversaryGiftPage {
public:
    AnniversaryLoginGift() : AnniversaryGiftPage(AnniversaryCenterManager::login) {}
    void BtnOfGetGift(int day);
    DESCRIBED

private:
    void refresh() override;
    // One link fewer than there are days is enough, as link i stands for day i + 1.
    std::vector<ObjectRef> giftProgress;  // between the days
};

class AnniversaryCharge : public AnniversaryGiftPage {
public:
    AnniversaryCharge() : AnniversaryGiftPage(AnniversaryCenterManager::rebate) {}
    DESCRIBED
};

// Each tier is a layer of the cake, which the energy covers with icing.
class AnniversaryCakeActivity : public AnniversaryGiftPage {
public:
    AnniversaryCakeActivity() : AnniversaryGiftPage(AnniversaryCenterManager::cake) {}
    void BtnOfUseEnergy();
    void BtnOfShowTip();
    DESCRIBED

private:
    void refresh() override;
    void onDisabled() override;
    Ref<Label> totalEnergyTxt;
    // From the bottom up, in the order of the tiers, since a layer starts where the one before it
    // ends.
    std::vector<Ref<Box>> Layers;
    ObjectRef Tips, Candles;
};

class AnniversaryHongxuTurntable : public LivePage {
public:
    void BtnOfLottery();
    void OnResetRewards();
    void ShowRate();
    DESCRIBED

private:
    void onEnabled() override;
    void refresh() override;
    void showPrice();
    void turn();
    // Callback of the refill question; OnResetRewards just asks.
    void change();
    Ref<PrizeWheel> Wheel;
    Ref<Label> leftTime, drawPrice;
    ObjectRef Free, Paid;
};

class AnniversaryWishPanel : public LivePage {
public:
    void BtnOfShowReward();
    void BtnOfGetWish(int choice);
    DESCRIBED

private:
    void refresh() override;
    ObjectRef FirstUI, SecondUI, ShowRewardBtn, rewardTips;
    Ref<Tile> Wished;
    // An index here is also the index into threeWishID and kWishLevels, and the choice given to
    // BtnOfGetWish.
    std::vector<ObjectRef> Choices;
};

class AnniversaryCheaperGift : public LivePage {
public:
    void BtnOfBuyGift(int pack);
    DESCRIBED

private:
    void onEnabled() override;
    void refresh() override;
    Ref<Label> limitNum1, limitNum2;
    std::vector<ObjectRef> Packs;
};
