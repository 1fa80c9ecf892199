#include "game/stages/success_manager.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/core/template.h"
#include "game/ads_mail/ads_relive_manager.h"
#include "game/ads_mail/ads_skin_manager.h"
#include "game/ads_mail/krnsdk.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/flow/open_new_functions.h"
#include "game/flow/ui_game_manager.h"
#include "game/gear/equipment_data_manager.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/heros_advance.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/sdk/send_data.h"
#include "game/shop_events/month_card_gift.h"
#include "game/shop_events/trial_hero.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/stages/won_stages.h"
#include "game/ui/audio_manager.h"
#include "game/ui/goods_tip.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<FROMTYPE> SuccessManager::levelType = FROMTYPE::普通副本;

DESCRIBE_TYPE(SuccessManager,
              fields(First, Second, BoxPage, Prizes, Chest, Money, FragmentCard, FragmentTimes, SuccessStars, Heroes,
                     Title, MoneyNum, timePrice, playerLevelText, LeaveFragmentCount, FragmentOwned, FragmentName,
                     playerLevelSldier, FragmentBar, FragmentHero, BtnCallHero, PrizeUIList, Tip, WaysOn, FilmOffer),
              calls(BtnExit, BtnContinue, BtnOfPlayVideo, CallHero, Skip))

// ---- Modes --------------------------------------------------------------------------------------------------------

static std::map<FROMTYPE, VictoryHooks>& victoryHooks() {
    static auto& all = *new std::map<FROMTYPE, VictoryHooks>;
    return all;
}
VictoryOf::VictoryOf(FROMTYPE kind, VictoryHooks hooks) { victoryHooks()[kind] = std::move(hooks); }
const VictoryHooks& VictoryOf::now() { return victoryHooks()[SuccessManager::levelType]; }
void VictoryOf::log(bool isWon, int energy) {
    const MapDropThings cost = now().stake ? now().stake() : MapDropThings{int(AllItems::体力), energy};
    LogManager::SendPlayLog(cost.ID, cost.Num, isWon, CurrentPlay::CurrentLevel);
}

namespace {
struct VictoryKind {
    OUTPUTTYPE output = OUTPUTTYPE::副本;  // as what the goods are reported
    int energy = 20;                       // that it has cost
    bool givesExperience = true, givesMoney = true;
};
const VictoryKind& kindOfVictory() {
    using enum FROMTYPE;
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
                                                       {火花试炼, {OUTPUTTYPE::副本, 4}},
                                                       {跑酷, {OUTPUTTYPE::副本, 0, false, false}}};
    return kinds.at(SuccessManager::levelType);
}
bool isStory() { return SuccessManager::levelType == FROMTYPE::普通副本; }
// Stages that give their drops, a first prize and fragments like those of the story
bool givesLikeStory() {
    using enum FROMTYPE;
    return contains(std::vector{普通副本, 昀麒鹄, 胜利, 飒晟麟韬}, *SuccessManager::levelType);
}
}

OUTPUTTYPE SuccessManager::GetOutputType() { return kindOfVictory().output; }

std::vector<MapDropThings> SuccessManager::promised(const MapData& map) {
    std::vector<MapDropThings> goods;
    if (auto& mode = VictoryOf::now(); mode.promise) goods = mode.promise(map);
    else
        for (int id : map.DropThingsID) goods.push_back({id, 1});
    goods.push_back({int(AllItems::金币), map.Money});
    return goods;
}

// ---- What it brings -----------------------------------------------------------------------------------------------

void SuccessManager::_OnPanelCreated() {
    Tip->serve(PrizeUIList, [this](int cell) { return nameOfPrize(cell); });
}

void SuccessManager::_OnPanelShown() {
    FightMapData = MapDataManager::getMapData(CurrentPlay::CurrentLevel);
    before = PlayerDataManager::Instance()->Player;
    won = CurrentPlay::CurrentLevel;
    isNewest = IsGetNewEqu = IsFirstDropRole = IsNormalGetFragment = false;
    HeroFragmentCount = gold = 0;
    FristSuccessItem = {};
    CallRole = nullptr;
    NewDropList.clear();
    for (ObjectRef page : {First, Second, BoxPage, Prizes}) page->hide();
    KRNSDK::ShowAdAndVideo(4);
    AudioManager::Instance()->StopBGM();
    AudioManager::Instance()->PlaySpeak("victory");
    timePrice->text = TimeDataManager::CountDown(FightingPanelManager::SecondsPlayed());
    if (FightMapData) {
        SettingsStore::Group together(settings());
        book();
    }
    settings().flush();  // only what is safe is shown
    SendData::SendDatas(10);
    tell();
}

void SuccessManager::book() {
    const MapData& map = *FightMapData;
    isNewest = isStory() ? CurrentPlay::tollgateMode == TOLLGATE_MODE::普通 && before.Scene == won
                         : DialogueDataManager::Instance()->tellsFirst(won, 1);
    tellStageWon(levelType, map.MapID);
    if (auto& mode = VictoryOf::now(); mode.won) mode.won(map);
    CheckGetStar();
    if (MainPanelManager::GetTutorial("Teach12") == 2) MainPanelManager::SetTutorial("Teach12", 3);
    if (MainPanelManager::GetTutorial("Teach11") == 0) MainPanelManager::SetTutorial("Teach11", 1);
    isCalledHome = false;
    for (auto& [number, flag] : {std::pair{5, "Teach18"}, {8, "Teach20"}})
        if (won == number && isStory() && MainPanelManager::GetTutorial(flag) == 0) {
            MainPanelManager::SetTutorial(flag, 1);
            isCalledHome = true;
        }
    AddPriceData();
    if (kindOfVictory().givesExperience) giveExperience();
    unlockNext();
    if (isNewest && isStory()) OpenNFuntionManager::remember(PlayerDataManager::Instance()->Player.Scene);
    if (std::exchange(AdsSkinManager::IsTryRole_Ads.get(), false)) {  // the skin was only tried
        auto& first = RoleDataManager::Instance()->FightRoleList.at(0);
        first = RoleDataManager::Instance()->FindRoleInRolelist(*first);
    }
    MonthCardDemoManager::IsTryHero = false;
    VictoryOf::log(true, kindOfVictory().energy);
}

// The story goes on, and the pages follow.
void SuccessManager::tell() {
    if (!active()) return;  // he has left meanwhile
    if (isNewest) {
        Clock::setScale(0);
        int next = std::exchange(CurrentPlay::CurrentLevel.get(), won);
        Levels::Instance()->PlayDialougue(1, Action<>([] { Clock::setScale(1); }));
        CurrentPlay::CurrentLevel = next;
    }
    start(pages());
}

// A hero's experience counts twice: for the stage that was won, and for the one that is next.
void SuccessManager::giveExperience() {
    auto heroes = RoleDataManager::Instance();
    auto next = MapDataManager::getMapData(CurrentPlay::CurrentLevel + 1);
    float factor = VipTowerSys::GetVipBouns().expMulitple;
    for (auto& grown : team) {
        auto& hero = grown.hero;
        bool isOwn = heroes->FindRoleInRolelist(*hero) == hero;  // not on loan
        if (!isOwn || contains(HeroExceptions::CannotGetExp, hero->heroID())) continue;
        int exp = int(factor * float(FightMapData->RoleExp));
        if (hero->Level <= HeroData::kUsualTopLevel)
            exp += int(factor * float(isStory() && next ? next->RoleExp : FightMapData->RoleExp));
        heroes->AddExp(*hero, exp, false);
        heroes->LevelUp(*hero, false);
    }
    GoodsGrants::SetPlayData(FightMapData->PlayerExp, false);
}

static float share(int exp, int needed) { return needed > 0 ? clamp01(float(exp) / float(needed)) : 1.f; }
static float wayToNext(const HeroData& hero) {
    if (hero.Level > HeroData::kUsualTopLevel)
        return share(hero.breakExp, RoleDataManager::GetBreakNeedExp(hero.Level));
    return share(hero.RoleExp, RoleDataManager::Instance()->getRoleLevelUpExp(hero));
}

void SuccessManager::CheckGetStar() {
    team.clear();
    stars = 3;
    auto fighters = PlayerManager::Instance.get();
    size_t place = 0;
    for (auto& hero : RoleDataManager::Instance()->FightRoleList) {
        if (!hero) continue;
        Grown grown{hero, hero->Level, wayToNext(*hero)};
        if (fighters && place < fighters->roleList.size()) {
            auto& body = fighters->roleList[place];
            grown.isDown = !body || body->roleInfo->CurHp <= 0;
        }
        place++;
        stars -= grown.isDown;
        team.push_back(grown);
    }
    if (levelType == FROMTYPE::跑酷) stars = 3;
    else
        PlayerDataManager::Instance()->setLevelStar(textOf(*CurrentPlay::CurrentLevel), stars,
                                                    CurrentPlay::tollgateMode);
}

void SuccessManager::unlockNext() {
    if (levelType == FROMTYPE::跑酷 || CurrentPlay::CurrentLevel >= PlayerData::MaxScene) return;
    CurrentPlay::CurrentLevel = CurrentPlay::CurrentLevel + 1;
    PlayerDataManager::Instance()->setCurrentMaxLevelInCache(CurrentPlay::CurrentLevel);
}

// Fragments that are rolled come to those that were dropped; `orAlone`: even if there are none.
static std::vector<MapDropThings> withFragments(std::vector<MapDropThings> drops, const MapData& map, bool orAlone) {
    int count = MapDataManager::getDebrisNum(map);
    auto same = std::ranges::find(drops, map.DropDebrisID, &MapDropThings::ID);
    if (same != drops.end()) same->Num += count;
    else if (orAlone && count > 0) drops.push_back({map.DropDebrisID, count});
    return drops;
}

void SuccessManager::AddPriceData() {
    if (kindOfVictory().givesMoney) SetPlayerGold();
    if (givesLikeStory()) {
        CurrentPlay::IsSweep = CurrentPlay::IsSuccessPanel = true;
        int count = 0;
        GoodsDrops::UpdateDropThing({}, *FightMapData, count, NewDropList, true, IsGetNewEqu);
        SetFirstSuccessPrice();
        TipsWindow::Instance()->OpenEquWindow(false);  // until the prizes are shown
    } else if (auto& mode = VictoryOf::now(); mode.give) {
        NewDropList = mode.give(*FightMapData);
    } else {
        NewDropList = withFragments(MapDataManager::getDropItem(*FightMapData), *FightMapData,
                                    levelType == FROMTYPE::暄铖靖挑战 || levelType == FROMTYPE::监狱);
        for (auto& drop : NewDropList) GoodsGrants::AddAllData(drop.ID, drop.Num, GetOutputType());
    }
}

void SuccessManager::SetPlayerGold() {
    gold = int(float(FightMapData->Money) * VipTowerSys::GetVipBouns().coinMulitple + float(*PlayerManager::coins));
    ItemsManager::Instances()->AddItemsInCache(AllItems::金币, gold, GetOutputType());
}

void SuccessManager::SetFirstSuccessPrice() {
    std::string key = FristSuccess + textOf(FightMapData->MapID);
    auto bag = ItemDataManager::Instance();
    int fragments = FightMapData->DropDebrisID;
    if (!MPlayerPrefs::HasKey(key) && FightMapData->Firstdrop) {
        FristSuccessItem = {FightMapData->Firstdrop, FightMapData->DropNum};
        MPlayerPrefs::SetInt(key, 1);
        if (kindOf(FristSuccessItem[0]) == GoodsKind::Equipment) FristSuccessItem[1] = 1;
        GoodsGrants::AddAllData(FristSuccessItem[0], FristSuccessItem[1], OUTPUTTYPE::副本);
        IsFirstDropRole = kindOf(FristSuccessItem[0]) == GoodsKind::Fragment;
        if (IsFirstDropRole) fragments = FristSuccessItem[0];
    }
    if (auto item = bag->getItemInfo(fragments)) CallRole = bag->getRoleOfDebris(item);
    if (!IsFirstDropRole || fragments == FightMapData->DropDebrisID) SetHeroFragmet();
}

void SuccessManager::SetHeroFragmet() {
    HeroFragmentCount = MapDataManager::getDebrisNum(*FightMapData);
    IsNormalGetFragment =
        HeroFragmentCount > 0 && MapDataManager::getDropTimes(*FightMapData, CurrentPlay::tollgateMode) > 0;
    if (!IsNormalGetFragment) return;
    MapDataManager::setDropTimes(*FightMapData, true, CurrentPlay::tollgateMode);
    GoodsGrants::AddAllData(FightMapData->DropDebrisID, HeroFragmentCount, GetOutputType());
}

// ---- Its pages ----------------------------------------------------------------------------------------------------

void SuccessManager::Skip() { isSkipped = true; }

Routine SuccessManager::waitFor(float seconds) {
    double end = Clock::now() + seconds;
    isSkipped = false;
    co_await until([this, end] { return isSkipped || Clock::now() >= end; });
}

Routine SuccessManager::pages() {
    First->show();
    co_await showStars();
    co_await waitFor(.3f);
    if (kindOfVictory().givesExperience && !team.empty()) {
        Second->show();
        showGrowth();
        co_await waitFor(1.6f);
        Second->hide();
        BoxPage->show();
        co_await waitFor(.4f);
        AudioManager::Instance()->PlayButton("BOXOPEN");
        scaleTo(Chest, {1.5f, 1.5f, 1}, .25f).ease(Ease::OutBack);
        co_await waitFor(.4f);
        BoxPage->hide();
    }
    if (VictoryOf::now().moment) co_await showMoment();
    ShowPirce();
}

Routine SuccessManager::showMoment() {
    const VictoryHooks& mode = VictoryOf::now();
    ObjectRef moment = makeFrom(mode.moment, {.parent = object()});
    co_await waitFor(mode.seconds);
    moment->destroy();
}

Routine SuccessManager::showStars() {
    constexpr float kPace = .25f;
    for (size_t i = 0; i < SuccessStars.size(); i++) SuccessStars[i]->hide();
    co_await waitFor(.2f);
    for (int i = 0; i < stars; i++) {
        ObjectRef star = SuccessStars[size_t(i)];
        star->show();
        star->setScale(2.6f);
        scaleTo(star, {1, 1, 1}, kPace * .8f).ease(Ease::OutBack);
        AudioManager::Instance()->PlayButton("星星跳出");
        co_await waitFor(kPace);
    }
}

// Runs to its end once for each level that was gained, then to where it stands now.
void SuccessManager::growBar(Ref<Box> bar, Ref<Label> text, int fromLevel, float from, int toLevel, float to) {
    constexpr float kLevel = .3f, kRest = .6f;
    bar->amount = from;
    text->text = "Lv." + textOf(fromLevel);
    float start = .3f;
    for (int level = fromLevel; level < toLevel && level < fromLevel + 4; level++, start += kLevel) {
        bool isLast = level + 1 == toLevel || level == fromLevel + 3;
        int reached = isLast ? toLevel : level + 1;
        fillTo(bar, 1, kLevel).delay(start).onDone(Action<>(this, [bar, text, reached] {
            bar->amount = 0;
            text->text = "Lv." + textOf(reached);
            text->object()->setScale(1.4f);
            scaleTo(text->object(), {1, 1, 1}, .3f);
        }));
    }
    fillTo(bar, to, kRest).delay(start);
}

void SuccessManager::showGrowth() {
    auto players = PlayerDataManager::Instance();
    growBar(playerLevelSldier, playerLevelText, before.Level,
            share(before.Exp, PlayerDataManager::GetLevelUpExp(before)), players->Player.Level,
            share(players->Player.Exp, players->getLevelUpExp()));
    for (size_t i = 0; i < Heroes.size(); i++) {
        Heroes[i]->setActive(i < team.size());
        if (i >= team.size()) continue;
        const HeroData& hero = *team[i].hero;
        Heroes[i]->below<Tile>(Hidden::With)->showHero(hero);
        Heroes[i]->below("Down")->setActive(team[i].isDown);
        growBar(Heroes[i]->below("Exp")->get<Box>(), Heroes[i]->below("HeroLevel")->get<Label>(), team[i].level,
                team[i].way, hero.Level, wayToNext(hero));
        Heroes[i]->below("MaxLevel")->get<Label>()->text = "/" + textOf(hero.MaxLevel());
    }
}

// The stage's drops, then the prize of the first win, then the hero's fragments.
static std::vector<MapDropThings> withFirst(std::vector<MapDropThings> drops, std::array<int, 2> first, int fragments,
                                            int count) {
    if (first[0]) drops.push_back({first[0], first[1]});
    if (count) drops.push_back({fragments, count});
    return drops;
}

void SuccessManager::ShowPirce() {
    constexpr float kPace = .1f;
    Prizes->show();
    MoneyNum->text = withCommas(gold);
    Money->setActive(gold > 0);
    prizes = withFirst(NewDropList, FristSuccessItem, FightMapData ? FightMapData->DropDebrisID : 0,
                       IsNormalGetFragment ? HeroFragmentCount : 0);
    for (size_t i = 0; i < PrizeUIList.size(); i++) {
        ObjectRef cell = PrizeUIList[i]->object();
        cell->setActive(i < prizes.size());
        if (i >= prizes.size()) continue;
        PrizeUIList[i]->show(prizes[i].ID, prizes[i].Num);
        cell->setScale(0);
        scaleTo(cell, {1, 1, 1}, .25f).delay(float(i) * kPace).ease(Ease::OutBack).onDone(Action<>(this, [] {
            AudioManager::Instance()->PlayButton("寻宝物品");
        }));
    }
    bool hasFragments = givesLikeStory() && isStory() && FightMapData;
    FragmentTimes->setActive(hasFragments && IsNormalGetFragment);
    if (hasFragments)
        LeaveFragmentCount->text = fillIn("每天可获得英雄碎片次数还剩{0}次",
                                          MapDataManager::getDropTimes(*FightMapData, CurrentPlay::tollgateMode));
    ShowGetHeroFragemt();
    offerFilm();

    auto game = UIGameManager::Instance();
    int stage = FightMapData ? FightMapData->MapID : 0;
    if (stage == 1 && IsFirstDropRole) {
        bool isThere = CallRole && CallRole->isOwn;
        GetHeroWindowManager::IsPlayTeach = !isThere;
        game->ToPlayTutorial(isThere ? 14 : 11);
    }
    if (stage == 4 && IsFirstDropRole && CallRole && CallRole->Quality == 1) {
        HerosAdvanceManager::IsPlayerTeah = CallRole->isOwn;
        game->ToPlayTutorial(CallRole->isOwn ? 15 : 11);
    }
    if (isCalledHome) game->ToPlayTutorial(18);
    bool isGuided = TutorialStepAnaly::TutorialPlaying;
    if (IsGetNewEqu && !isGuided) TipsWindow::Instance()->OpenEquWindow(true);
}

std::string SuccessManager::nameOfPrize(int cell) const {
    return cell < int(prizes.size()) ? Lookups::GetItmeName(prizes[size_t(cell)].ID) : "";
}

// ---- The hero whose fragments were found --------------------------------------------------------------------------

void SuccessManager::ShowGetHeroFragemt() {
    auto heroes = RoleDataManager::Instance();
    if (CallRole) CallRole = heroes->FindRoleInRolelist(*CallRole);
    bool isShown = CallRole && CallRole->Quality < HeroData::kTopQuality && (IsFirstDropRole || IsNormalGetFragment);
    FragmentCard->setActive(isShown);
    if (!isShown) return;
    auto step = heroes->getRoleQualityData(CallRole->isOwn ? CallRole->Quality + 1 : CallRole->Quality);
    int owned = heroes->getNumofDebris(*CallRole), need = step ? step->Need : 0;
    FragmentHero->showHero(*CallRole);
    FragmentName->text = Lookups::GetItmeName(CallRole->DebrisID);
    FragmentOwned->text = fillIn("{0}/{1}", owned, need);
    FragmentBar->amount = 0;
    fillTo(FragmentBar, clamp01(float(owned) / float(std::max(1, need))), .6f).delay(.5f);
    BtnCallHero->object()->setActive(owned >= need);
    BtnCallHero->object()->below<Label>(Hidden::With)->text = CallRole->isOwn ? "进阶" : "召唤";
}

static Action<> thenOwedFilm() {
    return Action<>([] { AdsReliveManager::PlayIfOffered(); });
}

static Action<> thenAdvance() {
    return Action<>([] {
        AdsReliveManager::PlayIfOffered();
        UIManagerBase::Instances()->OpenPanel(PanelName::HerosAdvance_Window);
    });
}

// What is offered after some stages comes when the prizes have been read.
static void leave(int won, bool isToTown, Action<> then, PanelName page = PanelName::Null) {
    Action<> onwards([=] { Levels::Instance()->ExitLevel(isToTown, then, page); });
    if (!Levels::offerAfterWin(won, onwards)) onwards();
}

void SuccessManager::CallHero() {
    TipsWindow::Instance()->OpenEquWindow(false);
    auto heroes = RoleDataManager::Instance();
    bool isNew = !CallRole->isOwn;
    if (isNew && !heroes->CanBeCompound(*CallRole)) return;
    if (isNew) {
        heroes->RoleCompound(*CallRole);
        if (MainPanelManager::GetTutorial("autoGet") == 0) MainPanelManager::SetTutorial("autoGet", 1);
        GetHeroWindowManager::role = CallRole;
        GetHeroWindowManager::OnShow(PanelName::MainPanel, false);
    }
    HerosPanelManager::role = HerosAdvanceManager::role = CallRole;
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);
    if (isNew) return leave(won, false, thenOwedFilm(), PanelName::GetHero);
    leave(won, false, thenAdvance(), PanelName::HerosPanel);
}

// ---- The ways out -------------------------------------------------------------------------------------------------

void SuccessManager::BtnExit() {
    TipsWindow::Instance()->OpenEquWindow(false);
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);  // it was only looked at
    leave(won, true, thenOwedFilm());
}
void SuccessManager::BtnContinue() {
    TipsWindow::Instance()->OpenEquWindow(false);
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);
    if (levelType == FROMTYPE::火花试炼) leave(won, false, {}, PanelName::SparkLevelPanel);
    else leave(won, false, thenOwedFilm());
}

// A film doubles the drops, now and then. Who doesn't want it goes back to town.
void SuccessManager::offerFilm() {
    constexpr int kPercent = 30;
    showOffer(isStory() && VideoPlayManager::isOffered({}, VideoPosEnumAndroid::结算双倍) &&
              Random::until(0, 100) < kPercent);
}
void SuccessManager::showOffer(bool isOffered) {
    FilmOffer->setActive(isOffered);
    WaysOn->setActive(!isOffered);
}
void SuccessManager::BtnOfPlayVideo() {
    Action<> watched(this, [this] {
        std::vector<GoodsInfo> again;
        for (auto& drop : NewDropList) again.emplace_back(drop.ID, drop.Num, 1);
        if (IsNormalGetFragment) again.emplace_back(FightMapData->DropDebrisID, 1, 1);
        if (!again.empty()) GoodsGrants::AddAllData(again);
        showOffer(false);
    });
    VideoPlayManager::PlayVideo({}, watched, VideoPosEnumAndroid::结算双倍);
}

void SuccessManager::_OnPanelHidden() {
    CurrentPlay::IsFailPanel = CurrentPlay::IsSweep = CurrentPlay::IsSuccessPanel = false;
    levelType = FROMTYPE::普通副本;
    PlayerManager::coins = 0;
    Tip->object()->hide();
}
