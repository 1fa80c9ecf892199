/*
 * Keeps the player's ledger by comparing what he holds now with what he held at the last count.
 * open() sets the starting point and has count() run when items are added; each difference is
 * booked under the source set at that moment, so source must be changed before the goods move.
 * endDay() closes a day, and the tables show closed days alone.
 */
#include "tests/players/purse.h"

#include <fstream>

#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"

void Purse::open() {
    count();
    // The first count books the whole starting stock as income, so the day is emptied after it
    // while held stays.
    now = {};
    ItemsManager::onAddItems->add(Action<>([this] { count(); }));
}

void Purse::count() {
    std::map<int, int> all(ItemsManager::ItemsDic->begin(), ItemsManager::ItemsDic->end());
    auto backpack = ItemDataManager::Instance();
    for (auto list : {&backpack->PropList, &backpack->DebrisList})
        for (auto& item : *list) all[item->ItemID] += item->Amount;
    // Goods that have vanished from the lists enter with 0. Without this, 5 held before and none
    // listed now would not be booked as 5 spent.
    for (auto& [goods, count] : held) all.try_emplace(goods, 0);
    for (auto& [goods, count] : all) {
        const int change = count - held[goods];
        if (change == 0) continue;
        Flow& flow = now.goods[goods];
        if (change > 0) (source.starts_with("gifts") ? flow.given : flow.earned) += change, flow.from[source] += change;
        else flow.spent -= change;
    }
    held = std::move(all);
}

void Purse::endDay() {
    count();
    for (auto& [goods, flow] : now.goods) flow.held = held[goods];
    // The day moves into the list and an empty one takes its place.
    days.push_back(std::exchange(now, {}));
}

void Purse::countFight(bool isWon, float seconds) {
    Fights& fights = now.fights[source];
    (isWon ? fights.won : fights.lost)++;
    fights.seconds += seconds;
}

void Purse::write(const std::string& file) const {
    std::ofstream table(file);
    table << "day,goods,name,earned,given,spent,held,from\n";
    for (size_t i = 0; i < days.size(); i++)
        for (auto& [goods, flow] : days[i].goods) {
            table << i + 1 << ',' << goods << ',' << Lookups::GetItmeName(goods) << ',' << flow.earned << ','
                  << flow.given << ',' << flow.spent << ',' << flow.held << ',';
            for (auto& [giver, count] : flow.from) table << giver << ' ' << count << "; ";
            table << '\n';
        }
}

void Purse::writeFights(const std::string& file) const {
    std::ofstream table(file);
    table << "day,source,won,lost,minutes\n";
    for (size_t i = 0; i < days.size(); i++)
        for (auto& [fightsFor, fights] : days[i].fights)
            table << i + 1 << ',' << fightsFor << ',' << fights.won << ',' << fights.lost << ',' << fights.seconds / 60
                  << '\n';
}
