#include "game/items/items_manager.h"

#include "engine/base/lists.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/single_mono_once.h"
#include "game/events/anniversary_center_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/lookups.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/tips_window.h"

Global<OrderedMap<int, int>> ItemsManager::ItemsDic = OrderedMap<int, int>{{1, 0}, {2, 0}, {3, 0}, {21, 0}};
Global<Event<>> ItemsManager::onAddItems;
template class SingleMono<ItemsManager>;

DESCRIBE_TYPE(ItemsManager)

static constexpr const char* SAVE_CURRENCY_DATA = "curr";

// ---- Counts

int ItemsManager::GetItems(GoodsId item) const {
    auto currency = ItemsDic->find(item);
    return currency != ItemsDic->end() ? currency->second : ItemDataManager::Instance()->getItemAmount(item);
}

int ItemsManager::AddItems(GoodsId item, int Num, OUTPUTTYPE type, GoodsId forItemID) {
    SettingsStore::Group together(settings());
    if (!change(item, Num)) return GetItems(item);
    if (Num <= 0) countSpent(item, cut(-double(Num)), forItemID);
    else if (type != OUTPUTTYPE::不发送) LogManager::SendOutputGoods(type, item, Num);
    onAddItems.get()();
    return GetItems(item);
}

bool ItemsManager::change(GoodsId item, int Num) {
    if (auto currency = ItemsDic->find(item); currency != ItemsDic->end()) {
        currency->second = cut(double(currency->second) + Num);
        SaveCurrency();
        return true;
    }
    auto backpack = ItemDataManager::Instance();
    if (Num > 0) backpack->AddToPackage(backpack->CreateItem(item), Num);
    return Num >= 0 || backpack->RemoveFromPackage(backpack->getItemFormPackage(item), cut(-double(Num)));
}

void ItemsManager::countSpent(GoodsId item, int count, GoodsId forItemID) {
    SaveConsumeData(item, count);
    if (item != int(AllItems::钻石) || !count || forItemID == int(AllItems::修改名字)) return;
    SaveTodayConsumeDiamond(count);
    SaveWeeklyDiamondConsume(count);
}

void ItemsManager::GiveBack(GoodsId item, int Num) {
    SettingsStore::Group together(settings());
    if (change(item, Num) && Num > 0) countSpent(item, -Num, 0);
    onAddItems.get()();
}

int ItemsManager::SetItems(GoodsId item, int Num) { return AddItems(item, cut(double(Num) - GetItems(item))); }

// ---- Spending

// How the player gets more of it: some goods aren't sold.
static const char* verbOf(int item) {
    constexpr int kSkinDebris = 2175;
    static constexpr std::array kUnsold{int(AllItems::钻石), int(AllItems::荣誉币), int(AllItems::翊镝皮肤碎片),
                                        int(AllItems::等离子), kSkinDebris};
    return contains(kUnsold, item) ? "获取" : "购买";
}

bool ItemsManager::UseItem(GoodsId item, int Num, Action<> PaySuccess, Action<> PayFail, QPayReason Type,
                           GoodsId forItemID, int Level, bool send) {
    return spend({item}, {Num}, verbOf(item), PaySuccess, PayFail, {Type, forItemID, Level, send});
}
bool ItemsManager::UseItem(GoodsId item, int Num, Action<> PaySuccess, Action<> PayFail, bool send) {
    return spend({item}, {Num}, verbOf(item), PaySuccess, PayFail, {QPayReason::购买物品, 0, 1, send});
}
bool ItemsManager::UseItems(const std::vector<int>& items, const std::vector<int>& counts, Action<> PaySuccess,
                            Action<> PayFail, QPayReason Type, GoodsId forItemID, int Level, bool send) {
    return spend(items, counts, "获取", PaySuccess, PayFail, {Type, forItemID, Level, send});
}

bool ItemsManager::spend(const std::vector<int>& items, const std::vector<int>& counts, const char* verb,
                         const Action<>& PaySuccess, const Action<>& PayFail, const Report& report) {
    OrderedMap<int, double> price;
    for (size_t i = 0; i < items.size(); i++) price[items[i]] += std::abs(double(counts.at(i)));
    for (auto& [item, num] : price) {
        if (GetItems(item) >= num) continue;
        if (PayFail) {
            PayFail();
            return false;
        }
        std::string name = Lookups::GetItmeName(item);
        MDebug::Log(name + "数量不足");
        TipsWindow::Instance()->CreatPopWindow(name + "数量不足，\n是否前往" + verb + "？",
                                               Action<>(this, [this, item = item] { JudgePanel(item); }), {});
        return false;
    }

    SettingsStore::Group together(settings());
    for (auto& [item, num] : price) change(item, -int(num));
    try {
        PaySuccess();
    } catch (...) {  // nothing came of it
        for (auto& [item, num] : price) change(item, int(num));
        throw;
    }
    for (auto& [item, num] : price) {
        countSpent(item, int(num), report.send ? report.forItemID : 0);
        SevenDayDataManager::CompleteConsumeTask(item, int(num));
    }
    onAddItems.get()();
    for (auto& [item, num] : price) {
        if (item == int(AllItems::体力)) AnniversaryCenterManager::CheckConsumeEnergy(int(num));
        LogManager::SendConsumeLog(item, report.forItemID, report.reason, int(num), report.level);
    }
    return true;
}

// ---- Saving

void ItemsManager::SaveCurrency() {
    MPlayerPrefs::SetString(SAVE_CURRENCY_DATA, join(mapped(*ItemsDic, [](auto& entry) { return entry.second; }), "_"));
}

void ItemsManager::ResetData() {
    std::string text = MPlayerPrefs::GetString(SAVE_CURRENCY_DATA);
    if (text.empty()) return ReadItemsValue();
    auto counts = split(text, "_");
    counts.resize(std::max(counts.size(), ItemsDic->size()));
    size_t place = 0;
    for (auto& [item, count] : *ItemsDic) {
        auto saved = readInt(counts[place++]);
        if (!saved) keepDamaged(SAVE_CURRENCY_DATA, text);
        count = saved.value_or(0);
    }
}

// A new player's purse, or that of a game from before all counts shared one text
void ItemsManager::ReadItemsValue() {
    SettingsStore::Group together(settings());
    std::pair<const char*, int> old[] = {{"Diamond", 0}, {"Gold", 1000}, {"Energy", 100}, {"HonorCurrency", 0}};
    size_t place = 0;
    for (auto& [item, count] : *ItemsDic) {
        auto& [key, beginning] = old[place++];
        count = SaveDataManager::ReadData(key, beginning);
        SaveDataManager::DeleteKey(key);
    }
    SaveCurrency();
}
