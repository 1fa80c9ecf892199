// What headers without a source of their own declare.
#include "game/shop_events/zheng_lu_gift_manager.h"

Global<Action<>> ZHENGluGiftManager::onClose;
