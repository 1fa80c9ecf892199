#pragma once
// Month cards, daily packs and offers in one window, a tab each. Others open it on a tab of their choice:
//     ShowPanel<GiftCenterWindow>(GIFT_ENUM::礼包136);
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"
#include "game/ui/live_page.h"

class TabPages;
struct GiftControlData;

ENUM(GIFT_ENUM, 无 = -1, 月卡 = 10, 成长礼包, 充值好礼, 礼包136, 买一送一, 进阶礼包, 隼濯泓)

struct GiftControl {
    static Global<LateTable<KeyedRows<GiftControlData>>> GiftData;
    static bool CheckGiftActive(int giftId);  // it is switched on
};

class GiftCenterWindow : public BasePanel<GiftCenterWindow> {
public:
    static const PanelName kPanel;
    static void OnShow(GIFT_ENUM gift);
    static bool CanShowRedDot();
    static bool CheckButtonActive(GIFT_ENUM gift);
    static Global<GIFT_ENUM> lastGiftId, nextGiftId;
    void SelectGift(GIFT_ENUM gift);
    void onFrame() override { SetRedPoint(); }  // also at midnight
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void SetRedPoint() override;
    void offerTabs();
    Ref<TabPages> Gifts;
};

// The base of its pages
class GiftPage : public LivePage {
public:
    void onEnabled() override;
};
