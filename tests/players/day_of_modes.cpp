/*
 * Plays a day's fights through the game's own managers and panels. morning() and session() send
 * the modes through visit(), which checks the unlock, names the source of income and goes home
 * afterwards. A mode's method picks a stage and a team, often with upTo(), and hands both to
 * win(), which runs the battle through fight() or books it from what known remembers of that mode.
 * Either way the purse gets the result and the seconds. Choices such as the tower or the
 * difficulty lie in shared game state, so they are set before the fight that depends on them.
 */
#include "tests/players/day_of_modes.h"
#include "game/core/panel_name.h"
#include "tests/won_fight.h"

#include <ranges>

#include "engine/app/script.h"
#include "engine/base/json.h"
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/ads_mail/mail_system.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/levels.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/hometown/errand_heroes.h"
#include "game/items/energy.h"
#include "game/items/items_manager.h"
#include "game/legends/epic_mission_manager.h"
#include "game/legends/jihan_stories.h"
#include "game/legends/legend_data.h"
#include "game/legends/yingche_stories.h"
#include "game/legends/zhenglu_levels.h"
#include "game/modes/battle_town_data.h"
#include "game/modes/boss_data.h"
#include "game/modes/guard_mode.h"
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

Rows<HeroData> upTo(int level, const Rows<HeroData>& heroes) {
    constexpr float kEnough = .9f;
    // Nine tenths of the stage's level will do: for a stage of level 50 a hero of 45 passes and
    // one of 44 doesn't. Empty places in the list are dropped here too. The order is kept, so a
    // list sorted by strength yields its strongest three.
    auto able = filtered(heroes, [&](auto& hero) { return hero && float(hero->Level) >= kEnough * float(level); });
    // A team is complete or empty, never one or two heroes, so callers need only test for empty.
    able.resize(able.size() < 3 ? 0 : 3);
    return able;
}
// The stage must have an entry in the map data, since its level is read straight from it.
static int levelOfStage(int stage) { return readInt(MapDataManager::getMapData(stage)->MapLevel, 1); }

// A locked mode returns before the purse is touched. Otherwise the source is set first, so that
// what the method brings in is booked under the name of this mode.
void DayOfModes::visit(PanelName mode, void (DayOfModes::*playIt)()) {
    if (!isUnlocked(mode)) return;
    purse.source = enumName(mode);
    (this->*playIt)();
    goHome();
}
void DayOfModes::open(PanelName page) {
    UIManagerBase::Instances()->OpenPanel(page);
    // Three short frames pass before the caller presses anything on the page.
    play.frames(3, .1f);
}

void DayOfModes::morning() {
    welcomeHeroes();
    goOnJourney();
    visit(PanelName::FestivalCenter_Window, &DayOfModes::celebrate);
    visit(PanelName::WPlasmaTowerPanel, &DayOfModes::climbPlasmaTower);
    visit(PanelName::SparkSelectPanel, &DayOfModes::climbTrialTower);
    visit(PanelName::BossSelectPanel, &DayOfModes::beatWorldBosses);
    visit(PanelName::WPolicePanel, &DayOfModes::patrol);
    visit(PanelName::PVPMainPanel, &DayOfModes::fightDuels);
    visit(PanelName::MultiPvp, &DayOfModes::winHonourBattles);
    visit(PanelName::UniverseChaseOrdersPanel, &DayOfModes::playForStakes);
    visit(PanelName::LegendMissionSelect, &DayOfModes::goOnWithLegends);
    purse.source = "gifts of the mail";  // the weekly prizes of arena and boards among it
    MailSystem::FetchServerMail();
    // The mail is asked of the server, so a second of play goes by between the request and the
    // taking of the gifts.
    play.frames(10, .1f);
    MailSystem::GetAward();
    goHome();
}

void DayOfModes::session() {
    visit(PanelName::WPrisonPanel, &DayOfModes::catchFugitive);
    visit(PanelName::AirportPanel, &DayOfModes::runErrands);
    visit(PanelName::HomeDisplayPanel, &DayOfModes::workAtHome);
    visit(PanelName::UnionPanel, &DayOfModes::helpGuild);
}

// ---- A fight ------------------------------------------------------------------------------------------------------

FightEnd DayOfModes::fight(FROMTYPE mode, int stage, const Rows<HeroData>& team) {
    Levels::Instance()->enter({.kind = mode, .stage = stage, .team = team});
    // The result is kept by value before the fight is left; patrol() still needs its finds and
    // gold afterwards.
    const FightEnd end = fightToTheEnd(play);
    purse.countFight(end.isWon, end.seconds);
    leaveFight(play);
    goHome();
    return end;
}

// After a defeat he comes back the next week.
bool DayOfModes::win(FROMTYPE mode, int stage, const Rows<HeroData>& team) {
    constexpr int kHardly = 5;  // levels
    // Noted before the decision below, so heroes of booked victories are counted as well as those
    // who really fought.
    for (auto& hero : team) fighters.insert(hero->heroID());
    Known& before = known[mode];
    const int level = levelOfStage(stage);
    // A defeat closes its own level and all above it for the rest of the week, while easier stages
    // stay open. After a loss at level 40, a stage of 42 is refused without a fight and one of 38
    // may still be tried.
    if (before.lostIn == purse.week() && level >= before.lostFrom) return false;
    // A wonTo of zero means that nothing was won in this mode yet, so the first stage is fought.
    // After a victory at level 30, stages up to 35 are booked and one of 36 is fought again.
    if (!before.wonTo || level > before.wonTo + kHardly) {
        const FightEnd end = fight(mode, stage, team);
        // Kept after a defeat too: it is the time that later booked fights of this mode are given.
        before.seconds = end.seconds;
        if (end.isWon) before.wonTo = std::max(before.wonTo, level);
        else before.lostFrom = level, before.lostIn = purse.week();
        return end.isWon;
    }
    // From here on no battle is run. winFight() is given only the stage and the mode, so the team
    // and the kind of gate are put into the shared state before it.
    CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
    RoleDataManager::Instance()->FightRoleList = team;
    purse.countFight(true, before.seconds);
    winFight(stage, mode);
    return true;
}

// ---- Towers -------------------------------------------------------------------------------------------------------

void DayOfModes::climbPlasmaTower() {
    auto towers = PSTDataManager::Today();
    // From the last tower down to the first. A missing team or a defeat ends only this tower, and
    // the next lower one is tried.
    for (int tower = towers->GetMaxScene() - 1; tower >= 0; tower--) {
        const int stage = PSTDataManager::kFirstMap + tower;
        while (towers->canEnter(tower)) {
            PSTDataManager::CurrentTower = tower;
            // The list of heroes who may be chosen is renewed before each fight, for the tower set
            // just above, and upTo() then picks from it.
            towers->getRoleCanBeUsed();
            towers->RoleChosen = upTo(levelOfStage(stage), towers->RoleCanBeChosen);
            if (towers->RoleChosen.empty() || !win(FROMTYPE::能量塔, stage, Rows<HeroData>(towers->RoleChosen))) break;
        }
        // Three empty places are left behind, so the team of this tower isn't carried into the
        // next.
        towers->RoleChosen.assign(3, nullptr);
    }
}

void DayOfModes::climbTrialTower() {
    auto tower = SparkDataManager::Instance();
    // Each round has to earn the next one: the exchange takes the permission away, and only a
    // victory below gives it back. So the climb ends at the top, after a defeat, or when no level
    // that is next finds a team.
    for (bool goesOn = true; std::exchange(goesOn, false) && !tower->isAtTheTop();)
        for (auto& level : SparkDataManager::GetSparkLevelList(tower->CurrentLayer())) {
            if (!tower->isNext(*level)) continue;
            auto fitting = filtered(strongestFirst(), [&](auto& hero) {
                return SparkDataManager::suits(*hero, *level) && tower->usesLeft(*hero) > 0;
            });
            auto team = upTo(levelOfStage(level->MapId), fitting);
            if (team.empty()) continue;
            tower->choose(*level);
            goesOn = win(FROMTYPE::火花试炼, level->MapId, team);
            // One fight a round. The list belongs to the layer as it was before the fight, so the
            // outer loop asks for the current layer again.
            break;
        }
}

// ---- Bosses -------------------------------------------------------------------------------------------------------

// The hard ones first, and of each its prize.
void DayOfModes::beatWorldBosses() {
    using Boss = WorldBossRedyPanel;
    using Team = WorldSelectHeroPanel;
    auto choose = [&](int difficulty) {
        open(PanelName::WorldBossReadyPanel);
        Boss::Instance()->BtnOfToReady();
        // The presses are steps, not places: first back by the full number of difficulties, then
        // forward to the wanted one, whatever was chosen before.
        Boss::Instance()->BntOfSelectDifficult(-Boss::kDifficulties);
        Boss::Instance()->BntOfSelectDifficult(difficulty);
    };
    for (int difficulty = Boss::kDifficulties - 1; difficulty >= 0; difficulty--)
        while (true) {
            // Read again before each fight, so that heroes used in the last one are left out of
            // the next team.
            Team::ReadData();
            auto fresh =
                filtered(strongestFirst(), [](auto& hero) { return !contains(*Team::yetUseRoleId, hero->heroID()); });
            auto team =
                filtered(fresh, [&](auto& hero) { return hero->Level >= Team::difficult.at(size_t(difficulty)); });
            if (team.size() < 3) break;
            team.resize(3);
            choose(difficulty);
            // Without tries left the easier difficulties are pointless too, so this leaves the
            // whole method, while the breaks around it only go one difficulty down.
            if (Boss::remainNum <= 0) return;
            if (!win(FROMTYPE::暄铖靖挑战, Boss::bossOfToday()->Level.at(size_t(difficulty)), team)) break;
            // A real fight ends at home, so the page is opened and the difficulty chosen once more
            // before its prize is taken.
            choose(difficulty);
            Boss::Instance()->BtnOfGetFirstAward();
            goHome();
        }
}

// What he finds there comes out of the fight itself: the first one of a week is fought, the others bring the same.
void DayOfModes::patrol() {
    constexpr int kStage = 400;
    WPoliceManager::chooseRule(WPoliceManager::today());
    auto heroes = RoleDataManager::Instance();
    // An attributeId of zero means no restriction, and then all his heroes are admitted.
    const auto admitted = WPoliceManager::attributeId
                              ? heroes->ScreenRole(WPoliceManager::attribute, WPoliceManager::attributeId)
                              : heroes->RoleList;
    auto team = filtered(strongestFirst(), [&](auto& hero) { return contains(admitted, hero); });
    // One or two heroes are enough here, unlike in the modes that use upTo().
    team.resize(std::min<size_t>(team.size(), 3));
    while (WSetTeamManager::fightsLeft() > 0 && !team.empty()) {
        // The exchange marks the week as patrolled while it compares the old mark, so this holds
        // once a week. With three fights left on such a day, the first is fought and two are
        // booked with its finds.
        if (std::exchange(patrolledIn, purse.week()) != purse.week()) {
            patrolled = fight(FROMTYPE::警备队, kStage, team);
            continue;
        }
        purse.countFight(true, patrolled.seconds);
        Play again{.kind = FROMTYPE::警备队, .stage = kStage, .found = patrolled.found, .bossGold = patrolled.bossGold};
        bookVictory(again);
    }
}

void DayOfModes::catchFugitive() {
    constexpr int kEnergy = 8;
    WantedList wanted;
    wanted.ReadData();
    // From the end of the list backwards, until one is caught.
    for (auto& stage : std::views::reverse(wanted.PrisonDataList)) {
        auto team = upTo(levelOfStage(stage->MapID), FightTeam::Instance()->ToPlayRole);
        if (team.empty() || EnergysManager::Instance()->GetEnergys() < kEnergy) continue;
        // Paid before the result is known, so each try costs energy, a lost one too. With 20 there
        // are two tries: 12 are left after the first and 4 after the second.
        EnergysManager::Instance()->UseEnergys(kEnergy, Action<>([] {}), {});
        if (win(FROMTYPE::监狱, stage->MapID, team)) return;
    }
}

// He stakes a tenth of what he has at most, and loses every third time.
void DayOfModes::playForStakes() {
    using Challenge = UniverseChaseOrdersManager;
    constexpr int kFromStage = 12, kPart = 10, kLostOneOf = 3;
    if (PlayerDataManager::Instance()->Player.Scene <= kFromStage) return;
    while (Challenge::GetTodayRemainCount() > 0) {
        int table = Challenge::kLevels;
        // Goes down from the highest table to the first he can afford: a price of 50 needs 500 in
        // the pocket. The test for table >= 0 must stay in front, as Challenge::table() takes no
        // index and depends on the selected level, which is -1 by then.
        do Challenge::currentSelectLevel = --table;
        while (table >= 0 &&
               ItemsManager::Instances()->GetItems(Challenge::table().Type) < Challenge::table().Price * kPart);
        if (table < 0) return;
        const Play run = Challenge::beginRun(strongestFirst().at(0));
        // Chance decides, so one run in three is lost on average and not strictly each third. A
        // lost one takes the seconds of the last real fight of this kind, or zero if there was
        // none.
        if (!oneIn(kLostOneOf)) win(run.kind, run.stage, run.team);
        else purse.countFight(false, known[run.kind].seconds);
    }
}

// ---- Other players ------------------------------------------------------------------------------------------------

// Each fight pays the same. He beats whose team isn't stronger than his own, and the service hears of it.
void DayOfModes::fightDuels() {
    constexpr int kHonour = 20, kPatience = 30;
    std::string reply;
    // Makes a call with an answer look like a plain one: it empties reply, asks, and lets frames
    // pass until text arrives, for three seconds at most. An empty reply afterwards means that no
    // answer came.
    auto hear = [&](auto ask) {
        reply.clear();
        ask(Action<std::string>([&](const std::string& text) { reply = text; }));
        for (int i = 0; i < kPatience && reply.empty(); i++) play.frames(1, .1f);
    };
    open(PanelName::PvpSelectPanel);  // the boards hear of his diamonds
    PVPDataManager::HandInTeam(SAVE_KEY_ENUM::pvp1);
    auto counted = AchievementDataManager::Instance();
    for (int left = PVPDataManager::ReadChallengeNum(); left > 0; left--) {
        hear(PVPDataManager::GetPvpUserList);
        const auto rivals = ServerJsonArray::Parse(reply);
        // Without a usable list the day's remaining challenges stay unspent.
        if (!rivals || rivals->list.empty() || !rivals->myInfo) return;
        const UserData rival = oneOf(rivals->list);
        hear([&](auto answer) { PVPDataManager::GetPvpUserData(rival.uid, answer); });
        const bool isWon = FightTeam::Instance()->GetTotalPower() >= rival.pvpData.power;
        // reply now holds the answer about this rival, no longer the list; rivals was parsed
        // before and keeps its own data.
        const int hisScore = Json::parse(reply)["data"]["score"].integer();
        // Saved in each round, so a later return doesn't give back the challenges already used.
        PVPDataManager::SaveChallengeNum(left - 1);
        ItemsManager::Instances()->AddItems(AllItems::荣誉币, kHonour);
        hear([&](auto answer) {
            PVPDataManager::AddPvpScore(isWon, hisScore, PVPDataManager::kFightsADay, rivals->myInfo->score, answer);
        });
        purse.countFight(isWon, 60);
        counted->CountEnterPVPTimes();
        if (!isWon) continue;
        counted->CountWinPVPTimes();
        tellMissions(EPIC_MISSION_TYPE::通关, int(EPIC_MISSION_CONDITION_TYPE::竞技场1v1));
    }
}

// Four victories on a working day
void DayOfModes::winHonourBattles() {
    constexpr int kWins = 4;
    const int weekday = TimeDataManager::GetNowTime(TimeData::DayOfWeek);
    // Saturday and Sunday are left out, and so is a player with fewer than three usable heroes.
    if (weekday == 0 || weekday == 6 || MultiPVPManager::CheckCanUseHeros().size() < 3) return;
    open(PanelName::MultiPvp);
    // What was already taken is read first, since the loop below skips those boxes.
    MultiPvpPanel::ReadGet();
    for (int box = 0; box < MultiPvpPanel::boxesOpenedBy(kWins); box++)
        if (!MultiPvpPanel::getInfo->at(size_t(box))) MultiPvpPanel::Instance()->GetBoxItem(box);
    for (int won = 0; won < kWins; won++) {
        purse.countFight(true, 60);
        tellMissions(EPIC_MISSION_TYPE::通关, int(EPIC_MISSION_CONDITION_TYPE::竞技场3v3));
    }
}

// ---- Legends ------------------------------------------------------------------------------------------------------

// What a mission asks for he hands over.
static void handOver(const MissionChain& chain) {
    // Nothing is paid for a hero he doesn't own, for a mission of another type, or for one that is
    // fulfilled and only waits for its thanks.
    const auto mission = chain.current();
    if (!RoleDataManager::Instance()->IsOwnRole(chain.kind.hero) || mission->Type != int(EPIC_MISSION_TYPE::消耗) ||
        chain.hasThanks())
        return;
    ItemsManager::Instances()->UseItems(
        {mission->ItemId}, {mission->ItemCount}, Action<>([&] {
            // Recorded from the callback of the payment rather than after the call, so that
            // progress hangs on the items being used.
            chain.record({EPIC_MISSION_TYPE::消耗, mission->ItemId, mission->ItemCount});
        }),
        {}, QPayReason::购买物品, 0, 1);
}

void DayOfModes::goOnWithLegends() {
    constexpr int kMostADay = 20, kMirrorsFrom = 15;
    for (auto chain : {&EpicMissionManager::chain, &JihanEpicMissionDataManager::chain}) {
        handOver(*chain);
        // Claiming can bring up the next mission, which may again want goods, so each claim is
        // followed by another handing over. The limit keeps a long chain from running on without
        // end.
        for (int i = 0; i < kMostADay && chain->hasThanks(); i++) chain->claim(), handOver(*chain);
        goHome();
    }
    dreamOfMountains();
    if (RoleDataManager::Instance()->IsOwnRole(HeroId::骥晗)) playStory(JihanLegendFightPanel::kStory);
    if (PlayerDataManager::Instance()->Player.Level < kMirrorsFrom) return;
    playStory(YingcheLegendFightPanel::kStory);
    open(PanelName::YingcheReadyFightPanel);
    findShown("YingcheReadyFightPanel")->get<YingcheReadyFightPanel>()->BtnOfGetFirstAward();
}

// By turns, since each stage brings other goods. The last one of 骥晗 is a fight of its own.
void DayOfModes::playStory(const LegendStory& story) {
    constexpr int kRounds = 3;
    const bool isJihan = story.kind == FROMTYPE::骥晗;
    // isJihan counts as one here, which takes the last stage off the list.
    const int stages = int(story.stages.size()) - isJihan;
    // Turns are limited as well as victories, because a stage that isn't reached or has no team
    // uses a turn without using a win.
    for (int turn = 0; turn < kRounds * stages && story.winsLeft() > 0; turn++) {
        // With four stages the places run 3, 2, 1, 0 and then 3 again, for at most twelve turns.
        const int place = stages - 1 - turn % stages, stage = story.stages[size_t(place)];
        if (isJihan && !JihanLegendFightPanel::isReached(place)) continue;
        auto team = upTo(levelOfStage(stage), FightTeam::Instance()->ToPlayRole);
        if (!team.empty()) win(story.kind, stage, team);
    }
}

// Only the hardest: each takes much energy.
void DayOfModes::dreamOfMountains() {
    using Trial = ZhengLuLevelSelectManager;
    constexpr int kEnergy = 20;
    for (int dream = Trial::ChangeQualityToTimes() - 1; dream >= 0; dream--) {
        // Set before stage() is called, which takes no argument and goes by this choice.
        Trial::selectId = dream;
        const int stage = ZhengLuEnterLevelPanel::stage();
        while (Trial::remainNums().at(size_t(dream)) > 0 && EnergysManager::Instance()->GetEnergys() >= kEnergy) {
            // Asked anew in each round, so heroes who have already been in this dream are passed
            // over.
            const auto& used = ZhengLuEnterLevelPanel::usedRoleId(dream);
            auto team = upTo(levelOfStage(stage),
                             filtered(strongestFirst(), [&](auto& hero) { return !contains(used, hero->heroID()); }));
            if (team.empty()) break;
            EnergysManager::Instance()->UseEnergys(kEnergy, Action<>([] {}), {});
            if (!win(FROMTYPE::峥麓, stage, team)) break;
        }
        // As soon as a try of this dream is used, even one from earlier in the day, the easier
        // dreams are left alone. They get their turn only if nothing could be tried here.
        if (Trial::remainNums().at(size_t(dream)) < Trial::kTriesADay) return;
    }
}
