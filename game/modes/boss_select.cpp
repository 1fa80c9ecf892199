/*
 * Presents the guard's boss and the world boss of the day with the fights left for each, and leads
 * to their pages. The select panel draws from the guard's rules and the world boss's saved data;
 * the invitation window shows the world boss alone and leads back to the select panel through the
 * main panel. Both redraw when TimeDataManager::ClearData fires.
 */
#include "game/modes/boss_select.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/modes/boss_data.h"
#include "game/modes/guard_mode.h"
#include "game/modes/world_boss.h"
#include "game/sdk/q_base_data.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<bool> WorldBossChallenge_Window::showChargeWindow;

DESCRIBE_TYPE(BossSelectPanel, fields(GuardBoss, WorldBoss, GuardKind, GuardTries, BossTitle, BossTries, GuardIcon),
              calls(BtnOfSelectBoss))
DESCRIBE_TYPE(WorldBossChallenge_Window, fields(Boss, BossTitle, BossText),
              calls(BtnOfViewRole, BtnOfToFight, ButtonOfExit))

void BossSelectPanel::_OnPanelShown() {
    listen(TimeDataManager::ClearData, &BossSelectPanel::refresh);
    // A higher VIP level can raise the guard's allowance, so the printed counts must be drawn
    // again.
    listen(VipTowerSys::OnVipUpgradeEvent, &BossSelectPanel::refresh);
    refresh();
}

void BossSelectPanel::refresh() {
    constexpr int kGuardBoss = 5206;
    GuardBoss->present(*RoleDataManager::FindRoleNotClone(kGuardBoss));
    WPoliceManager::showRule(GuardKind, GuardIcon);
    GuardTries->text = fillIn("今日剩余 {0}/{1} 次", WSetTeamManager::fightsLeft(), WSetTeamManager::allowance());
    // The saved data is read first, because remainNum below is a stored value and not a call that
    // loads it.
    WorldBossRedyPanel::ReadData();
    auto boss = WorldBossRedyPanel::bossOfToday();
    WorldBoss->present(*RoleDataManager::FindRoleNotClone(boss->RoleId));
    BossTitle->text = boss->Info;
    BossTries->text = fillIn("今日剩余 {0}/{1} 次", *WorldBossRedyPanel::remainNum, WorldBossRedyPanel::kFightsADay);
}

void BossSelectPanel::BtnOfSelectBoss(int i) {
    if (i == 0) ShowPanel(PanelName::WPolicePanel);
    else toWorldBoss(*this);
}
// Takes the panel as an argument because the guard's page uses this way too, so both obey the same
// switch.
void BossSelectPanel::toWorldBoss(AnyPanel& from) {
    // The default is 0, so without a value from the server the way stays open; a value of 1 closes
    // it.
    if (QBaseData::GetServerParamI("xuanchengjing", 0) == 1) return sayTip("暄铖靖挑战功能暂时关闭!");
    from.ShowPanel(PanelName::WorldBossReadyPanel);
}

void WorldBossChallenge_Window::_OnPanelShown() {
    listen(TimeDataManager::ClearData, &WorldBossChallenge_Window::refresh);
    refresh();
}
void WorldBossChallenge_Window::refresh() {
    auto boss = WorldBossRedyPanel::bossOfToday();
    auto hero = RoleDataManager::FindRoleNotClone(boss->RoleId);
    Boss->present(*hero);
    BossTitle->text = boss->Info;
    BossText->text = hero->Describe;
}
void WorldBossChallenge_Window::BtnOfViewRole() {
    HidePanelSelf();
    UIManagerBase::Instances()->OpenPanel(PanelName::HerosMapPanel);
}
void WorldBossChallenge_Window::BtnOfToFight() {
    HidePanelSelf();
    // With a main panel alive it jumps on to the boss page. Otherwise the main panel is opened and
    // the player goes on from there.
    if (auto hub = MainPanelManager::Instance()) hub->InterfaceJump(PanelName::BossSelectPanel);
    else UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
}
