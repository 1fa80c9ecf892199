// What headers without a source of their own declare.
#include "game/shop_events/month_card_gift.h"
#include "game/shop_events/zheng_lu_gift_manager.h"

Global<Action<>> MonthCardGift::onClose;
Global<bool> MonthCardDemoManager::IsTryHero;
Global<Action<>> MonthCardDemoManager::function_1;
Global<Action<>> ZHENGluGiftManager::onClose;
