#include "game/stages/fighting_panel_manager.h"

#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "engine/screen/widget.h"
#include "game/battle/combatants/player_manager.h"
#include "game/core/data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/levels.h"
#include "game/flow/lookups.h"
#include "game/flow/main_panel.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/map_data.h"

Global<float> FightingPanelManager::GameTime;
Global<int> FightingPanelManager::ReviveNum;
Global<std::vector<GoodsInfo>> FightingPanelManager::GetItemInGame;
Global<Shared<HeroData>> FightingPanelManager::DisorderlyRole;

DESCRIBE_TYPE(FightingPanelManager, fields(SceneName, RoleName, RoleLevel, RoleHead, KeysTip, TapTip),
              calls(BtnOfAttack, BtnOfSetting, BtnOfExit))

Shared<HeroData> FightingPanelManager::Leader() {
    constexpr int kTeacher = 5002;
    auto& team = RoleDataManager::Instance()->FightRoleList;
    return team.empty() || !team[0] ? RoleDataManager::FindRoleNotClone(kTeacher) : team[0];
}

void FightingPanelManager::_OnPanelShown() {
    GameTime = float(Clock::real());
    ReviveNum = 0;
    GetItemInGame->clear();
    BtnOfChangeControl(PlayerManager::isClickMove);
    auto leader = Leader();
    auto stage = DataManager::Instance()->MapDatas[CurrentPlay::CurrentLevel];
    SceneName->text = stage ? stage->MapName : leader->RoleName;
    RoleName->text = leader->RoleName;
    RoleLevel->text = "Lv." + textOf(leader->Level);
    RoleHead->sprite = Lookups::GetSprite(leader->RoleIcon);
    if (CurrentPlay::gameType == GameType::Tutorial) MainPanelManager::SetTutorial("FirstCG", 1);
}

void FightingPanelManager::BtnOfAttack() { sendMessage("Hero", "Strike", ""); }
void FightingPanelManager::BtnOfSetting() { ShowPanel(PanelName::Setting_Window); }
void FightingPanelManager::BtnOfExit() { Levels::Instance()->ExitLevel(false); }

void FightingPanelManager::BtnOfChangeControl(bool beClick) {
    PlayerManager::isClickMove = beClick;
    TapTip->setActive(beClick);
    KeysTip->setActive(!beClick);
}
