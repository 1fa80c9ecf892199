#include "game/shop_events/rate_show_window.h"

#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "game/core/panel_name.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/shop_events/summons.h"
#include "game/ui/tile.h"

Global<int> RateShowWindow::curId;
Global<Shared<GiftData>> RateShowWindow::gift;

const PanelName RateShowWindow::kPanel = PanelName::RateShow_Window;
DESCRIBE_TYPE(RateShowWindow, fields(Groups, Unknown))

static auto& oddsPages() {
    static std::map<int, std::function<std::vector<OddsPage::Group>()>> all;
    return all;
}
OddsPage::OddsPage(int id, std::function<std::vector<Group>()> groups) { oddsPages()[id] = std::move(groups); }

static std::string titleOf(const GiftGroup& odds) {
    return odds.chances.size() == 1 ? "一定会有" : fillIn("开出 {0} 份", odds.draws);
}
static void fill(ObjectRef group, const std::string& title, const GiftGroup& odds) {
    group->below("Text")->get<Label>()->text = title;
    ObjectRef cells = group->child("Cells"), pattern = cells->child(0);
    for (auto& chance : odds.chances) {
        ObjectRef cell = copyOf(pattern, {.parent = cells});
        cell->below<Tile>(Hidden::With)->showGoods(chance.goods, chance.count, chance.quality);
        cell->child("Percent")->get<Label>()->text = fixedText(chance.percent, chance.percent < 10 ? 1 : 0) + "%";
        cell->show();
    }
    group->show();
}

// The draws of the summoning gate: with one kind of stone, and with the other.
Rows<GiftData> RateShowWindow::boxes() {
    if (gift.get()) return {gift.get()};
    if (curId != 0 && curId != 1) return {};
    const int one = curId == 0 ? AllChectManager::One : AllChectManager::ShiningOne;
    auto gifts = GiftDataManager::Instance();
    return {gifts->getGiftData(one), gifts->getGiftData(one + 1)};
}

void RateShowWindow::_OnPanelShown() {
    auto old = Groups->children();
    for (size_t i = 1; i < old.size(); i++) old[i]->destroy();
    const auto shown = boxes();
    for (auto& box : shown)
        for (auto& group : oddsOf(*box))
            fill(copyOf(old[0], {.parent = Groups}), (shown.size() > 1 ? box->Name + "，" : "") + titleOf(group),
                 group);
    if (auto page = oddsPages().find(curId); shown.empty() && page != oddsPages().end())
        for (auto& [title, odds] : page->second()) fill(copyOf(old[0], {.parent = Groups}), title, odds);
    Unknown->setActive(Groups->children().size() == 1);
}
