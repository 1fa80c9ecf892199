/*
 * Runs the daily patrol: a rule for the weekday decides which heroes may come, the player fills
 * three slots from them, and a finished patrol books its loot and uses up one fight. The mission
 * page shows the rule and the week, the team page filters and picks, and both take the rule from
 * kGuardRules through today(). The fights used live in one save entry that is read again before
 * each count is given out. A day reset clears that entry, and a VIP upgrade changes the allowance
 * it is measured against.
 */
#include "game/modes/guard_mode.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/ads_mail/krnsdk.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_options.h"
#include "game/flow/levels.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/modes/boss_select.h"
#include "game/pvp/multi_hero_cell.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/team_slots.h"
#include "game/stages/victories.h"
#include "game/stages/won_stages.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/daily_modes.h"
#include "game/ui/button_effects.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"

constexpr int kGuardStage = 400;

Global<AttributeEnum> WPoliceManager::attribute;
Global<int> WPoliceManager::attributeId;
// Despite its name it counts the fights already used today: with an allowance of 3 and a value of
// 1, fightsLeft() gives 2.
Global<int> WSetTeamManager::remainTimes = 1;
Global<int> WSetTeamManager::todayPolice;
Global<Rows<HeroData>> WSetTeamManager::policeHeroDataList;

static const AtReset newGuardDay("WSetTeamManager::ClearData", WSetTeamManager::ClearData);
static const DailyMode guardMode(
    PanelName::WPolicePanel,
    [] {
        return DailyMode::Tries{WSetTeamManager::fightsLeft(), WSetTeamManager::allowance()};
    },
    WSetTeamManager::CanShowRedpoint);

DESCRIBE_TYPE(WPoliceManager, fields(missionRequest, missionLimitTime, missionRequestIcon, Days),
              calls(ClickStartMission, BtnOfToWorldBoss))
DESCRIBE_TYPE(WSetTeamManager,
              fields(Heroes, Team, Captain, missionRequest, missionLimitTime, btnFightText, missionRequestIcon,
                     NoHeroMask, Fight),
              calls(ClickStars))

// ---- Who may come -------------------------------------------------------------------------------------------------

namespace {
struct GuardRule {
    const char* text;
    AttributeEnum field;
    int value;
};
// The row number is the weekday, with Sunday as 0, so the order matters and there must be seven
// rows. A value of 0 stands for no limit, whatever the field says.
constexpr GuardRule kGuardRules[]{
    {"无限制", AttributeEnum::RoleAttackType, 0},   {"力量专场", AttributeEnum::RoleAttackType, 1},
    {"敏捷专场", AttributeEnum::RoleAttackType, 2}, {"能量专场", AttributeEnum::RoleAttackType, 3},
    {"宇宙人专场", AttributeEnum::RoleSpecies, 2},  {"怪兽专场", AttributeEnum::RoleSpecies, 3},
    {"星甲人专场", AttributeEnum::RoleSpecies, 1}};
Sprite guardIcon(const GuardRule& rule) {
    // Rows without a limit have an icon of their own; for the others the value is the index into
    // Races or Tags.
    if (!rule.value) return Lookups::GetSprite("heroAny");
    auto looks = Lookups::Instance();
    return (rule.field == AttributeEnum::RoleSpecies ? looks->Races : looks->Tags).at(size_t(rule.value));
}
}

void WPoliceManager::ClickStartMission() { ShowPanel(PanelName::WSetTeamPanel); }
int WPoliceManager::today() {
    // The infinite option picks row 0, so heroes of any kind are admitted on each day.
    return GameOptions::Instance()->IsInfinite ? 0 : TimeDataManager::GetNowTime(TimeData::DayOfWeek);
}
// Sets the shared pair that WSetTeamManager::begin filters by. The day is used as an index
// unchecked, so it must be 0 to 6.
void WPoliceManager::chooseRule(int day) {
    attribute = kGuardRules[day].field;
    attributeId = kGuardRules[day].value;
}
// Draws the rule of today(), not the pair that chooseRule stored, so it can be called without
// choosing first, as the boss page does.
void WPoliceManager::showRule(Ref<Label> text, Ref<Image> icon) {
    const GuardRule& rule = kGuardRules[today()];
    text->text = rule.text;
    icon->sprite = guardIcon(rule);
}

void WPoliceManager::ShowDayMission(int missionIndex) {
    chooseRule(missionIndex);
    showRule(missionRequest, missionRequestIcon);
    auto days = Days->children();
    for (size_t i = 0; i < days.size(); i++) {  // Monday first
        // With seven children, the first gets day 1 for Monday and the last gets (6 + 1) % 7 = 0
        // for Sunday.
        const size_t day = (i + 1) % days.size();
        days[i]->below("Kind")->get<Image>()->sprite = guardIcon(kGuardRules[day]);
        days[i]->below("Today")->setActive(int(day) == missionIndex);
    }
}

void WPoliceManager::begin() {
    ShowDayMission(today());
    missionLimitTime->text = fillIn("今日还可挑战{0}次", WSetTeamManager::fightsLeft());
}
void WPoliceManager::_OnPanelShown() {
    constexpr int kFilm = 11;
    listen(TimeDataManager::ClearData, &WPoliceManager::begin);
    listen(VipTowerSys::OnVipUpgradeEvent, &WPoliceManager::begin);
    begin();
    KRNSDK::ShowAdAndVideo(kFilm);
    Popups::IsOpenActivityWindow(5);
}
void WPoliceManager::BtnOfToWorldBoss() { BossSelectPanel::toWorldBoss(*this); }

// ---- Fights of a day ----------------------------------------------------------------------------------------------

void WSetTeamManager::ReadData() {
    constexpr const char* kCorrected = "ddWseteam";  // once on each device
    const std::string text = MPlayerPrefs::GetString(SAVE_POLICE_DATA);
    SavedValues saved(SAVE_POLICE_DATA, text, "_", 2);
    // A negative saved number counts as no fights used, so it can't add to the allowance.
    remainTimes = std::max(0, saved.number(0));
    todayPolice = saved.number(1);
    saved.keepIfDamaged();
    // With no entry yet, one is written and the correction below is left for a later read.
    if (text.empty()) return SaveData();
    if (settings().has(kCorrected)) return;
    // Once per device, an existing entry has its used fights set to 0 while todayPolice keeps its
    // value. The marker is stored with it, so later reads return above.
    SettingsStore::Group together(settings());
    remainTimes = 0;
    SaveData();
    settings().set(kCorrected, "yes");
}
void WSetTeamManager::SaveData() {
    MPlayerPrefs::SetString(SAVE_POLICE_DATA, fillIn("{0}_{1}", *remainTimes, *todayPolice));
}
void WSetTeamManager::ClearData() {
    remainTimes = todayPolice = 0;
    SaveData();
}

int WSetTeamManager::GetRemainTimes() {
    ReadData();
    return remainTimes;
}
int WSetTeamManager::GetTodayPoliceData() {
    ReadData();
    return todayPolice;
}
// One fight is free and VIP adds to it: a bonus of 2 allows 3 a day.
int WSetTeamManager::allowance() { return 1 + VipTowerSys::GetVipBouns().addBigboss; }
// The floor matters when more fights are saved than the allowance covers: 3 used of 2 gives 0, not
// -1.
int WSetTeamManager::fightsLeft() { return std::max(0, allowance() - GetRemainTimes()); }
void WSetTeamManager::ReduceTimes() {
    // Reading first makes the step build on the saved count: "1_1" becomes "2_1".
    ReadData();
    todayPolice = 1;
    remainTimes = remainTimes + 1;
    SaveData();
}

// However a patrol ends, what was picked up and the gold of the foes are the player's.
static void bookPatrol(const Play& play, Victory& won) {
    constexpr int kJourney = 6;
    // Each find is both listed in the victory and granted to the player; leaving out the grant
    // would show goods that were not given here.
    for (auto& goods : play.found) {
        won.drops.push_back({goods.Type, goods.Num, goods.Quality});
        GoodsGrants::AddAllData(goods.Type, goods.Num, OUTPUTTYPE::警备队);
    }
    // The fraction is cut off: 101 gold at a factor of 1.5 gives 151.
    won.gold = int(float(play.bossGold) * VipTowerSys::GetVipBouns().coinMulitple);
    ItemsManager::Instances()->AddItems(AllItems::金币, won.gold, OUTPUTTYPE::警备队);
    // The fight is used up here, when the patrol is booked, and not in ClickStars.
    WSetTeamManager::ReduceTimes();
    AchievementDataManager::Instance()->FinishLevel(kJourney, 0);
    reportEnd(play, true);
    tellStageWon(play.kind, play.stage);
}
static const VictoryOf patrolled(FROMTYPE::警备队, {.energy = 0, .bookWon = bookPatrol});

bool WSetTeamManager::CanShowRedpoint() {
    // The count comes last, so the save entry isn't read while server time is unknown or the page
    // is locked.
    return TimeDataManager::isServerTime && isUnlocked(PanelName::WPolicePanel) && fightsLeft() > 0;
}

// ---- The team -----------------------------------------------------------------------------------------------------

void WSetTeamManager::_OnPanelCreated() {
    Team->pressed.add(this, [this](int slot) {
        // The slot is emptied but stays, so the other heroes keep their places; the list has three
        // entries from begin on.
        policeHeroDataList->at(size_t(slot)) = nullptr;
        showTeam();
    });
    Team->moved.add(this, [this](int from, int to) {
        // Either slot may be empty, so a hero can also be moved to a free place.
        std::swap(policeHeroDataList->at(size_t(from)), policeHeroDataList->at(size_t(to)));
        showTeam();
    });
}

void WSetTeamManager::_OnPanelShown() {
    listen(TimeDataManager::ClearData, &WSetTeamManager::begin);
    // An upgrade redraws the limits and keeps the picked team, while a new day runs begin and
    // clears it, because another rule may then apply.
    listen(VipTowerSys::OnVipUpgradeEvent, &WSetTeamManager::SetLimitShow);
    begin();
    UIGameManager::Instance()->CheckAchievement();
    if (CanCholicedHeroList.empty()) sayTip("你还未拥有符合条件的英雄，请先获取");
}

void WSetTeamManager::begin() {
    // The rule must be chosen before the filter below reads attribute and attributeId.
    WPoliceManager::chooseRule(WPoliceManager::today());
    WPoliceManager::showRule(missionRequest, missionRequestIcon);
    auto heroes = RoleDataManager::Instance();
    // An id of 0 takes the whole list instead of filtering for the value 0. Ownership is tested
    // afterwards in both cases.
    const Rows<HeroData> admitted = WPoliceManager::attributeId
                                        ? heroes->ScreenRole(WPoliceManager::attribute, WPoliceManager::attributeId)
                                        : heroes->RoleList;
    CanCholicedHeroList = RoleDataManager::ScreenShowRole(admitted, AttributeEnum::RoleIsOwn);
    // The three empty slots must exist before showTeam, which reads slot 0 for the captain.
    policeHeroDataList->assign(3, nullptr);
    NoHeroMask->setActive(CanCholicedHeroList.empty());
    SetLimitShow();
    showTeam();
}

void WSetTeamManager::showTeam() {
    Heroes->show(CanCholicedHeroList,
                 [this](int i, MultiHeroCell& cell) {
                     auto& hero = CanCholicedHeroList[size_t(i)];
                     cell.SetHero(*hero, false);
                     cell.SetSelect(contains(*policeHeroDataList, hero));
                 },
                 {this, &WSetTeamManager::OnValueChanged});
    Team->show(policeHeroDataList);
    Captain->show(policeHeroDataList->at(0));
    showReady(Fight, !UIGameManager::IsListEmpty(*policeHeroDataList));
}

// Toggles a hero. From A, empty, B, a tap on C fills the gap to A, C, B; a tap on A then empties
// the first slot. With three others in place, a tap on a fourth hero finds no free slot and
// changes nothing.
void WSetTeamManager::OnValueChanged(int policeHeroIndex) {
    auto& team = *policeHeroDataList;
    auto& hero = CanCholicedHeroList.at(size_t(policeHeroIndex));
    auto place = std::ranges::find(team, hero);
    const bool leaves = place != team.end();
    if (!leaves) place = std::ranges::find(team, nullptr);
    if (place == team.end()) return;
    *place = leaves ? nullptr : hero;
    showTeam();
}

void WSetTeamManager::SetLimitShow() {
    // Asking fightsLeft first also reloads remainTimes, which UpdateFightText then compares
    // directly.
    missionLimitTime->text = fillIn("今日还可挑战{0}次", fightsLeft());
    UpdateFightText();
}
void WSetTeamManager::UpdateFightText() {
    if (remainTimes < allowance()) return void(btnFightText->text = "开始战斗");
    auto& levels = VipTowerSys::VipList();
    // The allowance is one more than the present bonus, so this finds the first listed level with
    // a larger bonus. At a bonus of 1 the allowance is 2, and a level needs at least 2 to be named
    // on the button.
    auto more = std::ranges::find_if(levels, [](auto& level) { return level.addBigboss >= allowance(); });
    btnFightText->text = more == levels.end() ? "没有挑战次数" : fillIn("至尊{0}可挑战", more->vipId);
}

void WSetTeamManager::ClickStars() {
    if (UIGameManager::Instance()->IsListEmpty(*policeHeroDataList)) return sayTip("您还未选择出战英雄,请选择");
    // Without any bonus yet, the tip points to a higher VIP level; with one, it says that the
    // day's maximum is reached.
    if (!fightsLeft())
        return sayTip(VipTowerSys::GetVipBouns().addBigboss < 1 ? "提高至尊等级可增加挑战次数"
                                                                : "今日已达最大挑战次数");
    SendPageJumpManager::Instance()->SendPageJump(std::string("霄垣队战斗场景"));
    // The team goes along with its empty slots, so the order of places, captain first, is kept.
    Levels::Instance()->enter({.kind = FROMTYPE::警备队, .stage = kGuardStage, .team = policeHeroDataList});
}
