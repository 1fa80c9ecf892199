#pragma once
// The gift boxes that the player holds, and what is drawn from them when they are opened. The same rows are draw pools
// of the shops. Nothing is granted here: GoodsGrants::OpenGiftBox does that.
#include "game/core/data_manager.h"
#include "game/core/goods_ids.h"
#include "game/ui/goods_info.h"

struct CardData;
struct EquipmentData;
struct GiftData;
struct HeroData;
struct KyvexsData;
struct RunesData;

// What a box is, by its Tag.
enum class GiftKind { Heroes = 1, Equipment, Devices, Cards, Runes, Special, Goods, Capsule, LuckyBag = 13 };

class GiftDataManager : public SavedManager<GiftDataManager> {
public:
    Rows<GiftData> GiftList;  // rows of the table, by id; one held twice is there twice

    Shared<GiftData> getGiftData(GoodsId id) const;
    Shared<GiftData> CreateGiftData(GoodsId id) const { return getGiftData(id); }
    void AddToPackage(const Shared<GiftData>& gift);
    void RemoveFromPackage(const Shared<GiftData>& gift);  // one of them
    void RemoveSunzhuohongBox();                           // the special box, when its time is over
    void SortGiftList();

    // ---- What comes out of a box: nothing if it isn't of that kind, or can't be drawn from
    Rows<HeroData> CreateRoleGift(GoodsId id) const;
    Rows<EquipmentData> CreateEquipmentGift(GoodsId id) const;
    Rows<KyvexsData> CreateKyvexGift(GoodsId id) const;
    Rows<CardData> CreateCardGift(GoodsId id) const;
    Rows<RunesData> CreateRuneGift(GoodsId id) const;
    std::vector<GoodsInfo> GetSunzhuohongAward() const;
    std::vector<GoodsInfo> GetYingcheGift(GoodsId id) const;
    std::vector<GoodsInfo> GetCapsuleGift(GoodsId id) const;
    std::vector<GoodsInfo> GetLuckyBagGift(GoodsId id) const;

    // ---- Draws of the shops, from boxes of any kind
    bool isInAny(const std::vector<int>& boxes, GoodsId goods) const;  // it can come out
    std::vector<int> GetPreviewGoods(GoodsId id) const;
    int GetRoleOfOnceGalaxyCall(GoodsId id) const;
    std::vector<int> GetRoleOfTenGalaxyCall(GoodsId id) const;
    int GetGiftFromLuckBag(GoodsId id) const { return GetRoleOfOnceGalaxyCall(id); }

    void Init() override;
    DESCRIBED

private:
    template <class T, class F>
    std::vector<T> draw(GoodsId id, GiftKind kind, F fill) const;
    void save();
    bool isRead = false;
};
