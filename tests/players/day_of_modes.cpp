#include "tests/players/day_of_modes.h"

#include <ranges>

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/ads_mail/mail_system.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/hometown/airport_data.h"
#include "game/hometown/airport_missions.h"
#include "game/hometown/build_data.h"
#include "game/hometown/errand_heroes.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/energy.h"
#include "game/items/items_manager.h"
#include "game/modes/battle_town_data.h"
#include "game/modes/boss_data.h"
#include "game/modes/infinity_challenge.h"
#include "game/modes/plasma_tower.h"
#include "game/modes/spark_data.h"
#include "game/modes/trial_tower.h"
#include "game/modes/universe_prison.h"
#include "game/modes/world_boss.h"
#include "game/modes/world_boss_team.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/multi_pvp_panel.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/success_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/screens.h"
#include "game/ui/ui_manager.h"

// The first three who are up to it; none if there are fewer.
static Rows<HeroData> upTo(int level, const Rows<HeroData>& heroes) {
    constexpr float kEnough = .9f;
    auto able = filtered(heroes, [&](auto& hero) { return hero && float(hero->Level) >= kEnough * float(level); });
    able.resize(able.size() < 3 ? 0 : 3);
    return able;
}
static int levelOfStage(int stage) { return readInt(MapDataManager::getMapData(stage)->MapLevel, 1); }

void DayOfModes::visit(PanelName mode, void (DayOfModes::*playIt)()) {
    if (!isUnlocked(mode)) return;
    purse.source = enumName(mode);
    (this->*playIt)();
}

void DayOfModes::morning() {
    visit(PanelName::WPlasmaTowerPanel, &DayOfModes::climbPlasmaTower);
    visit(PanelName::SparkSelectPanel, &DayOfModes::climbTrialTower);
    visit(PanelName::BossSelectPanel, &DayOfModes::beatWorldBosses);
    visit(PanelName::PVPMainPanel, &DayOfModes::fightDuels);
    visit(PanelName::MultiPvp, &DayOfModes::winHonourBattles);
    visit(PanelName::UniverseChaseOrdersPanel, &DayOfModes::playForStakes);
    purse.source = "mail";
    MailSystem::GetAward();
    goHome();
}

void DayOfModes::session() {
    visit(PanelName::WPrisonPanel, &DayOfModes::catchFugitive);
    visit(PanelName::AirportPanel, &DayOfModes::runErrands);
    visit(PanelName::HomeDisplayPanel, &DayOfModes::workAtHome);
    goHome();
}

void DayOfModes::win(FROMTYPE mode, int stage, const Rows<HeroData>& team) {
    RoleDataManager::Instance()->FightRoleList = team;
    CurrentPlay::CurrentLevel = stage;
    CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
    SuccessManager::levelType = mode;
    for (auto page : {PanelName::SuccessPanel, PanelName::MainPanel}) {
        UIManagerBase::Instances()->OpenPanel(page);
        play.frames(3, .1f);
    }
}

// ---- Towers -------------------------------------------------------------------------------------------------------

void DayOfModes::climbPlasmaTower() {
    auto towers = PSTDataManager::Today();
    for (int tower = towers->GetMaxScene() - 1; tower >= 0; tower--) {
        const int stage = PSTDataManager::kFirstMap + tower;
        while (towers->canEnter(tower)) {
            PSTDataManager::CurrentTower = tower;
            towers->getRoleCanBeUsed();
            towers->RoleChosen = upTo(levelOfStage(stage), towers->RoleCanBeChosen);
            if (towers->RoleChosen.empty()) break;
            win(FROMTYPE::能量塔, stage, Rows<HeroData>(towers->RoleChosen));
        }
        towers->RoleChosen.assign(3, nullptr);
    }
}

void DayOfModes::climbTrialTower() {
    auto tower = SparkDataManager::Instance();
    for (bool goesOn = true; std::exchange(goesOn, false) && !tower->isAtTheTop();)
        for (auto& level : SparkDataManager::GetSparkLevelList(tower->CurrentLayer())) {
            if (!tower->isNext(*level)) continue;
            auto fitting = filtered(strongestFirst(), [&](auto& hero) {
                return SparkDataManager::suits(*hero, *level) && tower->usesLeft(*hero) > 0;
            });
            auto team = upTo(levelOfStage(level->MapId), fitting);
            if (team.empty()) continue;
            tower->choose(*level);
            win(FROMTYPE::火花试炼, level->MapId, team);
            goesOn = true;
            break;
        }
}

// ---- Bosses -------------------------------------------------------------------------------------------------------

// The hard ones first, and of each its prize.
void DayOfModes::beatWorldBosses() {
    using Boss = WorldBossRedyPanel;
    using Team = WorldSelectHeroPanel;
    auto choose = [&](int difficulty) {
        UIManagerBase::Instances()->OpenPanel(PanelName::WorldBossReadyPanel);
        play.frames(3, .1f);
        Boss::Instance()->BtnOfToReady();
        Boss::Instance()->BntOfSelectDifficult(-Boss::kDifficulties);
        Boss::Instance()->BntOfSelectDifficult(difficulty);
    };
    for (int difficulty = Boss::kDifficulties - 1; difficulty >= 0; difficulty--)
        while (true) {
            Team::ReadData();
            auto fresh =
                filtered(strongestFirst(), [](auto& hero) { return !contains(*Team::yetUseRoleId, hero->heroID()); });
            auto team =
                filtered(fresh, [&](auto& hero) { return hero->Level >= Team::difficult.at(size_t(difficulty)); });
            if (team.size() < 3) break;
            team.resize(3);
            choose(difficulty);
            if (Boss::remainNum <= 0) return;
            Team::useRoleId = mapped(team, [](auto& hero) { return hero->heroID(); });
            win(FROMTYPE::暄铖靖挑战, Boss::bossOfToday()->Level.at(size_t(difficulty)), team);
            choose(difficulty);
            Boss::Instance()->BtnOfGetFirstAward();
            goHome();
        }
}

void DayOfModes::catchFugitive() {
    constexpr int kEnergy = 8;
    WantedList wanted;
    wanted.ReadData();
    for (auto& stage : std::views::reverse(wanted.PrisonDataList)) {
        auto team = upTo(levelOfStage(stage->MapID), FightTeam::Instance()->ToPlayRole);
        if (team.empty() || EnergysManager::Instance()->GetEnergys() < kEnergy) continue;
        EnergysManager::Instance()->UseEnergys(kEnergy, Action<>([] {}), {});
        return win(FROMTYPE::监狱, stage->MapID, team);
    }
}

// He stakes a tenth of what he has at most, and loses every third time.
void DayOfModes::playForStakes() {
    using Challenge = UniverseChaseOrdersManager;
    constexpr int kFromStage = 12, kPart = 10, kLostOneOf = 3;
    if (PlayerDataManager::Instance()->Player.Scene <= kFromStage) return;
    while (Challenge::GetTodayRemainCount() > 0) {
        int table = Challenge::kLevels;
        do Challenge::currentSelectLevel = --table;
        while (table >= 0 &&
               ItemsManager::Instances()->GetItems(Challenge::table().Type) < Challenge::table().Price * kPart);
        if (table < 0) return;
        const int stage = Challenge::kFirstStage + table;
        if (!oneIn(kLostOneOf)) {
            win(FROMTYPE::无限挑战, stage, {strongestFirst().at(0)});
            continue;
        }
        SuccessManager::levelType = FROMTYPE::无限挑战;
        VictoryOf::now().lost(*MapDataManager::getMapData(stage));
        SuccessManager::levelType = FROMTYPE::普通副本;
    }
}

// ---- Other players ------------------------------------------------------------------------------------------------

// Each fight pays the same; he wins every other one.
void DayOfModes::fightDuels() {
    constexpr int kHonour = 20;
    auto counted = AchievementDataManager::Instance();
    for (int left = PVPDataManager::ReadChallengeNum(); left > 0; left--) {
        PVPDataManager::SaveChallengeNum(left - 1);
        ItemsManager::Instances()->AddItems(AllItems::荣誉币, kHonour);
        counted->CountEnterPVPTimes();
        if (left % 2) counted->CountWinPVPTimes();
    }
}

// Four victories on a working day
void DayOfModes::winHonourBattles() {
    constexpr int kWins = 4;
    const int weekday = TimeDataManager::GetNowTime(TimeData::DayOfWeek);
    if (weekday == 0 || weekday == 6 || MultiPVPManager::CheckCanUseHeros().size() < 3) return;
    UIManagerBase::Instances()->OpenPanel(PanelName::MultiPvp);
    play.frames(5, .1f);
    MultiPvpPanel::ReadGet();
    for (int box = 0; box < MultiPvpPanel::boxesOpenedBy(kWins); box++)
        if (!MultiPvpPanel::getInfo->at(size_t(box))) MultiPvpPanel::Instance()->GetBoxItem(box);
    goHome();
}

// ---- Those who are away, and the hometown -------------------------------------------------------------------------

void DayOfModes::runErrands() {
    AirportMissions::GetUnStartNums();  // sees to what time has changed
    for (int errand = 0; errand < AirportMissions::count(); errand++)
        if (AirportMissions::airportMissionDataList->at(size_t(errand)).state == MISSION_STATE_ENUM::完成2)
            AirportMissions::claim(errand);
    for (int errand = AirportMissions::count() - 1; errand >= 0; errand--) {
        if (AirportMissions::airportMissionDataList->at(size_t(errand)).state != MISSION_STATE_ENUM::未开始0) continue;
        const auto away = AirportMissions::away();
        auto free = filtered(strongestFirst(), [&](auto& hero) { return !contains(away, hero->heroID()); });
        auto team = upTo(AirportMissions::row(errand).NeedLevel, free);
        if (!team.empty()) AirportMissions::send(errand, team);
    }
}

static bool canPay(const BuildAdvance& step) {
    auto items = ItemsManager::Instances();
    for (size_t i = 0; i < step.ItemId.size(); i++)
        if (items->GetItems(step.ItemId[i]) < step.ItemNum.at(i)) return false;
    return items->GetItems(step.PriceType) >= step.Price;
}

static void raiseBuildings() {
    auto home = HometownDataManager::Instance();
    for (auto type : enumValues<HomeBuildingType>()) {
        if (home->isLocked(type) || home->HaveAdvanceTaskWithReturn(type)) continue;
        const HomeBuildingData& building = home->GetHomeBuildingData(type);
        if (building.level < building.maxLv) {
            auto step = HometownDataManager::GetBuildingLevel(type, building.level + 1);
            if (step && canPay(*step)) home->AddAdvanceTask(type, HomeTaskType::升级);
        } else {
            auto step = HometownDataManager::GetBuildingBreak(type, building.changeLv + 1);
            if (step && canPay(*step)) home->AddAdvanceTask(type, HomeTaskType::改造);
        }
    }
}

void DayOfModes::workAtHome() {
    raiseBuildings();
    auto home = HometownDataManager::Instance();
    home->CollectFuel();
    home->ClearCCReward();
    home->ClearSFReward();
    const int price = home->GetSFUseFuel(home->GetHomeBuildingData(HomeBuildingType::火花熔炉).level);
    if (!home->isLocked(HomeBuildingType::火花熔炉) && !home->GetBuildSFReward().isRunning() &&
        home->TotalFuel() >= price && home->UsingFuel(price))
        home->StartSFTimer();
    if (home->isLocked(HomeBuildingType::核心舱)) return;
    const int open = int(home->GetHomeBuildingData(HomeBuildingType::核心舱).GetPropety(BuildPro::OpenBoxes));
    for (int box = open; box > 0; box--) {
        home->ClearRCReward(box);
        const int fuel = HometownDataManager::GetBuildCores().at(size_t(box) - 1)->Power;
        if (!home->GetBuildRCRewardForId(box).isRunning() && home->TotalFuel() >= fuel && home->UsingFuel(fuel))
            home->SetBuildRCReward(box, home->boxTime(box));
    }
}
