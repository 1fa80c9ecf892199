#include "tests/players/purse.h"

#include <fstream>

#include "game/flow/lookups.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"

void Purse::open() {
    count();
    week.clear();
    ItemsManager::onAddItems->add(Action<>([this] { count(); }));
}

void Purse::count() {
    std::map<int, int> now(ItemsManager::ItemsDic->begin(), ItemsManager::ItemsDic->end());
    auto backpack = ItemDataManager::Instance();
    for (auto list : {&backpack->PropList, &backpack->DebrisList})
        for (auto& item : *list) now[item->ItemID] += item->Amount;
    for (auto& [goods, count] : held) now.try_emplace(goods, 0);
    for (auto& [goods, count] : now) {
        const int change = count - held[goods];
        if (change > 0) week[goods].earned += change, week[goods].from[source] += change;
        if (change < 0) week[goods].spent -= change;
    }
    held = std::move(now);
}

void Purse::endWeek() {
    count();
    for (auto& [goods, flow] : week) flow.held = held[goods];
    weeks.push_back(std::exchange(week, {}));
}

void Purse::write(const std::string& file) const {
    std::ofstream table(file);
    table << "week,goods,name,earned,spent,held,from\n";
    for (size_t i = 0; i < weeks.size(); i++)
        for (auto& [goods, flow] : weeks[i]) {
            table << i + 1 << ',' << goods << ',' << Lookups::GetItmeName(goods) << ',' << flow.earned << ','
                  << flow.spent << ',' << flow.held << ',';
            for (auto& [giver, count] : flow.from) table << giver << ' ' << count << "; ";
            table << '\n';
        }
}
