/*
 * Finds the screen where a goal can be worked on and opens it for a hero. The overloads of
 * GoalWays::of each search their own table through wayOf, and whatever isn't listed gives
 * PanelName::Null, so callers must expect it. GoalWays::go hands the hero to the gear screens
 * before it jumps.
 */
#include "game/tasks/goal_ways.h"

#include <map>

#include "game/core/panel_name.h"
#include "game/gear/bless_panel_manager.h"
#include "game/gear/equipment_panel_manager.h"
#include "game/gear/special_equip_panel_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/base_panel.h"

template <class Key>
static PanelName wayOf(const std::map<Key, PanelName>& ways, Key key) {
    auto way = ways.find(key);
    return way == ways.end() ? PanelName::Null : way->second;
}

PanelName GoalWays::of(MapTypeEnum mode) {
    using enum PanelName;
    static const std::map<MapTypeEnum, PanelName> modes{
        {MapTypeEnum::剧情, TollgatePanel},       {MapTypeEnum::竞技场1v1, PvpSelectPanel},
        {MapTypeEnum::能量塔, WPlasmaTowerPanel}, {MapTypeEnum::宇宙监狱, WPrisonPanel},
        {MapTypeEnum::竞技场3v3, PvpSelectPanel}, {MapTypeEnum::无限挑战, UniverseChaseOrdersPanel},
        {MapTypeEnum::远古遗迹, WPolicePanel},    {MapTypeEnum::暄铖靖, WorldBossReadyPanel},
        {MapTypeEnum::火花试炼, SparkSelectPanel}};
    return wayOf(modes, mode);
}

PanelName GoalWays::of(EquipTaskType growth) {
    using enum PanelName;
    // Getting a thing and raising its level share one page, so the kinds come in pairs.
    static const std::map<EquipTaskType, PanelName> pages{{EquipTaskType::获取装备, EquipmentPanel},
                                                          {EquipTaskType::装备升级, EquipmentPanel},
                                                          {EquipTaskType::获取变身器, SpecialEquipmentPanel},
                                                          {EquipTaskType::变身器升级, SpecialEquipmentPanel},
                                                          {EquipTaskType::获取卡牌, ScienceTechnologyPanel},
                                                          {EquipTaskType::卡牌升级, ScienceTechnologyPanel},
                                                          {EquipTaskType::获取源晶, BlessPanel},
                                                          {EquipTaskType::源晶升级, BlessPanel}};
    return wayOf(pages, growth);
}

PanelName GoalWays::of(const Achievement& fights) {
    using enum PanelName;
    // The keys are the LevelType numbers of achievements. Number 4 leads to PVPMainPanel, not to
    // PvpSelectPanel as the arenas do above. HerosJourneyWindowManger::Jump handles the screens of
    // 1 and 5 in its own way.
    static const std::map<int, PanelName> ways{{1, TollgatePanel}, {2, WPlasmaTowerPanel}, {3, WPrisonPanel},
                                               {4, PVPMainPanel},  {5, EquipmentPanel},    {6, WPolicePanel}};
    return wayOf(ways, fights.LevelType);
}

// The order of the roster decides, not level or quality. The result is null if no hero is owned,
// and go then falls back on the team.
Shared<HeroData> GoalWays::firstOfRoster() {
    auto& heroes = RoleDataManager::Instance()->RoleList;
    auto first = std::ranges::find_if(heroes, [](auto& hero) { return hero->isOwn; });
    return first == heroes.end() ? nullptr : *first;
}

void GoalWays::go(AnyPanel& from, PanelName screen, Shared<HeroData> hero) {
    // The team must have a first place to read here, even for screens that need no hero.
    if (!hero) hero = FightTeam::Instance()->ToPlayRole[0];
    // These screens take their hero from static state, so it has to be set before the jump. The
    // special equipment page gets its hero through HerosPanelManager. For other screens the hero
    // is ignored.
    if (screen == PanelName::EquipmentPanel) EquipmentPanelManager::OnShow(hero);
    if (screen == PanelName::SpecialEquipmentPanel) HerosPanelManager::role = hero;
    if (screen == PanelName::BlessPanel) BlessPanelManager::role = hero;
    from.InterfaceJump(screen);
}
