/*
 * Lets the player set with a slider how many of an item to sell, and shows the gold for that
 * number. OnShow leaves the item and its count in statics, which InitUI reads when the panel
 * appears. The sale itself is left to the backpack, which gets the item and the number back.
 */
#include "game/items/backpack_select_sell.h"

#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/items/backpack_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

Global<Shared<ItemData>> BackpackSelectSell::item;
Global<int> BackpackSelectSell::maxValue;

const PanelName BackpackSelectSell::kPanel = PanelName::BackpackSelectSell_Window;
DESCRIBE_TYPE(BackpackSelectSell, fields(iconImg, nameText, numText, numGoldText, slider),
              calls(BtnOfDragSlider, BtnOfSelectSell, BtnOfSelectMax, BtnOfSureSell, BtnOfCancelSell))

void BackpackSelectSell::InitUI() {
    // The fallback has a count of 0, so the slider cannot leave 0 and nothing can be sold.
    if (!item.get()) OnShow(ItemDataManager::Instance()->CreateItem(AllItems::能量核心), 0);  // none is held
    iconImg->showGoods(item->ItemID, maxValue);
    nameText->text = item->ItemName;
    slider->high = float(maxValue);
    slider->set(0);
    Refresh();
}

void BackpackSelectSell::Refresh() {
    const int count = int(slider->value);
    numText->text = withCommas(count);
    numGoldText->text = withCommas(ItemDataManager::Instance()->getItemPrice(item.get(), count));
}

void BackpackSelectSell::BtnOfSelectSell(int num) { slider->set(slider->value + float(num)); }
void BackpackSelectSell::BtnOfSelectMax() { slider->set(slider->high); }

void BackpackSelectSell::BtnOfSureSell() {
    const int count = int(slider->value);
    // With nothing set the window stays open, and the backpack goes on selling.
    if (count < 1) return;
    HidePanelSelf();
    if (auto backpack = BackpackManager::Instance()) backpack->SureInSelect(item.get(), count);
}
void BackpackSelectSell::BtnOfCancelSell() {
    HidePanelSelf();
    if (auto backpack = BackpackManager::Instance()) backpack->CancelInSelect();
}
