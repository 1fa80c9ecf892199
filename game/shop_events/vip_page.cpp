// The developers' page on the VIP level: the publisher sets what was paid.
#include "engine/base/bridge.h"
#include "engine/base/text.h"
#include "engine/core/object.h"
#include "game/core/data_manager.h"
#include "game/core/developer_page.h"
#include "game/core/panel_name.h"
#include "game/items/items_manager.h"
#include "game/sdk/heart_beat_manager.h"
#include "game/shop_events/hero_packs.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/vip_awards.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/base_panel.h"
#include "game/ui/ui_manager.h"

// Gifts for what was paid today, in a window of their own: the gift center doesn't offer them
struct DayCharging_Window : BasePanel<DayCharging_Window> {
    DESCRIBE(DayCharging_Window)
};

namespace {
std::string vipText(const std::string&) {
    std::string text = "Type a level, 0 to 12, or a total. The publisher counts a part of the diamonds spent.\n";
    if (!DataManager::LoadOver) return text;
    return text + fillIn("Level {0}, paid {1}, diamonds spent {2}, free award waits at {3}", VipTowerSys::VipLevel(),
                         VipTowerSys::TotalPay(), ItemsManager::GetConsumeData(AllItems::钻石),
                         VipAwards::firstWaiting());
}
void payTotal(int total) {
    AndroidClass("com.vantorix.publisher.Script").call("paid", total);
    HeartBeatManager::CheckHeartOnStart();
}

void showTopUps(const std::string&) {
    Object::find("Developer")->hide();
    UIManagerBase::Instances()->OpenPanel(PanelName::DayCharging_Window);
}

const DeveloperPage vipPage(
    "VIP", vipText,
    {{"Set level", [](const std::string& typed) { payTotal(VipTowerSys::GetVipInfo(readInt(typed, 0)).totalMoney); }},
     {"Set total", [](const std::string& typed) { payTotal(readInt(typed, 0)); }},
     {"Next level",
      [](const std::string&) { payTotal(VipTowerSys::GetVipInfo(VipTowerSys::VipLevel() + 1).totalMoney); }},
     {"Ask the server", [](const std::string&) { HeartBeatManager::CheckHeartOnStart(); }},
     {"Gifts of today", showTopUps},
     {"Value packs anew", [](const std::string&) { AllValuePromotionManager::Instance()->ClearData(); }},
     {"Member pack anew", [](const std::string&) { IOSLegendMemberGift::DeleteKey(); }}});
}
