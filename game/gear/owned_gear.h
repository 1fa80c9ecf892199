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

// What has left the bag is no longer chosen. Places for material are then empty.
template <class T>
void forgetMissing(const Rows<T>& bag, Rows<T>& chosen) {
    std::erase_if(chosen, [&](auto& piece) { return !contains(bag, piece); });
}
template <class T, size_t N>
void forgetMissing(const Rows<T>& bag, std::array<Shared<T>, N>& places) {
    for (auto& piece : places)
        if (piece && !contains(bag, piece)) piece = nullptr;
}

// Pays for what was chosen and is still in the bag.
template <class T>
void sell(
    Rows<T>& bag, Rows<T>& chosen, int (*priceOf)(const T&) = [](const T& piece) { return piece.Price; }) {
    for (auto& piece : std::exchange(chosen, {}))
        if (std::erase(bag, piece))
            ItemsManager::Instances()->AddItems(AllItems::金币, priceOf(*piece), OUTPUTTYPE::货币兑换);
}
