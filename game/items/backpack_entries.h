#pragma once
// What lies in the backpack, whichever store keeps it: what a cell shows of it, what there is to say about it, and how
// it is sold.
//     for (auto& entry : entriesOf(BagTab::Runes)) worth += entry.price;
#include <string>
#include <variant>
#include <vector>

#include "engine/core/action.h"
#include "engine/core/shared.h"

struct EquipmentData;
struct GiftData;
struct ItemData;
struct KyvexsData;
struct RunesData;

enum class BagTab { Equipment, Items, Fragments, Devices, Runes, Gifts };

struct BagEntry {
    std::variant<Shared<EquipmentData>, Shared<ItemData>, Shared<KyvexsData>, Shared<RunesData>, Shared<GiftData>>
        thing;
    int goods = 0, quality = 0;  // quality 0: that of the goods
    int count = 1, level = 0, stars = 0;
    int price = 0;  // gold for one

    template <class T>
    Shared<T> as() const {  // none if it is something else
        auto found = std::get_if<Shared<T>>(&thing);
        return found ? *found : nullptr;
    }
    bool operator==(const BagEntry& o) const { return thing == o.thing; }
};
std::vector<BagEntry> entriesOf(BagTab tab);

struct BagFact {
    std::string name, value;
    bool isSkill = false;
};
std::vector<BagFact> factsOf(const BagEntry& entry);  // what gear does for its hero
std::string storyOf(const BagEntry& entry);           // of what has no such facts

// ---- Selling gear. Pieces are chosen first; all that are chosen then go at once.
bool sellsByPiece(BagTab tab);
bool isKept(const BagEntry& entry);  // locked by the player: nothing chooses it for him
void chooseToSell(const BagEntry& entry, bool isWanted);
bool isChosenToSell(const BagEntry& entry);
void chooseNoneToSell();
void chooseAlikeToSell(const std::vector<BagEntry>& all);                // what equals one that is chosen
int sellChosen(BagTab tab);                                              // the gold that it brought
void sellAfterAsking(const std::vector<int>& qualities, Action<> sell);  // the best don't go at a single press
