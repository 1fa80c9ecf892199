/*
 * Gathers names for what is open to the player at the moment of the call. It asks the screens, hub
 * signs, gift tabs, first week, festival, packs, honour levels and stage offers in turn, and puts
 * a word for the kind before each name. Nothing is kept between calls, so a caller learns what is
 * new by comparing two sets.
 */
#include "tests/players/news.h"

#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/events/festival_center.h"
#include "game/flow/hub_entries.h"
#include "game/shop_events/gift_center.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/screens.h"

std::set<std::string> thingsThere() {
    std::set<std::string> there;
    const int stage = PlayerDataManager::Instance()->Player.Scene;
    // A screen whose opensAt is 1 or less is left out even when it is unlocked.
    for (auto screen : enumValues<PanelName>())
        if (screenRow(screen).opensAt > 1 && isUnlocked(screen)) there.insert("mode " + screenTitle(screen));
    for (auto& [name, shows] : HubEntries::all().signs)
        if (!name.starts_with("Dot_") && shows()) there.insert("page " + name);
    for (auto tab : enumValues<GIFT_ENUM>())
        if (tab != GIFT_ENUM::无 && GiftCenterWindow::CheckButtonActive(tab)) there.insert("page " + enumName(tab));
    if (firstWeek()->ActivityInTime()) there.insert(fillIn("page of day {0}", firstWeek()->CurDay()));

    using Festivals = FestivalActivity_CenterManager;
    if (Festivals::HaveActivity())
        for (auto activity : enumValues<EnumFestivalActivity>())
            if (Festivals::isOn(activity))
                there.insert(fillIn("festival {0}: {1}", enumName(Festivals::CurActivity()), enumName(activity)));

    for (auto& turn : PackTurns::all())
        if (PackTurns::isOpen(turn->Pack)) there.insert("gift " + turn->Pack);
    for (int level = 1; level <= VipTowerSys::VipLevel(); level++) there.insert(fillIn("gift of honour {0}", level));
    // The comparison is strict: offers with MapID 12 are named from Scene 13 on. Two points with
    // the same MapID leave one entry in the set.
    for (auto& [point, offers] : DataManager::Instance()->Chargings())
        if (stage > offers->MapID) there.insert(fillIn("gift after stage {0}", offers->MapID));
    return there;
}
