/*
 * Shows one mission chain as a list with the details of a selected mission, and lets the player
 * work on it and claim its reward. show binds the chain, and everything else reads progress from
 * it; only the selected place, shown, is kept here. The present mission goes from InProgress to
 * Met to Finished, and the buttons follow that state. After a claim, refresh rebuilds hero, list
 * and details from the chain.
 */
#include "game/legends/mission_board.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/core/panel_name.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/legends/legend_data.h"
#include "game/shop_events/shop_hub.h"
#include "game/tasks/goal_ways.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(MissionChild, fields(missionName, Number, select, mask, Passed))
DESCRIBE_TYPE(MissionBoard,
              fields(missionPanel, completePanel, startButton, getAwardButton, completedButton, Stage, Missions,
                     missionName, missionInfo, missionProgress, awardNum, Done, awardImage),
              calls(BtnOfSelectMission, BtnOfBeginMission, BtnOfGetAward))

// ---- The list -----------------------------------------------------------------------------------------------------

void MissionChild::show(const std::string& name, int place, int present) {
    missionName->text = name;
    Number->text = textOf(place + 1);
    Passed->setActive(place < present);
    mask->setActive(place > present);
}

void MissionBoard::show(const MissionChain& of, PanelName whereTowersAre) {
    chain = &of;
    towers = whereTowersAre;
    // The chain is brought up to date before the page reads its progress.
    chain->refresh();
    refresh();
    constexpr int kBefore = 2;  // that are still in view
    // With the present mission at 10 the list starts at 8; at 1 it would be -1, so max keeps it at
    // 0.
    Missions->jumpTo(std::max(0, progress().ID - kBefore));
}

void MissionBoard::refresh() {
    const bool isOver = progress().state == EpicMissionSaveData::Finished;
    Stage->present(*RoleDataManager::Instance()->FindRoleInRolelist(chain->kind.hero));
    Missions->setRows(int(chain->missions().size()), {this, &MissionBoard::fill});
    // Has to come before the two panels are set: selecting a mission shows missionPanel and hides
    // completePanel, which would undo the view of a finished chain.
    BtnOfSelectMission(progress().ID);
    missionPanel->setActive(!isOver);
    completePanel->setActive(isOver);
    object()->above<AnyPanel>()->object()->child("Afterwards")->setActive(isOver);
}

// Sets each mark whether on or off, since a row may have shown another mission before. The click
// handler takes place by value and so keeps the number it was made with.
void MissionBoard::fill(int place, ObjectRef row) {
    auto mission = row->get<MissionChild>();
    // On a finished chain ID still points to the last mission. Adding 1 marks that one as passed
    // too: of ten missions, ID 9 gives 10, and place 9 is below it.
    const int done = progress().ID + (progress().state == EpicMissionSaveData::Finished);
    mission->show(chain->missions().at(size_t(place))->Name, place, done);
    mission->choose(place == shown);
    row->get<Button>()->click.only(this, [this, place] { BtnOfSelectMission(place); });
}

void MissionBoard::BtnOfSelectMission(int place) {
    if (place > progress().ID) return;
    // Set before the list is refreshed, because fill compares each place with shown to mark the
    // selected row.
    shown = place;
    Missions->refresh();
    RefreshMissionInfo();
    missionPanel->show();  // all can be read again
    completePanel->hide();
}

// ---- The one that is shown ----------------------------------------------------------------------------------------

static bool wantsGoods(const EpicMissionInfo& mission) { return mission.Type == int(EPIC_MISSION_TYPE::消耗); }
// Holding exactly the amount asked for is enough. Missions of other types are never handed over,
// whatever their ItemId says.
static bool canHandOver(const EpicMissionInfo& mission) {
    return wantsGoods(mission) && ItemsManager::Instances()->GetItems(mission.ItemId) >= mission.ItemCount;
}

void MissionBoard::RefreshMissionInfo() {
    const auto mission = chain->missions().at(size_t(shown));
    const bool isPresent = shown == progress().ID;
    // The chain has a state only for its present mission. Later ones can't be selected, so any
    // other that is shown lies behind and counts as Finished.
    const int state = isPresent ? progress().state : int(EpicMissionSaveData::Finished);
    const int total = MissionChain::GetTotalMissionCount(*mission);
    // Only a mission in progress has a count of its own; one that is met or finished shows its
    // full total.
    const int count = state == EpicMissionSaveData::InProgress ? chain->counted() : total;
    missionName->text = mission->Name;
    missionInfo->text = mission->TaskName;
    missionProgress->text = state == EpicMissionSaveData::InProgress
                                ? fillIn("{0}({1}/{2})", mission->TaskInfo, count, total)
                                : fillIn("{0}(已完成)", mission->TaskInfo);
    // 3 of 5 fills 0.6 of the bar. The max avoids a division by zero for a total of 0, and clamp01
    // holds the bar at full when more was counted than asked.
    Done->amount = clamp01(float(count) / float(std::max(total, 1)));
    showReward(*mission);
    // Each of the three buttons belongs to one state, so at most one of them is on.
    startButton->setActive(state == EpicMissionSaveData::InProgress);
    startButton->below<Label>(Hidden::With)->text = canHandOver(*mission) ? "交出去" : "出发";
    getAwardButton->setActive(state == EpicMissionSaveData::Met);
    completedButton->setActive(state == EpicMissionSaveData::Finished);
}

void MissionBoard::showReward(const EpicMissionInfo& mission) {
    // Without a promotion the reward is goods. With one, a level other than 0 decides that the
    // hero gains levels; otherwise it is stars.
    const auto promotion = chain->promotionOf(mission);
    if (!promotion) {
        awardImage->showGoods(mission.RewardItem, mission.RewardItemCount);
        awardNum->text = Lookups::GetItmeName(mission.RewardItem);
        return;
    }
    const auto hero = RoleDataManager::Instance()->FindRoleInRolelist(chain->kind.hero);
    awardImage->showHero(*hero);
    if (promotion->level) awardImage->showLevel(promotion->level);
    else awardImage->showStars(promotion->stars);
    awardNum->text = promotion->level ? fillIn("{0}升到{1}级", hero->RoleName, promotion->level)
                                      : fillIn("{0}升到{1}星", hero->RoleName, promotion->stars);
}

// ---- Buttons ------------------------------------------------------------------------------------------------------

PanelName MissionBoard::wayOf(const EpicMissionInfo& mission) const {
    using enum PanelName;
    using enum EPIC_MISSION_CONDITION_TYPE;
    // ArerType matters only for missions of type 通关. A mode that isn't listed here leads to the
    // towers page given to show.
    static const std::map<EPIC_MISSION_CONDITION_TYPE, PanelName> modes{{宇宙监狱, WPrisonPanel},
                                                                        {蔚暝璎昙, BossSelectPanel},
                                                                        {竞技场1v1, PvpSelectPanel},
                                                                        {竞技场3v3, PvpSelectPanel},
                                                                        {暄铖靖, BossSelectPanel},
                                                                        {通关剧情关卡, TollgatePanel},
                                                                        {通关骥晗传奇剧情, JihanLegendFightPanel}};
    switch (EPIC_MISSION_TYPE(mission.Type)) {
        case EPIC_MISSION_TYPE::通关: {
            auto mode = modes.find(EPIC_MISSION_CONDITION_TYPE(mission.ArerType));
            return mode == modes.end() ? towers : mode->second;
        }
        case EPIC_MISSION_TYPE::装备升级: return EquipmentPanel;
        case EPIC_MISSION_TYPE::角色升星: return TeamPanel;
        case EPIC_MISSION_TYPE::收集源晶: return BlessPanel;
        case EPIC_MISSION_TYPE::收集卡牌: return ScienceTechnologyPanel;
        case EPIC_MISSION_TYPE::收集变身器: return SpecialEquipmentPanel;
        default: return WShopPanel;
    }
}

// Works on the chain's present mission, not on shown; the two agree because the start button is on
// only for the present one. Goods are handed over if there are enough, otherwise JudgePanel is
// asked about the item, and all other missions lead to the page where they are done.
void MissionBoard::BtnOfBeginMission() {
    const auto mission = chain->current();
    if (canHandOver(*mission)) return handOver(*mission);
    if (wantsGoods(*mission)) return ItemsManager::Instances()->JudgePanel(mission->ItemId);
    // Chosen beforehand because wayOf falls back to the shop, which should then open at the
    // summons.
    WShopManager::OnShow(WShopManager::Summons);
    GoalWays::go(*object()->above<AnyPanel>(), wayOf(*mission));
}

void MissionBoard::handOver(const EpicMissionInfo& mission) {
    // Lives until the function returns, so it spans both the payment and the record in done,
    // provided that UseItem calls done before it returns.
    SettingsStore::Group together(settings());
    Action<> done([this, &mission] { chain->record({EPIC_MISSION_TYPE::消耗, mission.ItemId, mission.ItemCount}); });
    ItemsManager::Instances()->UseItem(mission.ItemId, mission.ItemCount, done, {}, QPayReason::购买物品, 0, 1);
    RefreshMissionInfo();
}

void MissionBoard::BtnOfGetAward() {
    const auto hero = RoleDataManager::Instance()->FindRoleInRolelist(chain->kind.hero);
    // Remembered before claim, which may promote the hero. The same hero object is read again
    // afterwards, so the difference tells what the reward did.
    const int stars = hero->Quality, level = hero->Level;
    const auto goods = chain->claim();
    // The list is empty if there are no goods to show, and then the window stays away.
    if (!goods.empty()) GoodsGrants::SetGetWindowUI(goods);
    refresh();
    // More stars come first and end the method: from 3 to 4 opens CompleteAdvance, without the tip
    // about levels. If only the level grew, say from 20 to 25, the hero reacts and the tip names
    // 25.
    if (hero->Quality > stars) return object()->above<AnyPanel>()->ShowPanel(PanelName::CompleteAdvance);
    if (hero->Level == level) return;
    Stage->react("Show");
    sayTip(fillIn("{0}升到了{1}级", hero->RoleName, hero->Level));
}
