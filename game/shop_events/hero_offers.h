#pragma once
// Heroes who come for nothing, each offer once: `HeroOffer` on a window or a page. And what there is about 峥麓, whom
// the first level of VIP brings.
#include "game/core/goods_ids.h"
#include "game/shop_events/zheng_lu_gift_manager.h"
#include "game/ui/live_page.h"

enum class PanelName : int;
class HeroStage;

// The element of the same name has a hero's stage, his story and the button.
class HeroOffer : public LivePage {
public:
    int hero = 0;
    int gift = 0;              // the bundle that brings him, or
    int level = 0, stars = 1;  // how far he has grown when he comes
    PanelName home{};          // of his legend: where the button leads once he is there
    static bool isTaken(int hero);
    void BtnOfTake();
    void onEnabled() override;
    DESCRIBED

private:
    void refresh() override;
    void greet();
    Ref<HeroStage> Stage;
    ObjectRef Take, Taken;
};

class HeroOfferWindow : public AnyPanel {
public:
    DESCRIBED
};

class GetZLWindow : public BasePanel<GetZLWindow> {
public:
    void BtnOfJoinActivity();
    void BtnOfBuyDiamondForVIP();
    void BtnOfToVipPrivilege();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void JudgeZLuButtonShow();
    Ref<HeroStage> Stage;
    ObjectRef GetZLuButton, BuyZLuButton, Spend;
};

// An older way to him, for who lacks him. Only the developers' page "Old pages" leads here.
class NoZLWindow : public BasePanel<NoZLWindow> {
public:
    void BtnOfBuyDiamondForVIP(int buyNum);  // 0: as many as the other offers give
    void BtnOfToVipPrivilege();
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<HeroStage> Stage;
    ObjectRef BuyZLuButton;
};
