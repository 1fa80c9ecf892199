#include "game/stages/fighting_panel_manager.h"

#include "engine/screen/widget.h"
#include "game/battle/combatants/player_manager.h"
#include "game/core/data_manager.h"
#include "game/flow/main_panel.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/stages/map_data.h"

DESCRIBE_TYPE(FightingPanelManager, fields(SceneName, KeysTip, TapTip), calls(BtnOfSetting, BtnOfExit))

void FightingPanelManager::_OnPanelShown() {
    GameTime = float(Clock::real());
    ReviveNum = 0;
    GetItemInGame->clear();
    BtnOfChangeControl(PlayerManager::isClickMove);
    if (auto stage = DataManager::Instance()->MapDatas[UIGameManager::CurrentLevel]) SceneName->text = stage->MapName;
    if (UIGameManager::gameType == GameType::Tutorial) MainPanelManager::SetTutorial("FirstCG", 1);
}

void FightingPanelManager::BtnOfSetting() { ShowPanel(PanelName::Setting_Window); }
void FightingPanelManager::BtnOfExit() { UIGameManager::Instance()->ExitLevel(false); }

void FightingPanelManager::BtnOfChangeControl(bool beClick) {
    PlayerManager::isClickMove = beClick;
    TapTip->setActive(beClick);
    KeysTip->setActive(!beClick);
}
