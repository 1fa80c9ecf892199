/*
 * Hangs wanted stages on the prison's wall as posters and draws new ones when their time is up.
 * WantedList holds the stages and the time of the draw, and keeps both in one save slot.
 * WPrisonManager reads it when the panel opens, has each PrisonMissionUI fill in its poster and
 * looks at the countdown on every frame. A click hands the stage and its cards to
 * WPrisonReadyManager. A win comes back through wonPrison, which sets today's flag and counts for
 * the achievement.
 */
#include "game/modes/universe_prison.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/ads_mail/krnsdk.h"
#include "game/battle/config_data.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/flow/hub_entries.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/modes/prison_ready.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/victories.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/daily_modes.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(PrisonMissionUI, fields(missionName, Crime, boosName, boosName_two, boosLevel, refrshTime, boosNature,
                                      boosStar, bgImgs, Model, prizeList))
DESCRIBE_TYPE(WPrisonManager, fields(prisonMissionUIList), calls(OnClickWanted))

static const DailyMode prisonToday(PanelName::WPrisonPanel, [] { return DailyMode::Tries(); });

// ---- Who is wanted ------------------------------------------------------------------------------------------------

constexpr auto kPrisonSlot = SaveKey::SAVE_WPD_DATA;

// The slot holds the map ids and the time of the draw, as in 31_35_40 followed by a comma and the
// date. New posters are drawn if a stage is unknown or out of range, if the time is up, or if more
// time is left than a full turn, which happens when the clock has been set back.
void WantedList::ReadData() {
    SavedValues saved(kPrisonSlot, SaveDataManager::GetGameArchiveDic(kPrisonSlot), ",", 2);
    PrisonDataList = mapped(saved.numbers(0, "_", 3), MapDataManager::getMapData);
    currentTime = saved.date(1);
    const bool areWanted = std::ranges::all_of(
        PrisonDataList, [](auto& stage) { return stage && stage->MapID >= MinMapNum && stage->MapID <= MaxMapNum; });
    if (!areWanted || secondsLeft() <= 0 || secondsLeft() > updateTime) GetRandomPrisonData();
}

// With an updateTime of 3600, a draw 600 seconds ago leaves 3000. A draw that lies 600 seconds in
// the future gives 4200, which ReadData refuses.
int WantedList::secondsLeft() const {
    return updateTime - int((TimeDataManager::NowTime() - currentTime).totalSeconds());
}

void WantedList::GetRandomPrisonData() {
    // Has to be asked before the save below fills the slot. The very first posters are limited to
    // stages of MapLevel 20.
    const bool isFirst = SaveDataManager::GetGameArchiveDic(kPrisonSlot).empty();
    Rows<MapData> all;
    for (int id = MinMapNum; id <= MaxMapNum; id++) all.push_back(MapDataManager::getMapData(id));
    // The list changes while the loop runs, so each draw leaves out the stages drawn just before
    // it as well as those still waiting to be replaced. No two posters are alike in the end.
    for (auto& place : PrisonDataList)  // those who still hang there don't come again at once
        place = Random::of(filtered(all, [&](auto& stage) {
            return !contains(PrisonDataList, stage) && (!isFirst || stage->MapLevel == "20");
        }));
    std::ranges::stable_sort(PrisonDataList, {}, [](auto& stage) { return stage->MapLevel; });
    currentTime = TimeDataManager::NowTime();
    SaveDataManager::SaveData(kPrisonSlot, join(mapped(PrisonDataList, [](auto& stage) { return stage->MapID; }), "_") +
                                               "," + currentTime.text());
}

// ---- The posters --------------------------------------------------------------------------------------------------

Shared<HeroData> PrisonMissionUI::bossOf(const MapData& stage) {
    // The stage needs at least one BossID, as at() throws without it.
    return RoleDataManager::FindRoleNotClone(stage.BossID.at(0));
}

// The stars are the grade of what he has done; whether a team can catch him is told by those who wait there.
static int strengthOf(const MapData& stage) {
    // Stage 31 with Scene1 "jail" is looked up as 31:jail:1, and the level comes from the first
    // wave of the first entry there. A stage without such an entry makes at() throw.
    const std::string area = textOf(stage.MapID) + ":" + stage.Scene1 + ":1";
    return ConfigData::Instance()->SceneInfoData.at(area).at(0).waves.at(0).level;
}

void PrisonMissionUI::show(const MapData& stage, const Rows<CardData>& cards) {
    auto boss = bossOf(stage);
    // MapLevel 20 gives two stars.
    const int stars = readInt(stage.MapLevel, 0) / 10;
    missionName->text = stage.MapName;
    Crime->text = stage.MapDescribe;
    boosName->text = "通缉：" + boss->RoleName;
    boosName_two->text = "名称：" + boss->RoleName;
    boosLevel->text = fillIn("等级：{0}", strengthOf(stage));
    boosNature->sprite = Lookups::Instance()->Tags.at(size_t(boss->AttackType));
    AnyPanel::SetShowStar(boosStar, stars);
    // The division drops the remainder: two or three stars show the first background, four or five
    // the second, and one star shows none.
    for (size_t i = 0; i < bgImgs.size(); i++) bgImgs[i]->setActive(stars / 2 == int(i) + 1);
    HeroStage::stand(Model, *boss);
    for (size_t i = 0; i < prizeList.size(); i++) {
        // An earlier stage with fewer cards may have hidden this tile, so hidden ones are searched
        // too.
        auto face = prizeList[i]->below<Tile>(Hidden::With);
        face->object()->setActive(i < cards.size());
        if (i < cards.size()) face->showCard(*cards[i]);
    }
}

void WPrisonManager::_OnPanelShown() {
    // Has to come before show(), which takes a stage from the list for each poster.
    wanted.ReadData();
    show();
    KRNSDK::ShowAdAndVideo(9);
}

void WPrisonManager::show() {
    // Emptied first, so that the cards at an index belong to the poster at the same index.
    // OnClickWanted relies on that.
    RewardCardList.clear();
    for (size_t i = 0; i < prisonMissionUIList.size(); i++) {
        const MapData& stage = *wanted.PrisonDataList.at(i);
        RewardCardList.push_back(mapped(MapDataManager::getDropItem(stage),
                                        [](auto& drop) { return CardDataManager::getCardData(drop.ID); }));
        prisonMissionUIList[i]->show(stage, RewardCardList.back());
    }
}

void WPrisonManager::onFrame() {
    // The draw sets currentTime to now, so the countdown starts again from updateTime and the next
    // frame doesn't draw once more.
    if (wanted.secondsLeft() <= 0) {
        wanted.GetRandomPrisonData();
        show();
    }
    for (auto& poster : prisonMissionUIList)
        poster->tellTime("剩余时间:" + TimeDataManager::CountDown(wanted.secondsLeft()));
}

void WPrisonManager::ChangeMission() {
    WantedList others;
    // Read first, so that the draw knows who hangs there now. The new list is saved even without a
    // wall, which then reads it when it opens; a wall that is shown gets a copy at once.
    others.ReadData();
    others.GetRandomPrisonData();
    auto wall = Instance();
    if (!wall || !wall->object()->shown()) return;
    wall->wanted = others;
    wall->show();
}

void WPrisonManager::OnClickWanted(int wantedCircularIndex) {
    if (!TimeDataManager::requireTime()) return;
    // Both are set before the panel is shown, since ShowPanel carries neither the stage nor the
    // cards.
    WPrisonReadyManager::curPrisonData = wanted.PrisonDataList.at(size_t(wantedCircularIndex));
    WPrisonReadyManager::cardList = RewardCardList.at(size_t(wantedCircularIndex));
    ShowPanel(PanelName::WPrisonReadyPanel);
}

// ---- A win --------------------------------------------------------------------------------------------------------

constexpr const char* SAVE_TODAY_PRISON = "ttp";

// A flag and not a count: further wins on the same day leave it at 1, until ClearData removes it.
void WPrisonManager::OnSuccess() { settings().set(SAVE_TODAY_PRISON, 1); }
int WPrisonManager::GetTodayPrison() { return settings().integer(SAVE_TODAY_PRISON); }
void WPrisonManager::ClearData() { settings().remove(SAVE_TODAY_PRISON); }

static const AtReset newPrisonDay("WPrisonManager::ClearData", WPrisonManager::ClearData);
// Ties wins of this FROMTYPE to the flag and the achievement. The handler doesn't look at which
// stage was won.
static const VictoryOf wonPrison(FROMTYPE::监狱,
                                 {.output = OUTPUTTYPE::宇宙监狱, .energy = 8, .journey = 3, .won = [](auto&) {
                                      WPrisonManager::OnSuccess();
                                      AchievementDataManager::Instance()->CountFinishPrisionTimes();
                                  }});
