#include "game/stages/victories.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/goods_kinds.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/current_play.h"
#include "game/flow/goods_drops.h"
#include "game/flow/main_panel.h"
#include "game/flow/open_new_functions.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/improve_power.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/success_manager.h"
#include "game/stages/tollgate_panel_manager.h"
#include "game/stages/won_stages.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/tips_window.h"

// ---- Modes --------------------------------------------------------------------------------------------------------

static std::map<FROMTYPE, VictoryRules>& victoryRules() {
    static auto& all = *new std::map<FROMTYPE, VictoryRules>;
    return all;
}
static const VictoryRules& rulesOf(const Play& play) { return victoryRules()[play.kind]; }
VictoryOf::VictoryOf(FROMTYPE kind, VictoryRules rules) { victoryRules()[kind] = std::move(rules); }
const VictoryRules& VictoryOf::now() { return rulesOf(Play::now); }

static const VictoryOf story(FROMTYPE::普通副本, {.energy = 4, .givesAsStory = true});

static void report(const Play& play, bool isWon, int stage) {
    const VictoryRules& rules = rulesOf(play);
    MapDropThings cost{int(AllItems::体力), isWon ? rules.energy : rules.energyLost.value_or(rules.energy)};
    if (!cost.Num && play.stake.ID) cost = play.stake;
    LogManager::SendPlayLog(cost.ID, cost.Num, isWon, stage);
}
void reportEnd(const Play& play, bool isWon) { report(play, isWon, play.stage); }

static void tellJourney(const Play& play) {
    if (const int kind = rulesOf(play).journey) AchievementDataManager::Instance()->FinishLevel(kind, 0);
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
        hero->CurrentPower();
        hero->SetLastPower();
    }
    ImprovePowerManager::CalculateTotalPower();  // the heroes' bars tell it all: what is done next didn't bring it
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
    GoodsGrants::AddAllData(map.DropDebrisID, count, rulesOf(play).output);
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
    const VictoryRules& rules = rulesOf(play);
    if (rules.isAboutGrowth) {
        won.gold = int(float(map.Money) * VipTowerSys::GetVipBouns().coinMulitple + float(play.coins));
        ItemsManager::Instances()->AddItemsInCache(AllItems::金币, won.gold, rules.output);
    }
    if (rules.givesAsStory) {
        won.drops = GoodsDrops::give(map, play.found);
        return giveFirstPrize(play, map, won);
    }
    if (rules.give) return void(won.drops = rules.give(play));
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
    if (CurrentPlay::CurrentLevel == play.stage) {
        CurrentPlay::CurrentLevel = next;
        TollgatePanelManager::CurrentGateID = -1;  // it may lie on another island
    }
    PlayerDataManager::Instance()->setCurrentMaxLevelInCache(next, play.difficulty);
    if (isNewest) OpenNFuntionManager::remember(PlayerDataManager::Instance()->Player.Scene);
    return next;
}

static void bookStage(const Play& play, Victory& won) {
    auto map = play.map();
    if (!map) return;
    const bool isNewest = play.isStory() && play.difficulty == TOLLGATE_MODE::普通 &&
                          DialogueDataManager::goesOnAt(play.stage);
    won.isNewest = play.isStory() ? isNewest : DialogueDataManager::Instance()->tellsFirst(play.stage, 1);
    const std::string untold = SuccessManager::Untold + textOf(map->MapID);
    if (won.isNewest) MPlayerPrefs::SetInt(untold, 1);
    else won.isNewest = MPlayerPrefs::HasKey(untold);  // the game was closed before the end of the talk
    tellStageWon(play.kind, map->MapID);
    tellJourney(play);
    if (rulesOf(play).won) rulesOf(play).won(play);
    PlayerDataManager::Instance()->setLevelStar(textOf(play.stage), won.stars, play.difficulty);
    callHome(play, won);
    givePrizes(play, *map, won);
    won.isAboutGrowth = rulesOf(play).isAboutGrowth;
    if (won.isAboutGrowth) giveExperience(play, *map, won);
    report(play, true, openNext(play, isNewest));
}

const Victory& bookVictory(Play& play) {
    if (!play.victory) play.victory = Shared(Victory{.seconds = play.seconds()});
    if (std::exchange(play.isBooked, true)) return *play.victory;
    play.isOnLoan = false;  // what a victory brings is the player's own
    {
        SettingsStore::Group together(settings());
        lineUp(play, *play.victory);
        if (auto& book = rulesOf(play).bookWon) book(play, *play.victory);
        else bookStage(play, *play.victory);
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

bool canTryAgain(const Play& play) { return rulesOf(play).canTryAgain; }

void bookDefeat(Play& play) {
    if (std::exchange(play.isBooked, true)) return;
    SettingsStore::Group together(settings());
    tellJourney(play);
    if (auto& book = rulesOf(play).bookLost) book(play);
    else reportEnd(play, false);
}

std::vector<MapDropThings> promisedBy(const Play& play) {
    auto map = play.map();
    if (!map || !canTryAgain(play)) return {};
    std::vector<MapDropThings> goods;
    if (auto& promise = rulesOf(play).promise) goods = promise(play);
    else
        for (int id : map->DropThingsID) goods.push_back({id, 1});
    goods.push_back({int(AllItems::金币), map->Money});
    return goods;
}
