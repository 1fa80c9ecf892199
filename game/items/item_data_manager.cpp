/*
 * Keeps what the player holds in two sorted lists and writes them to two save slots. Init must run
 * first: it rebuilds both lists from the slots, and adding is refused until it has finished.
 * Loading and adding share put, which decides between a new entry and a larger pile; sorting and
 * saving are left to its callers. Each change is saved at once, and changes to fragments may also
 * reorder the heroes, whose order depends on what can be composed.
 */
#include "game/items/item_data_manager.h"

#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "game/core/data_manager.h"
#include "game/core/fragment_sources.h"
#include "game/core/mdebug.h"
#include "game/core/save_entries.h"
#include "game/core/save_keys.h"
#include "game/core/single_mono_once.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_save_data.h"
#include "game/items/item_data.h"
#include "game/items/items_manager.h"

template class SingleMono<ItemDataManager>;
DESCRIBE_TYPE(ItemDataManager)

namespace {
const GoodsSlot propSlot{SaveKey::PropSaving, {"PropSaving", "p1md8l3sw7y1v"}, {}};
const GoodsSlot debrisSlot{SaveKey::DebrisSaving, {"DebrisSaving", "eih8glvqe4905r6"}, {}};
constexpr const char* kCapsules = "cps";
constexpr int kMostEntries = 10000;  // more entries of one item can only be damage

bool isA(const ItemData& item, ItemTypeEnum kind) { return item.Item_Type() == kind; }
bool piles(const ItemData& item) { return item.PileAmount >= 2; }
// A fragment that doesn't pile counts as an ordinary item here, so it lies in PropList. Every
// choice between the two lists must use this same test, or an entry is sought in the wrong one.
bool isFragment(const ItemData& item) { return piles(item) && isA(item, ItemTypeEnum::角色碎片); }
bool isCapsule(const ItemData& item) {
    return isA(item, ItemTypeEnum::星甲胶囊) || isA(item, ItemTypeEnum::特殊星甲胶囊);
}

Shared<ItemData> find(const Rows<ItemData>& list, int id) { return rowOf(list, id, &ItemData::ItemID); }
Rows<ItemData> those(const auto& list, auto fit) {
    return filtered(list, [&](auto& item) { return fit(*item); });
}
}

// ---- Counts

Shared<ItemData> ItemDataManager::getItemInfo(GoodsId id) const { return DataManager::Instance()->Items[id]; }
// The amount is changed on the held item, so it needs a clone; the table's row is shared.
Shared<ItemData> ItemDataManager::CreateItem(GoodsId id) const { return cloneOf(getItemInfo(id)); }

Shared<ItemData> ItemDataManager::getItemFormPackage(GoodsId id) const {
    auto row = getItemInfo(id);
    return row ? find(isFragment(*row) ? DebrisList : PropList, id) : nullptr;
}
int ItemDataManager::getItemAmount(GoodsId id) const {
    auto item = getItemFormPackage(id);
    return item ? item->Amount : 0;
}

void ItemDataManager::AddToPackage(Shared<ItemData> item, int num) {
    if (!item || num <= 0) return;
    // Before Init the lists are empty: saving them would overwrite the stored backpack, and Init
    // would clear what was added.
    if (!isRead) throw std::logic_error("the backpack can't be filled before it is read");
    put(item, num);
    SortPropList();
    SortDebrisList();
    if (isFragment(*item)) {  // a hero who can be composed now comes first
        auto heroes = RoleDataManager::Instance();
        auto hero = getRoleOfDebris(item);
        if (hero && heroes->CanBeCompound(*hero)) heroes->SortRoleList();
    }
    save(false);
}

// Leaves the lists unsorted and unsaved, so that Init can call it for many entries and sort once.
// The item itself may become the held entry, so it must be a clone of the row.
void ItemDataManager::put(Shared<ItemData> item, int num) {
    auto& list = isFragment(*item) ? DebrisList : PropList;
    // Three of an item that doesn't pile become three clones with an amount of 1 each. The limit
    // is checked first, so a refused number changes nothing.
    if (!piles(*item)) {
        if (num > kMostEntries) throw std::invalid_argument("too many of item " + textOf(item->ItemID));
        item->Amount = 1;
        while (num-- > 0) list.push_back(cloneOf(item));
    } else if (auto held = find(list, item->ItemID)) {
        // Added as double, because two ints can pass the int range: 2000000000 + 2000000000 is
        // 4000000000. The result is brought back by cut.
        held->Amount = cut(double(held->Amount) + num);
    } else {
        item->Amount = num;
        list.push_back(item);
        RecordHadCapsule(*item);
    }
}

bool ItemDataManager::RemoveFromPackage(const Shared<ItemData>& entry, int num) {
    Shared<ItemData> item = entry;  // outlives its place in the list
    if (!item || num <= 0) return false;
    MDebug::Log(item->ItemName);
    auto& list = isFragment(*item) ? DebrisList : PropList;
    // The entry has to be one from the list, as getItemFormPackage returns it. All refusals come
    // before the first change, so false means that nothing was taken.
    auto place = std::find(list.begin(), list.end(), item);
    if (place == list.end()) {
        MDebug::LogError("背包无此物品");
        return false;
    }
    if (piles(*item)) {
        if (item->Amount < num) {
            MDebug::LogError("没那么多");
            return false;
        }
        item->Amount -= num;
    }
    // An emptied pile leaves the list, so getItemFormPackage finds nothing and the next put starts
    // a new entry.
    if (!piles(*item) || !item->Amount) list.erase(place);
    // With fewer fragments a hero may no longer be ready to compose, which changes the order.
    if (isFragment(*item)) RoleDataManager::Instance()->SortRoleList();
    save(true);
    return true;
}

int ItemDataManager::getItemPrice(const Shared<ItemData>& item, int num) const {
    // Multiplied as double, since a high price times a large number can exceed an int.
    return cut(double(item->SellPrice) * num);
}
bool ItemDataManager::SellItem(const Shared<ItemData>& item, int num) {
    if (num <= 0) return false;
    // The gold is added in the callback of UseItem rather than beside it, so that a sale that
    // fails to take the items pays nothing.
    auto paid = [this, item, num] {
        ItemsManager::Instances()->AddItems(AllItems::金币, getItemPrice(item, num), OUTPUTTYPE::货币兑换);
    };
    return ItemsManager::Instances()->UseItem(item->ItemID, num, Action<>(this, paid), {}, QPayReason::购买物品,
                                              AllItems::金币, 1);
}

void ItemDataManager::SortPropList() {
    // CanBeUsed is negated to put greater values first: a usable item 40 gives (-1, 40) and comes
    // before an unusable item 12 with (0, 12).
    std::ranges::stable_sort(PropList, {}, [](auto& item) { return std::pair(-item->CanBeUsed, item->ItemID); });
}
void ItemDataManager::SortDebrisList() {
    std::ranges::stable_sort(DebrisList, {}, [](auto& item) { return item->ItemID; });
}

// ---- What screens look for

Rows<ItemData> ItemDataManager::ScreenItemList(int type) const {
    return those(PropList, [&](auto& item) { return item.ItemType == type; });
}
Rows<ItemData> ItemDataManager::ScreenPropByQuality(int quality) const {
    return those(PropList, [&](auto& item) {
        // For quality 4 this finds the vouchers that need 4 and both direct tickets; for quality 5
        // the five-star ticket drops out.
        return (isA(item, ItemTypeEnum::进阶券) && item.NeedQuality == quality) ||
               item.ItemID == int(AllItems::六星直升卷) || (item.ItemID == int(AllItems::五星直升卷) && quality != 5);
    });
}
Rows<ItemData> ItemDataManager::GetProps() const {
    return those(PropList, [](auto& item) {
        return !isCapsule(item) && !isA(item, ItemTypeEnum::不进背包道具) && !isA(item, ItemTypeEnum::福气值);
    });
}
bool ItemDataManager::HaveExpDebris() const {
    // Recognised by a part of the name, so renaming these items in the table changes the answer.
    return std::ranges::any_of(
        PropList, [](auto& item) { return item->Amount > 0 && item->ItemName.find("经验芯片") != std::string::npos; });
}
Shared<HeroData> ItemDataManager::getRoleOfDebris(const Shared<ItemData>& item) const {
    if (!item) return nullptr;
    if (!isA(*item, ItemTypeEnum::角色碎片)) {
        MDebug::LogError("这个不是碎片");
        return nullptr;
    }
    return rowOf(RoleDataManager::Instance()->RoleList, item->ItemID, &HeroData::DebrisID);
}
// Draws from the table, not from the backpack, and gives a clone with no amount set yet, or null
// if no fragment passes the filter.
Shared<ItemData> ItemDataManager::RandomCreateDebrise() const {
    auto fragments = those(DataManager::Instance()->Items, [](auto& item) {
        const bool isOfUse = !contains(item.SceneID, FragmentSource::kOwnJourney);  // nobody calls those heroes
        return isOfUse && isA(item, ItemTypeEnum::角色碎片) &&
               !contains(HeroExceptions::CANNT_CREAT_DEBRIS, item.ItemID);
    });
    return fragments.empty() ? nullptr : cloneOf(Random::of(fragments));
}
int ItemDataManager::GetSkinDebrisQuality(GoodsId id) const {
    auto row = getItemInfo(id);
    return row ? row->Quality : 0;
}

// ---- Capsules

Rows<ItemData> ItemDataManager::GetCapsuleList() const { return those(DataManager::Instance()->Items, isCapsule); }
Rows<ItemData> ItemDataManager::GetUseUpgradeCapsule() const {
    return those(PropList, [](auto& item) { return isA(item, ItemTypeEnum::星甲胶囊) && item.Amount > 0; });
}

const std::vector<int>& ItemDataManager::GetHadCapsuleList() {
    // Read at the first question and kept; Init drops it, so that the next question reads the
    // settings again.
    if (!hadCapsuleId) ReadHadCapsule();
    return *hadCapsuleId;
}
void ItemDataManager::ReadHadCapsule() {
    hadCapsuleId.emplace();
    readEntries(kCapsules, settings().text(kCapsules), "_",
                [&](const std::string& id) { hadCapsuleId->push_back(parseInt(id)); });
}
void ItemDataManager::RecordHadCapsule(const ItemData& item) {
    if (!isCapsule(item)) return;
    // Loading the backpack also comes through here, so capsules recorded earlier are passed over
    // and nothing is written for them.
    if (contains(GetHadCapsuleList(), item.ItemID)) return;
    hadCapsuleId->push_back(item.ItemID);
    SaveHadCapsule();
}
void ItemDataManager::SaveHadCapsule() {
    settings().set(kCapsules, writeEntries(kCapsules, mapped(*hadCapsuleId, [](int id) { return textOf(id); }), "_"));
}

// ---- Saving

void ItemDataManager::Init() {
    PropList.clear();
    DebrisList.clear();
    // Dropped before the slots are read, because put may record capsules and would otherwise work
    // on the old list.
    hadCapsuleId.reset();
    auto take = [this](const GoodsSaveData& goods) {
        auto item = CreateItem(goods.ID);
        // Thrown before put, so a bad entry leaves the lists untouched. An amount of 0 is refused
        // like an unknown item.
        if (!item || goods.Num <= 0) throw std::invalid_argument("no such item");
        put(item, goods.Num);
    };
    debrisSlot.read(take);
    propSlot.read(take);
    SortPropList();
    SortDebrisList();
    // Set only after both slots were read; if reading throws, a first load leaves adding
    // forbidden.
    isRead = true;
}

void ItemDataManager::save(bool send) {
    SettingsStore::Group together(settings());
    auto write = [&](const GoodsSlot& slot, const Rows<ItemData>& list) {
        // Only the id and the amount are stored; the rest comes from the table at the next Init.
        // Three entries that don't pile are written as three with amount 1, and come back as
        // three.
        auto entryOf = [](auto& item) { return GoodsSaveData{.ID = item->ItemID, .Num = item->Amount}; };
        slot.save(mapped(list, entryOf), send);
    };
    write(propSlot, PropList);
    write(debrisSlot, DebrisList);
}
