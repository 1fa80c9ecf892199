#pragma once
// What equipment, runes, devices and cards have in common: a piece lies in its bag or is worn, never both. Each change
// that moves one between them saves the two together.
#include "game/core/table_reader.h"
#include "game/items/items_manager.h"

struct HeroData;

// The record of the player's own hero, who alone can wear something. None for others; the log then says so.
Shared<HeroData> wearerOf(const HeroData& hero);

// Chooses a piece of the bag, or no longer: whether it is chosen now.
template <class T>
bool choose(Rows<T>& chosen, Shared<T> piece, bool isWanted) {
    std::erase(chosen, piece);
    if (isWanted) chosen.push_back(piece);
    return isWanted;
}
template <class T>
bool toggle(Rows<T>& chosen, Shared<T> piece) {
    return choose(chosen, piece, !contains(chosen, piece));
}

// Pays for what was chosen and is still in the bag.
template <class T>
void sell(
    Rows<T>& bag, Rows<T>& chosen, int (*priceOf)(const T&) = [](const T& piece) { return piece.Price; }) {
    for (auto& piece : std::exchange(chosen, {}))
        if (std::erase(bag, piece))
            ItemsManager::Instances()->AddItems(AllItems::金币, priceOf(*piece), OUTPUTTYPE::货币兑换);
}
