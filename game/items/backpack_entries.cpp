/*
 * Brings equipment, items, devices, runes and gift boxes into one shape, BagEntry, so that a bag
 * can list, describe and sell them alike. entriesOf picks the list for a tab and entryOf fills the
 * entries; factsOf and storyOf go back through entry.thing to the data itself. What is chosen for
 * sale isn't kept in the entry but in the sell lists of the managers, where chooseToSell puts it,
 * isChosenToSell looks it up and sellChosen sells it.
 */
#include "game/items/backpack_entries.h"

#include <set>

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/ui/text_format.h"
#include "game/ui/tips_window.h"

// ---- What there is ------------------------------------------------------------------------------------------------

static BagEntry entryOf(const Shared<EquipmentData>& piece) {
    return {
        .thing = piece, .goods = piece->ID, .quality = piece->Quality, .level = piece->Level, .price = piece->Price};
}
static BagEntry entryOf(const Shared<ItemData>& item) {
    return {.thing = item, .goods = item->ItemID, .count = item->Amount, .price = item->SellPrice};
}
// A device's quality is also its number of stars.
static BagEntry entryOf(const Shared<KyvexsData>& device) {
    return {.thing = device,
            .goods = device->ID,
            .quality = device->Quality,
            .stars = device->Quality,
            .price = device->Price};
}
static BagEntry entryOf(const Shared<RunesData>& rune) {
    return {.thing = rune, .goods = rune->ID, .quality = rune->Quality, .level = rune->Level, .price = rune->Price};
}
static BagEntry entryOf(const Shared<GiftData>& gift) { return {.thing = gift, .goods = gift->ID}; }

// Equal boxes lie on one pile.
static std::vector<BagEntry> piles(const Rows<GiftData>& boxes) {
    // Boxes with the IDs 7, 9, 7 give two entries: 7, with its count raised once, then 9. Piles
    // stand in the order of their first box, and that box is the one the entry refers to.
    std::vector<BagEntry> all;
    for (auto& box : boxes) {
        auto pile = std::ranges::find(all, box->ID, &BagEntry::goods);
        if (pile == all.end()) all.push_back(entryOf(box));
        else pile->count++;
    }
    return all;
}

std::vector<BagEntry> entriesOf(BagTab tab) {
    // The type of the list's elements selects the entryOf, so a new kind of thing needs an
    // overload of its own.
    auto all = [](const auto& list) { return mapped(list, [](auto& thing) { return entryOf(thing); }); };
    switch (tab) {
        case BagTab::Equipment: return all(EquipmentDataManager::Instance()->EquipmentList);
        case BagTab::Items: return all(ItemDataManager::Instance()->GetProps());
        case BagTab::Fragments: return all(ItemDataManager::Instance()->DebrisList);
        case BagTab::Devices: return all(KyvexDataManager::Instance()->KyvexList);
        case BagTab::Runes: return all(RuneDataManager::Instance()->RuneList);
        case BagTab::Gifts: return piles(GiftDataManager::Instance()->GiftList);
    }
    return {};
}

// ---- What there is to say -----------------------------------------------------------------------------------------

static std::vector<BagFact> factsOf(const EquipmentData& piece) {
    std::vector<BagFact> facts;
    auto main = EquipmentDataManager::shownOfPart(piece, piece.Level);
    // Each part has two names in a row, and parts count from 1: part 1 uses places 0 and 1, part 3
    // uses 4 and 5. More than two values would run into the names of the next part.
    for (size_t i = 0; i < main.size(); i++)
        facts.push_back({Lookups::EquipPartAttribute.at(2 * size_t(piece.Part - 1) + i), withCommas(main[i])});
    auto extra = [](int id) { return DataManager::Instance()->GetEquipmentChangeAttribute(id); };
    auto add = [&](int id, int value) { facts.push_back({"附加" + extra(id)->Attribute, "+" + textOf(value)}); };
    // This attribute's value is stored with the piece, while those in changeAttributeID take
    // theirs from the table. Every id needs a row there, since the row is read without a check.
    if (piece.AttributeId) add(piece.AttributeId, piece.AttributeValue);
    for (int id : piece.changeAttributeID) add(id, extra(id)->Value);
    return facts;
}

// The skill, which comes third, stands last.
static std::vector<BagFact> factsOf(const KyvexsData& device) {
    constexpr size_t kSkill = 2;
    std::vector<BagFact> facts;
    // Four attributes come out in the order 0, 1, 3, 2. The third is left out here because its
    // value is the number of a skill and not a percentage.
    for (size_t i = 0; i < device.Attribute.size(); i++)
        if (i != kSkill) facts.push_back({device.Attribute[i].Attribute, textOf(device.Attribute[i].Value) + "%"});
    if (device.Attribute.size() <= kSkill) return facts;
    auto& attribute = device.Attribute[kSkill];
    auto skill = DataManager::Instance()->Skills[int(attribute.Value)];
    // An unknown skill still gets its line, with an empty value.
    facts.push_back({attribute.Attribute, skill ? skill->Name : "", true});
    return facts;
}

static std::vector<BagFact> factsOf(const RunesData& rune) {
    if (rune.Quality == 1) return {};  // dust
    KeyValue main = RuneDataManager::getRuneAttribute(rune);
    // Rounded to a whole number; only this one attribute is shown as a percentage.
    return {{main.Key, fixedText(main.Value, 0) + (main.Key == "暴伤加成" ? "%" : "")}};
}
// Takes whatever has no overload above, such as items and gifts, and says nothing about it. The
// compiler prefers a plain overload to this template, so the others are still found.
static std::vector<BagFact> factsOf(const auto&) { return {}; }

std::vector<BagFact> factsOf(const BagEntry& entry) {
    // The pointer is followed unchecked, so an entry must hold a real thing.
    return std::visit([](auto& thing) { return factsOf(*thing); }, entry.thing);
}
std::string storyOf(const BagEntry& entry) {
    return std::visit([](auto& thing) { return thing->Describe; }, entry.thing);
}

// ---- Selling ------------------------------------------------------------------------------------------------------

bool sellsByPiece(BagTab tab) { return tab == BagTab::Equipment || tab == BagTab::Devices || tab == BagTab::Runes; }

bool isKept(const BagEntry& entry) {
    // For anything but a rune this is null, so nothing else is ever kept back.
    auto rune = entry.as<RunesData>();
    return rune && rune->isLocked;
}
bool isChosenToSell(const BagEntry& entry) {
    if (auto piece = entry.as<EquipmentData>())
        return contains(EquipmentDataManager::Instance()->EquipmentSellList, piece);
    if (auto device = entry.as<KyvexsData>()) return contains(KyvexDataManager::Instance()->KyvexSellList, device);
    if (auto rune = entry.as<RunesData>()) return contains(RuneDataManager::Instance()->RuneSellList, rune);
    // Items, fragments and gifts have no sell list here and so are never chosen.
    return false;
}
void chooseToSell(const BagEntry& entry, bool isWanted) {
    if (auto piece = entry.as<EquipmentData>()) EquipmentDataManager::Instance()->RefeshSellList(piece, isWanted);
    if (auto device = entry.as<KyvexsData>()) KyvexDataManager::Instance()->RefreshSellList(device, isWanted);
    // The rune list isn't told what is wanted, so it is called only if the present state differs.
    // isKept isn't asked here; chooseAlikeToSell does that before it calls.
    if (auto rune = entry.as<RunesData>(); rune && isChosenToSell(entry) != isWanted)
        RuneDataManager::Instance()->RefreshSellList(rune);
}
// No two devices have drawn the same values: they are alike by kind and stars.
void chooseAlikeToSell(const std::vector<BagEntry>& all) {
    auto looksOf = [](const BagEntry& entry) {
        // Goods 12 of quality 3, level 5 and no stars begin with "12/3/5/0". The facts are added
        // after that, so two pieces that differ only in an extra attribute aren't alike.
        std::string looks = fillIn("{0}/{1}/{2}/{3}", entry.goods, entry.quality, entry.level, entry.stars);
        if (!entry.as<KyvexsData>())
            for (auto& fact : factsOf(entry)) looks += "/" + fact.name + fact.value;
        return looks;
    };
    // Two passes are needed: a chosen entry may stand behind others that look like it, so all the
    // chosen looks must be known before anything is added.
    std::set<std::string> chosen;
    for (auto& entry : all)
        if (isChosenToSell(entry)) chosen.insert(looksOf(entry));
    for (auto& entry : all)
        if (!isChosenToSell(entry) && !isKept(entry) && chosen.contains(looksOf(entry))) chooseToSell(entry, true);
}
void chooseNoneToSell() {
    // Empties all three lists, whichever tab is open.
    EquipmentDataManager::Instance()->ClearSellList();
    KyvexDataManager::Instance()->CancelSell();
    RuneDataManager::Instance()->CancelSell();
}
int sellChosen(BagTab tab) {
    auto gold = [] { return ItemsManager::Instances()->GetItems(AllItems::金币); };
    // The result is what the player's gold has grown by, not a sum of prices. It relies on the
    // gold being there when the sale returns. Tabs that don't sell by piece give 0.
    const int before = gold();
    if (tab == BagTab::Equipment) EquipmentDataManager::Instance()->SellEquipment();
    if (tab == BagTab::Devices) KyvexDataManager::Instance()->Sell();
    if (tab == BagTab::Runes) RuneDataManager::Instance()->SellRune();
    return gold() - before;
}
void sellAfterAsking(const std::vector<int>& qualities, Action<> sell) {
    constexpr int kPrecious = 5;
    const auto precious = std::ranges::count_if(qualities, [](int quality) { return quality >= kPrecious; });
    // Qualities 5, 3 and 6 count as two precious things and bring up the question; with 4 and 3,
    // or with an empty list, the sale goes ahead at once.
    if (!precious) return sell();
    // The sale is handed over as the answer to the first button, so a caller can't count on it
    // having happened when this function returns. The second button has nothing to do.
    TipsWindow::Instance()->CreatPopWindow(
        fillIn("里面有{0}件难得的好东西，\n卖掉就拿不回来了，真的要卖吗？", precious), "卖掉", "再想想", sell, {});
}
