/*
 * Closes the reminder and opens the gift center on its small packs.
 */
#include "game/shop_events/day_gift_window.h"

#include "game/shop_events/gift_center.h"

DESCRIBE_TYPE(ActivityDayGift_Window, calls(BtnOfBuy, BtnOfExit))

void ActivityDayGift_Window::BtnOfBuy() {
    HidePanelSelf();
    ShowPanel<GiftCenterWindow>(GIFT_ENUM::礼包136);
}
