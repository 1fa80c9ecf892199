#include "game/stages/victories.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/goods_kinds.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/flow/current_play.h"
#include "game/flow/goods_drops.h"
#include "game/flow/goods_grants.h"
#include "game/flow/main_panel.h"
#include "game/flow/open_new_functions.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/modes/guard_mode.h"
#include "game/pvp/arena_results.h"
#include "game/sdk/game_logs.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/success_manager.h"
#include "game/stages/won_stages.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/tips_window.h"

// ---- Modes --------------------------------------------------------------------------------------------------------

static std::map<FROMTYPE, VictoryHooks>& victoryHooks() {
    static auto& all = *new std::map<FROMTYPE, VictoryHooks>;
    return all;
}
VictoryOf::VictoryOf(FROMTYPE kind, VictoryHooks hooks) { victoryHooks()[kind] = std::move(hooks); }
const VictoryHooks& VictoryOf::now() { return victoryHooks()[Play::now->kind]; }

namespace {
struct VictoryKind {
    OUTPUTTYPE output = OUTPUTTYPE::副本;  // as what the goods are reported
    int energy = 20;                       // that it costs
    bool givesExperience = true, givesMoney = true;
};
const VictoryKind& rulesOf(FROMTYPE kind) {
    using enum FROMTYPE;
    static const VictoryKind others{.energy = 0};  // who book their ends in ways of their own
    static const std::map<FROMTYPE, VictoryKind> kinds{{普通副本, {OUTPUTTYPE::副本, 4}},
                                                       {监狱, {OUTPUTTYPE::宇宙监狱, 8}},
                                                       {能量塔, {OUTPUTTYPE::能量塔, 0}},
                                                       {峥麓, {OUTPUTTYPE::峥麓副本}},
                                                       {昀麒鹄, {}},
                                                       {胜利, {OUTPUTTYPE::珺琮瑄珑副本}},
                                                       {无限挑战, {OUTPUTTYPE::无限挑战, 0, false, false}},
                                                       {暄铖靖挑战, {OUTPUTTYPE::世界boss副本, 0}},
                                                       {飒晟麟韬, {OUTPUTTYPE::飒晟麟韬副本}},
                                                       {瑛澈, {OUTPUTTYPE::瑛澈副本}},
                                                       {骥晗, {OUTPUTTYPE::骥晗副本}},
                                                       {火花试炼, {OUTPUTTYPE::副本, 4}}};
    const auto found = kinds.find(kind);
    return found == kinds.end() ? others : found->second;
}
// Stages that give their drops, a first prize and fragments like those of the story
bool givesLikeStory(const Play& play) {
    using enum FROMTYPE;
    return contains(std::vector{普通副本, 昀麒鹄, 胜利, 飒晟麟韬}, play.kind);
}
}

MapDropThings stakeOf(const Play& play) {
    if (auto& mode = victoryHooks()[play.kind]; mode.stake) return mode.stake(play);
    return {int(AllItems::体力), rulesOf(play.kind).energy};
}
static void logEnd(const Play& play, bool isWon, int stage) {
    LogManager::SendPlayLog(play.stake.ID, play.stake.Num, isWon, stage);
}

// ---- Who has grown ------------------------------------------------------------------------------------------------

static float share(int exp, int needed) { return needed > 0 ? clamp01(float(exp) / float(needed)) : 1.f; }
static float wayOf(const HeroData& hero) {
    if (hero.Level > HeroData::kUsualTopLevel)
        return share(hero.breakExp, RoleDataManager::GetBreakNeedExp(hero.Level));
    return share(hero.RoleExp, RoleDataManager::Instance()->getRoleLevelUpExp(hero));
}
static float wayOfPlayer() {
    auto players = PlayerDataManager::Instance();
    return share(players->Player.Exp, players->getLevelUpExp());
}

// A skin that is only tried on has a record of its own: who wears it grows.
static Shared<HeroData> whoGrows(const Shared<HeroData>& fighter) {
    auto heroes = RoleDataManager::Instance();
    return heroes->FindSkin(fighter->RoleID) == fighter ? heroes->FindRoleInRolelist(*fighter) : fighter;
}

// As they are now: both ends of what follows.
static void lineUp(const Play& play, Victory& won) {
    auto standing = [](int level, float way) { return Growth{level, level, way, way}; };
    won.player = standing(PlayerDataManager::Instance()->Player.Level, wayOfPlayer());
    for (size_t i = 0; i < play.team.size(); i++) {
        if (!play.team[i]) continue;
        auto hero = whoGrows(play.team[i]);
        won.team.push_back({hero, standing(hero->Level, wayOf(*hero)), play.hasFallen(i)});
        won.stars -= play.hasFallen(i);
    }
}

// A hero's experience counts twice: for the stage that was won, and for the one that is next.
static void giveExperience(const Play& play, const MapData& map, Victory& won) {
    auto heroes = RoleDataManager::Instance();
    auto next = play.isStory() ? MapDataManager::formOf(play.stage + 1, play.difficulty) : nullptr;
    const float factor = VipTowerSys::GetVipBouns().expMulitple;
    for (auto& [hero, growth, isDown] : won.team) {
        const bool isOwn = heroes->FindRoleInRolelist(*hero) == hero;  // not on loan
        if (!isOwn || contains(HeroExceptions::CannotGetExp, hero->heroID())) continue;
        int exp = int(factor * float(map.RoleExp));
        if (hero->Level <= HeroData::kUsualTopLevel) exp += int(factor * float(next ? next->RoleExp : map.RoleExp));
        heroes->AddExp(*hero, exp, false);
        heroes->LevelUp(*hero, false);
        growth.reached = hero->Level;
        growth.to = wayOf(*hero);
    }
    GoodsGrants::SetPlayData(map.PlayerExp, false);
    won.player.reached = PlayerDataManager::Instance()->Player.Level;
    won.player.to = wayOfPlayer();
}

// ---- What it gives ------------------------------------------------------------------------------------------------

static void giveFragments(const Play& play, const MapData& map, Victory& won) {
    const int count = MapDataManager::getDebrisNum(map);
    if (count < 1 || MapDataManager::getDropTimes(map, play.difficulty) < 1) return;
    MapDataManager::setDropTimes(map, true, play.difficulty);
    won.fragments = {map.DropDebrisID, count};
    GoodsGrants::AddAllData(map.DropDebrisID, count, rulesOf(play.kind).output);
}

static void giveFirstPrize(const Play& play, const MapData& map, Victory& won) {
    const std::string key = SuccessManager::FristSuccess + textOf(map.MapID);
    auto bag = ItemDataManager::Instance();
    int fragments = map.DropDebrisID;
    if (!MPlayerPrefs::HasKey(key) && map.Firstdrop) {
        const auto kind = kindOf(map.Firstdrop);
        won.first = {map.Firstdrop, kind == GoodsKind::Equipment ? 1 : map.DropNum};
        MPlayerPrefs::SetInt(key, 1);
        GoodsGrants::AddAllData(won.first.ID, won.first.Num, OUTPUTTYPE::副本);
        if (kind == GoodsKind::Fragment) fragments = map.Firstdrop;
    }
    if (auto item = bag->getItemInfo(fragments)) won.found = bag->getRoleOfDebris(item);
    if (fragments == map.DropDebrisID) giveFragments(play, map, won);
}

// Fragments that are rolled come to those that were dropped; `orAlone`: even if there are none.
static std::vector<MapDropThings> withFragments(std::vector<MapDropThings> drops, const MapData& map, bool orAlone) {
    int count = MapDataManager::getDebrisNum(map);
    auto same = std::ranges::find(drops, map.DropDebrisID, &MapDropThings::ID);
    if (same != drops.end()) same->Num += count;
    else if (orAlone && count > 0) drops.push_back({map.DropDebrisID, count});
    return drops;
}

static void givePrizes(const Play& play, const MapData& map, Victory& won) {
    const VictoryKind& rules = rulesOf(play.kind);
    if (rules.givesMoney) {
        won.gold = int(float(map.Money) * VipTowerSys::GetVipBouns().coinMulitple + float(play.coins));
        ItemsManager::Instances()->AddItemsInCache(AllItems::金币, won.gold, rules.output);
    }
    if (givesLikeStory(play)) {
        won.drops = GoodsDrops::give(map, play.found);
        return giveFirstPrize(play, map, won);
    }
    if (auto& mode = victoryHooks()[play.kind]; mode.give) return void(won.drops = mode.give(play));
    won.drops =
        withFragments(MapDataManager::getDropItem(map), map, play.isAgainstWorldBoss() || play.kind == FROMTYPE::监狱);
    for (auto& drop : won.drops) GoodsGrants::AddAllData(drop.ID, drop.Num, rules.output);
}

std::vector<MapDropThings> Victory::prizes() const {
    std::vector<MapDropThings> all;
    if (first.ID) all.push_back(first);
    if (first.ID && first.ID == fragments.ID) all[0].Num += fragments.Num;
    else if (fragments.ID) all.push_back(fragments);
    all.insert(all.end(), drops.begin(), drops.end());
    return all;
}

// ---- The way on ---------------------------------------------------------------------------------------------------

static void callHome(const Play& play, Victory& won) {
    if (MainPanelManager::GetTutorial("Teach12") == 2) MainPanelManager::SetTutorial("Teach12", 3);
    if (MainPanelManager::GetTutorial("Teach11") == 0) MainPanelManager::SetTutorial("Teach11", 1);
    for (auto& [stage, flag] : {std::pair{5, "Teach18"}, {8, "Teach20"}})
        if (play.stage == stage && play.isStory() && MainPanelManager::GetTutorial(flag) == 0) {
            MainPanelManager::SetTutorial(flag, 1);
            won.isCalledHome = true;
        }
}

// Tells the newest stage that is open now. In town the player finds it chosen.
static int openNext(const Play& play, bool isNewest) {
    if (play.stage >= PlayerData::MaxScene) return play.stage;
    const int next = play.stage + 1;
    if (CurrentPlay::CurrentLevel == play.stage) CurrentPlay::CurrentLevel = next;
    PlayerDataManager::Instance()->setCurrentMaxLevelInCache(next, play.difficulty);
    if (isNewest) OpenNFuntionManager::remember(PlayerDataManager::Instance()->Player.Scene);
    return next;
}

static void bookStage(const Play& play, Victory& won) {
    auto map = play.map();
    if (!map) return;
    const bool isNewest = play.isStory() && play.difficulty == TOLLGATE_MODE::普通 &&
                          PlayerDataManager::Instance()->Player.Scene == play.stage;
    won.isNewest = play.isStory() ? isNewest : DialogueDataManager::Instance()->tellsFirst(play.stage, 1);
    tellStageWon(play.kind, map->MapID);
    if (auto& mode = victoryHooks()[play.kind]; mode.won) mode.won(play);
    PlayerDataManager::Instance()->setLevelStar(textOf(play.stage), won.stars, play.difficulty);
    callHome(play, won);
    givePrizes(play, *map, won);
    won.isAboutGrowth = rulesOf(play.kind).givesExperience;
    if (won.isAboutGrowth) giveExperience(play, *map, won);
    logEnd(play, true, openNext(play, isNewest));
}

// The coins are his since he picked them up.
static void bookRun(const Play& play, Victory& won) {
    won.drops = {{int(AllItems::金币), play.coins}};
    won.isAboutGrowth = false;
    logEnd(play, true, play.stage);
}

// However a patrol ends, what was picked up and the gold of the foes are the player's.
static void bookPatrol(const Play& play, Victory& won) {
    constexpr int kJourney = 6;
    for (auto& goods : play.found) {
        won.drops.push_back({goods.Type, goods.Num, goods.Quality});
        GoodsGrants::AddAllData(goods.Type, goods.Num, OUTPUTTYPE::警备队);
    }
    won.gold = int(float(play.bossGold) * VipTowerSys::GetVipBouns().coinMulitple);
    ItemsManager::Instances()->AddItems(AllItems::金币, won.gold, OUTPUTTYPE::警备队);
    WSetTeamManager::ReduceTimes();
    AchievementDataManager::Instance()->FinishLevel(kJourney, 0);
    logEnd(play, true, play.stage);
    tellStageWon(play.kind, play.stage);
}

const Victory& bookVictory(Play& play) {
    if (!play.victory) play.victory = Shared(Victory{.seconds = play.seconds()});
    if (std::exchange(play.isBooked, true)) return *play.victory;
    play.isOnLoan = false;  // what a victory brings is the player's own
    {
        SettingsStore::Group together(settings());
        lineUp(play, *play.victory);
        if (play.isAgainstPlayers()) bookArenaFight(play, true);
        else if (play.isPatrol()) bookPatrol(play, *play.victory);
        else if (play.isRun()) bookRun(play, *play.victory);
        else bookStage(play, *play.victory);
        releaseStake();
    }
    auto notices = TipsWindow::Instance();
    play.victory->offersGear = notices->isOfferingGear();
    notices->OpenEquWindow(false);
    return *play.victory;
}

Play examplePlay() {
    Play play{.stage = CurrentPlay::CurrentLevel,
              .difficulty = CurrentPlay::tollgateMode,
              .team = RoleDataManager::Instance()->FightRoleList};
    Victory won;
    lineUp(play, won);
    if (auto map = play.map()) {
        for (int id : map->DropThingsID) won.drops.push_back({id, 1});
        won.gold = map->Money;
    }
    play.victory = Shared(won);
    return play;
}

// ---- Defeats ------------------------------------------------------------------------------------------------------

bool canTryAgain(const Play& play) {
    using enum FROMTYPE;
    return !play.isAgainstPlayers() && !contains(std::vector{无限挑战, 暄铖靖挑战, 火花试炼, 跑酷}, play.kind);
}

void bookDefeat(Play& play) {
    if (std::exchange(play.isBooked, true)) return;
    {
        SettingsStore::Group together(settings());
        if (play.isAgainstPlayers()) bookArenaFight(play, false);
        else {
            if (auto& mode = victoryHooks()[play.kind]; mode.lost) mode.lost(play);
            logEnd(play, false, play.stage);
        }
        releaseStake();
    }
}

std::vector<MapDropThings> promisedBy(const Play& play) {
    auto map = play.map();
    if (!map || !canTryAgain(play)) return {};
    std::vector<MapDropThings> goods;
    if (auto& mode = victoryHooks()[play.kind]; mode.promise) goods = mode.promise(play);
    else
        for (int id : map->DropThingsID) goods.push_back({id, 1});
    goods.push_back({int(AllItems::金币), map->Money});
    return goods;
}

// ---- Stakes: in the save from the beginning of their fight to its end ----------------------------------------------

static constexpr const char* kStaked = "staked";  // "kind_stage"

void holdStake(const Play& play) {
    if (victoryHooks()[play.kind].stake)
        MPlayerPrefs::SetString(kStaked, fillIn("{0}_{1}", int(play.kind), play.stage));
}
void releaseStake() {
    if (MPlayerPrefs::HasKey(kStaked)) MPlayerPrefs::DeleteKey(kStaked);
}

static const AtReset afterTheEnd("Victories::settleStake", [] {
    const auto fight = split(MPlayerPrefs::GetString(kStaked), "_");
    if (fight.size() < 2) return;
    SettingsStore::Group together(settings());
    releaseStake();  // also if nobody knows any more what it was
    Play left{.kind = FROMTYPE(readInt(fight[0], 0)), .stage = readInt(fight[1], 0)};
    left.stake = stakeOf(left);
    bookDefeat(left);
});
