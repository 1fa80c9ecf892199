/*
 * Prepares a prison fight: it shows the chosen stage and its possible drops, checks that a team
 * stands ready and hands stage, team and stake to Levels. The stage is kept in curPrisonData,
 * which callers set before the page opens and which enter reads again at the end.
 */
#include "game/modes/prison_ready.h"

#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/flow/levels.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/modes/universe_prison.h"
#include "game/stages/fight_start.h"
#include "game/stages/map_data.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<Shared<MapData>> WPrisonReadyManager::curPrisonData;
Global<Rows<CardData>> WPrisonReadyManager::cardList;
DESCRIBE_TYPE(WPrisonReadyManager, fields(readyMissionUI, Fragment, StartFight),
              calls(ClickStarFight, ClickReplaceHero))

void WPrisonReadyManager::_OnPanelShown() {
    // If no stage was set, the first of the wanted list is used, and it stays set for later
    // openings.
    if (!curPrisonData.get()) {
        WantedList wanted;
        wanted.ReadData();
        curPrisonData = wanted.PrisonDataList[0];
    }
    const MapData& stage = *curPrisonData.get();
    readyMissionUI->show(stage, cardList);
    // Hidden when the chance of fragments is 0.
    Fragment->object()->setActive(stage.DropDebrisProbability > 0);
    Fragment->showGoods(stage.DropDebrisID);
    StartFight->cost(8);
}

void WPrisonReadyManager::ClickReplaceHero() { ShowPanel(PanelName::TeamPanel); }

void WPrisonReadyManager::ClickStarFight() {
    if (UIGameManager::IsListEmpty(FightTeam::Instance()->ToPlayRole)) return sayTip("请选择出战的英雄");
    // enter is passed on as the follow-up, so that paid() is read there and not before the start
    // is settled.
    StartFight->begin({this, &WPrisonReadyManager::enter});
}

void WPrisonReadyManager::enter() {
    SendPageJumpManager::Instance()->SendPageJump(std::string("宇宙监狱战斗场景"));
    Levels::Instance()->enter({.kind = FROMTYPE::监狱,
                               .stage = curPrisonData.get()->MapID,
                               .team = FightTeam::Instance()->ToPlayRole,
                               .stake = StartFight->paid()});
}
