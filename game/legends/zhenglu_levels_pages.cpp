/*
 * Draws the page where a dream is chosen and the page where up to three heroes are picked for it.
 * Both read the counts and the used heroes from the trial's day rules, share selectId as the dream
 * in question, and rebuild themselves when the day changes while they are open. The way leads from
 * BtnOfSelect through ShowPanel to the team page, then from BtnOfFight through the start control
 * to enter, which hands the team to Levels. The count falls when the victory is booked, not on
 * entering.
 */
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/goods_ids.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/legends/zhenglu_forms.h"
#include "game/legends/zhenglu_levels.h"
#include "game/pvp/multi_hero_cell.h"
#include "game/stages/fight_start.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/team_slots.h"
#include "game/ui/button_effects.h"
#include "game/ui/cells.h"
#include "game/ui/goods_info.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(ZhengLuLevelInfo, fields(lockImage, bigBoxLine, Enter, Left, LevelName, Strength, OpensWith, remainNum))
DESCRIBE_TYPE(ZhengLuLevelSelectManager, fields(levelInfo, ResetTime), calls(BtnOfSelect))
const PanelName ZhengLuEnterLevelPanel::kPanel = PanelName::ZhengLuEnterLevelPanel;
DESCRIBE_TYPE(ZhengLuEnterLevelPanel,
              fields(Heroes, Team, Start, Skies, Model, Nobody, LevelName, BossName, BossLevel, remainNum, dropItems),
              calls(BtnOfFight))

// ---- The dreams ---------------------------------------------------------------------------------------------------

void ZhengLuLevelInfo::show(int level, bool isOpen, bool isChosen) {
    auto stage = MapDataManager::getMapData(ZhengLuLevelSelectManager::mapBeginId + level);
    LevelName->text = stage->MapName;
    Strength->text = "推荐等级 " + stage->MapLevel;
    lockImage->setActive(!isOpen);
    OpensWith->text = fillIn("获得「{0}」形态后开启", ZhengluForms::zhengluDescrib.at(size_t(level)));
    // The chosen dream can be a closed one, since selectId starts at 0 even when no form is owned.
    // Frame, button and count therefore need both conditions.
    bigBoxLine->setActive(isChosen && isOpen);
    Enter->setActive(isChosen && isOpen);
    Left->setActive(isChosen && isOpen);
    remainNum->text =
        fillIn("今日剩余挑战:<color=#00de00>{0}</color>次", ZhengLuLevelSelectManager::remainNums().at(size_t(level)));
}

void ZhengLuLevelSelectManager::_OnPanelShown() {
    shownDay = TimeDataManager::NowTime();
    RefreshUI();
}
void ZhengLuLevelSelectManager::onFrame() {
    ResetTime->text = TimeDataManager::CountDownOfDay();
    // Showing the page again also renews shownDay, so this runs once for a new day and not on each
    // frame after it.
    if (!TimeDataManager::IsSameDay(shownDay)) _OnPanelShown();
}

void ZhengLuLevelSelectManager::RefreshUI() {
    for (int i = 0; i < kLevels; i++) levelInfo.at(size_t(i))->show(i, i < ChangeQualityToTimes(), i == selectId);
}

void ZhengLuLevelSelectManager::BtnOfReduceReaminNum() {
    // The play has a stage but no team, so OnSuccess takes one win and marks no hero as used.
    OnSuccess({.stage = ZhengLuEnterLevelPanel::stage()});
    if (auto page = Instance()) page->RefreshUI();
}

// The first tap chooses a dream, the second goes in.
void ZhengLuLevelSelectManager::BtnOfSelect(int id) {
    // A closed dream is refused before selectId is touched, so the earlier choice stays.
    if (id >= ChangeQualityToTimes()) return sayTip("关卡未开启！");
    // The exchange stores the new id and compares the old one. With 0 chosen, a tap on 2 stores 2
    // and redraws; the next tap on 2 gets past this line. Dream 0 is chosen from the start, so its
    // first tap goes straight on.
    if (std::exchange(selectId.get(), id) != id) return RefreshUI();
    if (remainNums().at(size_t(id)) < 1) return sayTip("挑战次数不足！");
    ShowPanel<ZhengLuEnterLevelPanel>(id);
}

// ---- Who goes -----------------------------------------------------------------------------------------------------

void ZhengLuEnterLevelPanel::_OnPanelCreated() {
    Team->pressed.add(this, [this](int place) {
        // The list has no gaps: places past its end are empty and ignored, and removing a hero
        // moves the later ones up.
        if (place >= int(beselectRoleList.size())) return;
        beselectRoleList.erase(beselectRoleList.begin() + place);
        RefreshUI();
    });
    Team->moved.add(this, [this](int from, int to) {
        // Testing the larger place covers both, so a hero can't be dragged onto an empty place.
        if (size_t(std::max(from, to)) >= beselectRoleList.size()) return;
        std::swap(beselectRoleList[size_t(from)], beselectRoleList[size_t(to)]);
        RefreshUI();
    });
}

void ZhengLuEnterLevelPanel::_OnPanelShown() {
    const int level = ZhengLuLevelSelectManager::selectId;
    auto map = MapDataManager::getMapData(stage());
    shownDay = TimeDataManager::NowTime();
    // The old picks go before the candidates are filtered anew, since a picked hero may no longer
    // be among them.
    beselectRoleList.clear();
    roleList = filtered(RoleDataManager::Instance()->ScreenRole(AttributeEnum::RoleIsOwn),
                        [&](auto& hero) { return !contains(usedRoleId(level), hero->heroID()); });
    showOnly(Skies, level);
    LevelName->text = map->MapName;
    remainNum->text = fillIn("今日剩余次数:{0}次", ZhengLuLevelSelectManager::remainNums().at(size_t(level)));
    if (auto boss = RoleDataManager::FindRoleNotClone(map->BossID.at(0))) {
        BossName->text = boss->RoleName;
        HeroStage::stand(Model, *boss);
    }
    BossLevel->text = "等级:" + map->MapLevel;

    // Plasma and gold come first with their real amounts, 300 plasma for dream 2. Plasma in the
    // map's own list is skipped below so that it isn't shown twice; other drops are shown with a
    // count of 1.
    std::vector<GoodsInfo> drops{{int(AllItems::等离子), DENGLIZI_OUTPUT_NUM.at(size_t(level)), 1},
                                 {int(AllItems::金币), map->Money, 1}};
    for (int id : map->DropThingsID)
        if (id != int(AllItems::等离子)) drops.push_back({id, 1, 1});
    if (map->DropDebrisProbability > 0) drops.push_back({map->DropDebrisID, 1, 1});
    Tile::showRow(dropItems, drops);
    Start->cost(20);
    Nobody->setActive(roleList.empty());
    RefreshUI();
}
void ZhengLuEnterLevelPanel::onFrame() {
    if (!TimeDataManager::IsSameDay(shownDay)) _OnPanelShown();
}

void ZhengLuEnterLevelPanel::RefreshUI() {
    // Cells and taps both speak in indices of roleList, so the list must not change without a new
    // show.
    Heroes->show(roleList, [this](int i, MultiHeroCell& cell) { drawHero(i, cell); },
                 {this, &ZhengLuEnterLevelPanel::SelectHero});
    Team->show(beselectRoleList);
    showReady(Start->object(), !beselectRoleList.empty());
}
void ZhengLuEnterLevelPanel::drawHero(int index, MultiHeroCell& cell) {
    auto& hero = roleList.at(size_t(index));
    cell.SetHero(*hero, false);
    cell.SetSelect(contains(beselectRoleList, hero));
}

void ZhengLuEnterLevelPanel::SelectHero(int index) {
    auto& hero = roleList.at(size_t(index));
    // Erasing comes before the test for a full team, so a tap on a picked hero takes him out even
    // when all three places are filled.
    if (std::erase(beselectRoleList, hero)) return RefreshUI();
    if (beselectRoleList.size() >= kFighters) return sayTip("上阵角色已满！");
    beselectRoleList.push_back(hero);
    RefreshUI();
}

void ZhengLuEnterLevelPanel::BtnOfFight() {
    if (beselectRoleList.empty()) return sayTip("您还未选择出战英雄,请选择");
    // BtnOfSelect has tested this already, but OnShow accepts a level without asking, so the count
    // is tested again.
    if (ZhengLuLevelSelectManager::remainNums().at(size_t(*ZhengLuLevelSelectManager::selectId)) < 1)
        return sayTip("挑战次数不足！");
    // The fight itself waits in enter, which the start control receives as its next step.
    Start->begin({this, &ZhengLuEnterLevelPanel::enter}, true);
}
void ZhengLuEnterLevelPanel::enter() {
    SendPageJumpManager::Instance()->SendPageJump(std::string("峥麓试炼战斗场景"));
    // The kind and the stage bring a victory back to Trial::OnSuccess, which finds the dream from
    // the stage and books this team.
    Levels::Instance()->enter(
        {.kind = FROMTYPE::峥麓, .stage = stage(), .team = beselectRoleList, .stake = Start->paid()});
}
