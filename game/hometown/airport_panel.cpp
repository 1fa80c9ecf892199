/*
 * Shows the board with the errands and the window with what a team brought home. The panel derives
 * from AirportMissions and works on the same static list. Opening it reads the list, applies the
 * clock and draws through begin(); onFrame repeats the first two and redraws as much as differs
 * from shownStates. The one button sends a team or claims, depending on the state of the chosen
 * errand. A claimed result is put into AirportMissionComplete::shown, from which that window plays
 * its bars and fragments.
 */
#include "game/hometown/airport_panel.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/popups.h"
#include "game/heroes/role_data_manager.h"
#include "game/hometown/airport_data.h"
#include "game/hometown/errand_heroes.h"
#include "game/items/lookups.h"
#include "game/ui/button_effects.h"
#include "game/ui/cells.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(AirportMissionItem, fields(selectBox, Back, Rest, missionIcon, mLevel, mName, mStatus))
DESCRIBE_TYPE(AirportPanelManager,
              fields(Missions, Heroes, Sight, Board, Nobody, showSelectHeroInfo, showOnTheWay, showComplete, buttonMask,
                     Finished, currentSuccessRate, currentTotalTime, currentTotalExp, currentStatusTxt, todayRemianTime,
                     WayText, Chance, Way, AtWork, Start),
              calls(BtnOfSelectMission, BtnOfStartMission))
DESCRIBE_TYPE(AirportComleteHeroItem, fields(icon, level, expTxt, Risen, expSlider))
const PanelName AirportMissionComplete::kPanel = PanelName::AirportMissionComplete_Window;
DESCRIBE_TYPE(AirportMissionComplete, fields(heroInfoItem, debrisIcon, resultImage, MissionName, Team, Brought))

// ---- The board ----------------------------------------------------------------------------------------------------

std::string AirportPanelManager::GetStatusString(MISSION_STATE_ENUM state) {
    // The state's number is the index, so these texts and those of GetButtonString have to stay in
    // the order of the enum.
    static constexpr std::array kTexts{"", "进行中...", "任务完成", "已通关"};
    return kTexts.at(size_t(state));
}
std::string AirportPanelManager::GetButtonString(MISSION_STATE_ENUM state) {
    static constexpr std::array kTexts{"开始任务", "进行中", "完成任务", "已通关"};
    return kTexts.at(size_t(state));
}

void AirportMissionItem::show(int mission, bool isChosen) {
    // The index must be below count(), since the row and the entry are both fetched with at().
    const auto& errand = AirportMissions::row(mission);
    const auto state = AirportMissions::airportMissionDataList->at(size_t(mission)).state;
    selectBox->setActive(isChosen);
    missionIcon->sprite = Lookups::GetSprite("errand" + textOf(errand.ID));
    mName->text = errand.Name;
    mLevel->text = "等级:" + textOf(errand.NeedLevel);
    mStatus->text = AirportPanelManager::GetStatusString(state);
    Back->setActive(state == MISSION_STATE_ENUM::完成2);
    Rest->setActive(state == MISSION_STATE_ENUM::通过3);
}

void AirportPanelManager::_OnPanelCreated() {
    Sight->join(Heroes);
    // Nothing in the panel calls showTeam directly: chance, button and team are redrawn when
    // Heroes raises changed.
    Heroes->changed.add(this, &AirportPanelManager::showTeam);
}

void AirportPanelManager::_OnPanelShown() {
    Popups::IsOpenActivityWindow(6);
    // begin() draws from the states, so they are read and brought up to date first, in this order.
    ReadMissionStateData();
    DealMissionStateData();
    begin();
}
void AirportPanelManager::begin() {
    Board->setActive(count() > 0);
    Nobody->setActive(!count());
    // With no errands the upper bound would be -1, below the lower one, which clamp doesn't allow;
    // so the index stays 0 and nothing is drawn from it. With 4 errands a choice of 6 becomes 3.
    beselectMissionID = std::clamp(beselectMissionID, 0, std::max(0, count() - 1));
    shownStates = states();
    if (count()) RefreshUI();
}

std::vector<MISSION_STATE_ENUM> AirportPanelManager::states() const {
    auto all = mapped(*airportMissionDataList, [](auto& mission) { return mission.state; });
    all.resize(size_t(count()));  // a save may have more than there are
    return all;
}

void AirportPanelManager::showMissions() {
    // Remembered at each redraw, or onFrame would find the same difference again in every frame.
    shownStates = states();
    Missions->setRows(count(), [this](int i, ObjectRef row) {
        row->get<AirportMissionItem>()->show(i, i == beselectMissionID);
        // Rows are set again at each redraw; only() leaves the button one handler, where adding
        // would pile them up.
        row->get<Button>()->click.only(this, [this, i] { BtnOfSelectMission(i); });
    });
}
// All that there is to see; nobody is chosen any more.
void AirportPanelManager::RefreshUI() {
    showMissions();
    SetMissionBaseUI();
    RefreshMissionUI();
}

void AirportPanelManager::BtnOfSelectMission(int missionID) {
    // A click on the errand that is chosen already does nothing, so the team picked for it stays.
    if (std::exchange(beselectMissionID, missionID) != missionID) RefreshUI();
}

void AirportPanelManager::SetMissionBaseUI() {
    const AirportData& errand = row(beselectMissionID);
    Sight->show(errand.PicName, errand.Name, errand.Describe);
    currentTotalTime->text = textOf(errand.Time) + "分钟";
    currentTotalExp->text = textOf(errand.AwardExp);
}

void AirportPanelManager::RefreshMissionUI() {
    using enum MISSION_STATE_ENUM;
    const auto state = selected().state;
    showSelectHeroInfo->setActive(state == 未开始0);
    // The same view serves a team on its way and one that is back; showTimes tells them apart by
    // its text.
    showOnTheWay->setActive(state == 进行中1 || state == 完成2);
    showComplete->setActive(state == 通过3);
    for (auto& part : AtWork) part->setActive(state != 通过3);
    buttonMask->setActive(state == 进行中1);
    Finished->setActive(state == 完成2);
    currentStatusTxt->text = GetButtonString(state);
    const auto busy = away();
    // Leaves out heroes on every errand, not just the chosen one, including those who are back but
    // not claimed.
    Heroes->offer(filtered(strongestFirst(), [&](auto& hero) { return !contains(busy, hero->heroID()); }));
    showTimes();
}

static Shared<HeroData> heroOf(int id) {
    // A null stands for an empty place, both for the id 0 and for a hero who isn't found.
    return id ? RoleDataManager::Instance()->FindRoleInRolelistForTies(id) : nullptr;
}
void AirportPanelManager::showTeam() {
    using enum MISSION_STATE_ENUM;
    const auto& mission = selected();
    const bool isHere = mission.state == 未开始0;
    // An unstarted errand needs at least one hero, and one under way can't be pressed until the
    // team is back.
    const bool canPress = isHere ? Heroes->isAnybody() : mission.state == 完成2;
    showReady(Start, canPress);
    // Before the start the chance follows the picked team, cut to whole percent just as send does
    // it, so the number shown is the one that will be stored. Afterwards the stored one counts.
    const int percent = isHere ? int(chance(Heroes->team, row(beselectMissionID).NeedLevel) * 100) : mission.prob;
    currentSuccessRate->text = textOf(percent) + "%";
    Chance->amount = float(percent) / 100;
    const char* move = mission.state == 进行中1 ? "Run" : mission.state == 完成2 ? "Win" : "Idle";
    Sight->Team->show(isHere ? Heroes->team : mapped(mission.heroID, heroOf), move);
}

void AirportPanelManager::BtnOfStartMission() {
    // send and claim both go by the present time, so neither is begun without it.
    if (!TimeDataManager::requireTime()) return;
    using enum MISSION_STATE_ENUM;
    switch (selected().state) {
        case 未开始0:
            if (!Heroes->isAnybody()) return sayTip("请选择要上阵的英雄!");
            send(beselectMissionID, Heroes->team);
            break;
        case 完成2:
            // Set until the callback has run, so a second press during the saving claims nothing.
            if (std::exchange(isTelling, true)) return;  // one after the other
            // claim runs at once, while the capture is made; only the window waits for the saving.
            // RefreshUI below therefore finds the errand already claimed.
            settings().whenSaved(Action<bool>(this, [this, result = claim(beselectMissionID)](bool) {
                isTelling = false;
                // If the panel was closed meanwhile the window is skipped; what was brought has
                // been given by then.
                if (active()) ShowPanel<AirportMissionComplete>(result);
            }));
            break;
        default: return sayTip("任务进行中");
    }
    RefreshUI();
}

// ---- Time ---------------------------------------------------------------------------------------------------------

void AirportPanelManager::onFrame() {
    ReadMissionStateData();  // the player may have a level more
    DealMissionStateData();
    const auto now = states();
    const size_t chosen = size_t(beselectMissionID);
    // The sizes are checked because either list may be shorter than the choice. When the first
    // errands appear shownStates is empty, so this is false and begin() also swaps Nobody for
    // Board.
    const bool isSame = chosen < now.size() && chosen < shownStates.size() && now[chosen] == shownStates[chosen];
    // If the chosen errand is as it was, only the list is redrawn and the picked team stays. A
    // full redraw would offer the heroes anew and lose it.
    if (now != shownStates) isSame ? showMissions() : begin();
    if (count()) showTimes();
}

void AirportPanelManager::showTimes() {
    using enum MISSION_STATE_ENUM;
    const int seconds = row(beselectMissionID).Time * 60;
    const auto state = selected().state;
    // Before the start the whole duration is shown; once the team is back nothing is left.
    const int left = state == 未开始0 ? seconds : state == 进行中1 ? secondsLeft(beselectMissionID) : 0;
    Sight->Time->text = TimeDataManager::CountDown(left);
    WayText->text = state == 完成2 ? "队伍回来了！" : "还在路上";
    // Grows from 0 to 1: of 30 minutes, 450 seconds left give 1 - 450 / 1800 = .75.
    Way->amount = 1 - float(left) / float(seconds);
    todayRemianTime->text = TimeDataManager::CountDownOfDay();
}

// ---- Back home ----------------------------------------------------------------------------------------------------

Global<AirportResult> AirportMissionComplete::shown;

void AirportMissionComplete::_OnPanelShown() {
    constexpr float kFragments = .5f;
    const AirportResult& result = *shown;
    MissionName->text = result.airportData ? result.airportData->Name : "";
    // The number of the grade is the index of its image, so resultImage has to be in that order.
    showOnly(resultImage, int(result.completeState));
    for (size_t i = 0; i < heroInfoItem.size(); i++) {
        // Places beyond the heroes who came back are hidden and not filled, as there is no entry
        // for them.
        heroInfoItem[i]->object()->setActive(i < result.heroes.size());
        if (i < result.heroes.size()) heroInfoItem[i]->show(result.heroes[i], result.experience);
    }
    Team->show(mapped(result.heroes, [](auto& back) { return back.hero; }),
               result.completeState == COMPLETE_STATE_ENUM::失败0 ? "Dizzy" : "Win");
    Brought->setActive(!result.debris.empty());
    // Hidden at first, or tiles from an earlier result could be seen until SetDebrisShow runs.
    for (auto& tile : debrisIcon) tile->object()->hide();
    DelayAction(kFragments, {this, &AirportMissionComplete::SetDebrisShow});
}

void AirportMissionComplete::SetDebrisShow() {
    constexpr float kPace = .12f;
    Tile::showRow(debrisIcon, shown->debris);
    for (size_t i = 0; i < debrisIcon.size(); i++) {
        ObjectRef tile = debrisIcon[i]->object();
        // Starts from nothing and grows after a delay by position: the third tile waits .24
        // seconds.
        tile->setScale(0);
        scaleTo(tile, {1, 1, 1}, .25f).delay(kPace * float(i)).ease(Ease::OutBack);
    }
}

// The numbers are those from before; the bar tells how he has grown since.
void AirportComleteHeroItem::show(const AirportResult::Hero& before, int experience) {
    constexpr float kFull = .2f, kOnward = .5f;
    const HeroData& hero = *before.hero;
    // The hero already has his new level here, so comparing it with the one noted before tells
    // whether he rose.
    const bool isAtEnd = hero.Level >= hero.MaxLevel(), hasRisen = hero.Level > before.level;
    icon->showHero(hero);
    icon->showLevel(before.level);
    level->text = "等级:" + textOf(before.level);
    expTxt->text = textOf(int(before.way * 100)) + "%";
    // A rise is told first, so a hero who has just reached the last level reads 升到 and not 已满级.
    Risen->text = hasRisen ? "升到" + textOf(hero.Level) + "级" : isAtEnd ? "已满级" : "经验 +" + textOf(experience);
    Risen->object()->hide();
    expSlider->amount = before.way;
    const float now = AirportResult::wayToNext(hero);
    // After a rise the bar runs in two steps: from .6 it fills to 1, is emptied and goes on to the
    // new .2. Without one it goes straight to its new place, and at the last level it stays full.
    // Several levels at once still make a single round.
    fillTo(expSlider, isAtEnd || hasRisen ? 1 : now, kFull)
        .onDone(Action<>(this, [this, isAtEnd, hasRisen, now, experience] {
            // Appears once the first filling has ended, and not at all if the errand gave no
            // experience.
            Risen->object()->setActive(experience > 0);
            if (isAtEnd || !hasRisen) return;
            expSlider->amount = 0;
            fillTo(expSlider, now, kOnward);
        }));
}
