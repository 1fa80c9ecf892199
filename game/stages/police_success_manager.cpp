#include "game/stages/police_success_manager.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/battle/combatants/player_manager.h"
#include "game/flow/ui_game_manager.h"
#include "game/items/items_manager.h"
#include "game/modes/guard_mode.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/stages/won_stages.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/goods_tip.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(PoliceSuccessManager, fields(PoliceDropParent, PoliceDropCoin, Tip), calls(BtnExit))

void PoliceSuccessManager::_OnPanelCreated() {
    PoliceDropList = PoliceDropParent->allBelow<PrizeUI>(Hidden::With);
    Tip->serve(PoliceDropList,
               [this](int i) { return i < int(ShowList.size()) ? ShowList[size_t(i)].TypeName() : ""; });
}

void PoliceSuccessManager::_OnPanelShown() {
    constexpr int kStage = 400, kJourney = 6;
    {
        SettingsStore::Group together(settings());
        ShowPoliceDrop();
        ShowDropMoney();
        WSetTeamManager::ReduceTimes();
        AchievementDataManager::Instance()->FinishLevel(kJourney, 0);
        LogManager::SendPlayLog(int(AllItems::体力), 0, 1, kStage);
        tellGuardWon(kStage);
    }
    settings().flush();
}

// What finds no cell isn't given.
void PoliceSuccessManager::ShowPoliceDrop() {
    ShowList = std::exchange(FightingPanelManager::GetItemInGame.get(), {});
    for (size_t i = 0; i < PoliceDropList.size(); i++) {
        PoliceDropList[i]->object()->setActive(i < ShowList.size());
        if (i >= ShowList.size()) continue;
        PoliceDropList[i]->show(ShowList[i].Type, ShowList[i].Num);
        GoodsGrants::AddAllData(ShowList[i].Type, ShowList[i].Num, OUTPUTTYPE::警备队);
    }
}

void PoliceSuccessManager::ShowDropMoney() {
    auto team = PlayerManager::Instance.get();
    float found = team ? float(std::exchange(team->bossmoney, 0)) : 0;
    int gold = int(found * VipTowerSys::GetVipBouns().coinMulitple);
    PoliceDropCoin->text = withCommas(gold);
    ItemsManager::Instances()->AddItems(AllItems::金币, gold, OUTPUTTYPE::警备队);
}

void PoliceSuccessManager::BtnExit() {
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);  // it was only looked at
    Levels::Instance()->ExitLevel(false);
}

void PoliceSuccessManager::_OnPanelHidden() {
    CurrentPlay::IsFailPanel = CurrentPlay::IsSweep = CurrentPlay::IsSuccessPanel = false;
    Tip->object()->hide();
}
