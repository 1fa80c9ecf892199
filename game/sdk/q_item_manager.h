#pragma once
// The SDK's own small store of items, apart from the game's goods: what its pages and gift codes hand out. Counts and
// levels lie scrambled in the settings store. The items are authored in content/publisher/items.xml.
#include "engine/base/ordered_map.h"
#include "game/sdk/q_game_event.h"

struct QItem {
    int itemId = 0;
    std::string name, description, spriteName, tag;
    bool isCopy = false;
    std::string CountStr, LevelStr;  // scrambled

    int Count() const;
    int Level() const;
    void SetCount(int count);
    void SetLevel(int level);
    void Init();  // reads both
    void Save() const;
    static constexpr const char *KEY_COUNT = "itemNum", *KEY_LEVEL = "itemLevel";
};

class QItemManager {
public:
    static void LoadConfig();  // again after each login
    static Shared<QItem> GetItem(int itemId);
    static Shared<QItem> CloneItem(int itemId, int count, int level);  // below 0: as the original has
    static std::vector<Shared<QItem>> getItemsByTag(const std::string& tag);
    static const OrderedMap<int, Shared<QItem>>& getItems() { return itemMaps.get(); }
    static std::string GetItemDataString();  // "1_300_1,2_20000_1,": id, count and level of what there is

    static void AddItem(int itemId, int num) { DealChangeItem(itemId, num, {}); }
    static bool UseItem(int itemId, int num, const Shared<LogData>& logData);
    static bool DealChangeItem(int itemId, int nums, const Shared<LogData>& logData);  // false: there aren't so many
    static void UpgradeItem(int itemId, int upgradeLevel);
    static void UpgradeItemTo(int itemId, int levelTo);
    static void SynchronizeItem(int itemId, int count, int level);  // tells nobody

    static void SaveItemJsonData(int itemId, const std::string& jsonData);
    static std::string GetItemJsonData(int itemId, const std::string& defaultVal);

private:
    static Global<OrderedMap<int, Shared<QItem>>> itemMaps;
};
