#pragma once
// Gifts, events and the season pass in one window, a tab each. Others open it on a tab of their choice:
//     ShowPanel<WelfareCenterWindow>(WELFARE_ENUM::星甲勋章);
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"
#include "game/ui/live_page.h"

class TabPages;

ENUM(WELFARE_ENUM, 无 = -1, 七日签到, 每月签到, 在线有礼, 每日福利, 胜利活动, 飒晟麟韬活动, 星甲勋章)

class WelfareCenterWindow : public BasePanel<WelfareCenterWindow> {
public:
    static const PanelName kPanel;
    static void OnShow(WELFARE_ENUM giftId) { nextGiftId = giftId; }
    static bool CanShowRedDot();
    static Global<WELFARE_ENUM> nextGiftId, lastGiftId;
    DESCRIBED

private:
    static bool CheckButtonActive(WELFARE_ENUM tab);
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void renewEvents();
    void SetRedPoint() override;
    Ref<TabPages> Gifts;
};

// The way to an event's stages
class BadgeEventCard : public LivePage {
public:
    bool isVictory = true;
    void BtnOfGo();
    DESCRIBED

private:
    void refresh() override;
    Ref<Label> remainDay, Held;
};
