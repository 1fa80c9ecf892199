#include "game/stages/w_sweep_manager.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/core/tween.h"
#include "engine/screen/input.h"
#include "game/ads_mail/krnsdk.h"
#include "game/ads_mail/video_play_manager.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/goods_kinds.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/flow/levels.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/energy.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/shop_events/stage_offers.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/badge_levels.h"
#include "game/stages/fight_start.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/sweep_results_manager.h"
#include "game/stages/tollgate_panel_manager.h"
#include "game/stages/victories.h"
#include "game/ui/goods_tip.h"
#include "game/ui/screens.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<int> WSweepManager::tollType = Story;
Global<int> WSweepManager::remainNum;
static const AtReset newDarkBladeDay("WSweepManager::ClearData", WSweepManager::ClearData);

const PanelName WSweepManager::kPanel = PanelName::WSweepPanel;
DESCRIBE_TYPE(WSweepManager,
              fields(Story_, Mode, Left, Right, SceneName, Name, Level, SceneInfo, BossName, BossFragmentCount,
                     SweepValumCount, ModeTries, ModeInfo, EnemyHead, BossIcon, BossFragmentSlider, Star, ModeStars,
                     Foes, StartFight, BtnSaoDang, freeSweepButton, SweepHint, PirzeUIList, Tip),
              calls(ClickStarFight, ClickSweep, BtnOfFreeSweep, ClcikRepalceHero, ChangeCheckpoint,
                    ReWriteReturnFuction))

static bool isEliteStage() { return CurrentPlay::tollgateMode == TOLLGATE_MODE::精英; }
static Shared<MapData> currentStage() { return MapDataManager::getMapData(CurrentPlay::CurrentLevel); }
static Rows<HeroData>& playing() { return FightTeam::Instance()->ToPlayRole; }

// ---- Fights with the dark blade -----------------------------------------------------------------------------------

constexpr int kDarkBladesADay = 5;

void WSweepManager::ReadData() { remainNum = MPlayerPrefs::GetInt(SAVE_YQH_DATA, kDarkBladesADay); }
void WSweepManager::SaveData() { MPlayerPrefs::SetInt(SAVE_YQH_DATA, remainNum); }
void WSweepManager::ClearData() {
    remainNum = kDarkBladesADay;
    SaveData();
}
void WSweepManager::ReduceRemainNum() {
    ReadData();
    remainNum = remainNum - 1;
    SaveData();
}
static const VictoryOf wonDarkBlade(FROMTYPE::昀麒鹄,
                                    {.givesAsStory = true, .won = [](auto&) { WSweepManager::ReduceRemainNum(); }});

static const GoodsGiver darkBladesFragments(
    GiverTurn::OwnPages, {.page = {PanelName::ZhengLuMainPanel},
                          .gives = only({2018}, [] { return RoleDataManager::Instance()->IsOwnRole(HeroId::峥麓); }),
                          .place = always("暗刃")});

// ---- Whose stages are fought from here ----------------------------------------------------------------------------

namespace {
struct StageMode {
    FROMTYPE fight;
    const char* page;                   // how reports on the ways between screens call it; "": they don't
    PanelName home, before;             // whose stage it is, and where the way back leads
    int (*stage)() = nullptr;           // that of the story has been chosen on its map
    int (*triesLeft)() = nullptr;       // today
    Action<> (*useTry)() = nullptr;     // by the beginning; others count victories
    Global<int>* difficulty = nullptr;  // from 0
};
template <class Chooser>
StageMode badgeMode(FROMTYPE fight, PanelName home) {
    return {fight, "", home, home, Chooser::stage, Chooser::triesLeft, Chooser::useTry, &Chooser::chosenLevel};
}
int darkBladesLeft() {
    WSweepManager::ReadData();
    return WSweepManager::remainNum;
}
const StageMode& mode() {
    using enum PanelName;
    using enum WSweepManager::Kind;
    static const std::map<int, StageMode> modes{
        {Story, {FROMTYPE::普通副本, "剧情场景", TollgatePanel, TollgatePanel}},
        {Victory, badgeMode<VictoryLevelChooseManager>(FROMTYPE::胜利, VictoryLevelChoosePanel)},
        {Sashenglintao, badgeMode<SashenglintaoLevelManager>(FROMTYPE::飒晟麟韬, SashenglintaoLevelChoosePanel)},
        {DarkBlade,
         {FROMTYPE::昀麒鹄, "昀麒斛场景", ZhengLuMainPanel, ZhengLuMainPanel,
          [] { return WSweepManager::YUNQIHU_LEVEL; }, darkBladesLeft}},
        {Jihan,
         {FROMTYPE::骥晗, "琭珞筠璐", JihanMainPanel, JihanLegendFightPanel, [] { return WSweepManager::JiHAN_LEVEL; },
          JihanLegendDataManager::GetBossRemianTime}}};
    return modes.at(WSweepManager::tollType);
}
bool hasTriesLeft() { return !mode().triesLeft || mode().triesLeft() > 0; }
}

// ---- What the stage is --------------------------------------------------------------------------------------------

void WSweepManager::_OnPanelCreated() {
    Tip->serve(PirzeUIList, [this](int i) {
        return i < int(NewDropList.size()) ? Lookups::GetItmeName(NewDropList[size_t(i)].ID) : "";
    });
}

void WSweepManager::_OnPanelShown() {
    listen(ItemsManager::onAddItems, &WSweepManager::showTickets);
    listen(TimeDataManager::ClearData, &WSweepManager::refresh);
    refresh();
    const bool comesAgain = CurrentPlay::CurrentLevel < PlayerDataManager::Instance()->Player.Scene;
    if (tollType == Story && comesAgain) JudgeOpenGift(CurrentPlay::CurrentLevel, 1);
    KRNSDK::ShowAdAndVideo(3);
}
void WSweepManager::_OnPanelHidden() {
    Tip->object()->hide();
    TollgatePanelManager::needPlayBack = true;
}

void WSweepManager::refresh() {
    bool isStory = tollType == Story;
    StartFight->cost(isStory ? 4 : 20);
    Story_->setActive(isStory);
    Mode->setActive(!isStory);
    for (ObjectRef part : {Left, Right, BtnSaoDang->object(), freeSweepButton->object(), SweepHint}) part->hide();
    if (isStory) showStory();
    else showStage(mode().stage());
}

// A level may take a star that nobody in the team has yet.
static std::string starsFor(int level) {
    int stars = 1;
    while (stars < HeroData::kTopQuality && RoleDataManager::getRoleQualityData(stars)->MaxLevel < level) stars++;
    const bool hasStars = std::ranges::any_of(playing(), [&](auto& hero) { return hero && hero->Quality >= stars; });
    return hasStars ? "" : fillIn("，先升到{0}星", stars);
}
static std::string adviceFor(int level) {
    return fillIn("<color=#30F6F0> 等级:</color> <color=#E6B106>{0}</color>", level) + starsFor(level);
}

void WSweepManager::showStory() {
    auto map = currentStage();
    if (!map) return;
    auto player = PlayerDataManager::Instance();
    const auto chapter = split(map->MapChapter + "-", "-");
    SceneName->text = "第" + chapter[0] + "章-" + chapter[1];
    Name->text = map->MapName;
    Level->text = adviceFor(readInt(map->MapLevel, 1));
    SceneInfo->text = map->MapDescribe;
    auto starsIn = [&](auto& all) {
        auto found = all.find(textOf(*CurrentPlay::CurrentLevel));
        return found == all.end() ? 0 : found->second;
    };
    int won = starsIn(isEliteStage() ? player->EliteLevelStars : player->LevelStars);
    SetShowStar(Star, won);
    SweepHint->setActive(won > 0 && won < 3);
    if (won == 3) {
        bool isFree = offersFreeSweep();
        freeSweepButton->object()->setActive(isFree);
        BtnSaoDang->object()->setActive(!isFree);
        showTickets();
    }
    int progress = isEliteStage() ? player->Player.EliteScene : player->Player.Scene;
    Left->setActive(CurrentPlay::CurrentLevel > 1);
    Right->setActive(CurrentPlay::CurrentLevel < progress);

    auto boss = map->BossID.empty() ? nullptr : RoleDataManager::FindRoleNotClone(map->BossID[0]);
    if (boss) EnemyHead->sprite = Lookups::GetSprite(replace(boss->RoleIcon, "_1", ""));
    BossName->text = boss ? "英雄碎片：" + boss->RoleName : "";
    BossIcon->sprite = Lookups::GetSprite(map->DropDebrisID);
    showSweepState(MapDataManager::getDropTimes(*map, CurrentPlay::tollgateMode));
    showDrops(*map);
    UIGameManager::Instance()->CheckAchievement();
}
void WSweepManager::showSweepState(int timesLeft) {
    constexpr float kUsual = 5;
    BossFragmentCount->text = (isEliteStage() ? "今日剩余挑战次数：" : "每天可获得次数：") + textOf(timesLeft);
    BossFragmentSlider->amount = clamp01(float(timesLeft) / kUsual);
}
void WSweepManager::showTickets() {
    SweepValumCount->text = textOf(ItemDataManager::Instance()->getItemAmount(AllItems::扫荡券));
}

void WSweepManager::showStage(int stage) {
    auto map = DataManager::Instance()->MapDatas[stage];
    if (!map) return;
    const Global<int>* difficulty = mode().difficulty;
    SceneName->text = screenTitle(mode().home);
    Name->text = map->MapName;
    const int level = difficulty ? (*difficulty + 1) * 20 : readInt(map->MapLevel, 1);
    Level->text = "等级:" + textOf(level) + starsFor(level);
    SetShowStar(ModeStars, difficulty ? (*difficulty + 1) * 2 : HeroData::kTopQuality);
    ModeInfo->text = map->MapDescribe;
    ModeTries->text = fillIn("今日剩余挑战次数：{0}次", mode().triesLeft());
    auto boss = map->BossID.empty() ? nullptr : RoleDataManager::FindRoleNotClone(map->BossID[0]);
    if (boss) EnemyHead->sprite = Lookups::GetSprite(replace(boss->RoleIcon, "_1", ""));
    showDrops(*map);
}

// The hero whose fragments lie in a stage of the story gives it its face. In every third his shadow fights there, and
// he nowhere.
static int whoFights(const MapData& map, int boss) {
    const bool hasShadow = map.Scene1.ends_with("Boss") || map.Scene2.ends_with("Boss");
    if (WSweepManager::tollType != WSweepManager::Story || boss != map.BossID.at(0)) return boss;
    return hasShadow ? boss + kShadowOfHero : 0;
}

void WSweepManager::ClickShowMonster(const MapData& map) {
    std::vector<std::string> faces;
    for (auto& id : MapDataManager::getEnemys(map))
        if (auto foe = RoleDataManager::getEnemyData(readInt(id, 0))) faces.push_back(foe->RoleIcon);
    for (int id : map.BossID)
        if (auto boss = RoleDataManager::FindRoleNotClone(whoFights(map, id)))
            faces.push_back(replace(boss->RoleIcon, "_1", ""));
    auto places = Foes->children();
    for (size_t i = 0; i < places.size(); i++) {
        places[i]->setActive(i < faces.size());
        if (i < faces.size()) places[i]->below<Image>(Hidden::With)->sprite = Lookups::GetSprite(faces[i]);
    }
}

void WSweepManager::showDrops(const MapData& map) {
    ClickShowMonster(map);
    NewDropList = GoodsDrops::UpdateDropThing(PirzeUIList, map);
    for (size_t i = 0; i < PirzeUIList.size(); i++) PirzeUIList[i]->PrizeGo->setActive(i < NewDropList.size());
}

void WSweepManager::ChangeCheckpoint(int count) {
    CurrentPlay::CurrentLevel = CurrentPlay::CurrentLevel + count;
    refresh();
}
// Who was sent here for something he lacked comes back to where he lacked it.
void WSweepManager::ReWriteReturnFuction() {
    const PanelName from = UIManagerBase::Instances()->screenBefore(CurrentPanelName);
    if (from == PanelName::Null || from == PanelName::MainPanel) ShowPanel(mode().before);
    else goBack();
}
void WSweepManager::ClcikRepalceHero() { ShowPanel(PanelName::TeamPanel); }

// ---- Into the fight -----------------------------------------------------------------------------------------------

Shared<HeroData> WSweepManager::JudgeDisorderLrRole() {
    auto map = currentStage();
    if (!map) return {};
    std::vector<int> candidates = map->HeroId, chances = map->HeroProbability;
    chances.resize(candidates.size());
    int level = 1;
    for (auto& hero : playing()) {  // whoever is there already doesn't come as a guest, in whatever skin
        if (!hero) continue;
        level = std::max(level, hero->Level);
        for (int skin : hero->skins) {
            int i = indexOf(candidates, skin);
            if (i < 0) continue;
            candidates.erase(candidates.begin() + i);
            chances.erase(chances.begin() + i);
        }
    }
    if (candidates.empty()) return {};
    int draw = Random::through(0, 100), sum = 0;
    for (size_t i = 0; i < candidates.size(); i++) {
        sum += chances[i];
        if (chances[i] > 0 && draw <= sum) return RoleDataManager::Instance()->CreateHelpRole(candidates[i], level);
    }
    return {};
}

// The map's choice says nothing about the stages of other modes, which count their tries themselves.
bool WSweepManager::canPlayToday() {
    auto map = tollType == Story ? currentStage() : nullptr;
    if (!isEliteStage() || !map || MapDataManager::getDropTimes(*map, CurrentPlay::tollgateMode) >= 1) return true;
    sayTip("今日挑战次数已用完!");
    return false;
}

void WSweepManager::ClickStarFight() {
    if (!canPlayToday()) return;
    if (UIGameManager::Instance()->IsListEmpty(playing())) return sayTip("请选择出战的英雄");
    if (!hasTriesLeft()) return sayTip("今日挑战次数不足！");
    bool isReported = tollType == DarkBlade || tollType == Jihan;
    StartFight->begin({this, &WSweepManager::enter}, isReported);
}

void WSweepManager::enter() {
    if (*mode().page) SendPageJumpManager::Instance()->SendPageJump(std::string(mode().page));
    if (tollType == Story)
        return Levels::Instance()->enter({.stage = CurrentPlay::CurrentLevel,
                                          .difficulty = CurrentPlay::tollgateMode,
                                          .team = playing(),
                                          .guest = JudgeDisorderLrRole(),
                                          .tellsStory = true,
                                          .stake = StartFight->paid()});
    Levels::Instance()->enter({.kind = mode().fight,
                               .stage = mode().stage(),
                               .team = playing(),
                               .stake = StartFight->paid(),
                               .returnTry = mode().useTry ? mode().useTry() : Action<>()});
}

// ---- Without a fight ----------------------------------------------------------------------------------------------

bool WSweepManager::offersFreeSweep() const {
    bool isRich = VipTowerSys::VipLevel() < 4 || ItemsManager::Instances()->GetItems(AllItems::扫荡券) > 0;
    return VideoPlayManager::isOffered({}, VideoPosEnumAndroid::扫荡) && Random::until(0, 100) < (isRich ? 50 : 30);
}

void WSweepManager::ClickSweep() {
    if (!canPlayToday()) return;
    if (!VipTowerSys::GetVipBouns().sweeping) return ShowPanel(PanelName::VipThree_Window);
    Sweep::stage = currentStage();
    ShowPanel(PanelName::WarningSweep_Window);
}

void WSweepManager::BtnOfFreeSweep() {
    Action<> watched(this, [this] {
        Sweep::stage = currentStage();
        SweepResultsManager::open(Sweep::free(), 0, true);
        if (VipTowerSys::VipLevel() < 3) return;
        BtnSaoDang->object()->show();
        freeSweepButton->object()->hide();
    });
    VideoPlayManager::PlayVideo({}, watched, VideoPosEnumAndroid::扫荡);
}
