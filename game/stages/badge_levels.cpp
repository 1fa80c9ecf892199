#include "game/stages/badge_levels.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/victories.h"
#include "game/stages/w_sweep_manager.h"
#include "game/tasks/welfare_center.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

const BadgeMode VictoryLevelChooseManager::kMode{"vives", AllItems::胜利徽章,     "胜利徽章不足！",
                                                 1100,    WSweepManager::Victory, "Victory"};
const BadgeMode SashenglintaoLevelManager::kMode{"sasheng", AllItems::飒晟麟韬徽章,       "麒麟徽章不足！",
                                                 1103,      WSweepManager::Sashenglintao, "Sashenglintao",
                                                 "Yuandan"};
template <class Self>
Global<int> BadgeChooser<Self>::chosenLevel;
template class BadgeChooser<VictoryLevelChooseManager>;
template class BadgeChooser<SashenglintaoLevelManager>;

static const VictoryOf wonVictory(FROMTYPE::胜利, {.output = OUTPUTTYPE::珺琮瑄珑副本, .givesAsStory = true});
static const VictoryOf wonFestival(FROMTYPE::飒晟麟韬, {.output = OUTPUTTYPE::飒晟麟韬副本, .givesAsStory = true});
static const AtReset victoryDay("VictoryLevelChooseManager::ClearData", VictoryLevelChooseManager::ClearData);
static const AtReset festivalDay("SashenglintaoLevelManager::ClearData", SashenglintaoLevelManager::ClearData);

static GoodsGiving onlyThere(const BadgeMode& mode, WELFARE_ENUM tab, int fragment) {
    return duringEvent(tabOf<WelfareCenterWindow>(tab), {mode.badge, fragment}, [&mode] { return mode.isOn(); });
}
static const GoodsGiver fromVictory(GiverTurn::OwnPages,
                                    onlyThere(VictoryLevelChooseManager::kMode, WELFARE_ENUM::胜利活动, 2039));
static const GoodsGiver fromFestival(GiverTurn::OwnPages,
                                     onlyThere(SashenglintaoLevelManager::kMode, WELFARE_ENUM::飒晟麟韬活动, 2048));

DESCRIBE_TYPE(VictoryShopCard, fields(CellSprite, CellName, CellPrice, CellNum, id, cellPriceNum, num))
DESCRIBE_TYPE(BadgeLevelChooser, fields(remainTime, VictoryGoldNum, remainTimes, VShop, vshopCells),
              calls(ButtonOfEnterBattle, ButtonOfShop, ButtonOfCloseShop, ButtonOfBuy, ReturnButton, TestButton))
DESCRIBE_TYPE(VictoryLevelChooseManager)
DESCRIBE_TYPE(SashenglintaoLevelManager)

// ---- Tries --------------------------------------------------------------------------------------------------------

constexpr int kTriesADay = 3;

std::vector<int> BadgeMode::left() const {
    std::vector<int> counts;
    for (auto& count : splitNonEmpty(MPlayerPrefs::GetString(key), "_")) counts.push_back(readInt(count, kTriesADay));
    counts.resize(3, kTriesADay);
    return counts;
}
void BadgeMode::setLeft(int level, int count) const {
    auto counts = left();
    counts.at(size_t(level)) = count;
    MPlayerPrefs::SetString(key, join(counts, "_"));
}
Action<> BadgeMode::useTry(int level) const {
    auto add = [this, level](int count) { setLeft(level, std::min(left().at(size_t(level)) + count, kTriesADay)); };
    add(-1);
    return [add] { add(1); };
}
void BadgeMode::fillUp() const { MPlayerPrefs::DeleteKey(key); }

std::optional<QBaseData::Period> BadgeMode::period() const {
    auto other = QBaseData::GetServerPeriod(otherEvent);
    return other ? other : QBaseData::GetServerPeriod(event);
}
DateTime BadgeMode::end() const {
    auto dates = period();
    return dates ? dates->end : TimeDataManager::NowTime();
}
bool BadgeMode::isOn() const {
    auto dates = period();
    const DateTime now = TimeDataManager::NowTime();
    return dates && now >= dates->begin && now < dates->end;
}

// ---- The screen ---------------------------------------------------------------------------------------------------

void BadgeLevelChooser::_OnPanelShown() {
    endTime = mode.end();
    VShop->hide();
    RefreshUI();
}
static int badgesOf(const BadgeMode& mode, int level) {
    auto& stage = *MapDataManager::getMapData(mode.firstStage + level);
    for (size_t i = 0; i < stage.DropThingsID.size(); i++)
        if (stage.DropThingsID[i] == int(mode.badge)) return stage.DropThingsProbability.at(i) / 100;
    return 0;
}
void BadgeLevelChooser::RefreshUI() {
    auto left = mode.left();
    for (size_t i = 0; i < remainTimes.size(); i++) {
        remainTimes[i]->text = fillIn("今日剩余次数:{0}次", left.at(i));
        remainTimes[i]->object()->parent()->below("Badges")->get<Label>()->text =
            fillIn("×{0}", badgesOf(mode, int(i)));
    }
    VictoryGoldNum->text = textOf(ItemsManager::Instances()->GetItems(mode.badge));
}
void BadgeLevelChooser::onFrame() {
    int seconds = TimeDataManager::GetDeltaTime(endTime, TimeDataManager::NowTime());
    int days = seconds / 86400, hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
    remainTime->text = seconds < 1 ? "活动已结束"
                       : days      ? fillIn("{0}日{1}时{2}分", days, hours, minutes)
                                   : fillIn("{0}时{1}分{2}秒", hours, minutes, seconds % 60);
}

void BadgeLevelChooser::ButtonOfEnterBattle(int index) {
    chosen = index;
    if (mode.left().at(size_t(index)) < 1) return sayTip("今日挑战次数已用完！");
    ShowPanel<WSweepManager>(mode.readyPanel);
}

void BadgeLevelChooser::ButtonOfShop() {
    VShop->show();
    for (auto& cell : vshopCells) {
        cell->object()->below<Tile>()->showGoods(cell->id, cell->num);
        cell->CellName->text = Lookups::GetItmeName(cell->id);
        cell->CellPrice->text = "X " + textOf(cell->cellPriceNum);
    }
}
void BadgeLevelChooser::ButtonOfCloseShop() { VShop->hide(); }
void BadgeLevelChooser::ButtonOfBuy(int index) {
    auto goods = vshopCells.at(size_t(index));
    if (!GoodsGrants::CanSell({{goods->id, goods->num, 1}})) return;
    Action<> give(this, [goods] {
        GoodsGrants::AddAllData(goods->id, goods->num, OUTPUTTYPE::货币兑换);
        GoodsGrants::SetGetWindowUI(goods->id, goods->num, 1);
    });
    Action<> lacks(this, [this] { sayTip(mode.shortage); });
    ItemsManager::Instances()->UseItem(mode.badge, goods->cellPriceNum, give, lacks, QPayReason::购买物品, 0, 1);
    RefreshUI();
}
void BadgeLevelChooser::ReturnButton() {
    if (VShop->shown()) return ButtonOfCloseShop();
    ShowPanel(PanelName::MainPanel);
}
void BadgeLevelChooser::TestButton() {
    ItemsManager::Instances()->AddItems(mode.badge, 10);
    RefreshUI();
}
