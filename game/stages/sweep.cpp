#include "game/stages/sweep.h"

#include "engine/base/settings_store.h"
#include "game/ads_mail/film_gifts.h"
#include "game/flow/ui_game_manager.h"
#include "game/items/energy.h"
#include "game/items/items_manager.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/won_stages.h"
#include "game/ui/ui_manager.h"

Global<Shared<MapData>> Sweep::stage;

static bool isEliteSweep() { return CurrentPlay::tollgateMode == TOLLGATE_MODE::精英; }
static int leftToday() { return MapDataManager::getDropTimes(*Sweep::stage.get(), CurrentPlay::tollgateMode); }

int Sweep::most() { return isEliteSweep() ? 5 : 10; }
bool Sweep::isOverForToday() { return isEliteSweep() && leftToday() < 1; }

SweepYield Sweep::free() {
    SettingsStore::Group together(settings());
    const MapData& map = *stage.get();
    SweepYield brought{.drops = GoodsDrops::give(map, {})};
    int fragments = MapDataManager::getDebrisNum(map);
    if (fragments > 0 && leftToday() > 0) {
        brought.fragments = fragments;
        MapDataManager::setDropTimes(map, true, CurrentPlay::tollgateMode);
        GoodsGrants::AddAllData(map.DropDebrisID, fragments, OUTPUTTYPE::副本);
    }
    brought.gold = int(VipTowerSys::GetVipBouns().coinMulitple * float(map.Money));
    ItemsManager::Instances()->AddItems(AllItems::金币, brought.gold, OUTPUTTYPE::副本);
    brought.experience = map.PlayerExp;
    GoodsGrants::SetPlayData(brought.experience, true);
    tellStageWon(FROMTYPE::普通副本, map.MapID);
    return brought;
}

static void offerTickets() {
    Action<> toShop([] { ItemsManager::Instances()->JudgePanel(AllItems::扫荡券); });
    UIGameManager::Instance()->OpenPopWindow("扫荡券数量不足，\n是否前往购买？", toShop);
}

std::optional<SweepYield> Sweep::once() {
    auto game = UIGameManager::Instance();
    if (isOverForToday()) {
        game->CreatTips("今日挑战次数已用完!");
        return {};
    }
    const bool isRested = EnergysManager::Instance()->GetEnergys() >= kEnergy;  // else tickets are of no use
    if (isRested && ItemsManager::Instances()->GetItems(AllItems::扫荡券) < 1) {
        offerTickets();
        return {};
    }
    SettingsStore::Group together(settings());
    std::optional<SweepYield> brought;
    Action<> swept([&] {
        ItemsManager::Instances()->UseItem(AllItems::扫荡券, 1, Action<>([&] { brought = free(); }), {},
                                           QPayReason::购买物品, 0, 1);
    });
    EnergysManager::Instance()->UseEnergys(kEnergy, swept, Action<>(AdsEnergyManager::HelpOut));
    return brought;
}
