#include "game/shop_events/rate_show_window.h"

#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "game/items/gift_odds.h"
#include "game/ui/tile.h"

Global<int> RateShowWindow::curId;
Global<Shared<GiftData>> RateShowWindow::gift;

DESCRIBE_TYPE(RateShowWindow, fields(Groups, Unknown))

static void fill(ObjectRef group, const GiftGroup& odds) {
    group->below("Text")->get<Label>()->text = odds.chances.size() == 1 ? "一定会有" : fillIn("开出 {0} 份", odds.draws);
    ObjectRef cells = group->child("Cells"), pattern = cells->child(0);
    for (auto& chance : odds.chances) {
        ObjectRef cell = copyOf(pattern, {.parent = cells});
        cell->below<Tile>(Hidden::With)->showGoods(chance.goods, chance.count, chance.quality);
        cell->child("Percent")->get<Label>()->text = fixedText(chance.percent, chance.percent < 10 ? 1 : 0) + "%";
        cell->show();
    }
    group->show();
}

void RateShowWindow::_OnPanelShown() {
    auto old = Groups->children();
    for (size_t i = 1; i < old.size(); i++) old[i]->destroy();
    auto groups = gift.get() ? oddsOf(*gift.get()) : std::vector<GiftGroup>();
    for (auto& group : groups) fill(copyOf(old[0], {.parent = Groups}), group);
    Unknown->setActive(groups.empty());
}
