#include "game/shop_events/value_packs.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/hero_packs.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/shop_data_manager.h"
#include "game/ui/my_extend_script.h"
#include "game/ui/tips_window.h"

template class SingleMono<AllValuePromotionManager>;

DESCRIBE_TYPE(AllValuePromotionManager)

static const AtReset packsOfDay("AllValuePromotionManager::ResetData", &AllValuePromotionManager::ResetData);
static constexpr auto SAVE_GIFT_DATA = SaveKey::SAVE_GIFT_DATA;

// ---- What is in them

static constexpr int kSkin = 5120;

static bool isOwned(int id) {
    auto heroes = RoleDataManager::Instance();
    if (id == kSkin) return heroes->FindSkin(id)->isOwn;
    auto hero = heroes->FindRoleInRolelist(id);
    return hero && hero->isOwn;
}

std::vector<GoodsInfo> AllValuePromotionManager::GetGiftGoods(int pack) {
    static const std::map<int, GoodsInfo> instead{{kSkin, {1, 1000, 1}},
                                                  {HeroId::景桓, {2056, 630, 1}},
                                                  {HeroId::承钧, {2057, 630, 1}},
                                                  {HeroId::洵漪鼎犀, {2063, 630, 1}}};
    auto& box = *DataManager::Instance()->giftBoxData->at(pack);
    std::vector<GoodsInfo> goods;
    for (size_t i = 0; i < box.Good.size(); i++) {
        auto other = instead.find(box.Good[i]);
        if (other != instead.end() && isOwned(box.Good[i])) goods.push_back(other->second);
        else goods.emplace_back(box.Good[i], box.GoodNum.at(i), 1);
    }
    return goods;
}

void AllValuePromotionManager::BuyGift(int pack) {
    SettingsStore::Group together(settings());
    auto& listed = DataManager::Instance()->giftBoxData->at(pack)->Good;
    if (contains(listed, kSkin) && isOwned(kSkin)) sayTip("獬钺黛皮肤已拥有,转化为1000钻石！");
    for (auto& goods : GetGiftGoods(pack)) GoodsGrants::AddAllData(goods.Type, goods.Num, kPackContents);
    count(pack);
}

bool AllValuePromotionManager::isFree(const GiftBoxData& box) { return box.CostType == 100; }

static bool isGivenNow(int pack) {
    return AllValuePromotionManager::isFree(*DataManager::Instance()->giftBoxData->at(pack)) &&
           !AllValuePromotionManager::Instance()->isSoldOutToday(pack);
}
bool AllValuePromotionManager::HaveFreePack() { return std::ranges::any_of(Instance()->offered(), isGivenNow); }

std::vector<GoodsInfo> AllValuePromotionManager::Buy(int pack) {
    if (!contains(offered(), pack) || isSoldOutToday(pack)) return {};
    auto& box = *DataManager::Instance()->giftBoxData->at(pack);
    if (isFree(box)) return GoodsGrants::AddAllData(box.ID, 1);
    const auto goods = GetGiftGoods(pack);
    if (!GoodsGrants::CanSell(goods)) return {};
    const bool isPaid = ItemsManager::Instances()->UseItem(AllItems::钻石, int(box.Price),
                                                           Action<>(this, [this, pack] { BuyGift(pack); }), {},
                                                           QPayReason::购买物品, box.ID, 1);
    return isPaid ? goods : std::vector<GoodsInfo>();
}

// ---- What the shop has

const ShopData& limitsOf(int pack) { return *ShopDataManager::getShopListWithShopID(ShopData::Packs).at(size_t(pack)); }

static constexpr int kPacks = 16;
static std::string turnOfPack(int pack) { return "pack" + textOf(pack); }

int AllValuePromotionManager::missing(GoodsId goods) {
    for (int pack = 0; pack < kPacks; pack++)
        if (const int points = PackTurns::missing(turnOfPack(pack));
            points && contains(DataManager::Instance()->giftBoxData->at(pack)->Good, goods))
            return points;
    return 0;
}

std::vector<int> AllValuePromotionManager::offered() {
    constexpr int kNeverShown = 9, kBrothers = 14;
    ReadData();
    std::vector<int> packs;
    for (int pack = 0; pack < kPacks; pack++) {
        const int most = limitsOf(pack).BuyMax;
        const bool isHad = most != -1 && buyTotalNum.at(pack) >= most;
        const bool isUseless = pack == kBrothers && JingHuanGiftDataManager::CheckBrotherBuy();
        if (pack != kNeverShown && !isHad && !isUseless && PackTurns::isOpen(turnOfPack(pack))) packs.push_back(pack);
    }
    std::ranges::stable_partition(packs, isGivenNow);  // a dot calls for these
    return packs;
}
bool AllValuePromotionManager::isSoldOutToday(int pack) {
    ReadData();
    const int most = limitsOf(pack).BuyMaxDaily;
    return most != -1 && buyDailyNumList.at(pack) >= most;
}

// ---- How often they were taken

void AllValuePromotionManager::count(int pack) {
    ReadData();
    buyTotalNum.at(pack)++;
    buyDailyNumList.at(pack)++;
    SaveDataManager::SaveData(
        SAVE_GIFT_DATA, join(std::array{currentDate.text(), join(buyTotalNum, "_"), join(buyDailyNumList, "_")}, ","));
}
bool AllValuePromotionManager::isBuyXydGift() {
    ReadData();
    return buyTotalNum.at(1) > 0;
}
void AllValuePromotionManager::RecordBuyXieyuedaiGift() { count(1); }
void AllValuePromotionManager::ClearData() {
    SaveDataManager::SaveData(SAVE_GIFT_DATA, "");
    ResetData();
}

void AllValuePromotionManager::ReadData() {
    if (!buyTotalNum.empty() && !TimeDataManager::isNewDay(currentDate)) return;
    currentDate = TimeDataManager::countedDay();
    constexpr const char *kOldTotals = "saveBuyPromotionGiftNum", *kOldDaily = "saveBuyDailyPromotionGiftNum";
    SaveDataManager::AdoptOldKeys(SAVE_GIFT_DATA, {kOldTotals, kOldDaily}, [this](const std::string&) {
        auto old = [](const char* key) { return join(SaveDataManager::ReadData<std::vector<int>>(key), "_"); };
        return join(std::array{currentDate.text(), old(kOldTotals), old(kOldDaily)}, ",");
    });
    buyTotalNum.clear();
    buyDailyNumList.clear();
    std::string text = SaveDataManager::GetGameArchiveDic(SAVE_GIFT_DATA);
    if (!text.empty()) try {
            auto parts = split(text, ",");
            buyTotalNum = MyExtendScript::ToIntArray(parts.at(1), "_");
            auto saved = DateTime::parse(parts[0]);
            if (saved && !TimeDataManager::isNewDay(*saved)) {
                buyDailyNumList = MyExtendScript::ToIntArray(parts.at(2), "_");
                currentDate = *saved;
            }
        } catch (const std::exception&) { keepDamaged(SAVE_GIFT_DATA, text); }
    size_t packs = DataManager::Instance()->giftBoxData.size();
    buyTotalNum.resize(std::max(buyTotalNum.size(), packs));
    buyDailyNumList.resize(std::max(buyDailyNumList.size(), packs));
}
