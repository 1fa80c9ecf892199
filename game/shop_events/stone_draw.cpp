/*
 * Draws prizes for stones and counts the draws of the day. CallOne and CallTen test what is left,
 * drawSingle and drawTen choose without giving, and take gives the prizes and counts. Paid draws
 * go through pay, where the choice is made once UseItem accepts the stones; the free one goes
 * straight to take. The object itself holds no progress: it is all under its two keys, read
 * through kept and written through keep.
 */
#include "game/shop_events/stone_draw.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "game/core/player_prefs.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"

static constexpr int kDrawsOfDay = 50;

int StoneDraw::kept(const char* key, int fallback) const {
    // Both stores must be used alike by kept and keep, or a value would be written to one and read
    // from the other.
    return staysHere ? settings().integer(key, fallback) : MPlayerPrefs::GetInt(key, fallback);
}
void StoneDraw::keep(const char* key, int value) const {
    if (staysHere) settings().set(key, value);
    else MPlayerPrefs::SetInt(key, value);
}

bool StoneDraw::isFree() const { return !kept(SAVE_FREE_CALL, 0); }
// With nothing saved there are fifty. A saved 60 counts as 50 and a -1 as 0.
int StoneDraw::remainNum() const { return std::clamp(kept(SAVE_TODAY_REMAIN_NUM, kDrawsOfDay), 0, kDrawsOfDay); }
void StoneDraw::ClearData() const {
    SettingsStore::Group together(settings());
    keep(SAVE_FREE_CALL, 0);
    keep(SAVE_TODAY_REMAIN_NUM, kDrawsOfDay);
}

std::vector<GoodsInfo> StoneDraw::drawSingle() const {
    auto gift = GiftDataManager::Instance()->getGiftData(singleGift);
    // With a GoodChance of 70, rolls below 70 pick from the first list, the others from the
    // second.
    const bool isUsual = Random::until(0, 100) < gift->GoodChance.at(0);
    return {{Random::of(isUsual ? gift->GoodID_1 : gift->GoodID_2), gift->GoodLv_1.at(0), 1}};
}
std::vector<GoodsInfo> StoneDraw::drawTen() const {
    auto gift = GiftDataManager::Instance()->getGiftData(tenGift);
    std::vector<GoodsInfo> prizes;
    // Each pool gives as many prizes as its draws say. Each is picked from the full pool, so the
    // same goods can come twice.
    for (auto& pool : gift->pools())
        for (int i = 0; i < pool.draws; i++) prizes.emplace_back(Random::of(pool.ids), pool.levels.at(0), 1);
    return prizes;
}

// Gives them and counts the draw
void StoneDraw::take(const std::vector<GoodsInfo>& prizes) const {
    SettingsStore::Group together(settings());
    for (auto& prize : prizes) GoodsGrants::AddAllData(prize.Type, prize.Num);
    // One draw however many prizes: ten at once also turn 50 into 49.
    keep(SAVE_TODAY_REMAIN_NUM, remainNum() - 1);
}

std::vector<GoodsInfo> StoneDraw::pay(int stones, const Action<>& CallFail) const {
    std::vector<GoodsInfo> prizes;
    // Fills the local prizes by reference, so UseItem must run it before it returns. If it isn't
    // run, the empty list tells the caller that nothing was drawn.
    Action<> success([&] { take(prizes = stones == kTen ? drawTen() : drawSingle()); });
    ItemsManager::Instances()->UseItem(stone, stones, success, CallFail, QPayReason::购买物品, 0, 1);
    return prizes;
}

std::vector<GoodsInfo> StoneDraw::CallOne(Action<> CallFail) const {
    // Comes before the free draw, which also counts as one of the fifty. CallFail isn't called
    // here.
    if (remainNum() < 1) return {};
    if (!isFree()) return pay(1, CallFail);
    // Keeps prizes, count and used-up free draw together; otherwise the prizes could be saved
    // while the draw still counts as free.
    SettingsStore::Group together(settings());
    const auto prizes = drawSingle();
    take(prizes);
    keep(SAVE_FREE_CALL, 1);
    return prizes;
}
std::vector<GoodsInfo> StoneDraw::CallTen(Action<> CallFail) const {
    return remainNum() < 1 ? std::vector<GoodsInfo>() : pay(kTen, CallFail);
}
std::vector<GoodsInfo> StoneDraw::TestAdd() const {
    // Neither stones nor the remaining number are asked, but take counts it as a draw.
    auto prizes = drawTen();
    take(prizes);
    return prizes;
}

bool StoneDraw::gives(GoodsId goods) const {
    return GiftDataManager::Instance()->isInAny({singleGift, tenGift}, goods);
}
std::vector<int> StoneDraw::tenPool() const {
    auto gift = GiftDataManager::Instance()->getGiftData(tenGift);
    std::vector<int> all;
    // Goods found in several pools are listed once, where they first occur.
    for (auto& pool : gift->pools())
        for (int id : pool.ids)
            if (!contains(all, id)) all.push_back(id);
    return all;
}
