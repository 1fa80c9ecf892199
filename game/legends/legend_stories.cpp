/*
 * Drives the two story pages that legendary heroes share: a list of stages, and the page before a
 * fight. Choosing an open stage stores its picture, number and place in the static fields of
 * StoryReady and then opens the story's ready page, which reads them when shown. From there the
 * fight starts through Levels with the chosen stage and team. Both pages ask the story for the
 * wins left in every frame, so they follow the change of day while open.
 */
#include "game/legends/legend_stories.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/flow/levels.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/map_data_manager.h"
#include "game/ui/cells.h"
#include "game/ui/goods_info.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(StoryCell, fields(showImage, title, describ, Model, Lock, Btns))
DESCRIBE_TYPE(StoryList, fields(levels, remainNumText), calls(BtnOfSelectLevel))
DESCRIBE_TYPE(StoryReady,
              fields(missionName, Advised, missionDescrib, BossName, BossText, remainNumText, missionShow, BossFace,
                     awardIcon, Stage, missionInfo, Lights),
              optional(completeAward, Menu0), calls(BtnOfFight, BtnOfSelectHero, BtnOfSwapBox))

Global<Sprite> StoryReady::rimage;
Global<int> StoryReady::mapId, StoryReady::index;

// The first entry of BossID is the one shown; a stage without a boss makes at() throw.
static Shared<HeroData> whoWaits(const MapData& stage) { return RoleDataManager::FindRole(stage.BossID.at(0)); }

// ---- The list -----------------------------------------------------------------------------------------------------

void StoryCell::show(const MapData& stage) {
    title->text = stage.MapName;
    describ->text = stage.MapDescribe;
    HeroStage::stand(Model, *whoWaits(stage));
}
void StoryCell::open(bool isOpen) {
    Btns->grey = isOpen ? 0 : 1;
    Lock->setActive(!isOpen);
}

void StoryList::_OnPanelCreated() {
    // The cells of the page set the count, and each takes the stage at its own place. There must
    // be at least as many stages as cells.
    for (size_t i = 0; i < levels.size(); i++) levels[i]->show(*MapDataManager::getMapData(story.stages.at(i)));
}
void StoryList::_OnPanelShown() {
    // Separate from creation, because a place may have opened since the page was last shown.
    for (size_t i = 0; i < levels.size(); i++) levels[i]->open(isOpen(int(i)));
}
void StoryList::onFrame() { remainNumText->text = fillIn("今日剩余次数:{0}/5", story.winsLeft()); }  // a day may begin

void StoryList::BtnOfSelectLevel(int place) {
    if (!isOpen(place)) return tellClosed(place);
    enter(place);
}
void StoryList::enter(int place) {
    const int stage = story.stages.at(size_t(place));
    MDebug::Log("进入", stage);
    // Must come before ShowPanel, since the ready page reads the choice as it is shown.
    StoryReady::OnShow(levels.at(size_t(place))->showImage->sprite, stage, place);
    ShowPanel(story.readyPage);
}

// ---- Before the fight ---------------------------------------------------------------------------------------------

void StoryReady::OnShow(Sprite picture, int stage, int place) {
    rimage = picture;
    mapId = stage;
    index = place;
}

void StoryReady::_OnPanelShown() {
    // The choice is shared by both heroes, so the number may also be left from the other story.
    // Then the first stage is taken with an empty picture, and missionShow is hidden below.
    if (!contains(story.stages, *mapId)) OnShow({}, story.stages[0], 0);  // nobody has chosen yet
    mapData = MapDataManager::getMapData(mapId);
    missionName->text = mapData->MapName;
    Advised->text = "推荐等级 " + mapData->MapLevel;
    missionDescrib->text = mapData->MapDescribe;
    missionShow->sprite = rimage;
    missionShow->object()->setActive(bool(*rimage));
    Tile::showRow(awardIcon, mapped(mapData->DropThingsID, [](int id) { return GoodsInfo(id, 1, 0); }));
    auto boss = whoWaits(*mapData);
    Stage->present(*boss);
    // The sprite is named like the role's icon but without its "_1".
    BossFace->sprite = Lookups::GetSprite(replace(boss->RoleIcon, "_1", ""));
    BossName->text = boss->RoleName;
    BossText->text = boss->Describe;
    showOnly(Lights, index);
    if (Menu0) Menu0->set(true);
    BtnOfSwapBox(0);
    refresh();
}

// Keeps the values it has drawn, for onFrame to compare with. An override has to call this one
// too: otherwise they stay old and onFrame refreshes in each frame after a change.
void StoryReady::refresh() {
    remainNum = story.winsLeft();
    shownAward = awardState();
    remainNumText->text = fillIn("今日剩余:{0}次", remainNum);
}
void StoryReady::onFrame() {
    if (remainNum != story.winsLeft() || shownAward != awardState()) refresh();
}

// completeAward is optional in the page, so tab 1 may have nothing to show.
void StoryReady::BtnOfSwapBox(int tab) {
    missionInfo->setActive(tab == 0);
    if (completeAward) completeAward->setActive(tab == 1);
}
void StoryReady::BtnOfSelectHero() { ShowPanel(PanelName::TeamPanel); }

// Wins left are tested before the team, so on a day that is used up the player isn't sent to
// choose heroes first.
void StoryReady::BtnOfFight() {
    auto& team = FightTeam::Instance()->ToPlayRole;
    if (story.winsLeft() < 1) return sayTip("今日挑战次数已用尽!");
    if (UIGameManager::IsListEmpty(team)) return sayTip("请选择出战的英雄");
    MDebug::Log("mapid", *mapId);
    Levels::Instance()->enter({.kind = story.kind, .stage = mapId, .team = team});
}
