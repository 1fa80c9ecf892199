/*
 * The screens of the challenge: the room with the tables, the page where a hero is lent, the
 * invitation in the hub and the moment after a victory. They keep no rules of their own but ask
 * UniverseChaseOrdersManager. A press on a table stores its level in currentSelectLevel and opens
 * the hero page, which reads the stake through it. BattleButton makes the last checks, books the
 * run and enters the stage. After a victory InfinityPrize takes its numbers from Play::now.
 */
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_manager.h"
#include "game/flow/goods_givers.h"
#include "game/flow/hub_entries.h"
#include "game/flow/levels.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/modes/battle_town_data.h"
#include "game/modes/infinity_challenge.h"
#include "game/pvp/multi_hero_cell.h"
#include "game/shop_events/double_diamonds.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/success_goods_info.h"
#include "game/stages/victories.h"
#include "game/tasks/daily_modes.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

using Challenge = UniverseChaseOrdersManager;
DESCRIBE_TYPE(UniverseChaseOrdersManager, fields(remainTimesText, countDownText, FirstGiftText, Tomorrow, Tables),
              calls(ButtonOfStartChallenge))
DESCRIBE_TYPE(UniverseChaseOrdersHeroManager,
              fields(Heroes, roleSelect, Name, TableName, TodayRemainTimesTxt, Best, Start, firstGift, FirstGiftRow),
              calls(BattleButton))
DESCRIBE_TYPE(InfinityChallengeWindow, calls(ButtonOfJoin, ButtonOfExit))

static const DailyMode dailyChallenge(
    PanelName::UniverseChaseOrdersPanel,
    [] {
        return DailyMode::Tries{Challenge::GetTodayRemainCount(), Challenge::GetAllNums()};
    },
    UniverseChaseOrdersHeroManager::CanShowRedpoint);

static const GoodsGiver fragmentsOfYidi(GiverTurn::OwnPages, {.page = {PanelName::UniverseChaseOrdersPanel},
                                                              .gives = only({AllItems::翊镝皮肤碎片})});

// ---- The five tables ----------------------------------------------------------------------------------------------

static std::string nameOfTable(int level) {
    // The level is an offset into the stages: table 2 is named after stage 803.
    return MapDataManager::getMapData(Challenge::kFirstStage + level)->MapName;
}
static std::string bestPrize(int level) {
    auto tables = DataManager::Instance();
    const BattleTown& town = *tables->battleTownInfo[level];
    // Takes the last multiplier for the best, so the rates of a table have to end with their
    // highest. The product is cut as in GetCTDropThings, so both come to the same sum.
    return withCommas(int(float(town.Price) * tables->battleTownConfigInfo[level]->Rate.back())) +
           Lookups::GetItmeName(town.Type);
}

void Challenge::_OnPanelShown() {
    // The place in Tables is the level, so the objects on the screen have to stand in the order of
    // the data rows.
    for (int i = 0; i < int(Tables.size()); i++) {
        const BattleTown& town = *DataManager::Instance()->battleTownInfo[i];
        ObjectRef table = Tables[size_t(i)];
        table->below("Name")->get<Label>()->text = nameOfTable(i);
        table->below("Coin")->get<Image>()->sprite = Lookups::GetSprite(town.Type);
        table->below("Best")->get<Label>()->text = bestPrize(i);
        table->below("Stake")->get<Label>()->text = withCommas(town.Price);
        table->below<Tile>(Hidden::With)->showGoods(town.FirstGift.at(0), town.FirstGift.at(1));
    }
    // Fills the parts that change at once, rather than leaving them stale until the next frame.
    onFrame();
}

void Challenge::onFrame() {
    // The first gift is offered only while it can still be won. With no runs left Tomorrow shows,
    // even if there was no victory today.
    const bool isOpen = GetTodayRemainCount() > 0, givesFirst = isOpen && !GetTodayWin();
    // Asking anew in each frame also carries the page over midnight, since the count goes through
    // today().
    remainTimesText->text = fillIn("{0}/{1}", GetTodayRemainCount(), GetAllNums());
    FirstGiftText->setActive(givesFirst);
    Tomorrow->setActive(!givesFirst);
    countDownText->text = TimeDataManager::CountDownOfDay();
    for (auto& table : Tables) {
        table->below("First")->setActive(givesFirst);
        table->below("Join")->setActive(isOpen);
        table->below("Closed")->setActive(!isOpen);
    }
}

void Challenge::ButtonOfStartChallenge(int level) {
    currentSelectLevel = level;
    if (!GetTodayRemainCount()) return sayTip("今日挑战次数已用完!");
    ShowPanel(PanelName::UniverseChaseOrdersHeroPanel);
}

// ---- Who fights ---------------------------------------------------------------------------------------------------

using Choice = UniverseChaseOrdersHeroManager;

// Without server time the day is not certain, so there is no sign and, through the same check, no
// invitation.
bool Choice::CanShowRedpoint() { return TimeDataManager::isServerTime && Challenge::GetTodayRemainCount() > 0; }

static Shared<HeroData> heroOf(const BattleHero& row) {
    auto hero = RoleDataManager::Instance()->CreateRole(row.RoleID, row.Quality, row.Level);
    // The figures of the row replace those that the new role came with, so the table can tune a
    // lent hero apart from quality and level.
    hero->HP = row.HP;
    hero->Attack = row.Attack;
    hero->PhysicsDefense = row.PhysicsDefense;
    hero->MagicDefense = row.MagicDefense;
    hero->Dodge = row.Dodge;
    hero->CritChance = float(row.CritChance);
    hero->CritDamage = float(row.CritDamage);
    hero->IgnoreDefense = float(row.IgnoreDefense);
    hero->ColdDown = float(row.ColdDown);
    hero->AntiPd = float(row.AntiPd);
    hero->AntiMd = float(row.AntiMd);
    hero->HitRate = float(row.HitRate);
    hero->AntiIgoD = float(row.AntiIgoD);
    hero->AntiCriDmg = float(row.AntiCriDmg);
    hero->AntiCri = float(row.AntiCrit);
    return hero;
}
// Compares hero numbers, not places in the list, as those are what beginRun stores.
static bool isUsed(const HeroData& hero) { return contains(Challenge::GetUsedRoleId(), hero.heroID()); }

void Choice::_OnPanelShown() {
    // A page left open when the day ends is built anew with all heroes free. It does not matter
    // who hears of the new day first, because isUsed asks today(), which clears the list itself.
    listen(TimeDataManager::ClearData, &Choice::begin);
    // Reset before begin, so that each opening starts with the first free hero.
    currentSelected = -1;
    begin();
}
void Choice::begin() {
    lent.clear();
    // One hero per row in the same order, so a place in lent, a cell and currentSelected all mean
    // the same hero.
    for (auto& row : DataManager::Instance()->battleHeroInfo) lent.push_back(heroOf(*row));
    auto free = std::ranges::find_if(lent, [](auto& hero) { return !isUsed(*hero); });
    // Chooses only if nobody is chosen yet, so a rebuild at the change of day keeps the player's
    // choice. If everybody has fought it stays -1, which RefreshRole and BattleButton both check
    // for.
    if (currentSelected < 0 && free != lent.end()) currentSelected = int(free - lent.begin());
    Heroes->show(lent, [this](int i, MultiHeroCell& cell) { drawHero(i, cell); }, {this, &Choice::ButtonOfCard});
    RefreshRole();
    showStake();
}

void Choice::drawHero(int place, MultiHeroCell& cell) {
    cell.SetHero(*lent[size_t(place)], isUsed(*lent[size_t(place)]));
    cell.SetSelect(place == currentSelected);
}

void Choice::showStake() {
    const BattleTown& town = Challenge::table();
    TableName->text = nameOfTable(Challenge::currentSelectLevel);
    TodayRemainTimesTxt->text = fillIn("今日剩余次数:{0}", Challenge::GetTodayRemainCount());
    Start->ask(town.Type, town.Price);
    Best->text = bestPrize(Challenge::currentSelectLevel);
    FirstGiftRow->setActive(!Challenge::GetTodayWin());
    firstGift->showGoods(town.FirstGift.at(0), town.FirstGift.at(1));
}

void Choice::ButtonOfCard(int hero) {
    // Refused before currentSelected changes, so the earlier choice stands.
    if (isUsed(*lent.at(size_t(hero)))) return sayTip("该英雄今日已出战，请选择其他英雄！");
    currentSelected = hero;
    // The list is redrawn to move the mark from the old cell to the new one; RefreshRole only
    // changes the figure and the name.
    Heroes->refresh();
    RefreshRole();
}

void Choice::RefreshRole() {
    // With -1 there is no entry in lent to show: the figure is hidden, and the label says that
    // everyone has had a turn today.
    const bool isAny = currentSelected >= 0;
    roleSelect->object()->setActive(isAny);
    Name->text = isAny ? lent[size_t(currentSelected)]->RoleName : "今天大家都上过场了";
    if (isAny) roleSelect->present(*lent[size_t(currentSelected)]);
}

void Choice::BattleButton() {
    if (GameManager::Instance()->isLoading) return;  // a second tap pays for no second run
    const BattleTown& town = Challenge::table();
    // The checks all come before beginRun, which pays without asking. Their order decides which
    // tip is shown if several things are lacking.
    if (ItemsManager::Instances()->GetItems(town.Type) < town.Price)
        return sayTip(fillIn("{0}不够，换一座擂台试试！", town.Type == 1 ? "钻石" : "金币"));
    if (currentSelected < 0) return sayTip("请选择出战英雄！");
    // Asked again although the room has already done so, because this page can be shown without
    // passing through that check.
    if (!Challenge::GetTodayRemainCount()) return sayTip("今日挑战次数已用完!");
    auto hero = lent[size_t(currentSelected)];
    MDebug::Log("当前出战英雄编号" + textOf(hero->heroID()));
    // The argument is evaluated first, so stake, hero and run are booked and saved before enter
    // starts on the stage.
    Levels::Instance()->enter(Challenge::beginRun(hero));
}

// ---- The invitation -----------------------------------------------------------------------------------------------

static const HubOffer invitation(8, PanelName::InfinityChallenge_Window, [] {
    constexpr int kStagesWon = 12;
    // Open from a Scene of 13 on. hasEverWon looks at victories alone, so a player who has only
    // lost is still invited.
    return PlayerDataManager::Instance()->Player.Scene > kStagesWon && Choice::CanShowRedpoint() &&
           !Challenge::hasEverWon();
});

void InfinityChallengeWindow::ButtonOfJoin() {
    HidePanelSelf();
    ShowPanel(PanelName::UniverseChaseOrdersPanel);
    MDebug::Log("参加活动");
}
void InfinityChallengeWindow::ButtonOfExit() { HidePanelSelf(); }

// ---- The moment after a victory: the multiplier, then the prize rolls into place ----------------------------------

class InfinityPrize : public Component {
    Ref<Label> Rate;
    ObjectRef First;
    std::vector<ObjectRef> multis;  // the marks of the tables
    Ref<SuccessGoodsInfo> Prize;
    // Reads the finished run, so Play::now must hold its victory and drops before this object is
    // enabled; with no drops at() throws.
    void onEnabled() override {
        const Play& run = Play::now;
        const MapDropThings& prize = run.victory->drops.at(0);
        // The multiplier is worked out backwards from the prize: a stake of 1000 and a prize of
        // 2500 show ×2.5. As the prize was cut to a whole number, a small stake can show slightly
        // less than the rate drawn.
        Rate->text = fillIn("×{0}", float(prize.Num) / float(run.stake.Num));
        First->setActive(run.victory->isFirstOfDay);
        ShowMulti(run.stage - Challenge::kFirstStage);
        Prize->roll(prize.ID, prize.Num);
    }
    void ShowMulti(int level) {
        // Every mark is set, not just the right one, so none stays on from an earlier run at
        // another table.
        for (int i = 0; i < int(multis.size()); i++) multis[size_t(i)]->setActive(i == level);
        multis.at(size_t(level))->below<Label>()->text = nameOfTable(level);
    }
    DESCRIBE(InfinityPrize, fields(Rate, First, multis, Prize))
};
