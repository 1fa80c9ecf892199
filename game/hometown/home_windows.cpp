/*
 * The windows for raising or remaking a building, for shortening a wait with goods, and for
 * showing what a core box may hold. The first two keep little of their own: they read
 * curHomeBuilding, isLvlWindow and speedUp from the hometown, so these must be set before a window
 * opens, and they leave the actual change to the hometown. The last gets its goods through OnShow,
 * which has to be called before the panel is shown.
 */
#include "game/hometown/home_windows.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/hometown/building_facts.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/cells.h"
#include "game/ui/goods_cost.h"
#include "game/ui/next_step.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(HomeAdvanceWindow, fields(topName, VIPText, spendTime, Facts, VIP, Costs, lvlBtn, remakeBtn),
              calls(BtnOfOpenProcess))
DESCRIBE_TYPE(HomeSpeedUpWindow, fields(countText, speedTime, lastTime, slider, btnOk, Goods),
              calls(BtnOfAdd, BtnOfMost, BtnOfOk))
const PanelName HomeRewardWindow::kPanel = PanelName::HomeReward_Window;
DESCRIBE_TYPE(HomeRewardWindow, fields(Goods))
DESCRIBE_TYPE(HomeTaskFailWindow)
DESCRIBE_TYPE(HomeUpGrade_Window)

// ---- The next step of a building ----------------------------------------------------------------------------------

void HomeAdvanceWindow::_OnPanelShown() {
    // Keeps the window right while it is open; the call below fills it the first time.
    listen(HometownDataManager::refreshInterface, &HomeAdvanceWindow::Refresh);
    Refresh();
}

void HomeAdvanceWindow::Refresh() {
    const bool isLevel = hometown()->isLvlWindow;
    const HomeBuildingData& building = hometown()->GetCurHomeBuildingData();
    lvlBtn->setActive(isLevel);
    remakeBtn->setActive(!isLevel);
    if (isLevel) {
        auto step = HometownDataManager::GetBuildingLevel(building.type(), building.level + 1);
        // There is no higher level, which can also happen while the window is open, so it closes.
        if (!step) return HidePanelSelf();
        topName->text = "建筑升级";
        VIP->hide();
        Facts->show(building, hometown()->GetHomeBuildingData(building.type(), building.level + 1));
        SetBuildingAdvanceData(*step);
    } else {
        auto step = HometownDataManager::GetBuildingBreak(building.type(), building.changeLv + 1);
        if (!step) return HidePanelSelf();
        topName->text = building.curName + " » " + step->BName;
        // A remake changes the limit of levels, so only the old and new limits are compared.
        Facts->show({{"升级上限", textOf(building.maxLv), textOf(step->LvMax)}});
        // A step that asks for no VIP level has 0 here, which hides the line.
        VIP->setActive(step->VipLv);
        VIPText->text = TextFormatUtil::SetLikeGoldText(VipTowerSys::VipLevel(), step->VipLv);
        SetBuildingAdvanceData(*step);
    }
}

void HomeAdvanceWindow::SetBuildingAdvanceData(const BuildAdvance& step) {
    // One cell more than there are goods: the last one is for the price.
    auto cells = cellsIn(Costs, int(step.ItemId.size()) + 1);
    bool isEnough = cells.back()->get<GoodsCost>()->ask(step.PriceType, step.Price);
    // Each cell is asked even after one has failed, because ask is also what tells the cell its
    // goods. Stopping early would leave the later ones unfilled.
    for (size_t i = 0; i < step.ItemId.size(); i++)
        if (!cells[i]->get<GoodsCost>()->ask(step.ItemId[i], step.ItemNum.at(i))) isEnough = false;
    // Both buttons are marked although Refresh shows only one of them.
    for (ObjectRef button : {lvlBtn, remakeBtn}) markNext(button, isEnough);
    spendTime->text = TextFormatUtil::SetTimeText(step.Time * 60);
}

void HomeAdvanceWindow::BtnOfOpenProcess() {
    // The window closes whether or not the task can begin.
    HidePanelSelf();
    hometown()->AddAdvanceTask(hometown()->curHomeBuilding,
                               hometown()->isLvlWindow ? HomeTaskType::升级 : HomeTaskType::改造);
}

// ---- Speeding up --------------------------------------------------------------------------------------------------

void HomeSpeedUpWindow::_OnPanelShown() {
    // Forgets the wait of an earlier showing, which RefreshTime would otherwise take for one that
    // has just ended.
    shownWait = 0;
    const auto offered = HometownDataManager::GetSpeendList(hometown()->speedUp.kind);
    // Starts with the first goods the player holds. With none held it takes the first on offer,
    // and the count stays at 0.
    auto held = std::ranges::find_if(offered, [](int goods) { return ItemsManager::Instances()->GetItems(goods) > 0; });
    choose(held == offered.end() ? offered.at(0) : *held);
}

void HomeSpeedUpWindow::showGoods() {
    const auto offered = HometownDataManager::GetSpeendList(hometown()->speedUp.kind);
    auto cells = cellsIn(Goods, int(offered.size()));
    for (size_t i = 0; i < cells.size(); i++) {
        const int goods = offered[i], held = ItemsManager::Instances()->GetItems(goods);
        auto tile = cells[i]->child("Face")->get<Tile>();
        tile->showGoods(goods);
        tile->choose(goods == selectedItemId);
        cells[i]->child("Name")->get<Label>()->text = Lookups::GetItmeName(goods);
        cells[i]->child("Held")->get<Label>()->text = "×" + withCommas(held);
        // goods is captured by value, since the click comes long after the loop has ended.
        cells[i]->get<Button>()->click.only(this, [this, goods] { choose(goods); });
    }
}

void HomeSpeedUpWindow::choose(int goods) {
    selectedItemId = goods;
    showGoods();
    // The first call gives the slider the range of the new goods, so that it can be set to 1; the
    // second brings the texts in line with that count.
    RefreshTime();
    slider->set(1);
    RefreshTime();
}

int HomeSpeedUpWindow::left() const {
    auto& wait = hometown()->speedUp;
    return hometown()->timeLeft(wait.type, wait.kind, wait.taskId);
}
// An item's Value is in minutes here, the result in seconds.
int HomeSpeedUpWindow::saved() const { return ItemDataManager::Instance()->getItemInfo(selectedItemId)->Value * 60; }

// Never more of them than the wait still takes. With its end the window has nothing left to do.
void HomeSpeedUpWindow::RefreshTime() {
    const int wait = left(), held = ItemsManager::Instances()->GetItems(selectedItemId);
    // Closes only when a wait that was shown before has run out. On the first call shownWait is 0,
    // so the window stays.
    if (std::exchange(shownWait, wait) > 0 && wait <= 0) return HidePanelSelf();
    // Rounds up, so the last item may save more than is left: for 3700 seconds at 1800 each, 5499
    // / 1800 gives 3. Holding only 2 limits it to 2.
    slider->high = float(std::min(held, (wait + saved() - 1) / saved()));
    // Set again to itself so that the value follows a limit that has just shrunk.
    slider->set(slider->value);
    const int count = int(slider->value);
    countText->text = fillIn("{0}/{1}", count, held);
    speedTime->text = TextFormatUtil::SetTimeText(count * saved());
    // Three items of 1800 seconds exceed a wait of 3700, so the rest is held at 0.
    lastTime->text = TextFormatUtil::SetTimeText(std::max(0, wait - count * saved()));
    btnOk->on = count > 0;
}

void HomeSpeedUpWindow::BtnOfAdd(int more) { slider->set(slider->value + float(more)); }
void HomeSpeedUpWindow::BtnOfMost() { slider->set(slider->high); }
void HomeSpeedUpWindow::BtnOfOk() {
    // A copy, so onDone and the ids stay the same even if using the goods changes the hometown's
    // speedUp.
    const auto wait = hometown()->speedUp;
    // When the goods can't be used the window stays open and onDone isn't called.
    if (!hometown()->UsingSpeedUp(wait.type, wait.kind, wait.taskId, selectedItemId, int(slider->value))) return;
    wait.onDone();
    HidePanelSelf();
}

// ---- What a core box may hold -------------------------------------------------------------------------------------

Global<std::vector<int>> HomeRewardWindow::ItemIds;

// The list is shared rather than kept in a window, because it is filled before the panel that
// reads it appears.
void HomeRewardWindow::OnShow(const std::vector<int>& goods) {
    constexpr size_t kMost = 12;
    ItemIds->clear();
    // The limit counts the goods as they come in, repeats included, so fewer than twelve different
    // ones may remain.
    for (size_t i = 0; i < std::min(goods.size(), kMost); i++)
        if (!contains(*ItemIds, goods[i])) ItemIds->push_back(goods[i]);
}

void HomeRewardWindow::_OnPanelShown() {
    // One cell for each id that OnShow kept, in the same order.
    auto cells = cellsIn(Goods, int(ItemIds->size()));
    for (size_t i = 0; i < cells.size(); i++) {
        cells[i]->child("Face")->get<Tile>()->showGoods(ItemIds->at(i));
        cells[i]->child("Name")->get<Label>()->text = Lookups::GetItmeName(ItemIds->at(i));
    }
}
