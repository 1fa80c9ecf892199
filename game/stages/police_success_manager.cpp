#include "game/stages/police_success_manager.h"

#include "game/flow/current_play.h"
#include "game/flow/levels.h"
#include "game/flow/lookups.h"
#include "game/stages/victories.h"
#include "game/ui/goods_tip.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(PoliceSuccessManager, fields(PoliceDropParent, PoliceDropCoin, Tip), calls(BtnExit))

void PoliceSuccessManager::_OnPanelCreated() {
    PoliceDropList = PoliceDropParent->allBelow<PrizeUI>(Hidden::With);
    Tip->serve(PoliceDropList,
               [this](int i) { return i < int(drops.size()) ? Lookups::GetItmeName(drops[size_t(i)].ID) : ""; });
}

void PoliceSuccessManager::_OnPanelShown() {
    const Shared<Victory> brought = Play::now->victory ? Play::now->victory : examplePlay().victory;
    drops = brought->drops;
    PoliceDropCoin->text = withCommas(brought->gold);
    for (size_t i = 0; i < PoliceDropList.size(); i++) {
        PoliceDropList[i]->object()->setActive(i < drops.size());
        if (i < drops.size()) PoliceDropList[i]->show(drops[i].ID, drops[i].Num);
    }
}

void PoliceSuccessManager::BtnExit() {
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);  // it was only looked at
    Levels::Instance()->ExitLevel(false);
}

void PoliceSuccessManager::_OnPanelHidden() { Tip->object()->hide(); }
