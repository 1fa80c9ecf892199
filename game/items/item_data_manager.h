#pragma once
// The backpack's items: the fragments of heroes, and all others. An entry is a clone of the item's row with the number
// held; items that don't pile are an entry each. All adding and taking goes through ItemsManager, which also counts,
// reports and tells it.
//     int tickets = ItemDataManager::Instance()->getItemAmount(20);
#include "game/core/data_manager.h"
#include "game/core/goods_ids.h"

struct HeroData;
struct ItemData;

class ItemDataManager : public SavedManager<ItemDataManager> {
public:
    Rows<ItemData> DebrisList;  // fragments, by id
    Rows<ItemData> PropList;    // the usable ones first, then by id

    Shared<ItemData> getItemInfo(GoodsId id) const;         // the table's row, which all share
    Shared<ItemData> CreateItem(GoodsId id) const;          // a clone of it
    Shared<ItemData> getItemFormPackage(GoodsId id) const;  // none if there is none in the backpack
    int getItemAmount(GoodsId id) const;                    // 1 if there are many that don't pile

    void AddToPackage(Shared<ItemData> item, int num);              // a clone of the row
    bool RemoveFromPackage(const Shared<ItemData>& item, int num);  // an entry; false if there isn't so much
    bool SellItem(const Shared<ItemData>& item, int num);
    int getItemPrice(const Shared<ItemData>& item, int num) const;

    // ---- What screens look for
    Rows<ItemData> ScreenItemList(int type) const;
    Rows<ItemData> ScreenPropByQuality(int quality) const;  // vouchers that advance heroes of that quality
    Rows<ItemData> GetProps() const;                        // what the backpack's window shows
    bool HaveExpDebris() const;
    Shared<HeroData> getRoleOfDebris(const Shared<ItemData>& item) const;  // whom the fragment makes
    int GetSkinDebrisQuality(GoodsId id) const;
    Shared<ItemData> RandomCreateDebrise() const;

    // ---- Capsules. Those that the player has ever had are remembered.
    Rows<ItemData> GetCapsuleList() const;  // all that there are
    Rows<ItemData> GetUseUpgradeCapsule() const;
    const std::vector<int>& GetHadCapsuleList();

    void Init() override;
    void SortPropList();
    void SortDebrisList();
    DESCRIBED

private:
    void put(Shared<ItemData> item, int num);
    void save(bool send);  // false: what the player gains is also written after a cloud archive was restored
    void ReadHadCapsule();
    void SaveHadCapsule();
    void RecordHadCapsule(const ItemData& item);
    std::optional<std::vector<int>> hadCapsuleId;
    bool isRead = false;
};
