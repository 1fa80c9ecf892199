#include "game/ui/goods_tip.h"

#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "engine/screen/screen.h"
#include "game/items/lookups.h"
#include "game/stages/map_data.h"

DESCRIBE_TYPE(GoodsTip, fields(Text))

void GoodsTip::show(std::vector<Ref<PrizeUI>>& cells, const std::vector<MapDropThings>& goods) {
    while (cells.size() < goods.size()) {
        ObjectRef cell = cells.front()->object();
        cells.push_back(copyOf(cell, {.parent = cell->parent()})->get<PrizeUI>());
    }
    for (size_t i = 0; i < cells.size(); i++) {
        cells[i]->object()->setActive(i < goods.size());
        if (i < goods.size()) cells[i]->show(goods[i].ID, goods[i].Num);
    }
    serve(cells, [goods](int i) { return Lookups::GetItmeName(goods.at(size_t(i)).ID); });
}

void GoodsTip::serve(const std::vector<Ref<PrizeUI>>& cells, std::function<std::string(int)> nameOf) {
    for (size_t i = 0; i < cells.size(); i++) {
        auto touch = cells[i]->getOrAdd<Touch>();
        touch->press.removeAll();
        touch->release.removeAll();
        touch->press.add(this, [this, i, nameOf, cell = cells[i]->object()] { show(cell, nameOf(int(i))); });
        touch->release.add(this, [this] { object()->hide(); });
    }
}

void GoodsTip::show(ObjectRef over, const std::string& name) {
    constexpr float kAbove = 12, kHeight = 44, kPurse = 70;  // the currencies stand at the top of pages
    object()->setActive(!name.empty());
    if (name.empty()) return;
    Text->text = name;
    Box2 cell = over->worldBox();
    const bool hasRoom = cell.high.y + kAbove + kHeight < Screen::size().y / 2 - kPurse;
    const float at = hasRoom ? cell.high.y + kAbove : cell.low.y - kAbove - kHeight;
    object()->setWorldPosition({(cell.low.x + cell.high.x) / 2, at, 0});
    object()->toFront();
}
