/*
 * Spends experience goods on one hero. `begin` takes the hero and the goods, and from then on
 * `chosen`, which runs parallel to `food`, is what the player changes: each press goes through
 * `add`, and `preview` redraws the rows and the bar from the new counts. What is gained and what
 * is still lacking are summed up afresh whenever they are asked for. `Agree` hands the choice to
 * the items manager, and the experience is given in the callback that goes with it.
 */
#include "game/heroes/hero_feeding.h"

#include <numeric>

#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "engine/screen/layout.h"
#include "engine/screen/scroll.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<Shared<HeroData>> CapsuleUpgrade::hero;
DESCRIBE_TYPE(HeroFeeding, fields(nothingChosen, isForChips, Food, Hero, Height, Nothing), calls(Agree, InterfaceJump))
DESCRIBE_TYPE(ChoiceleveLUpChipManager, fields(Feeding))
const PanelName CapsuleUpgrade::kPanel = PanelName::CapsuleLevel_Window;
DESCRIBE_TYPE(CapsuleUpgrade, fields(Feeding))

void HeroFeeding::begin(const Shared<HeroData>& hero, const Rows<ItemData>& with) {
    role = hero;
    food = with;
    chosen.assign(food.size(), 0);
    Hero->showHero(*role);
    Nothing->setActive(food.empty());
    fitRows();
    settleLayout(*object());
    Food->jumpTo(0);
    Food->setRows(int(food.size()), {this, &HeroFeeding::fill});
    // Has to come before `preview`, whose glide starts from the height and the last level that are
    // set here.
    Height->begin(*role);
    preview();
}

// The window is as high as what there is to choose from.
void HeroFeeding::fitRows() {
    constexpr size_t kAtOnce = 5;
    // Five rows at most, and five as well when there is nothing to choose. With rows of 100 and
    // gaps of 10, three goods get 3 * 110 - 10 = 320, since no gap follows the last row.
    const size_t rows = food.empty() ? kAtOnce : std::min(food.size(), kAtOnce);
    ObjectRef room = Food->object()->parent();
    room->setSize({room->size().x, float(rows) * (Food->rowHeight + Food->gap) - Food->gap});
}

void HeroFeeding::fill(int row, ObjectRef cell) {
    const ItemData& item = *food.at(size_t(row));
    const int count = chosen[size_t(row)];
    cell->child("Face")->get<Tile>()->showGoods(item.ItemID, item.Amount - count);
    cell->below("Name")->get<Label>()->text = item.ItemName;
    cell->below("Gives")->get<Label>()->text = "经验值增加:" + textOf(item.Value);
    cell->child("Number")->get<Label>()->text = "x" + textOf(count);
    auto button = [&](const char* name, bool on, auto press) {
        auto found = cell->child(name)->get<Button>();
        found->on = on;
        found->click.only(this, press);
    };
    const bool canMore = count < item.Amount && missing() > 0;
    button("Less", count > 0, [this, row] { add(row, -1); });
    // Stays on when no experience is lacking, so that `add` can say why nothing more goes in.
    button("More", count < item.Amount, [this, row] { add(row, 1); });
    // Once no more fits, the third button empties the row instead. Its action holds the count of
    // this drawing, which `preview` renews by a refresh after each change.
    const bool isMost = count > 0 && !canMore;
    button("All", true, [=, this] { isMost ? add(row, -count) : Most(row); });
    cell->child("All")->below("Text")->get<Label>()->text = isMost ? "清空" : "最多";
    const bool leadsOn = !row && !experience() && missing() > 0;  // as the dots did that led here
    cell->child("More")->child("Dot")->setActive(leadsOn);
}

int HeroFeeding::experience() const {
    int sum = 0;
    for (size_t i = 0; i < food.size(); i++) sum += chosen[i] * food[i]->Value;
    return sum;
}
// Sinks below zero when the last good overshoots: 1000 needed and three of 400 chosen give -200.
int HeroFeeding::missing() const { return RoleDataManager::Instance()->getNeedExp(*role) - experience(); }

void HeroFeeding::add(int row, int count) {
    // Only adding is refused here; taking away has to work at the maximum too.
    if (count > 0 && missing() <= 0) return sayTip("已达到最大经验值");
    int& number = chosen.at(size_t(row));
    // The clamp lets `Most` ask for more than the player holds.
    number = std::clamp(number + count, 0, food[size_t(row)]->Amount);
    preview();
}

void HeroFeeding::Most(int row) {
    // At least 1, because the next line divides by it.
    const int value = std::max(food.at(size_t(row))->Value, 1);
    // `missing` already leaves out what is chosen in all rows, so this comes on top of the row's
    // count. With 900 missing and goods of 300, chips give 900 / 300 + 1 = 4, the others round up
    // to exactly 3; with 1000 missing both give 4.
    add(row, isForChips ? missing() / value + 1 : std::max(1, (missing() + value - 1) / value));
}

void HeroFeeding::preview() {
    Food->refresh();
    auto [level, left] = RoleDataManager::Instance()->PreGetLevel(*role, experience());
    Height->glideTo(level, left);
}

void HeroFeeding::Agree() {
    const int gained = experience();
    if (!gained && isForChips) return TipsWindow::Instance()->CreatPopWindow(nothingChosen, {}, {});
    if (!gained) return sayTip(nothingChosen);
    std::vector<int> goods, counts;
    for (size_t i = 0; i < food.size(); i++) {
        if (!chosen[i]) continue;
        goods.push_back(food[i]->ItemID);
        counts.push_back(chosen[i]);
    }
    Action<> feed(this, [this, gained] {
        RoleDataManager::Instance()->AddExp(*role, gained, true);
        RoleDataManager::Instance()->LevelUp(*role, true);
    });
    auto items = ItemsManager::Instances();
    // Worked out before the goods are used: once `feed` has run, the hero holds the experience
    // himself and it would count twice.
    const int reached = RoleDataManager::Instance()->PreGetLevel(*role, gained)[0];
    // When the goods can't be used, the window stays open with the choice as it was.
    if (!items->UseItems(goods, counts, feed, {}, QPayReason::升级物品, role->RoleID, reached)) return;
    object()->above<AnyPanel>()->HidePanelSelf();
    FightTeam::Instance()->ShowPower(role);
}

void HeroFeeding::InterfaceJump(PanelName target) { object()->above<AnyPanel>()->InterfaceJump(target); }

// ---- The windows --------------------------------------------------------------------------------------------------

void ChoiceleveLUpChipManager::_OnPanelShown() {
    // A reference, so the first hero of the list, if he has to stand in, becomes the chosen one
    // for `HerosPanelManager` too.
    auto& role = HerosPanelManager::role.get();
    if (!role) role = RoleDataManager::Instance()->RoleList.front();
    Feeding->begin(role, ItemDataManager::Instance()->ScreenItemList(int(ItemTypeEnum::星甲核心)));
}

void CapsuleUpgrade::_OnPanelShown() {
    if (!hero.get()) hero = RoleDataManager::Instance()->RoleList.front();
    Feeding->begin(hero, ItemDataManager::Instance()->GetUseUpgradeCapsule());
}
