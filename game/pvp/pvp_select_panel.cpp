#include "game/pvp/pvp_select_panel.h"

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/core/panel_name.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/items/items_manager.h"
#include "game/pvp/arena_week.h"
#include "game/pvp/leaderboards.h"
#include "game/pvp/multi_pvp_hero_panel.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/sdk/send_data.h"
#include "game/ui/tile.h"

static const AtReset newGiftDay("PvpSelectPanelManager::ClearData", PvpSelectPanelManager::ClearData);
DESCRIBE_TYPE(PvpSelectPanelManager, fields(FightsLeft, HonourDay), calls(BtnOfSeletPVP))
DESCRIBE_TYPE(HonourBattleWindow, fields(goods), calls(BtnOfToMultiPvp, BtnOfNextPage))

static const GoodsGiver honourOfArena(GiverTurn::Arena,
                                      {.page = {PanelName::PvpSelectPanel},
                                       .gives = only({AllItems::荣誉币}),
                                       .later = onceOpen(PanelName::PvpSelectPanel, "去竞技场就能赢到")});

int PvpSelectPanelManager::GetOpenXieyuedaiGiftNum() { return settings().integer(RECORD_OPEN_XIEYUEDAI_GIFT_NUM); }
void PvpSelectPanelManager::SaveOpenXieyuedaiGiftNum() {
    settings().set(RECORD_OPEN_XIEYUEDAI_GIFT_NUM, GetOpenXieyuedaiGiftNum() + 1);
}
void PvpSelectPanelManager::ClearData() { settings().remove(RECORD_OPEN_XIEYUEDAI_GIFT_NUM); }

void PvpSelectPanelManager::_OnPanelShown() {
    logInfo("进入PVP界面调用数据监测");
    SendData::SendDatas(100);
    auto items = ItemsManager::Instance();
    SendRankInfo::SendRankData(RANK_TYPE::diamond_sum, items->GetItems(AllItems::钻石));
    SendRankInfo::SendRankData(RANK_TYPE::diamond_weekly_consume, items->GetWeeklyDiamondConsume());
    listen(TimeDataManager::ClearData, &PvpSelectPanelManager::refresh);
    refresh();
}
void PvpSelectPanelManager::refresh() {
    FightsLeft->text = fillIn("今日剩余 {0} 次", PVPDataManager::ReadChallengeNum());
    const bool hasTeam = MultiPVPManager::CheckCanUseHeros().size() >= MultiPvpHeroPanel::TEAM_COUNT;
    HonourDay->text = !hasTeam ? "需要三位40级的英雄" : ArenaWeek::isWeekend() ? "周末不限次数" : "每天十胜或三负为止";
}

void PvpSelectPanelManager::BtnOfSeletPVP(int id) {
    if (id) return ShowPanel(PanelName::MultiPvp);
    if (!ArenaWeek::isSettling()) ShowPanel(PanelName::PVPMainPanel);
}

void HonourBattleWindow::_OnPanelShown() {
    for (size_t i = 0; i < goods.size(); i++)
        goods[i]->showGoods(
            int(std::array{AllItems::钻石, AllItems::金币, AllItems::高级经验芯片, AllItems::荣誉币}.at(i)));
}
void HonourBattleWindow::BtnOfToMultiPvp() {
    HidePanelSelf();
    InterfaceJump(PanelName::MultiPvp);
}
