#include "game/cards_skins/skin_draw.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/flow/goods_grants.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"

static constexpr int kSingleGift = 4016, kTenGift = 4017, kDrawsOfDay = 50;
static constexpr const char *SAVE_FREE_CALL = "scf", *SAVE_TODAY_REMAIN_NUM = "scn";

static const AtReset dayOfSkinDraw("SkinShopCall::ClearData", SkinDraw::ClearData);

bool SkinDraw::isFree() { return !MPlayerPrefs::GetInt(SAVE_FREE_CALL); }
int SkinDraw::remainNum() { return MPlayerPrefs::GetInt(SAVE_TODAY_REMAIN_NUM, kDrawsOfDay); }

void SkinDraw::ClearData() {
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetInt(SAVE_FREE_CALL, 0);
    MPlayerPrefs::SetInt(SAVE_TODAY_REMAIN_NUM, kDrawsOfDay);
}

static Shared<GiftData> drawnGift(int id) { return GiftDataManager::Instance()->getGiftData(id); }

static std::vector<GoodsInfo> drawSingle() {
    auto gift = drawnGift(kSingleGift);
    const bool isUsual = Random::until(0, 100) < gift->GoodChance.at(0);
    return {{Random::of(isUsual ? gift->GoodID_1 : gift->GoodID_2), gift->GoodLv_1.at(0), 1}};
}
static std::vector<GoodsInfo> drawTen() {
    auto gift = drawnGift(kTenGift);
    std::vector<GoodsInfo> prizes;
    auto pick = [&prizes](const std::vector<int>& ids, int picks, const std::vector<int>& count) {
        for (int i = 0; i < picks; i++) prizes.emplace_back(Random::of(ids), count.at(0), 1);
    };
    pick(gift->GoodID_1, gift->GoodNum_1, gift->GoodLv_1);
    pick(gift->GoodID_2, gift->GoodNum_2, gift->GoodLv_2);
    pick(gift->GoodID_3, gift->GoodNum_3, gift->GoodLv_3);
    return prizes;
}

// Gives them and counts the draw
static void take(const std::vector<GoodsInfo>& prizes) {
    SettingsStore::Group together(settings());
    for (auto& prize : prizes) GoodsGrants::AddAllData(prize.Type, prize.Num);
    MPlayerPrefs::SetInt(SAVE_TODAY_REMAIN_NUM, SkinDraw::remainNum() - 1);
}

static std::vector<GoodsInfo> payAndTake(int stones, std::vector<GoodsInfo> (*draw)(), const Action<>& CallFail) {
    std::vector<GoodsInfo> prizes;
    Action<> success([&] { take(prizes = draw()); });
    ItemsManager::Instances()->UseItem(SkinDraw::kStone, stones, success, CallFail, QPayReason::购买物品, 0, 1);
    return prizes;
}

std::vector<GoodsInfo> SkinDraw::CallOne(Action<> CallFail) {
    if (remainNum() < 1) return {};
    if (!isFree()) return payAndTake(1, drawSingle, CallFail);
    SettingsStore::Group together(settings());
    const auto prizes = drawSingle();
    take(prizes);
    MPlayerPrefs::SetInt(SAVE_FREE_CALL, 1);
    return prizes;
}
std::vector<GoodsInfo> SkinDraw::CallTen(Action<> CallFail) {
    return remainNum() < 1 ? std::vector<GoodsInfo>() : payAndTake(kTen, drawTen, CallFail);
}

std::vector<int> SkinDraw::showPool() {
    constexpr int kLegend = 4;
    auto gift = drawnGift(kTenGift);
    std::vector<int> pool;
    for (auto ids : {&gift->GoodID_1, &gift->GoodID_2, &gift->GoodID_3})
        for (int id : *ids)
            if (!contains(pool, id) && ItemDataManager::Instance()->GetSkinDebrisQuality(id) == kLegend)
                pool.push_back(id);
    return pool;
}
