/*
 * Shows what a guard fight brought in, taken from the victory of the current play, or from an
 * example when there is none. The prize cells are gathered once, hidden ones too, when the panel
 * is created; Tip gets them with the drops at every showing.
 */
#include "game/stages/police_success_manager.h"

#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/levels.h"
#include "game/stages/victories.h"
#include "game/ui/goods_tip.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(PoliceSuccessManager, fields(PoliceDropParent, PoliceDropCoin, Tip), calls(BtnExit))

void PoliceSuccessManager::_OnPanelCreated() { PoliceDropList = PoliceDropParent->allBelow<PrizeUI>(Hidden::With); }

void PoliceSuccessManager::_OnPanelShown() {
    const Shared<Victory> brought = Play::now->victory ? Play::now->victory : examplePlay().victory;
    PoliceDropCoin->text = withCommas(brought->gold);
    Tip->show(PoliceDropList, brought->drops);
}

void PoliceSuccessManager::BtnExit() {
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);  // it was only looked at
    Levels::Instance()->ExitLevel(false);
}

void PoliceSuccessManager::_OnPanelHidden() { Tip->object()->hide(); }
