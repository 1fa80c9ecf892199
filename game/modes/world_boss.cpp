/*
 * Keeps the progress against the weekly round of bosses, draws the panel in two steps and pays out
 * the prizes for first wins. The state is static and is stored as one text, which ReadData takes
 * apart and SaveData puts together. RefreshFirstUI has to run before the difficulty step, because
 * it sets the bossInfo and currentPos that RefreshSecondUI draws from. BtnOfToFight hands the
 * stage on to WorldSelectHeroPanel, and a win comes back through worldBossWon to OnSuccess.
 */
#include "game/modes/world_boss.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/tween.h"
#include "engine/world/figure_data.h"
#include "game/ads_mail/krnsdk.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_options.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/lookups.h"
#include "game/modes/boss_data.h"
#include "game/modes/world_boss_team.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/victories.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<int> WorldBossRedyPanel::remainNum = kFightsADay;
Global<WorldBossRedyPanel::Flags> WorldBossRedyPanel::gotAward, WorldBossRedyPanel::firstPass;
Global<DateTime> WorldBossRedyPanel::currentDate;
Global<int> WorldBossRedyPanel::todayFightNum, WorldBossRedyPanel::todayIndex, WorldBossRedyPanel::currentPos;
Global<int> WorldBossRedyPanel::index = kFirstBoss;

static const AtReset newBossDay("WorldBossRedyPanel::ClearData", WorldBossRedyPanel::ClearData);
static const AtReset oldBossState("WorldBossRedyPanel::ReadOldData", WorldBossRedyPanel::ReadOldData);
static const AtReset bossState("WorldBossRedyPanel::ReadData", WorldBossRedyPanel::ReadData);
static const VictoryOf worldBossWon(FROMTYPE::暄铖靖挑战, {.output = OUTPUTTYPE::世界boss副本,
                                                           .energy = 0,
                                                           .energyLost = 4,
                                                           .canTryAgain = false,
                                                           .won = [](const Play& won) {
                                                               // Two separate records change with a win: this one
                                                               // notes the heroes who are spent, the next takes off
                                                               // a fight and marks the difficulty as passed.
                                                               WorldSelectHeroPanel::OnSuccess(won);
                                                               WorldBossRedyPanel::OnSuccess(won);
                                                           }});

DESCRIBE_TYPE(WorldBossRedyPanel,
              fields(firstPanel, secondPanel, bossInfoTrans, toLeftButton, toRightButton, getFirstAwardButtonMask, Days,
                     attributes, firstPassIcon, secondPassIcon, Stage, difficultBox, BossTitle, BossName, describeText,
                     difficultText, LevelText, remainTime, remainNumTxt),
              calls(BtnOfSelectBoss, BtnOfToReady, BntOfSelectDifficult, BtnOfGetFirstAward, BtnOfToFight))

// ---- What is kept -------------------------------------------------------------------------------------------------

static void takeBossFlags(WorldBossRedyPanel::Flags& flags, const std::vector<int>& saved) {
    // The copy doesn't look at the size of flags, so saved may hold at most kPrizes values, 7 * 3
    // = 21. With fewer, the remaining flags stay as they were.
    std::ranges::copy(saved, flags.begin());
}

void WorldBossRedyPanel::ReadData() {
    const std::string text = SaveDataManager::GetGameArchiveDic(SAVE_WB_DATA);
    SavedValues saved(SAVE_WB_DATA, text, ";", 5);
    // Whatever number was stored, the count ends up between 0 and 5.
    remainNum = std::clamp(saved.number(0, kFightsADay), 0, kFightsADay);
    takeBossFlags(*gotAward, saved.numbers(1, "_", kPrizes));
    takeBossFlags(*firstPass, saved.numbers(2, "_", kPrizes));
    // Without a save the state belongs to the current day, and the test for a new day below is
    // skipped.
    currentDate = text.empty() ? TimeDataManager::countedDay() : saved.date(3);
    todayFightNum = saved.number(4);
    // Has to come before ClearData, which writes over the same key.
    saved.keepIfDamaged();
    if (!text.empty() && TimeDataManager::isNewDay(currentDate)) ClearData();
}
void WorldBossRedyPanel::SaveData() {
    // The order and both separators must match what ReadData expects. After the first win of a day
    // the text starts with "4;" and ends with ";1".
    SaveDataManager::SaveData(SAVE_WB_DATA, fillIn("{0};{1};{2};{3};{4}", *remainNum, join(*gotAward, "_"),
                                                   join(*firstPass, "_"), currentDate->text(), *todayFightNum));
}
// Refills the fights but leaves gotAward and firstPass alone: a first win counts once, not once a
// day.
void WorldBossRedyPanel::ClearData() {
    currentDate = TimeDataManager::countedDay();
    remainNum = kFightsADay;
    todayFightNum = 0;
    SaveData();
}

// Moves the flags from three older keys into the present text. The value under kMark is never read
// here; that the key exists is what starts the move, and deleting it at the end keeps the move
// from running again.
void WorldBossRedyPanel::ReadOldData() {
    constexpr const char *kMark = "wsv3f2s1d2f13af", *kAwards = "sfadjk35d445d", *kPasses = "sfapajk35d445d";
    if (!SaveDataManager::HasKey(kMark)) return;
    SettingsStore::Group together(settings());
    auto flags = [](const char* key) {
        Flags values{};
        const std::string text = SaveDataManager::ReadData<std::string>(key);
        SavedValues saved(key, text, ";", 1);
        takeBossFlags(values, saved.numbers(0, "_", kPrizes));
        saved.keepIfDamaged();
        return values;
    };
    gotAward = flags(kAwards);
    firstPass = flags(kPasses);
    // Saves the flags just taken over along with a fresh day, so it belongs after both assignments
    // and before the old keys go.
    ClearData();
    for (const char* key : {kMark, kAwards, kPasses}) SaveDataManager::DeleteKey(key);
}

// The numbers in a boss's Level list serve both as row keys here and as the stage numbers that
// OnSuccess compares with won.stage.
static Shared<BossInfo> bossAt(int map) { return (*DataManager::Instance()->bossInfo)[map]; }

void WorldBossRedyPanel::OnSuccess(const Play& won) {
    remainNum = remainNum - 1;
    // Searches the whole week for the stage instead of relying on todayIndex, so a fight that
    // began before midnight still marks its own boss. A stage found on day 2 at difficulty 1 sets
    // flag 2 * 3 + 1 = 7, the place where prize() looks for it.
    for (int day = 0; day < kDays; day++)
        if (int difficulty = indexOf(bossAt(kFirstBoss + day)->Level, won.stage); difficulty >= 0)
            firstPass->at(size_t(day * kDifficulties + difficulty)) = 1;
    todayFightNum = 1;
    SaveData();
}

// ---- The boss of the day ------------------------------------------------------------------------------------------

static std::string bossFace(const BossInfo& boss) {
    return replace(RoleDataManager::FindRoleNotClone(boss.RoleId)->RoleIcon, "_1", "");
}
static int daysSinceMonday() {
    // Adding kDays before taking off one keeps the remainder from going negative: a DayOfWeek of 1
    // gives 7 % 7 = 0, Monday, and 0 gives 6 % 7 = 6, the last day.
    return (TimeDataManager::GetNowTime(TimeData::DayOfWeek) + WorldBossRedyPanel::kDays - 1) %
           WorldBossRedyPanel::kDays;
}
// Goes by the clock and not by todayIndex, which the test option can change.
Shared<BossInfo> WorldBossRedyPanel::bossOfToday() { return bossAt(kFirstBoss + daysSinceMonday()); }

// The seven faces don't depend on the date, so they are set once here rather than at each refresh.
void WorldBossRedyPanel::_OnPanelCreated() {
    ReadData();
    auto days = Days->children();
    for (int i = 0; i < kDays; i++)
        days[size_t(i)]->below("Face")->get<Image>()->sprite = Lookups::GetSprite(bossFace(*bossAt(kFirstBoss + i)));
}
void WorldBossRedyPanel::_OnPanelShown() {
    constexpr int kFilm = 10;
    KRNSDK::ShowAdAndVideo(kFilm);
    // When the day changes while the panel is open, InitData brings up the new boss and goes back
    // to the first step.
    listen(TimeDataManager::ClearData, &WorldBossRedyPanel::InitData);
    InitData();
}

void WorldBossRedyPanel::InitData() {
    todayIndex = daysSinceMonday();
    RefreshFirstUI();
}

void WorldBossRedyPanel::RefreshFirstUI() {
    index = kFirstBoss + todayIndex;
    bossInfo = bossAt(index);
    // Finds which difficulty this row itself stands for. If its MapId isn't in the list, the
    // easiest one is taken.
    currentPos = std::max(0, indexOf(bossInfo->Level, bossInfo->MapId));
    auto hero = RoleDataManager::FindRoleNotClone(bossInfo->RoleId);
    Stage->present(*hero);
    BossTitle->text = bossInfo->Info;
    BossName->text = hero->RoleName;
    auto days = Days->children();
    for (int i = 0; i < kDays; i++) {
        days[size_t(i)]->below("Today")->setActive(i == todayIndex);
        days[size_t(i)]->below("Other")->setActive(i != todayIndex);
    }
    // A slide begun by BtnOfToReady may still be running and would pull the block away again after
    // it was put back.
    stopTweens(bossInfoTrans);
    bossInfoTrans->setPosition({0, 0, 0});
    firstPanel->show();
    secondPanel->hide();
}

void WorldBossRedyPanel::BtnOfSelectBoss(int i) {
    // With the test option any day can be chosen. As todayIndex changes too, prize() then points
    // at the flags of that day.
    if (GameOptions::Instance()->AllowTestButton) {
        todayIndex = i;
        return RefreshFirstUI();
    }
    if (i == todayIndex) BtnOfToReady();
}

void WorldBossRedyPanel::BtnOfToReady() {
    constexpr float kSlide = .3f;
    firstPanel->hide();
    secondPanel->show();
    // Moves left by half the width of the second panel: at a width of 600 the block ends at x =
    // -300.
    moveXTo(bossInfoTrans, -secondPanel->size().x / 2, kSlide);
    RefreshSecondUI();
}

// ---- A difficulty -------------------------------------------------------------------------------------------------

void WorldBossRedyPanel::BntOfSelectDifficult(int to) {
    // The argument is a step and not a position. From 2, a step of +1 stays at 2.
    currentPos = std::clamp(currentPos + to, 0, kDifficulties - 1);
    // Every difficulty has a row of its own, and the next step reads Level from the new row. So
    // the rows of one boss must list the same stages in the same order.
    bossInfo = bossAt(bossInfo->Level.at(size_t(*currentPos)));
    RefreshSecondUI();
}

void WorldBossRedyPanel::RefreshSecondUI() {
    // Colours and names are looked up by currentPos without a check, so it has to stay within 0 to
    // 2.
    static const std::vector<Colour> kColours[]{{namedColour("#7BE07F"), namedColour("#3DB358")},
                                                {namedColour("#FFC64A"), namedColour("#FF8B24")},
                                                {namedColour("#C79BFF"), namedColour("#7B45DA")}};
    static constexpr const char* kNames[]{"简单", "困难", "噩梦"};
    auto hero = RoleDataManager::FindRoleNotClone(bossInfo->RoleId);
    describeText->text = hero->Describe;
    difficultText->text = kNames[currentPos];
    difficultBox->fill = kColours[currentPos];
    // Taken from the table that the hero choice filters by, so the text can't differ from the
    // rule.
    LevelText->text = fillIn("英雄需要{0}级", WorldSelectHeroPanel::difficult[size_t(*currentPos)]);
    toLeftButton->setActive(currentPos > 0);
    toRightButton->setActive(currentPos < kDifficulties - 1);

    constexpr size_t kPassive = 5;
    Rows<SkillData> buffs{SkillDataManager::GetSkillBaseInfo(hero->SkillBox.at(kPassive))};
    for (int id : hero->Passive) buffs.push_back(SkillDataManager::GetSkillBaseInfo(id));
    // Skills that weren't found are dropped before the rows are filled, which keeps gaps out of
    // the list. The layout fixes the number of rows; buffs beyond it aren't shown.
    std::erase(buffs, nullptr);
    auto rows = attributes->children();
    for (size_t i = 0; i < rows.size(); i++) {
        rows[i]->setActive(i < buffs.size());
        if (i >= buffs.size()) continue;
        rows[i]->below("Icon")->get<Image>()->sprite = skillSprite(*buffs[i]);
        rows[i]->below("Text")->get<Label>()->text = buffs[i]->Describe;
    }
    showPrize();
    showDrops();
    RefreshRemainTime();
}

void WorldBossRedyPanel::showPrize() {
    Tile::showRow(firstPassIcon, goodsListed(bossInfo->Drops, bossInfo->DropNum));
    // The mask lies over the button in two cases, not yet won and already taken, and its text
    // tells them apart.
    const bool canTake = firstPass->at(prize()) && !gotAward->at(prize());
    getFirstAwardButtonMask->setActive(!canTake);
    getFirstAwardButtonMask->below<Label>(Hidden::With)->text = gotAward->at(prize()) ? "已领取" : "通关后领取";
}

// 150 means one for sure, and another one every other time.
static std::string bossDropCount(int chance) {
    const int sure = chance / 100;
    // A chance of 30 gives "0~1", and 200 gives just "2".
    return chance % 100 ? fillIn("{0}~{1}", sure, sure + 1) : textOf(sure);
}
void WorldBossRedyPanel::showDrops() {
    auto map = MapDataManager::getMapData(bossInfo->MapId);
    std::vector<std::pair<int, int>> drops;
    for (size_t i = 0; i < map->DropThingsID.size(); i++)
        drops.emplace_back(map->DropThingsID[i], map->DropThingsProbability.at(i));
    // Debris goes last, and only if it can drop at all. Drops beyond the number of tiles are left
    // out below.
    if (map->DropDebrisProbability > 0) drops.emplace_back(map->DropDebrisID, map->DropDebrisProbability);
    for (size_t i = 0; i < secondPassIcon.size(); i++) {
        secondPassIcon[i]->object()->setActive(i < drops.size());
        if (i >= drops.size()) continue;
        secondPassIcon[i]->showGoods(drops[i].first);
        auto count = secondPassIcon[i]->object()->below("Count");
        count->show();
        count->get<Label>()->text = bossDropCount(drops[i].second);
    }
}

void WorldBossRedyPanel::RefreshRemainTime() {
    const auto left =
        TimeDataManager::NowTime().midnight() + TimeSpan::ofSeconds(24 * 3600) - TimeDataManager::NowTime();
    // Seconds are cut off, not rounded: 5370 seconds left make 89 minutes, shown as 1 hour and 29
    // minutes.
    const int minutes = int(left.totalSeconds() / 60);
    remainTime->text = fillIn("剩余时间\n\n{0}时{1}分", minutes / 60, minutes % 60);
    remainNumTxt->text = fillIn("{0}/{1}", *remainNum, kFightsADay);
}
void WorldBossRedyPanel::onFrame() {
    constexpr int kEvery = 60;
    // Counts frames and not seconds, so the pace follows the frame rate.
    if (Clock::frame() % kEvery == 0) RefreshRemainTime();
}

void WorldBossRedyPanel::BtnOfGetFirstAward() {
    if (!firstPass->at(prize())) return sayTip("通关后才能领取奖励!");
    if (gotAward->at(prize())) return sayTip("奖励已领取!");
    {
        SettingsStore::Group together(settings());
        // The flag is set before the goods are handed out, so another press finds the prize taken.
        // DropNum needs a number for each of Drops, since at() throws without one.
        gotAward->at(prize()) = 1;
        SaveData();
        for (size_t i = 0; i < bossInfo->Drops.size(); i++)
            GoodsGrants::AddAllData(bossInfo->Drops[i], bossInfo->DropNum.at(i), OUTPUTTYPE::世界boss副本);
    }
    showPrize();
    GoodsGrants::SetGetWindowUI(bossInfo->Drops, bossInfo->DropNum);
}

void WorldBossRedyPanel::BtnOfToFight() {
    // Takes nothing off: the count goes down in OnSuccess.
    if (remainNum < 1) return sayTip("今日挑战次数已用尽!");
    ShowPanel<WorldSelectHeroPanel>(currentPos, bossInfo->MapId);
}
