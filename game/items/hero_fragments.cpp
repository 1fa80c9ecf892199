/*
 * Leads the player from the choice of a hero to that hero's fragments. The first window lists the
 * heroes that the current type allows; its confirmation goes either to the month card's question
 * or to the window that asks how many. Windows hand over their choice in static fields, which must
 * be set before the next one is shown. Goods are granted only once the price has been taken.
 */
#include "game/items/hero_fragments.h"

#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "engine/screen/layout.h"
#include "engine/screen/scroll.h"
#include "game/core/panel_name.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/month_cards.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<int> GetHeroFragmentManager::type = 1;
Global<Shared<HeroData>> MakeSureGetFragmentManager::FragmentRole;
Global<Shared<HeroData>> SwapDebrisWindow::role;
Global<int> SwapDebrisWindow::itemId;

const PanelName GetHeroFragmentManager::kPanel = PanelName::GetHeroFragment_Window;
DESCRIBE_TYPE(GetHeroFragmentManager, fields(Fragments, Name), calls(ClickSure, ClickCancel))
DESCRIBE_TYPE(MakeSureGetFragmentManager, fields(FragmentIcon, FragmentName), calls(ClickSure, ClickCancel))
const PanelName SwapDebrisWindow::kPanel = PanelName::SwapDebris_Window;
DESCRIBE_TYPE(SwapDebrisWindow, fields(paid, debrisIcon, debrisName, swapNumTxt, slider),
              calls(BntOfAddDebris, BtnOfMost, BtnOfSure, Refresh))

static int held(int goods) { return ItemsManager::Instances()->GetItems(goods); }

// ---- Whose --------------------------------------------------------------------------------------------------------

void GetHeroFragmentManager::_OnPanelShown() {
    // Only swapping has its own list of heroes left out; types 0 and 2 share the other.
    auto& closed = type == 1 ? HeroExceptions::canntSwap : HeroExceptions::canntUseMonthCardAndHeroSelect;
    roleList =
        filtered(RoleDataManager::Instance()->RoleList, [&](auto& hero) { return !contains(closed, hero->heroID()); });
    settleLayout(*object());
    Fragments->jumpTo(0);
    Fragments->setRows(int(roleList.size()), {this, &GetHeroFragmentManager::fill});
    // The first hero is chosen from the start. If the filter leaves no hero, the call returns at
    // once and the name stays as it was.
    ChoiceHeroFragment(0);
}

void GetHeroFragmentManager::fill(int index, ObjectRef cell) {
    auto& hero = roleList[size_t(index)];
    auto tile = cell->below<Tile>(Hidden::With);
    tile->showGoods(hero->DebrisID, held(hero->DebrisID));
    tile->choose(index == CurrentIndex);
    // The index is captured by value, since the click comes long after fill has returned.
    cell->get<Button>()->click.only(this, [this, index] { ChoiceHeroFragment(index); });
}

void GetHeroFragmentManager::ChoiceHeroFragment(int FragmentIndex) {
    if (FragmentIndex >= int(roleList.size())) return;
    CurrentIndex = FragmentIndex;
    auto& hero = roleList[size_t(CurrentIndex)];
    Name->text = fillIn("{0}，现有 {1}", Lookups::GetItmeName(hero->DebrisID), withCommas(held(hero->DebrisID)));
    // The mark of the chosen tile is set in fill by comparing with CurrentIndex, so the rows are
    // refreshed after it has changed.
    Fragments->refresh();
}

void GetHeroFragmentManager::ClickSure() {
    // CurrentIndex is 0 even when no hero is listed, so the range is checked before the list is
    // touched.
    if (CurrentIndex >= int(roleList.size())) return;
    if (type == 0) {
        MakeSureGetFragmentManager::FragmentRole = roleList[size_t(CurrentIndex)];
        return ShowPanel(PanelName::MakeSureGetFragment_Window);
    }
    // The next window gets the hero and what is paid: universal fragments for type 1, the selector
    // otherwise.
    ShowPanel<SwapDebrisWindow>(roleList[size_t(CurrentIndex)], paidWith());
}

// ---- How many -----------------------------------------------------------------------------------------------------

void SwapDebrisWindow::_OnPanelShown() {
    // Shown without a choice made before, the window falls back to the first hero and universal
    // fragments.
    if (!role.get()) OnShow(RoleDataManager::Instance()->RoleList.front(), AllItems::万能碎片);
    paid->showGoods(itemId, held(itemId));
    debrisIcon->showGoods(role->DebrisID);
    debrisName->text = Lookups::GetItmeName(role->DebrisID);
    // The slider ends at the number held, so with 12 held BtnOfMost asks for 12.
    slider->high = float(held(itemId));
    slider->set(0);
    Refresh();
}
// The value is cut to a whole number just as in BtnOfSure: at 3.7 the text shows 3, and 3 are
// swapped.
void SwapDebrisWindow::Refresh() { swapNumTxt->text = fillIn("{0}/{1}", int(slider->value), held(itemId)); }
void SwapDebrisWindow::BntOfAddDebris(int addNum) { slider->set(slider->value + float(addNum)); }
void SwapDebrisWindow::BtnOfMost() { slider->set(slider->high); }

void SwapDebrisWindow::BtnOfSure() {
    // Both are copied now, because role is shared by all showings and the swap may run after
    // another hero was chosen.
    const int swapNum = int(slider->value), fragment = role->DebrisID;
    if (swapNum < 1) return sayTip("兑换数量不能为0！");
    HidePanelSelf();
    // Asked before anything is paid, so that the player doesn't lose goods for fragments that
    // can't come.
    if (!GoodsGrants::CanSell({{fragment, swapNum, 1}})) return;
    Action<> swap(this, [this, swapNum, fragment] {
        auto given = GoodsGrants::AddAllData(fragment, swapNum, OUTPUTTYPE::货币兑换);
        HidePanel(PanelName::GetHeroFragment_Window);
        GoodsGrants::SetGetWindowUI(given);
    });
    // The swap is one for one: 5 of the item paid bring 5 fragments. They are granted in the
    // callback, not here, so they depend on the payment.
    ItemsManager::Instances()->UseItem(*itemId, swapNum, swap, {}, QPayReason::购买物品, fragment, 1);
}

// ---- The month card's ---------------------------------------------------------------------------------------------

void MakeSureGetFragmentManager::_OnPanelShown() {
    // A hero chosen earlier stays in the static field; only when there is none does the first of
    // the list stand in.
    if (!FragmentRole.get()) FragmentRole = RoleDataManager::Instance()->RoleList.front();
    const int fragment = FragmentRole->DebrisID;
    FragmentIcon->showGoods(fragment, MonthCardSystem::kFragments);
    FragmentName->text = Lookups::GetItmeName(fragment);
}
void MakeSureGetFragmentManager::ClickSure() {
    // This window and the choice behind it are closed before the month card is asked for its
    // fragments.
    HidePanelSelf();
    HidePanel(PanelName::GetHeroFragment_Window);
    MonthCardSystem::GetMonthCard(1, FragmentRole);
}
