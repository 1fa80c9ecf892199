#include "game/items/gift_data_manager.h"

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/single_mono_once.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/gift_data.h"

template class SingleMono<GiftDataManager>;
DESCRIBE_TYPE(GiftDataManager)

// ---- The boxes held

Shared<GiftData> GiftDataManager::getGiftData(GoodsId id) const { return DataManager::Instance()->GiftBags[id]; }

void GiftDataManager::AddToPackage(const Shared<GiftData>& gift) {
    if (!gift) return;
    if (!isRead) throw std::logic_error("no box can be added before the others are read");
    GiftList.push_back(gift);
    SortGiftList();
    save();
}
void GiftDataManager::RemoveFromPackage(const Shared<GiftData>& gift) {
    auto held = std::find(GiftList.begin(), GiftList.end(), gift);
    if (held == GiftList.end()) return;
    GiftList.erase(held);
    save();
}
void GiftDataManager::RemoveSunzhuohongBox() {
    for (auto& gift : GiftList)
        if (gift->Tag == int(GiftKind::Special)) return RemoveFromPackage(Shared(gift));
}
void GiftDataManager::SortGiftList() {
    std::ranges::stable_sort(GiftList, {}, [](auto& gift) { return gift->ID; });
}

void GiftDataManager::Init() {
    GiftList.clear();
    SaveDataManager::AdoptOldKeys(SaveKey::GiftSaving, {"GiftSaving", "3r36in599oy"}, [](const std::string& key) {
        return join(SaveDataManager::ReadData<std::vector<int>>(key), "_");
    });
    readEntries(SaveKey::GiftSaving, SaveDataManager::GetGameArchiveDic(SaveKey::GiftSaving), "_",
                [this](const std::string& entry) {
                    auto gift = getGiftData(parseInt(entry));
                    if (!gift) throw std::invalid_argument("no such box");
                    GiftList.push_back(gift);
                });
    SortGiftList();
    isRead = true;
}
void GiftDataManager::save() {
    auto ids = mapped(GiftList, [](auto& gift) { return textOf(gift->ID); });
    SaveDataManager::SaveData(SaveKey::GiftSaving, writeEntries(SaveKey::GiftSaving, ids, "_"));
}

// ---- Draws

namespace {
// A draw on the edge between two chances, or beyond them all, leaves the hero as he is.
void setDrawnQuality(HeroData& hero, const GiftData& gift) {
    int drawn = Random::until(0, 100), before = 0;
    for (size_t i = 0; i < gift.GoodChance.size(); before += gift.GoodChance[i++])
        if (before < drawn && drawn < before + gift.GoodChance[i]) hero.Quality = gift.GoodLv_1.at(i);
}

// The count is that of the group, or each of its goods has its own.
GoodsInfo drawWithGroupCount(const GiftData::Pool& group) { return {Random::of(group.ids), group.levels.at(0), 1}; }
GoodsInfo drawWithOwnCount(const GiftData::Pool& group) {
    int place = Random::index(group.ids.size());
    return {group.ids.at(place), group.levels.at(place), 1};
}
}

// Draws from a box of this kind; one whose row doesn't have what it takes gives nothing at all.
template <class T, class F>
std::vector<T> GiftDataManager::draw(GoodsId id, GiftKind kind, F fill) const {
    auto gift = getGiftData(id);
    if (!gift) return {};
    if (gift->Tag != int(kind)) {
        MDebug::Log("错误的TAG");
        return {};
    }
    std::vector<T> drawn;
    try {
        fill(*gift, gift->pools(), drawn);
    } catch (const std::exception& e) {
        logError("box " + textOf(int(id)) + " can't be drawn from: " + e.what());
        return {};
    }
    return drawn;
}

Rows<HeroData> GiftDataManager::CreateRoleGift(GoodsId id) const {
    return draw<Shared<HeroData>>(id, GiftKind::Heroes, [](auto& gift, auto groups, auto& drawn) {
        for (auto& group : groups)
            for (int i = 0; i < group.draws; i++) {
                auto hero = RoleDataManager::Instance()->CreateRole(Random::of(group.ids));
                if (&group != &groups[0]) hero->Quality = group.levels.at(0);
                else if (gift.GoodChance.size() > 1) setDrawnQuality(*hero, gift);
                drawn.push_back(hero);
            }
        std::ranges::stable_sort(drawn, {}, [](auto& hero) { return std::pair(-hero->Quality, hero->RoleID); });
    });
}

// Gear and cards. A first group with several levels to choose from gives nothing.
template <class T, class F>
static void drawThings(const std::array<GiftData::Pool, 3>& groups, bool hasFirst, Rows<T>& drawn, F make) {
    for (auto& group : groups)
        for (int i = 0; i < group.draws && (hasFirst || &group != &groups[0]); i++)
            drawn.push_back(make(Random::of(group.ids), group));
}
Rows<EquipmentData> GiftDataManager::CreateEquipmentGift(GoodsId id) const {
    return draw<Shared<EquipmentData>>(id, GiftKind::Equipment, [](auto& gift, auto groups, auto& drawn) {
        drawThings(groups, gift.GoodLv_1.size() <= 1, drawn,
                   [](int piece, auto&) { return EquipmentDataManager::CreateEquipment(piece, 1, true); });
    });
}
Rows<KyvexsData> GiftDataManager::CreateKyvexGift(GoodsId id) const {
    return draw<Shared<KyvexsData>>(id, GiftKind::Devices, [](auto& gift, auto groups, auto& drawn) {
        drawThings(groups, gift.GoodLv_1.size() <= 1, drawn, [](int device, auto& group) {
            return KyvexDataManager::CreateKyvexSpecified(device, group.levels.at(0), true);
        });
    });
}
Rows<CardData> GiftDataManager::CreateCardGift(GoodsId id) const {
    return draw<Shared<CardData>>(id, GiftKind::Cards, [](auto& gift, auto groups, auto& drawn) {
        drawThings(groups, gift.GoodChance.size() <= 1, drawn,
                   [](int card, auto& group) { return CardDataManager::CreateCard(card, group.levels.at(0), true); });
    });
}
Rows<RunesData> GiftDataManager::CreateRuneGift(GoodsId id) const {
    return draw<Shared<RunesData>>(id, GiftKind::Runes, [](auto& gift, auto groups, auto& drawn) {
        drawThings(groups, gift.GoodLv_1.size() <= 1, drawn,
                   [](int rune, auto&) { return RuneDataManager::CreateRune(rune, 1); });
    });
}

std::vector<GoodsInfo> GiftDataManager::GetSunzhuohongAward() const {
    return draw<GoodsInfo>(AllItems::隼濯泓箱子, GiftKind::Special, [](auto& gift, auto groups, auto& drawn) {
        drawn.emplace_back(int(AllItems::等离子), gift.Jinpo, 1);
        drawn.push_back(drawWithOwnCount(groups[Random::through(0, 100) <= 89 ? 0 : 1]));
    });
}
std::vector<GoodsInfo> GiftDataManager::GetYingcheGift(GoodsId id) const {
    return draw<GoodsInfo>(id, GiftKind::Goods, [](auto&, auto groups, auto& drawn) {
        for (auto& group : groups)
            for (int i = 0; i < group.draws; i++) drawn.push_back(drawWithGroupCount(group));
    });
}
std::vector<GoodsInfo> GiftDataManager::GetCapsuleGift(GoodsId id) const {
    return draw<GoodsInfo>(id, GiftKind::Capsule, [](auto& gift, auto groups, auto& drawn) {
        auto& group = groups[Random::until(0, 100) < gift.GoodChance.at(0) ? 0 : 1];
        if (group.draws > 0) drawn.push_back(drawWithGroupCount(group));
    });
}
std::vector<GoodsInfo> GiftDataManager::GetLuckyBagGift(GoodsId id) const {
    constexpr int kSmallBag = 4026, kBigBag = 4027;
    return draw<GoodsInfo>(id, GiftKind::LuckyBag, [id](auto&, auto groups, auto& drawn) {
        for (int i = 0; i < groups[0].draws; i++) drawn.push_back(drawWithGroupCount(groups[0]));
        for (int i = 0; i < groups[1].draws; i++) drawn.push_back(drawWithOwnCount(groups[1]));
        for (int i = 0; i < groups[2].draws; i++) {
            if (id == kSmallBag) drawn.push_back(drawWithGroupCount(groups[2]));
            if (id == kBigBag) drawn.push_back(drawWithOwnCount(groups[2]));
        }
    });
}

// ---- Draws of the shops

bool GiftDataManager::isInAny(const std::vector<int>& boxes, GoodsId goods) const {
    return std::ranges::any_of(boxes, [&](int box) {
        return std::ranges::any_of(getGiftData(box)->pools(), [&](auto& pool) { return contains(pool.ids, goods); });
    });
}
std::vector<int> GiftDataManager::GetPreviewGoods(GoodsId id) const {
    std::vector<int> goods;
    if (auto gift = getGiftData(id))
        for (int one : gift->GoodID_3)
            if (one > 0 && !contains(goods, one)) goods.push_back(one);
    return goods;
}
int GiftDataManager::GetRoleOfOnceGalaxyCall(GoodsId id) const {
    auto gift = getGiftData(id);
    if (!gift) return 0;
    return Random::of(Random::through(0, 100) <= gift->GoodChance.at(0) ? gift->GoodID_1 : gift->GoodID_2);
}
std::vector<int> GiftDataManager::GetRoleOfTenGalaxyCall(GoodsId id) const {
    std::vector<int> goods;
    if (auto gift = getGiftData(id))
        for (auto& group : gift->pools())
            for (int i = 0; i < group.draws; i++) goods.push_back(Random::of(group.ids));
    return goods;
}
