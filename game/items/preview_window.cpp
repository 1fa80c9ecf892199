#include "game/items/preview_window.h"

#include "engine/core/template.h"
#include "game/core/panel_name.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/shop_events/rate_show_window.h"
#include "game/shop_events/summons.h"
#include "game/ui/tile.h"

Global<std::vector<int>> PreviewWindow::iconId;
Global<int> PreviewWindow::num;
Global<int> PreviewWindow::curId;

const PanelName PreviewWindow::kPanel = PanelName::Preview_Window;
DESCRIBE_TYPE(PreviewWindow, fields(itemGridPrefab, gridParent, rateButton), calls(ShowRateWindow))

void PreviewWindow::_OnPanelCreated() {
    rateButton->click.add(this, [this] { ShowRateWindow(curId == AllChectManager::Ten ? 0 : 1); });
}

void PreviewWindow::_OnPanelShown() {
    while (gridList.size() < iconId->size())
        gridList.push_back(copyOf(itemGridPrefab->object(), {.parent = gridParent})->get<ItemGrid>());
    for (size_t i = 0; i < gridList.size(); i++) {
        gridList[i]->object()->setActive(i < iconId->size());
        if (i >= iconId->size()) continue;
        gridList[i]->object()->below<Tile>()->showGoods(iconId[i], num);
    }
}

void PreviewWindow::ShowRateWindow(int id) {
    const bool isSummon = curId >= AllChectManager::One && curId <= AllChectManager::ShiningTen;
    ShowPanel<RateShowWindow>(id, isSummon ? Shared<GiftData>() : GiftDataManager::Instance()->getGiftData(*curId));
}
